import type { SaveResult } from '../../data/back-end';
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

/**
 * Saves an activity. `ownKey` is for a day that leaves its series: a second try has the same one, so that the back end
 * can tell if the first has reached it after all.
 */
export function saveActivity(edited: Activity, ownKey: string): Promise<SaveResult<Activity>> {
  const { StartDate, EndDate, ReminderInd, PIMInd } = edited;
  const timed = change(edited, {
    PIMInd: PIMInd || 'N',
    ...(ReminderInd === 'Y' && { ReminderDate: StartDate }),
    // Lists show these, and not every reply to a save has them.
    ...{ origStart: StartDate, origEnd: EndDate },
  });
  if (isNew(timed)) return saveOnce(timed);
  return saveOnce(isOccurrence(timed) ? takeOut(timed, ownKey) : markChanged(timed));
}
