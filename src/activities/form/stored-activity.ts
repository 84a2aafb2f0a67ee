import { getDateFromStringWithTime, toSavedMoment } from '../../data/dates';
import type { Activity } from '../../data/kinds/activities';
import { change } from '../../data/record';
import type { About } from '../../records/about';
import { getBounds } from '../details/when';
import { invite } from './new-activity';

/** What stays the same stays as the back end wrote it. */
const writeMoment = (before: string | null, moment: Date | undefined) =>
  getDateFromStringWithTime(before)?.getTime() === moment?.getTime()
    ? before
    : (toSavedMoment(moment) ?? null);

/** An activity that the back end has, as its form begins with it: with all of its days, and whom it is about. */
export function prepareActivity(activity: Activity, about?: About): Activity {
  const { start, end } = getBounds(activity);
  const whole = change(activity, {
    StartDate: writeMoment(activity.StartDate, start),
    EndDate: writeMoment(activity.EndDate, end),
  });
  const isMissing = about?.kind === 'Contact' && activity.ContactActivity.length === 0;
  return isMissing ? invite(whole, about.record) : whole;
}
