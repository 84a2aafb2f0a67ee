import { expect, test } from 'vitest';
import { addCommas, formatCurrency, numberFormat } from './numbers';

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

test.each([
  ['1234567.891', '1,234,567.89'],
  ['-1,234.5', '-1,234.50'],
  ['12,34', '1,234.00'],
  ['000.00', '0'],
  ['', '0'],
])('a typed %j becomes %s', (typed, amount) => {
  expect(formatCurrency(typed)).toBe(amount);
});
