import { signal } from '@preact/signals';
import { listDays, offset, toDayText } from '../../data/dates';
import type { Activity } from '../../data/kinds/activities';
import { getDay } from '../../data/kinds/activity-times';
import type { DayWindow } from './day-window';

/** A day such as "2026-03-05", with what is on it. */
export interface Day {
  readonly day: string;
  readonly activities: readonly Activity[];
}

/** The user's own day. */
export const today = signal(toDayText(new Date()));

export const checkToday = () => {
  const now = new Date();
  today.value = toDayText(now);
  offset.value = now.getTimezoneOffset();
};
// Midnight comes while the app is in front, or while it sleeps.
setInterval(checkToday, 60_000);
addEventListener('visibilitychange', checkToday);

/** Names an activity among all others: the days of a series share their key. */
export const getOccurrence = ({ ActivityID, StartDate }: Activity) => `${ActivityID} ${StartDate}`;

/** The date so many days from today. */
export function dayFromToday(days: number): Date {
  const date = new Date();
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

const byKey = ([a]: [string, unknown], [b]: [string, unknown]) => (a < b ? -1 : 1);

/** Puts activities into their days: into all those of a window, or into just the days that they need. */
export function toDays(activities: readonly Activity[], window?: DayWindow): Day[] {
  const days = new Map<string, Activity[]>();
  const range = window ? listDays(dayFromToday(window.first), dayFromToday(window.last)) : [];
  for (const day of range) days.set(day, []);
  for (const activity of activities) {
    const day = getDay(activity);
    if (!day) continue;
    if (!window && !days.has(day)) days.set(day, []);
    days.get(day)?.push(activity);
  }
  return [...days].sort(byKey).map(([day, found]) => ({
    day,
    activities: found.sort((a, b) => (a.StartDateSorted! < b.StartDateSorted! ? -1 : 1)),
  }));
}
