import { toSavedMoment } from '../../data/dates';
import { createGuid } from '../../data/keys';
import {
  type Activity,
  activityContactKind,
  activityEmployeeKind,
  activityKind,
} from '../../data/kinds/activities';
import type { Contact } from '../../data/kinds/contacts';
import { createCustomRows } from '../../data/kinds/custom-rows';
import type { EmployeeLookup } from '../../data/kinds/staff';
import { change, isNew, newRecord } from '../../data/record';
import { getFullName } from '../../localization/names';
import type { About, ActivitySort } from '../../records/about';
import { settings } from '../../shell/settings';
import { addEmployee, makeOwner } from '../attendees/owner';
import { addPrimary } from '../attendees/primary-contacts';
import { usualReminder } from './reminder';
import { createTimes, setAllDay } from './times';

export const getSort = (about?: About): ActivitySort =>
  settings.IsTarvikCRM ? (about?.sort === 'Milestone' ? 'Milestone' : 'Touchpoint') : 'Activity';

/** What every activity begins with that is made here, now. */
function getDefaults(isAllDay = false) {
  const soon = createTimes();
  const { start, end } = isAllDay ? setAllDay({ start: soon.start, end: soon.start }) : soon;
  const { ReminderUnit, ReminderMinHrDay } = usualReminder;
  return {
    StartDate: toSavedMoment(start),
    EndDate: toSavedMoment(end),
    ShowTimeAs: 'Busy',
    ReminderInd: 'Y',
    ReminderUnit: Number(ReminderUnit),
    ReminderMinHrDay,
  };
}

/**
 * Has the contact whom an activity is about attend as the primary one, and the activity name it. Whoever the contact
 * works for, the activity stays with the client and the vendor that it has; only a new one takes the contact's client.
 */
function invite(activity: Activity, contact: Contact): Activity {
  const { ContactID, Type, ClientID, Vendor } = contact;
  const guest = change(contact, {
    Type: Type === 'V' ? 'V' : 'C',
    ClientID: activity.ClientID || (isNew(activity) ? ClientID : null),
    Vendor: activity.Vendor || Vendor,
  });
  return change(addPrimary(activity, guest), { ContactID, ContactName: getFullName(contact) });
}

/** Whoever an activity is about attends it, also one that the back end has without. */
export const inviteOwn = (activity: Activity, about?: About): Activity =>
  about?.kind === 'Contact' && activity.ContactActivity.length === 0
    ? invite(activity, about.record)
    : activity;

/** What follows from the record from which the activity was started. `contact` is the one of an opportunity. */
function fillIn(activity: Activity, about: About, contact: Contact | undefined): Activity {
  if (about.kind === 'Contact') return invite(activity, about.record);
  if (about.kind === 'Client') {
    const { ClientID, Name: ClientName } = about.record;
    return change(activity, { ClientID, ClientName });
  }
  const { OpportunityID, Name: OppName, ClientID, clName, ContactID, ctName } = about.record;
  const filled = change(activity, {
    OpportunityID,
    OppName,
    ClientID,
    ClientName: clName,
    ContactID,
    ContactName: ctName,
  });
  // Whoever the contact works for speaks for the client here.
  return contact ? invite(filled, change(contact, { Type: 'C', ClientID, Company: clName })) : filled;
}

/** An activity for the form to add one. Without an owner it is nobody's yet. */
export function createActivity(owner?: EmployeeLookup, about?: About, contact?: Contact): Activity {
  const ActivityID = createGuid();
  const sort = getSort(about);
  const activity = newRecord(activityKind, {
    ActivityID,
    Priority: 'Medium',
    ...getDefaults(),
    ...(sort !== 'Activity' && { Type: sort, TypeName: sort }),
    ...(sort === 'Touchpoint' && { Subject: sort }),
    ActivityCustomTabFields: createCustomRows('Activity', ActivityID),
  });
  const owned = owner ? addEmployee(activity, owner) : activity;
  const [employee] = owned.EMActivity;
  const own = employee ? makeOwner(owned, employee) : owned;
  return about ? fillIn(own, about, contact) : own;
}

/** A new activity like another one, with the same people. */
export function copyActivity(activity: Activity, ActivityID: string, more: Partial<Activity>): Activity {
  const own = { ActivityID };
  return newRecord(activityKind, {
    ...activity,
    ...own,
    EMActivity: activity.EMActivity.map(row => newRecord(activityEmployeeKind, { ...row, ...own })),
    ContactActivity: activity.ContactActivity.filter(({ ContactID }) => ContactID).map(row =>
      newRecord(activityContactKind, { ...row, ...own }),
    ),
    ActivityCustomTabFields: createCustomRows('Activity', ActivityID),
    ...more,
  });
}

const mark = 'Follow-up : ';
const longestSubject = 255;

/** What comes after an activity: the same, soon, still to be done, and only once. */
export function createFollowUp(activity: Activity): Activity {
  const { Subject, Notes } = activity;
  const blank = newRecord(activityKind);
  const notTaken = Object.entries(blank).filter(([name]) => /^(Recurr|MaxOccurences|Instance)/.test(name));
  return copyActivity(activity, createGuid(), {
    ...Object.fromEntries(notTaken),
    ...getDefaults(activity.AllDayEventInd === 'Y'),
    CompletionInd: 'N',
    TaskCompletionDate: null,
    ...(settings.IsTarvikCRM
      ? { Notes: mark + (Notes ?? '') }
      : { Subject: (mark + (Subject ?? '')).slice(0, longestSubject) }),
  });
}
