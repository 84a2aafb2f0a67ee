import { getDateFromStringWithTime } from '../../data/dates';
import type { Activity } from '../../data/kinds/activities';
import { getFormattedTime, getLocaleNativeShortDateString } from '../../localization/dates';
import { settings } from '../../shell/settings';

const oneDay = 24 * 60 * 60_000;

/**
 * When an activity begins and ends. The calendar has an entry for each day of it, which says beside its own day when
 * the whole activity is. One day of a series may know only when the series began: then it ends with its day.
 */
export function getBounds(activity: Activity): { start?: Date; end?: Date } {
  const { StartDate, EndDate, origStart, origEnd, isCalendar, RecurrenceInd } = activity;
  const isOneOfMany = RecurrenceInd === 'Y';
  const isWhole = isCalendar === 'Y' && !isOneOfMany && origStart && origEnd;
  const [start, end] = (isWhole ? [origStart, origEnd] : [StartDate, EndDate]).map(getDateFromStringWithTime);
  if (!start || !isOneOfMany || (end && end > start && +end - +start <= oneDay)) return { start, end };
  return { start, end: new Date(start.getFullYear(), start.getMonth(), start.getDate() + 1) };
}

/** "Wed. 12/23/2026" */
function formatDay(date: Date, space = ' '): string {
  const weekday = date.toLocaleDateString('en-US', { weekday: 'short' });
  return `${weekday}.${space}${getLocaleNativeShortDateString(date)}`;
}

/** "Wed. 12/23/2026 9:30 am". The CRM-only edition plans by the day. */
export const formatMoment = (date: Date, space?: string) =>
  settings.IsTarvikCRM ? formatDay(date) : `${formatDay(date, space)} ${getFormattedTime(date)}`;

/** What lasts no longer than a day has one date, also over midnight. */
export function formatWhen(activity: Activity): string {
  const { start, end } = getBounds(activity);
  if (!start) return '';
  if (!end || settings.IsTarvikCRM) return formatMoment(start);
  const days = Math.ceil(Math.abs(+end - +start) / oneDay);
  return days === 1
    ? `${formatDay(start)} , ${getFormattedTime(start)} - ${getFormattedTime(end)}`
    : `${formatMoment(start)} - ${formatMoment(end)}`;
}
