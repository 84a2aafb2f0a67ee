/*
 * Checks how dotted versions are ordered, including short, empty and zero-padded ones.
 */
import { expect, test } from 'vitest';
import { compareVersions } from './versions';

test.each([
  ['7.4.0716', '7.4.716.0', 0],
  ['1.7.36.', '1.7.36.0', 0],
  ['1.0.3', '1.0.3.1', -1],
  ['1.10', '1.9.9.9', 1],
  ['', '0.0.0.0', 0],
])('%s against %s', (a, b, sign) => {
  expect(Math.sign(compareVersions(a, b))).toBe(sign);
});

test('only as many parts as asked for count', () => {
  // With the default four parts, the last would decide: 9 - 0 = 9.
  expect(compareVersions('1.7.36.9', '1.7.36.0', 3)).toBe(0);
});
