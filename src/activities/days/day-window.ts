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
const nearby: DayWindow = { first: -183, last: 183 };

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

/** Follows to a day on which something was saved, unless that shows already. What lies behind us leads up to today. */
export const follow = (window: DayWindow, day: number): DayWindow =>
  window.first <= day && day <= window.last ? window : { first: day, last: Math.max(day, 0) + week };

/** What the back end is asked for. Its today may be our yesterday. */
export const toFilter = ({ first, last }: DayWindow) => ({
  StartDays: first < 0 ? first : first - 1,
  EndDays: last,
});
