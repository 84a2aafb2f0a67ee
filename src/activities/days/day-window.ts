import { isGatewayAtLeast } from '../../shell/feature-gates';

/** The first and the last day that a list shows, counted from today. */
export interface DayWindow {
  readonly first: number;
  readonly last: number;
}

const week = 7;

/** Where a list begins, and where Today leads back to. */
export const thisWeek: DayWindow = { first: 0, last: week };

export const isThisWeek = ({ first, last }: DayWindow) => first === thisWeek.first && last === thisWeek.last;

export const addEarlier = ({ first, last }: DayWindow): DayWindow => ({ first: first - week, last });

export const addLater = ({ first, last }: DayWindow): DayWindow => ({ first, last: last + week });

/** Half a year each way. */
const nearby: DayWindow = { first: -182, last: 182 };

/** How many days ahead a list looks on old gateways: for a text, and after that has been taken out again. */
export interface Reach {
  readonly withText: number;
  readonly emptied: number;
}

export function windowOf(sought: string, before: DayWindow, reach: Reach): DayWindow {
  if (isGatewayAtLeast('1.5')) return sought ? nearby : thisWeek;
  return sought
    ? { ...before, last: Math.max(before.last, reach.withText) }
    : { ...thisWeek, last: reach.emptied };
}

/** Follows to a day on which something was saved, with the week after it. What lies behind us leads up to today. */
export const follow = ({ first, last }: DayWindow, day: number): DayWindow =>
  first <= day && day <= last
    ? { first, last: Math.max(last, day + week) }
    : { first: day, last: Math.max(day, 0) + week };

/** The same window some days later: one that begins today still does, any other keeps its first day. */
export const moveOn = ({ first, last }: DayWindow, days: number): DayWindow => ({
  first: first === 0 ? 0 : first - days,
  last,
});

/** What the back end is asked for. It counts from a today of its own, which may be our yesterday or our tomorrow. */
export const toFilter = ({ first, last }: DayWindow) => ({ StartDays: first - 1, EndDays: last + 1 });
