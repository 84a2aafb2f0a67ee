import { formatLocaleDate, getLocaleNativeShortDateString } from '../../localization/dates';
import { isNative, isNativeAndroid } from '../../shell/device';
import { today } from './days';

// Made once: a list has a head for each day.
const weekday = new Intl.DateTimeFormat('en-US', { weekday: 'long' });
const longDate = new Intl.DateTimeFormat('en-US', { month: 'long', day: '2-digit', year: 'numeric' });

/** "December 05, 2026" in a browser, and on a phone as that writes dates. */
function formatDay(date: Date): string {
  if (isNativeAndroid()) return getLocaleNativeShortDateString(date);
  return isNative() ? formatLocaleDate(date) : longDate.format(date);
}

/** Names a day such as "2026-12-05" above its activities. */
export function DayHead({ day }: { day: string }) {
  const date = new Date(`${day}T00:00`);
  return (
    <h2 aria-current={day === today.value ? 'date' : undefined}>
      <span>{weekday.format(date)}</span> <span>{formatDay(date)}</span>
    </h2>
  );
}
