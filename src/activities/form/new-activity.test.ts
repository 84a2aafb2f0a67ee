/*
 * Checks the activities that the form starts with: new ones, opened ones that lack their contact,
 * and follow-ups. Records come from the look-ups of the test firm or from raw rows, go through the
 * creating functions, and are mostly compared after `writeRecord`, as they would be sent.
 * `toMatchObject` ignores fields that an expectation leaves out, but arrays must have the same
 * length, so an extra attendee fails a test. Clock and edition are set before each test, because
 * both decide what is created.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { activityKind } from '../../data/kinds/activities';
import { getClientById, getContactById, getEmployeeById, getOpportunityById } from '../../data/look-ups';
import { change, readRecord, writeRecord } from '../../data/record';
import type { About, ActivitySort } from '../../records/about';
import { settings } from '../../shell/settings';
import { useFirm } from '../../testing';
import { createActivity, createFollowUp, inviteOwn } from './new-activity';

const firm = useFirm();
beforeEach(() => {
  // Two tests switch this on and leave it on, so it has to be reset here.
  settings.IsTarvikCRM = false;
  // Only `Date` is faked, so look-ups that wait on real timers still finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 5, 14, 31) });
  // Vitest runs a function returned from `beforeEach` after the test, which gives the real clock
  // back.
  return () => vi.useRealTimers();
});

const find = { Contact: getContactById, Client: getClientById, Opportunity: getOpportunityById };

/** What the back end would get of an activity that was started from a record. */
async function start(kind: About['kind'], id: unknown, sort: ActivitySort = 'Activity') {
  const about = { kind, sort, record: await find[kind](String(id)) } as About;
  // Only an opportunity needs this second look-up, since its record holds just the id and name of
  // its contact, not the whole contact that `createActivity` invites.
  const contact = about.kind === 'Opportunity' ? await getContactById(about.record.ContactID) : undefined;
  return writeRecord(createActivity(await getEmployeeById('00101'), about, contact));
}

const isNew = { transType: 'I' };
/**
 * From 14:31 the next half hour runs from 15:00 to 15:30 on the local clock, expected here as
 * 20:00 to 20:30 in saved form.
 */
const soon = { StartDate: '2026-03-05T20:00:00.000', EndDate: '2026-03-05T20:30:00.000' };
const reminder = { ReminderInd: 'Y', ReminderUnit: 15, ReminderMinHrDay: 'Minutes' };

test('what is added is the user’s own, and begins with the next half hour', async () => {
  const added = writeRecord(createActivity(await getEmployeeById('00101')));
  expect(added).toMatchObject({
    ...isNew,
    ...soon,
    ...reminder,
    Employee: '00101',
    Type: null,
    Subject: null,
    Priority: 'Medium',
    ShowTimeAs: 'Busy',
    PIMInd: 'N',
    ContactActivity: [],
    EMActivity: [{ ...isNew, ActivityID: added.ActivityID, Employee: '00101', Owner: 'Y' }],
    ActivityCustomTabFields: [{ ...isNew, ActivityID: added.ActivityID }],
  });
});

test('an activity is about the record from which it was started', async () => {
  const guest = (ContactID: unknown) => [{ ...isNew, ContactID, PrimaryInd: 'Y' }];
  // A client brings no person along, so nobody attends as a contact.
  expect(await start('Client', 'F1')).toMatchObject({ ClientID: 'F1', ContactID: null, ContactActivity: [] });
  expect(await start('Contact', 'F1C2')).toMatchObject({
    ClientID: 'F1',
    ContactID: 'F1C2',
    Vendor: null,
    ContactActivity: guest('F1C2'),
  });
  // The client is filled in from the opportunity before its contact is invited, so the contact
  // attends on behalf of F1.
  expect(await start('Opportunity', 'P1')).toMatchObject({
    OpportunityID: 'P1',
    ClientID: 'F1',
    ContactID: 'F1C1',
    ContactActivity: guest('F1C1'),
  });
  const { ContactID } = firm().records.contacts.find(({ Type }) => Type === 'V')!;
  expect(await start('Contact', ContactID)).toMatchObject({
    ClientID: null,
    Vendor: 'V3',
    ContactID,
    ContactIDForVendor: ContactID,
    ContactActivity: guest(ContactID),
  });
  // A contact of neither kind counts as a client's.
  firm().records.contacts.find(row => row.ContactID === 'F1C2')!.Type = null;
  // `invite` treats every type but V as C, so the missing type still yields client F1.
  expect(await start('Contact', 'F1C2')).toMatchObject({ ClientID: 'F1', ContactActivity: guest('F1C2') });
});

