import { readForSave, readOne } from '../../data/back-end';
import { readMoment, toSavedMoment } from '../../data/dates';
import { createGuid } from '../../data/keys';
import { type Activity, activityExceptionKind, activityKind } from '../../data/kinds/activities';
import { change, getBefore, isNew, markChanged, newRecord, settle } from '../../data/record';
import {
  applyChanges,
  erase,
  eraseDay,
  reportGone,
  type SaveResult,
  type Saver,
  startSaving,
} from '../../data/save';
import { text } from '../../localization/text';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { showMessage } from '../../shell/message-box';
import { copyActivity } from './new-activity';

/** Saves an activity from one screen, or erases it there. */
interface ActivitySaver extends Saver<Activity> {
  erase(): Promise<SaveResult<Activity>>;
}

const isOfSeries = (activity: Activity) => activity.RecurrenceInd === 'Y' && !isNew(activity);

/** One day of a series can be changed by itself: it becomes an activity of its own. */
export const isOccurrence = (activity: Activity) => isOfSeries(activity) && isGatewayAtLeast('1.6');

/** Older gateways only know the whole series, whichever of its days the user has opened. */
export const isWholeSeries = (activity: Activity) => isOfSeries(activity) && !isGatewayAtLeast('1.6');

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
  if (!isOccurrence(edited) && !(isWholeSeries(edited) && isMoved(edited))) return true;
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

type Bounds = Pick<Activity, 'StartDate' | 'EndDate'>;

/** Adds what follows from the rest of an activity. */
const finish = (activity: Activity, { StartDate, EndDate }: Bounds = activity): Activity =>
  change(activity, {
    StartDate,
    EndDate,
    PIMInd: activity.PIMInd || 'N',
    ...(activity.ReminderInd === 'Y' && { ReminderDate: StartDate }),
    // Lists show these, and not every reply to a save has them.
    origStart: StartDate,
    origEnd: EndDate,
  });

/** The day becomes an activity of its own, and the series goes on without it. */
function takeOut(day: Activity, key: string): Activity {
  const { ActivityID: series, InstanceStartDate } = day;
  // The series knows the day as it was, wherever it has been moved to.
  const StartDate = InstanceStartDate || getBefore(day).StartDate;
  return copyActivity(day, key, {
    RecurrID: series,
    RecurrenceInd: 'N',
    InstanceStartDate: null,
    RecurrActivityException: [newRecord(activityExceptionKind, { ActivityID: series, StartDate })],
  });
}

/** All tries to save a day use the same key, so nobody gets it twice, and it leaves the series once. */
function startSavingDay(day: Activity): ActivitySaver {
  const ActivityID = createGuid();
  let edited = day;
  const saver = startSaving<Activity>(async own => {
    if (!isNew(own)) {
      const stored = own.RecurrActivityException.filter(row => !isNew(row));
      return finish(change(own, { RecurrActivityException: stored }));
    }
    const readStored = () => readOne(activityKind, day, [], readForSave);
    const changed = await applyChanges(edited, (await readStored()) ?? reportGone(), readStored);
    return finish(takeOut(changed, ActivityID));
  });
  return {
    save(changed) {
      edited = changed;
      return saver.save(takeOut(changed, ActivityID));
    },
    async erase() {
      // A try that nobody has answered may have taken it out.
      const own = edited === day ? undefined : await readOne(activityKind, { ActivityID });
      return own ? erase(own) : eraseDay(day);
    },
  };
}

/** When a series begins that is to move as far as the user has moved one of its days. */
function moveSeries(day: Activity): Bounds {
  const before = getBefore(day);
  const move = (first: string | null, ...moments: (string | null)[]) => {
    const [start, from, to] = [first, ...moments].map(readMoment);
    return start && from && to ? toSavedMoment(new Date(+start + +to - +from))! : first;
  };
  return {
    StartDate: move(before.origStart, before.StartDate, day.StartDate),
    EndDate: move(before.origEnd, before.EndDate, day.EndDate),
  };
}

/** A series has the times of its first day. The user goes on with the day that they have opened. */
function startSavingSeries(): Saver<Activity> {
  let edited: Activity;
  const saver = startSaving<Activity>(series => {
    const { origStart, origEnd } = getBefore(series);
    return finish(series, isMoved(edited) ? moveSeries(edited) : { StartDate: origStart, EndDate: origEnd });
  });
  return {
    async save(day) {
      edited = day;
      const result = await saver.save(day);
      if (!result.success) return result;
      // The reply speaks of the first one.
      const { StartDate, EndDate } = day;
      return { ...result, data: settle(result.data, { StartDate, EndDate, InstanceStartDate: null }) };
    },
  };
}

export function startSavingActivity(activity: Activity): ActivitySaver {
  if (isOccurrence(activity)) return startSavingDay(activity);
  const saver = isWholeSeries(activity) ? startSavingSeries() : startSaving<Activity>(finish);
  return {
    save: edited => saver.save(isNew(edited) ? edited : markChanged(edited)),
    erase: () => erase(activity),
  };
}
