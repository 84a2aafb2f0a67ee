import { readOne } from '../../data/back-end';
import { getDateFromStringWithTime, toSavedMoment } from '../../data/dates';
import { createGuid } from '../../data/keys';
import { type Activity, activityExceptionKind, activityKind } from '../../data/kinds/activities';
import { change, getBefore, isNew, markChanged, newRecord, rebase } from '../../data/record';
import { readForSave, type Saver, startSaving } from '../../data/save';
import { text } from '../../localization/text';
import { showVersion1600Features } from '../../shell/feature-gates';
import { showMessage } from '../../shell/message-box';
import { copyActivity } from './new-activity';

const isOfSeries = (activity: Activity) => activity.RecurrenceInd === 'Y' && !isNew(activity);

/** One day of a series can be changed by itself. Older gateways only know the whole of it. */
export const isOccurrence = (activity: Activity) => isOfSeries(activity) && showVersion1600Features();

const isMoved = (activity: Activity) => {
  const { StartDate, EndDate, AllDayEventInd } = getBefore(activity);
  return (
    activity.StartDate !== StartDate ||
    activity.EndDate !== EndDate ||
    activity.AllDayEventInd !== AllDayEventInd
  );
};

/** Asks before a change of one day does something to its series: it leaves that, or all days follow. */
export async function confirmSeries(edited: Activity): Promise<boolean> {
  if (!isOfSeries(edited) || !(isOccurrence(edited) || isMoved(edited))) return true;
  const answer = await showMessage({
    text: isOccurrence(edited)
      ? text('crm.commonfields.messages.SaveRecurringRecord')
      : 'This activity takes place on several days. All of them will move. Do you still want to save your changes?',
    buttons: [
      { id: 'yes', text: text('common.Yes') },
      { id: 'cancel', text: text('common.Cancel') },
    ],
  });
  return answer === 'yes';
}

/** The times under which older gateways keep a series: those of its first day, moved as far as the user has moved this one. */
function getSeriesTimes(day: Activity) {
  const before = getBefore(day);
  const move = (first: string | null, from: string | null, to: string | null) => {
    const [start, ...moments] = [first, from, to].map(getDateFromStringWithTime);
    const [old, now] = moments;
    return start && old && now && +old !== +now ? toSavedMoment(new Date(+start + +now - +old))! : first;
  };
  return {
    StartDate: move(day.origStart, before.StartDate, day.StartDate),
    EndDate: move(day.origEnd, before.EndDate, day.EndDate),
  };
}

/** What follows from the rest of an activity. */
function finish(activity: Activity): Activity {
  const times = isOfSeries(activity) ? getSeriesTimes(activity) : activity;
  const { StartDate, EndDate } = times;
  return change(activity, {
    ...{ StartDate, EndDate, PIMInd: activity.PIMInd || 'N' },
    ...(activity.ReminderInd === 'Y' && { ReminderDate: StartDate }),
    // Lists show these, and not every reply to a save has them.
    ...{ origStart: StartDate, origEnd: EndDate },
  });
}

/** The day becomes an activity of its own, and the series goes on without it. */
function takeOut(day: Activity, key: string): Activity {
  const { ActivityID: series, InstanceStartDate } = day;
  // The series knows the day as it was, wherever it has been moved to.
  const StartDate = InstanceStartDate || getBefore(day).StartDate;
  return copyActivity(day, key, {
    ...{ RecurrID: series, RecurrenceInd: 'N', InstanceStartDate: null },
    RecurrActivityException: [newRecord(activityExceptionKind, { ActivityID: series, StartDate })],
  });
}

/** Saves one day of a series. A second try has the same key, so nobody gets the day twice. */
function startSavingDay(): Saver<Activity> {
  const key = createGuid();
  let day: Activity;
  const saver = startSaving<Activity>(async own => {
    // It has left the series by an earlier try.
    if (!isNew(own)) return finish(own);
    const stored = await readOne(activityKind, getBefore(day), [], readForSave);
    if (stored) return finish(takeOut(rebase(day, stored), key));
    await showMessage({ text: text('common.NoDataFound') });
    return undefined;
  });
  return {
    save(edited) {
      day = edited;
      return saver.save(takeOut(day, key));
    },
  };
}

/** Saves an activity from one screen. */
export function startSavingActivity(activity: Activity): Saver<Activity> {
  if (isOccurrence(activity)) return startSavingDay();
  const saver = startSaving(finish);
  return { save: edited => saver.save(isNew(edited) ? edited : markChanged(edited)) };
}
