import { isNative } from '../shell/device';

/** What stands between whole and part when a number is typed: the phone's own sign, in a browser the point. */
export function getDecimalSeperator(): string {
  if (!isNative()) return '.';
  const parts = new Intl.NumberFormat(navigator.language).formatToParts(0.5);
  return parts.find(({ type }) => type === 'decimal')?.value ?? '.';
}
