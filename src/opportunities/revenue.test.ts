import { expect, test } from 'vitest';
import { getWeightedRevenue, readRevenue } from './revenue';

const invalid = (typed: string) => `'${typed}' is not a valid entry. Enter a numeric value.`;
const unfit = (typed: string) => `'${typed}' is invalid. The correct format is 999,999,999,999,990.00.`;

test.each([
  ['12a', invalid],
  ['$', invalid],
  ['-', invalid],
  ['.', invalid],
  ['1.2.3', unfit],
  ['999999999999991', unfit],
])('"%s" is told about', (typed, say) => {
  expect(readRevenue(typed)).toMatchObject({ text: say(typed) });
});

test.each([
  ['150.5', '50', '150.5', 75.25],
  ['1,000,000.00', '25', '1000000', 250_000],
  ['-.5', '100', '-0.5', -0.5],
  ['5-', '100', '5', 5],
  ['0.125', '50', '0.13', 0.07],
  ['999,999,999,999,990', '0', '999999999999990', 0],
  ['1000', '', '1000', 0],
  ['', '50', '', 0],
])('%s at a chance of %s', (typed, probability, amount, weighted) => {
  expect(readRevenue(typed)).toBe(amount);
  expect(getWeightedRevenue(amount, probability)).toBe(weighted);
});
