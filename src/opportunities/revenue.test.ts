import { expect, test } from 'vitest';
import { checkTyped, checkTyping, getWeightedRevenue, readAmount } from './revenue';

const notNumeric = 'Please enter Numeric value';
const invalid = (typed: string) => `'${typed}' is not a valid entry. Enter a numeric value.`;
const tooMuch = (typed: string) => `'${typed}' is invalid. The correct format is 999,999,999,999,990.00.`;

test.each([
  ['', undefined, undefined],
  ['150.5', undefined, undefined],
  ['1,234.50', undefined, undefined],
  ['5-', undefined, undefined],
  ['12a', notNumeric, invalid('12a')],
  ['-', invalid('-'), invalid('-')],
  ['.', invalid('.'), invalid('.')],
  ['999,999,999,999,990', undefined, undefined],
  ['999999999999991', tooMuch('999999999999991'), tooMuch('999999999999991')],
])('"%s" is told about while it is typed, and when the field is left', (typed, meanwhile, atLast) => {
  expect(checkTyping(typed)?.text).toBe(meanwhile);
  expect(checkTyped(typed)?.text).toBe(atLast);
});

test.each([
  ['150.5', '50', 150.5, 75.25],
  ['1,000,000.00', '25', 1_000_000, 250_000],
  ['5-', '100', 5, 5],
  ['0.125', '50', 0.13, 0.07],
  ['1000', '', 1000, 0],
  ['1000', '0', 1000, 0],
  ['', '50', undefined, 0],
])('%s at a chance of %s', (typed, probability, amount, weighted) => {
  expect(readAmount(typed)).toBe(amount);
  expect(getWeightedRevenue(`${readAmount(typed) ?? ''}`, probability)).toBe(weighted);
});
