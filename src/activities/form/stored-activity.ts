import { getDateFromStringWithTime, rewriteMoment } from '../../data/dates';
import type { Activity } from '../../data/kinds/activities';
import { change } from '../../data/record';
import type { About } from '../../records/about';
import { invite } from './new-activity';

export const oneDay = 24 * 60 * 60_000;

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

/** An activity that the back end has, as its form begins with it: with all of its days, and whom it is about. */
export function prepareActivity(activity: Activity, about?: About): Activity {
  const { start, end } = getBounds(activity);
  const whole = change(activity, {
    ...(start && { StartDate: rewriteMoment(activity.StartDate, start) }),
    ...(end && { EndDate: rewriteMoment(activity.EndDate, end) }),
  });
  const isMissing = about?.kind === 'Contact' && activity.ContactActivity.length === 0;
  return isMissing ? invite(whole, about.record) : whole;
}
