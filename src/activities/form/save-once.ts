import { create, type SaveResult, update } from '../../data/back-end';
import type { Activity } from '../../data/kinds/activities';
import { getWholeActivity } from '../../data/look-ups';
import { change, isNew, markChanged, type Tracked } from '../../data/record';
import type { Attendee } from '../attendees/attendees';

/**
 * Those who attend now, and whom a lost save has invited: they are the rows that the back end has. Whoever is among
 * `invited` alone has been taken out since.
 */
function compare<R extends Attendee>(
  [key, mark]: readonly [key: keyof R, mark: keyof R],
  now: readonly R[],
  sent: readonly R[],
  stored: readonly R[],
) {
  const find = (rows: readonly R[], row: R) => rows.find(other => other[key] === row[key]);
  const invited = stored.filter(row => find(sent.filter(isNew), row));
  const attending = now.map(row => {
    const same = isNew(row) && find(stored, row);
    return same ? change(same, { [mark]: row[mark] } as Partial<R>) : row;
  });
  return { invited, attending };
}

const isStored = (row: Tracked) => !isNew(row);

/** What is left to be saved after a save that has arrived, though its answer was lost. */
function continueFrom(now: Activity, sent: Activity, stored: Activity): Activity {
  const { EMActivity, ContactActivity, RecurrActivityException, ActivityCustomTabFields } = now;
  const staff = compare(['Employee', 'Owner'], EMActivity, sent.EMActivity, stored.EMActivity);
  const guests = compare(
    ['ContactID', 'PrimaryInd'],
    ...([ContactActivity, sent.ContactActivity, stored.ContactActivity] as const),
  );
  const withInvited = change(now, {
    EMActivity: [...EMActivity, ...staff.invited],
    ContactActivity: [...ContactActivity, ...guests.invited],
  });
  const left = change(withInvited, {
    EMActivity: staff.attending,
    ContactActivity: guests.attending,
    RecurrActivityException: RecurrActivityException.filter(isStored),
    ActivityCustomTabFields: ActivityCustomTabFields.filter(isStored),
  });
  return markChanged(left);
}

/** What was sent last of activities, where the answer was lost. */
const unanswered = new Map<string | null, Activity>();

/** Creates or updates an activity. Who tries again after a lost answer neither adds nor invites anything twice. */
export async function saveOnce(now: Activity): Promise<SaveResult<Activity>> {
  const { ActivityID } = now;
  const sent = unanswered.get(ActivityID);
  const stored = sent && (await getWholeActivity(now));
  const left = stored ? continueFrom(now, sent, stored) : now;
  const result = await (isNew(left) ? create(left) : update(left));
  if (result.isUnanswered) unanswered.set(ActivityID, now);
  else if (result.success) unanswered.delete(ActivityID);
  return result;
}
