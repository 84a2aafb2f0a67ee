/*
 * Checks how amounts are written, and how stored and typed numbers are read. `readNumber` knows
 * one notation, that of the back end, whereas `readTyped` settles doubtful cases by the phone's
 * sign and the app's own. Tests of typed numbers therefore set the place first, and the stubs are
 * undone afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { addCommas, formatCurrency, numberFormat, readNumber, readTyped } from './numbers';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  [1234567.891, '1,234,567.891', '1,234,567.89'],
  [1234.5, '1,234.5', '1,234.50'],
  [-250000, '-250,000', '-250,000.00'],
  [999, '999', '999.00'],
  [0, '0', ''],
  [null, '', ''],
])('%s', (value, withCommas, amount) => {
  expect(addCommas(value)).toBe(withCommas);
  expect(numberFormat(value)).toBe(amount);
});

// Commas are dropped wherever they stand, so "12,34" is read as 1234.
test.each([
  ['1234567.891', '1,234,567.89'],
  ['-1,234.5', '-1,234.50'],
  ['12,34', '1,234.00'],
  ['000.00', '0'],
  ['', '0'],
])('a typed %j becomes %s', (typed, amount) => {
  expect(formatCurrency(typed)).toBe(amount);
});

// A comma that doesn't mark thousands stays in and makes the number unreadable: "12,5" isn't taken
// for 125.
test.each([
  ['-1,234.5', -1234.5],
  ['12,34,567', 1_234_567],
  ['1E3', 1000],
  ['1.234,50', undefined],
  ['1.234,500', undefined],
  ['12,5', undefined],
  [' ', undefined],
])('a stored "%s" is %s', (stored, number) => {
  expect(readNumber(stored)).toBe(number);
});

const [english, german, germanBrowser] = ['en-US phone', 'de-DE phone', 'de-DE browser'] as const;

/** Puts the app where people write numbers in their own way. */
function useNotation(place: string): void {
  const [language, device] = place.split(' ');
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language!);
  vi.stubGlobal('androidBridge', device === 'phone' ? {} : undefined);
}

// "0,125" can't be thousands because of its leading zero, so it is a fraction and rounds to 0.13.
// With no decimals allowed, "12.00" passes as 12, but "7.6" is refused rather than rounded to 8.
test.each([
  // Sure in any notation
  ['1,234.50', 2, 1234.5],
  ['1.234,50', 2, 1234.5],
  ['1,234,567', 2, 1_234_567],
  ['12,34,567.5', 2, 1_234_567.5],
  ['1 234,5', 2, 1234.5],
  ['1’234.5', 2, 1234.5],
  ['12,50', 2, 12.5],
  ['-.5', 2, -0.5],
  ['5.', 0, 5],
  ['0,125', 2, 0.13],
  ['12.00', 0, 12],
  // Another number would come of it.
  ['7.6', 0, undefined],
  ['1.2.3', 2, undefined],
  ['1,23,4', 2, undefined],
  ['12 50', 2, undefined],
  ['1.234,567.8', 2, undefined],
  ['5-5', 2, undefined],
  ['1e5', 2, undefined],
  ['$5', 2, undefined],
  ['-', 2, undefined],
  ['999999999999991', 2, undefined],
])('"%s" with %i decimals is %s wherever it is typed', (typed, decimals, number) => {
  for (const place of [english, german, germanBrowser]) {
    useNotation(place);
    expect(readTyped(typed, decimals)).toBe(number);
  }
});

// "1,234" fits both thousands and decimals. Where the two signs differ, more than two decimals
// settle it as a fraction; otherwise no number is returned.
test.each([
  [english, '1,234', 2, 1234],
  [english, '1.234', 3, 1.234],
  [german, '1.234', 2, 1234],
  [german, '1,234', 3, 1.234],
  // The app writes points there, the phone writes commas.
  [germanBrowser, '1,234', 2, undefined],
  [germanBrowser, '250.000', 2, undefined],
  [germanBrowser, '1,234', 3, 1.234],
])('%s: "%s" with %i decimals is %s', (place, typed, decimals, number) => {
  useNotation(place);
  expect(readTyped(typed, decimals)).toBe(number);
});
