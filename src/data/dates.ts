import { signal } from '@preact/signals';

/** Dates as the back end writes them: ISO texts, and for some fields "mm/dd/yyyy". */

/** How far the user's clock is from universal time: another one after a journey. */
export const offset = signal(new Date().getTimezoneOffset());

type DateText = string | null | undefined;

const iso = /(\d{4})(?:-(\d\d))?(?:-(\d\d))?(?:T(\d\d):(\d\d)(?::(\d\d))?(?:[.,](\d+))?)?(Z|[+-]\d\d:\d\d)?/;
const minute = 60_000;
export const oneDay = 24 * 60 * minute;
const twoDigits = (value: number) => String(value).padStart(2, '0');

/**
 * The moment that a text names. A time without a zone is in universal time; a day without a time, which all-day
 * activities may begin with, is the user's own.
 */
export function readMoment(text: DateText): Date | undefined {
  // Whatever shows it follows the clock.
  void offset.value;
  if (text?.length === '2026-03-05'.length) return readDay(text);
  const parts = text?.match(iso);
  if (!parts) return undefined;
  const [, year, month = 1, day = 1, hours = 0, minutes = 0, seconds = 0, fraction = 0, zone = 'Z'] = parts;
  const moment = Date.UTC(
    +year!,
    +month - 1,
    +day,
    +hours,
    +minutes,
    +seconds,
    Number(`0.${fraction}`) * 1000,
  );
  const [zoneHours = 0, zoneMinutes = 0] = zone === 'Z' ? [] : zone.slice(1).split(':').map(Number);
  const ahead = (zoneHours * 60 + zoneMinutes) * minute;
  return new Date(zone.startsWith('-') ? moment + ahead : moment - ahead);
}

/** "2026-03-05T09:30:00Z" */
export const toIsoText = (date: Date) => `${date.toISOString().slice(0, 19)}Z`;

/** The calendar day that a text names, wherever the user is: its midnight there. */
export function readDay(text: DateText): Date | undefined {
  const [, year, month, day] = text?.match(/(\d{4})-(\d\d)-(\d\d)/) ?? [];
  if (year) return new Date(+year, +month! - 1, +day!);
  const [, otherMonth, otherDay, otherYear] = text?.match(/(\d\d?)\/(\d\d?)\/(\d{4})/) ?? [];
  return otherYear ? new Date(+otherYear, +otherMonth! - 1, +otherDay!) : undefined;
}

/** "2026-03-05", the user's own day. */
export const toDayText = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

/** "03/05/2026", as opportunities are saved with. */
export const toSavedDay = (date: Date | undefined) =>
  date && `${twoDigits(date.getMonth() + 1)}/${twoDigits(date.getDate())}/${date.getFullYear()}`;

/** "2026-03-05T09:30:00.000", as activities are saved with: universal time that doesn't say so. */
export const toSavedMoment = (date: Date | undefined) => date?.toISOString().slice(0, -1);

/** The same for a moment that may have changed. One that hasn't stays as the back end wrote it. */
export const rewriteMoment = (before: string | null, moment: Date): string =>
  readMoment(before)?.getTime() === moment.getTime() ? before! : toSavedMoment(moment)!;

/** How many days lie between two days of the calendar. Days of 23 or 25 hours count as one too. */
export function countDaysBetween(start: DateText, end?: DateText): number {
  const from = readDay(start);
  if (!from) return 0;
  const to = readDay(end) ?? new Date();
  const midnight = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
  return (midnight(to) - midnight(from)) / oneDay;
}

/** Every day from the first to the last, as "2026-03-05". */
export function listDays(start: Date, end: Date): string[] {
  const days: string[] = [];
  const last = toDayText(end);
  // Counted at noon: where the clocks change at midnight, a day begins at one.
  const noon = new Date(start.getFullYear(), start.getMonth(), start.getDate(), 12);
  for (; toDayText(noon) <= last; noon.setDate(noon.getDate() + 1)) days.push(toDayText(noon));
  return days;
}

/** A day such as "2026-03-05", as custom fields keep it: at midnight of the user's clock. The "Z" means nothing there. */
export const toCustomDay = (day: string) => `${day}T00:00:00.000Z`;