test('whoever an edited activity is about attends as the primary contact, and it stays with its client', async () => {
  const record = (await getContactById('F1C2'))!;
  // The row has an id and is read as stored, not new, so the contact's own client F1 must not
  // replace F7.
  const row = { ActivityID: 'A1', ClientID: 'F7', ClientName: 'Larkspur University' };
  const opened = inviteOwn(readRecord(activityKind, row), {
    kind: 'Contact',
    sort: 'Activity',
    record,
  });
  expect(writeRecord(opened)).toMatchObject({
    ClientID: 'F7',
    ContactID: 'F1C2',
    ContactActivity: [{ ...isNew, ContactID: 'F1C2', PrimaryInd: 'Y' }],
  });
  expect(opened.ClientName).toBe('Larkspur University');
  // Even with no client to keep, a stored activity does not take F1 from the contact; only a new
  // one would.
  const withoutClient = inviteOwn(readRecord(activityKind, { ActivityID: 'A1' }), {
    kind: 'Contact',
    sort: 'Activity',
    record,
  });
  expect(withoutClient).toMatchObject({ ClientID: null, ContactID: 'F1C2' });
});

test('the CRM-only edition knows touchpoints and milestones', async () => {
  settings.IsTarvikCRM = true;
  const touchpoint = { Subject: 'Touchpoint', Type: 'Touchpoint' };
  expect(await start('Contact', 'F1C1', 'Touchpoint')).toMatchObject(touchpoint);
  // A milestone gets its type but no subject; only a touchpoint uses its name for both.
  expect(await start('Opportunity', 'P1', 'Milestone')).toMatchObject({ Subject: null, Type: 'Milestone' });
});

test('what follows is the same with the same people, soon, to be done, and once', () => {
  // The second contact row names nobody, so the copy has to drop it and keep one guest.
  const before = readRecord(activityKind, {
    ActivityID: 'A1',
    Type: 'Call',
    Subject: 'Ask Amara',
    Notes: '<p>Roof</p>',
    ClientID: 'F1',
    CompletionInd: 'Y',
    TaskCompletionDate: '2026-01-05T20:00:00',
    StartDate: '2026-01-05T20:00:00',
    RecurrID: 'A0',
    RecurrType: 'D',
    RecurrDailyFreq: 2,
    MaxOccurences: 4,
    RecurrenceInd: 'Y',
    ActivityAttendeesRow: [{ ActivityID: 'A1', Employee: '00102', Owner: 'Y' }],
    ActivityContactsRow: [{ ActivityID: 'A1', ContactID: 'F1C1', PrimaryInd: 'Y' }, { ActivityID: 'A1' }],
  });
  const next = writeRecord(createFollowUp(before));
  const { ActivityID } = next;
  expect(ActivityID).toMatch(/^demo/);
  // The recurrence fields go back to what a blank record holds, null or 0, and the rows of people
  // carry the new id instead of A1.
  expect(next).toMatchObject({
    ...isNew,
    ...soon,
    ...reminder,
    Type: 'Call',
    Subject: 'Follow-up : Ask Amara',
    ClientID: 'F1',
    CompletionInd: 'N',
    TaskCompletionDate: null,
    RecurrID: null,
    RecurrType: null,
    RecurrDailyFreq: 0,
    MaxOccurences: 0,
    EMActivity: [{ ...isNew, ActivityID, Employee: '00102', Owner: 'Y' }],
    ContactActivity: [{ ...isNew, ActivityID, ContactID: 'F1C1', PrimaryInd: 'Y' }],
  });
  // What lasts all day has no hours of its own, however late it is.
  vi.setSystemTime(new Date(2026, 2, 5, 23, 20));
  // At 23:20 the next half hour ends at midnight, already the next day. `getDefaults` therefore
  // passes the start as the end too, which keeps the whole day on March 5.
  expect(writeRecord(createFollowUp(change(before, { AllDayEventInd: 'Y' })))).toMatchObject({
    AllDayEventInd: 'Y',
    StartDate: '2026-03-05T13:00:00.000',
    EndDate: '2026-03-05T22:00:00.000',
  });
  settings.IsTarvikCRM = true;
  const touchpoint = writeRecord(createFollowUp(before));
  // In this edition the mark goes before the notes, markup included, and the subject stays as it
  // was.
  expect(touchpoint).toMatchObject({ Subject: 'Ask Amara', Notes: 'Follow-up : <p>Roof</p>' });
});
