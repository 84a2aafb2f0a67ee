/*
 * Pins down how dates and times are written on a phone and in a browser. The phone's patterns stay
 * in the module once they are read, and undoing the stubs doesn't clear them. So the German phone
 * has to come before anything else that asks for the phone's date pattern.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  formatDate,
  formatLocaleDate,
  formatTime,
  getShortPattern,
  getShowAmPm,
  getTimePattern,
} from './dates';
import { updateLocale } from './language';
import { getDecimalSeparator } from './numbers';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const afternoon = new Date(2003, 1, 1, 14, 5);

// A month of "2" gives n and "02" gives m, while the day gives d either way. The backslash in
// fr-CA keeps its h from being read as an hour.
test.each([
  ['en-US', 'n/d/Y', 'h:i a'],
  ['en-GB', 'd/m/Y', 'H:i'],
  ['de-DE', 'd.m.Y', 'H:i'],
  ['sv-SE', 'Y-m-d', 'H:i'],
  ['fr-CA', 'Y-m-d', 'H \\h i'],
  ['gu-IN', 'd/n/Y', 'h:i a'],
  ['ar-EG', 'd\u200f/n\u200f/Y', 'h:i a'],
])('a phone in %s writes dates as %s and times as %s', (language, date, time) => {
  expect(getShortPattern(language, 'dateStyle')).toBe(date);
  expect(getShortPattern(language, 'timeStyle')).toBe(time);
});

describe('in a browser', () => {
  beforeEach(() => {
    vi.spyOn(console, 'log').mockImplementation(() => {});
  });
  // The language outlives a test, and later ones expect American dates.
  afterEach(() => updateLocale('en_US'));

  // fr_CA has no pattern in the browser's list and falls back to m/d/Y.
  test.each([
    ['en_US', '2/1/2003'],
    ['de_DE', '01.02.2003'],
    ['sv', '2003-02-01'],
    ['en_AU', '1/02/2003'],
    ['fr_CA', '02/01/2003'],
  ])('dates go with the texts: %s', async (language, expected) => {
    await updateLocale(language);
    expect(formatDate(afternoon)).toBe(expected);
  });

  test('times and numbers', () => {
    expect([getTimePattern(), getShowAmPm(), formatTime(afternoon)]).toEqual(['h:i a', true, '02:05 pm']);
    // Hour 0 leaves 0 % 12 = 0, which is written as 12.
    expect(formatTime(new Date(2003, 1, 1))).toBe('12:00 am');
    expect(getDecimalSeparator()).toBe('.');
  });
});

test('on a phone dates and numbers go with its language', () => {
  vi.stubGlobal('androidBridge', {});
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('de-DE');
  expect([formatDate(afternoon), getDecimalSeparator()]).toEqual(['01.02.2003', ',']);
});

test('a date without a time is that day, west of Greenwich too', () => {
  // Elsewhere midnight in Greenwich falls on the same day, and a wrong reading would go unnoticed.
  expect(new Date().getTimezoneOffset()).toBeGreaterThan(0);
  expect(formatDate('2003-02-01')).toBe('2/1/2003');
});

test('what is no date gives no text, and a line in the log', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect([formatDate(''), formatLocaleDate(null)]).toEqual(['', '']);
  expect(log).not.toHaveBeenCalled();
  expect(formatDate('soon')).toBe('');
  expect(log).toHaveBeenCalledOnce();
});
