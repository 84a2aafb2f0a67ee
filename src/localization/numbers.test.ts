import { afterEach, expect, test, vi } from 'vitest';
import { writeAmount } from './numbers';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  [1234567.891, 2, '1,234,567.89', '1.234.567,89'],
  [-250000, 0, '-250,000', '-250.000'],
  [999.5, 4, '999.5000', '999,5000'],
])('%s with %i decimals reads %s, and %s on a German phone', (value, decimals, inBrowser, onPhone) => {
  expect(writeAmount(value, decimals)).toBe(inBrowser);
  vi.stubGlobal('androidBridge', {});
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('de-DE');
  expect(writeAmount(value, decimals)).toBe(onPhone);
});
