/*
 * Checks that gates are worked out anew from the gateway version set last, in both directions.
 */
import { expect, test } from 'vitest';
import { isGatewayAtLeast } from './feature-gates';
import { setServerVersion } from './versions';

test('the gates follow the gateway that was reached last', () => {
  const open = (version: string) => {
    setServerVersion(version);
    return [isGatewayAtLeast('1.1'), isGatewayAtLeast('1.7.36')];
  };
  expect(open('1.7.36.0')).toEqual([true, true]);
  // 35 is below 36, so the 9 after it no longer counts.
  expect(open('1.7.35.9')).toEqual([true, false]);
  expect(open('1.0.2.0')).toEqual([false, false]);
});
