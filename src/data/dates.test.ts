import { expect, test } from 'vitest';
import { countDaysBetween, listDays, readDay, readMoment, toIsoText, toSavedDay } from './dates';

test.each([
  ['2026-03-05T09:30:00', '2026-03-05T09:30:00.000Z'],
  ['2026-03-05T09:30:00.250Z', '2026-03-05T09:30:00.250Z'],
  ['2026-03-05T11:30+02:00', '2026-03-05T09:30:00.000Z'],
  ['2026-03-05T04:00:00-05:30', '2026-03-05T09:30:00.000Z'],
  // Midnight in New York, where the tests run.
  ['2026-03-05', '2026-03-05T05:00:00.000Z'],
  // An hour that a change to summer time leaves out in many places.
  ['2026-03-29T02:30:00', '2026-03-29T02:30:00.000Z'],
])('%s is the moment %s', (text, moment) => {
  expect(readMoment(text)?.toISOString()).toBe(moment);
});

test.each([null, undefined, '', 'soon'])('%j is no moment and no day', text => {
  expect(readMoment(text)).toBeUndefined();
  expect(readDay(text)).toBeUndefined();
});

test('a moment is written in universal time', () => {
  expect(toIsoText(new Date(Date.UTC(2026, 2, 5, 9, 30)))).toBe('2026-03-05T09:30:00Z');
});

test.each(['2026-03-05T23:59:00', '2026-03-05T00:00:00Z', '2026-03-05', '03/05/2026', '3/5/2026 12:00'])(
  '%s stays that day wherever the user is',
  text => {
    expect(readDay(text)).toEqual(new Date(2026, 2, 5));
    expect(toSavedDay(readDay(text)!)).toBe('03/05/2026');
  },
);

test.each([
  ['2026-03-05T22:00:00', '2026-03-05T01:00:00', 0],
  ['2026-03-05', '2026-03-06', 1],
  ['2026-03-05', '2026-03-04', -1],
  // Over both changes of the clock.
  ['2026-01-01', '2027-01-01', 365],
  [null, '2026-03-04', 0],
])('from %s to %s it is %i days', (start, end, days) => {
  expect(countDaysBetween(start, end)).toBe(days);
});

test('a range holds its first and its last day', () => {
  const range = (last: Date) => listDays(new Date(2026, 1, 27, 18), last);
  expect(range(new Date(2026, 2, 2, 9))).toEqual(['2026-02-27', '2026-02-28', '2026-03-01', '2026-03-02']);
  expect(range(new Date(2026, 1, 26))).toEqual([]);
  // A year has no day twice and misses none.
  expect(new Set(range(new Date(2027, 1, 26))).size).toBe(365);
});
