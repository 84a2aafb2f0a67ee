import { oneDay } from '../../data/dates';
import type { Activity } from '../../data/kinds/activities';
import { getBounds } from '../../data/kinds/activity-times';
import { formatDate, formatTime } from '../../localization/dates';
import { settings } from '../../shell/settings';

/** "Wed. 12/23/2026" */
function formatDay(date: Date, space = ' '): string {
  const weekday = date.toLocaleDateString('en-US', { weekday: 'short' });
  return `${weekday}.${space}${formatDate(date)}`;
}

/** "Wed. 12/23/2026 9:30 am". The CRM-only edition plans by the day. */
export const formatMoment = (date: Date, space?: string) =>
  settings.IsTarvikCRM ? formatDay(date) : `${formatDay(date, space)} ${formatTime(date)}`;

/** What lasts no longer than a day has one date, also over midnight. */
export function formatWhen(activity: Activity): string {
  const { start, end } = getBounds(activity);
  if (!start) return '';
  if (!end || settings.IsTarvikCRM) return formatMoment(start);
  const days = Math.ceil(Math.abs(+end - +start) / oneDay);
  return days === 1
    ? `${formatDay(start)} , ${formatTime(start)} - ${formatTime(end)}`
    : `${formatMoment(start)} - ${formatMoment(end)}`;
}
