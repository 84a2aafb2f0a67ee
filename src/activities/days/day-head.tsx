import { formatDate, formatLocaleDate } from '../../localization/dates';
import { isNative, isNativeAndroid } from '../../shell/device';
import { today } from './days';

// Made once: a list has a head for each day. They would keep the zone in which the user was then.
const timeZone = 'UTC';
const weekday = new Intl.DateTimeFormat('en-US', { timeZone, weekday: 'long' });
const longDate = new Intl.DateTimeFormat('en-US', {
  timeZone,
  month: 'long',
  day: '2-digit',
  year: 'numeric',
});

/** "December 05, 2026" in a browser, and on a phone as that writes dates. */
function formatDay(day: string): string {
  const date = new Date(`${day}T00:00`);
  if (isNativeAndroid()) return formatDate(date);
  return isNative() ? formatLocaleDate(date) : longDate.format(new Date(day));
}

/** Names a day such as "2026-12-05" above its activities. */
export function DayHead({ day }: { day: string }) {
  return (
    <h2 aria-current={day === today.value ? 'date' : undefined}>
      <span>{weekday.format(new Date(day))}</span> <span>{formatDay(day)}</span>
    </h2>
  );
}
