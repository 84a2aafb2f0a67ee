import type { SaveResult } from '../../data/back-end';
import { createGuid } from '../../data/keys';
import { type Activity, activityExceptionKind } from '../../data/kinds/activities';
import { change, isNew, markChanged, newRecord } from '../../data/record';
import { text } from '../../localization/text';
import { showVersion1600Features } from '../../shell/feature-gates';
import { showMessage } from '../../shell/message-box';
import { copyActivity } from './new-activity';
import { saveOnce } from './save-once';

/** One day of a series can be changed by itself. Older gateways only know the whole of it. */
export const isOccurrence = ({ RecurrenceInd }: Activity) =>
  RecurrenceInd === 'Y' && showVersion1600Features();

/** Asks before a day leaves its series. */
export const confirmOccurrence = async () =>
  (await showMessage({
    text: text('crm.commonfields.messages.SaveRecurringRecord'),
    buttons: [
      { id: 'yes', text: text('common.Yes') },
      { id: 'cancel', text: text('common.Cancel') },
    ],
  })) === 'yes';

/** The day becomes an activity of its own, and the series goes on without it. */
function takeOut(occurrence: Activity, key: string): Activity {
  const { ActivityID: series, StartDate } = occurrence;
  return copyActivity(occurrence, key, {
    ...{ RecurrID: series, RecurrenceInd: 'N', InstanceStartDate: null },
    RecurrActivityException: [newRecord(activityExceptionKind, { ActivityID: series, StartDate })],
  });
}

/** The keys of days that are about to leave their series. A second try has the same one, so nobody gets the day twice. */
const ownKeys = new Map<string, string>();

async function saveOccurrence(occurrence: Activity): Promise<SaveResult<Activity>> {
  const { ActivityID, InstanceStartDate, StartDate } = occurrence;
  const day = `${ActivityID} ${InstanceStartDate || StartDate}`;
  const key = ownKeys.get(day) ?? createGuid();
  ownKeys.set(day, key);
  const result = await saveOnce(takeOut(occurrence, key));
  if (result.success) ownKeys.delete(day);
  return result;
}

export function saveActivity(edited: Activity): Promise<SaveResult<Activity>> {
  const { StartDate, EndDate, ReminderInd, PIMInd } = edited;
  const timed = change(edited, {
    PIMInd: PIMInd || 'N',
    ...(ReminderInd === 'Y' && { ReminderDate: StartDate }),
    // Lists show these, and not every reply to a save has them.
    ...{ origStart: StartDate, origEnd: EndDate },
  });
  if (isNew(timed)) return saveOnce(timed);
  return isOccurrence(timed) ? saveOccurrence(timed) : saveOnce(markChanged(timed));
}
