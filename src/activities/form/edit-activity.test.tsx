/*
 * Drives the forms for adding and editing through the page, against the firm that useFirm
 * provides. A test starts editActivity or addActivity without awaiting it, works the fields and
 * buttons by their data-item, and then awaits the promise for how it ended: the activity saved
 * last, or 'erased'. What was sent is read from the firm's journal, what is stored from its
 * records or through the calendar. A form lingers after it is left, so isLeft has to come before
 * the next one, or its buttons would be mistaken for those of the new form.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { configuration, design } from '../../../gateway/data/configuration';
import { loseAnswer } from '../../../gateway/firm';
import { read } from '../../data/back-end';
import { toDayText } from '../../data/dates';
import { type Activity, activityKind, calendarKind } from '../../data/kinds/activities';
import { getClientById, getContactById, getOpportunityById } from '../../data/look-ups';
import { readRecord } from '../../data/record';
import type { About } from '../../records/about';
import { settings } from '../../shell/settings';
import { setServerVersion } from '../../shell/versions';
import { pickOnIphone, showScreen, useFirm } from '../../testing';
import { addActivity, editActivity } from './edit-activity';

const firm = useFirm();
beforeEach(() => {
  // The settings are one object for all tests here, and some switch it to the CRM-only edition.
  // Each test therefore begins by going back to the full one.
  settings.IsTarvikCRM = false;
  showScreen(() => null);
});

/**
 * Gives null at once, so this is the one for saying that something isn't there. To work with an
 * element use get, which waits until it has been drawn.
 */
const find = <E extends HTMLElement>(item: string) => document.querySelector<E>(`[data-item="${item}"]`);
const get = <E extends HTMLElement>(item: string) => vi.waitUntil(() => find<E>(item));
const tap = async (item: string) => (await get(item)).click();

/** A form stays for a moment when it has been left. */
const isLeft = () => vi.waitUntil(() => !find('btnSave'));

/** Reads a message box, and closes it. */
async function answer(button: string) {
  // The box may come only after an answer of the back end, so it is waited for.
  const box = await vi.waitUntil(() => document.querySelector<HTMLElement>('[data-view="messagebox"]'));
  const message = box.querySelector('p')!.textContent;
  box.querySelector<HTMLElement>(`[data-item="${button}"]`)!.click();
  // Waits for this very box to go. Otherwise a second answer right after could find the old one
  // and press its button again.
  await vi.waitUntil(() => !box.isConnected);
  return message;
}

/** Changes a field as the phone's own picker does. */
async function pick(name: string, value: string) {
  const field = await get<HTMLInputElement | HTMLSelectElement>(name);
  field.value = value;
  // Setting a value by script raises no event, so the form would never hear of it.
  field.dispatchEvent(new Event('change', { bubbles: true }));
}

const getMissing = async () =>
  [...(await get('errPanel')).querySelectorAll('li')].map(({ textContent }) => textContent);

/** What the form has, and of that what can be changed. */
async function getFields() {
  await get('btnSave');
  const fields = [...document.querySelectorAll<HTMLElement>('fieldset [data-item]')];
  const names = (all: HTMLElement[]) => all.map(({ dataset }) => dataset.item);
  // A field that can't be changed sits inside something inert. The form still shows it, so it is
  // in all but not in open.
  return { all: names(fields), open: names(fields.filter(field => !field.closest('[inert]'))) };
}

/**
 * Gives the first record of each call to a service, oldest first, so two tries to save give two
 * entries to compare.
 */
const sentTo = (service: string) =>
  firm()
    .journal.filter(call => call.service === service)
    .map(({ body }) => (body.data as Record<string, unknown>[])[0]!);

/**
 * Reads as the calendar does: a series comes back as one entry for each of its days, which share
 * their ActivityID until one leaves.
 */
const findEntries = async (subject: string) =>
  (await read(calendarKind, 'GetCalendar')).filter(({ Subject }) => Subject === subject);

const review = 'Public roof: client review';

test('an entry of the calendar keeps all that nobody has changed, and nobody is invited twice', async () => {
  const stored = firm().records.activities.find(({ Subject }) => Subject === review)!;
  // The copy is taken before the edit, since the firm changes its stored record in place. ModDate
  // is kept out of it because saving may change it.
  const { ModDate, ...before } = stored;
  const [entry] = await findEntries(review);
  const edited = editActivity(entry!);
  await pick('Priority', 'High');
  await tap('btnSave');
  expect(await edited).toMatchObject({ ActivityID: before.ActivityID, Priority: 'High', ContactID: 'F1C1' });
  // The people who already attend must not be sent as new ones. Both lists are empty, as only the
  // priority has changed.
  expect(sentTo('UpdateActivities')).toMatchObject([{ transType: 'U', EMActivity: [], ContactActivity: [] }]);
  expect(stored).toMatchObject({ ...before, Priority: 'High' });
});

test('a day of a series leaves it, once the user and the back end agree', async () => {
  const days = await findEntries('Quay Tower stand-up');
  // The second of three days is edited, so that the series has a day on either side to keep.
  const [, day] = days;
  const edited = editActivity(day!);
  // To a day that the series has, too
  await pick('StartDatePicker', toDayText(new Date(`${days[2]!.StartDate}Z`)));
  await pick('tmStartTime', '11:00');
  await tap('btnSave');
  // Saying no sends nothing and leaves the form as it is, ready for the next try.
  expect(await answer('cancel')).toContain('a single occurence');
  expect(sentTo('CreateActivities')).toEqual([]);

  // The back end refuses once, in an answer that arrives. The form must then still have the user's
  // 11:00.
  firm().next('CreateActivities', () =>
    Response.json({ d: { success: false, data: [], message: 'Not now.' } }),
  );
  await tap('btnSave');
  await answer('yes');
  expect(await answer('ok')).toBe('Not now.');
  expect((await get<HTMLInputElement>('tmStartTime')).value).toBe('11:00');
  await tap('btnSave');
  await answer('yes');

  const own = (await edited) as Activity;
  // Both tries have to send the same record, with the same new ActivityID. An ID made afresh for
  // each try could store the day twice.
  const [refused, sent] = sentTo('CreateActivities');
  // Had the first one arrived after all, the back end could tell.
  expect(sent).toEqual(refused);
  const { ActivityID } = sent!;
  // The day becomes an activity of its own, and the series A100 gets an exception for it. That
  // exception carries the day's former start, not the one just picked, as it tells which day to
  // leave out. The rows for people and custom fields carry the new ID.
  expect(sent).toMatchObject({
    transType: 'I',
    RecurrID: 'A100',
    RecurrActivityException: [{ transType: 'I', ActivityID: 'A100', StartDate: day!.StartDate }],
    EMActivity: [{ ActivityID, Owner: 'Y', transType: 'I' }, { ActivityID }],
    ContactActivity: [{ ActivityID, ContactID: 'F1C2', transType: 'I' }],
    ActivityCustomTabFields: [{ ActivityID, transType: 'I' }],
  });
  expect(own).toMatchObject({ ActivityID, RecurrenceInd: 'N' });
  // The day that left has the same subject, and was even moved to the date of another one. Only
  // the ID tells it from those that stayed.
  const left = (await findEntries('Quay Tower stand-up')).filter(entry => entry.ActivityID === 'A100');
  expect(left.map(({ StartDate }) => StartDate)).toEqual([days[0]!.StartDate, days[2]!.StartDate]);
});

test('on old gateways a series changes as a whole, and moves only as far as the user wants', async () => {
  // The version is set twice: for the firm that answers, and for the app that decides by it how to
  // save.
  firm().options.gatewayVersion = '1.5.0.0';
  setServerVersion('1.5.0.0');
  const readDays = async () => (await findEntries('Quay Tower stand-up')).map(({ StartDate }) => StartDate);
  const before = await readDays();
  const [, day] = await findEntries('Quay Tower stand-up');
  const changed = editActivity(day!);
  // A change that moves nothing needs no question, so no box is answered here.
  await pick('Priority', 'High');
  await tap('btnSave');
  // The user goes on with the day that they have opened.
  expect(await changed).toMatchObject({ StartDate: day!.StartDate, Priority: 'High' });
  // Saving through the second day must not make its date the start of the whole series.
  expect(await readDays()).toEqual(before);
  await isLeft();

  // Goes on from what the first save returned, as a user would who opens the same day again.
  const moved = editActivity((await changed) as Activity);
  await pick('tmStartTime', '11:00');
  await tap('btnSave');
  expect(await answer('cancel')).toContain('All of them will move');
  // The answer to the first save is lost, so the app can't know whether the days have moved. The
  // second try must give 11:00 all the same, and not move them further.
  firm().next('UpdateActivities', loseAnswer);
  await tap('btnSave');
  await answer('yes');
  expect(await answer('ok')).toContain('no response');
  await tap('btnSave');
  await answer('yes');
  // The moments are UTC without saying so. The Z makes them that, and toTimeString gives the local
  // time, of which the first five characters are hours and minutes.
  const times = (await readDays()).map(StartDate => new Date(`${StartDate}Z`).toTimeString().slice(0, 5));
  expect(times).toEqual(['11:00', '11:00', '11:00']);
  // The result is still the second day, now at its new time.
  expect(await moved).toMatchObject({ StartDate: (await readDays())[1] });
  await isLeft();
  void editActivity((await moved) as Activity);
  await tap('btnDelete');
  // Here the series is edited as a whole, so deleting takes all of it, and the button has to say
  // so.
  expect((await get('confirm')).textContent).toBe('Delete All Days');
});

test('a day that may have left its series is deleted wherever it is', async () => {
  const [day] = await findEntries('Quay Tower stand-up');
  const edited = editActivity(day!);
  await pick('tmStartTime', '11:00');
  // After this the day may be in its series, or an activity of its own, or the app may wrongly
  // take it for one of them. Deleting must work regardless.
  firm().next('CreateActivities', loseAnswer);
  await tap('btnSave');
  await answer('yes');
  expect(await answer('ok')).toContain('no response');
  await tap('btnDelete');
  await tap('confirm');
  expect(await edited).toBe('erased');
  // Two of the three days are left: the third is neither in the series nor there on its own.
  expect(await findEntries('Quay Tower stand-up')).toHaveLength(2);
});

test('only who may do everything deletes: a day of a series, or an activity', async () => {
  // With 'A' the button is missing altogether, with 'F' it is there. The entries are read once and
  // used for both parts.
  settings.UserSecurity = { Activities: 'A' };
  const [first, second] = await findEntries('Quay Tower stand-up');
  void editActivity(first!);
  await get('btnSave');
  expect(find('btnDelete')).toBeNull();
  await tap('btnCancel');
  await isLeft();

  settings.UserSecurity = { Activities: 'F' };
  const edited = editActivity(second!);
  await tap('btnDelete');
  await tap('confirm');
  expect(await edited).toBe('erased');
  await isLeft();
  // A single day is deleted by its start, since its ID is that of the whole series.
  expect(sentTo('DeleteActivityRecurrInstance')).toMatchObject([{ StartDate: second!.StartDate }]);
  expect(await findEntries('Quay Tower stand-up')).toHaveLength(2);

  const [other] = await findEntries(review);
  const erased = editActivity(other!);
  await tap('btnDelete');
  await tap('cancel');
  // Until the declined question has gone, the next tap on confirm could hit the old one.
  await vi.waitUntil(() => !find('cancel'));
  await tap('btnDelete');
  await tap('confirm');
  expect(await erased).toBe('erased');
  expect(await findEntries(review)).toEqual([]);

  // A list that doesn't know yet that it has gone
  const gone = editActivity(other!);
  await tap('ok');
  // That it was gone already counts as erased, so that the list drops it too. The user gets a
  // message first.
  expect(await gone).toBe('erased');
});

// Follows one new activity from a type with times to a task and back, with the reminder set and
// cleared on the way.
test('a task has a time only for its reminder', async () => {
  void addActivity();
  // An end past midnight, to see that the detour through a task keeps this as well.
  await pick('tmStartTime', '23:30');
  await pick('tmEndTime', '00:45');
  await pick('Type', 'Call');
  // The end goes as soon as the type is a task. The start goes too, as there is no reminder yet.
  await vi.waitUntil(() => !find('tmEndTime'));
  expect(find('tmStartTime')).toBeNull();
  expect((await get('Reminder')).textContent).toBe('Reminder');
  await tap('Reminder');
  expect(await answer('ok')).toContain('does not support reminders on your device');
  await answer('done');
  expect((await get('Reminder')).textContent).toBe('Reminder15 Minutes');
  // The reminder brings the start time back, but at 12:00 and not at the 23:30 picked before: a
  // task has a time of its own.
  expect((await get<HTMLInputElement>('tmStartTime')).value).toBe('12:00');
  await tap('Reminder');
  await answer('clear');
  await vi.waitUntil(() => !find('tmStartTime'));
  await pick('Type', 'Visit');
  // It is none, after all: what was planned before still holds.
  const times = ['tmStartTime', 'tmEndTime'].map(async name => (await get<HTMLInputElement>(name)).value);
  expect(await Promise.all(times)).toEqual(['23:30', '00:45']);
  expect((await get('Reminder')).textContent).toBe('Reminder15 Minutes');
});

test('an edit moves only between types of the same sort, also when the type was taken away', async () => {
  const [entry] = await findEntries(review);
  void editActivity(entry!);
  const type = await get<HTMLSelectElement>('Type');
  // Read anew on each call, because the options follow from the type and could change with it.
  const getTypes = () => [...type.options].map(({ value }) => value).sort();
  // The empty entry stands for no type. Choosing it must not open the way to the types of tasks,
  // so the list is compared again afterwards.
  const ofCalendar = ['', 'Interview', 'Meeting', 'Visit'];
  expect(getTypes()).toEqual(ofCalendar);
  await pick('Type', '');
  await vi.waitUntil(() => type.value === '');
  expect(getTypes()).toEqual(ofCalendar);
  await tap('btnCancel');
  await isLeft();

  const task = firm().records.activities.find(({ Type }) => Type === 'ToDo')!;
  // A reminder of two hours, put straight into the firm's record. Going through no type to 'Call'
  // must lose neither it nor the start date.
  const kept = { StartDate: task.StartDate, ReminderInd: 'Y', ReminderUnit: 2, ReminderMinHrDay: 'Hours' };
  Object.assign(task, kept);
  void editActivity(readRecord(activityKind, task));
  for (const code of ['', 'Call']) await pick('Type', code);
  await tap('Reminder');
  await answer('ok');
  await answer('done');
  await tap('btnSave');
  // The edit isn't awaited in this test, so the request is polled for.
  await expect.poll(() => sentTo('UpdateActivities')).toMatchObject([{ ...kept, Type: 'Call' }]);
});

test('a meeting that has no end moves without one, until the user gives it one', async () => {
  const stored = firm().records.activities.find(({ Subject }) => Subject === review)!;
  // Changes the firm's own record, so that the calendar then gives this meeting without an end.
  stored.EndDate = null;
  const day = toDayText(new Date(Date.now() + 7 * 86_400_000));
  // Opens the entry afresh for each save, and returns start and end as the firm has them
  // afterwards.
  const save = async (changes: Record<string, string>) => {
    const [entry] = await findEntries(review);
    const edited = editActivity(entry!);
    for (const name in changes) await pick(name, changes[name]!);
    await tap('btnSave');
    await edited;
    await isLeft();
    // The Swedish way of writing gives year, month, day and time in that order, such as 2026-03-05
    // 14:00:00, and the cut takes off the seconds. A missing moment stays null.
    const write = (moment: unknown) => moment && new Date(`${moment}Z`).toLocaleString('sv').slice(0, -3);
    return [stored.StartDate, stored.EndDate].map(write);
  };
  expect(await save({ StartDatePicker: day, tmStartTime: '14:00' })).toEqual([`${day} 14:00`, null]);
  // From here on the meeting has a length: 14:00 to 15:30 is an hour and a half.
  expect(await save({ tmEndTime: '15:30' })).toEqual([`${day} 14:00`, `${day} 15:30`]);
  // Now a later start takes the end along. An hour and a half from 15:00 is 16:30.
  expect(await save({ tmStartTime: '15:00' })).toEqual([`${day} 15:00`, `${day} 16:30`]);
});

test('on the way to another time an iPhone moves nothing else', async () => {
  void addActivity();
  const [start, end] = await Promise.all(['tmStartTime', 'tmEndTime'].map(get<HTMLInputElement>));
  // Asks for both times together, as a change of one may move the other.
  const seesTimes = (...times: string[]) => expect.poll(() => [start!.value, end!.value]).toEqual(times);
  pickOnIphone(start!, '10:00');
  pickOnIphone(end!, '10:30');
  await seesTimes('10:00', '10:30');
  // The wheels pass 09:30 on the way to 21:30. Taken at its word, that end would lie before the
  // start at 10:00 and pull it along.
  pickOnIphone(end!, '09:30', '21:30');
  // Its Reset goes back to where it began.
  pickOnIphone(end!, '08:00', '21:30');
  await seesTimes('10:00', '21:30');
  // Other phones' pickers have a Clear.
  pickOnIphone(end!, '');
  await seesTimes('10:00', '21:30');
  // This time the early end is what the user settles on, so the start does give way, to half an
  // hour before it.
  pickOnIphone(end!, '09:45');
  await seesTimes('09:15', '09:45');
});

test('what is missing is said at once, also whose it is', async () => {
  // Somebody the firm doesn't know is at work, so the new activity gets no employee.
  settings.Employee = 'nobody';
  // The form has a field for the first of these, which is empty. It has none for txtMood, and must
  // name that too instead of saving without it.
  settings.UserSettings = [
    design('Activity', 'txtLocation', { Required: 'Y' }),
    design('Activity', 'txtMood', { Required: 'Y', GridID: 'X' }),
  ];
  void addActivity();
  await tap('btnSave');
  const missing = await getMissing();
  // The sentence on the owner comes last, so it is taken off before the rest is compared. The
  // others follow the order of the form, and what it lacks stands after them.
  expect(missing.pop()).toContain('You may only have no Owner');
  expect(missing).toEqual(['Subject', 'Location', 'Type', 'txtMood'].map(name => `${name} is required`));
  expect(sentTo('CreateActivities')).toEqual([]);
  // Puts the firm's own settings back, as the object is shared with the tests that follow.
  settings.UserSettings = configuration.UserSettings;
});

test('each edition has its own fields', async () => {
  const client = { kind: 'Client', record: (await getClientById('F1'))! } as const;
  const pursuit = { kind: 'Opportunity', record: (await getOpportunityById('P1'))! } as const;
  const open = async (about: About) => {
    void addActivity(about);
    const fields = await getFields();
    await tap('btnCancel');
    await isLeft();
    return fields;
  };
  const { all, open: changing } = await open({ ...client, sort: 'Activity' });
  // The form has 22 fields, and the full edition hides two of them: ContactName and txtCreatedBy.
  expect(all).toHaveLength(20);
  // The owner can't be picked here whatever the way in. The client is fixed because the form was
  // opened at one.
  expect(all.filter(name => !changing.includes(name))).toEqual(['OwnerName', 'ClientName']);
  void addActivity({ ...pursuit, sort: 'Activity' });
  // The way in by an opportunity already brings along its contact.
  expect((await get('Attendees')).textContent).toContain('Amara Okonkwo*');
  await tap('btnCancel');
  await isLeft();
  settings.IsTarvikCRM = true;
  // OppName comes after the date, as in the groups of the form and not as in the list of what a
  // touchpoint shows.
  expect((await open({ ...client, sort: 'Touchpoint' })).all).toEqual([
    'ClientName',
    'ContactName',
    'StartDatePicker',
    'OppName',
    'Notes',
    'txtCreatedBy',
  ]);
  expect((await open({ ...pursuit, sort: 'Milestone' })).all).toEqual([
    'Subject',
    'StartDatePicker',
    'Notes',
    'txtCreatedBy',
  ]);
});

test('what follows opens on a copy, and the user goes on with what was saved last', async () => {
  const [entry] = await findEntries(review);
  const edited = editActivity(entry!);
  await tap('btnSaveCreateFollowUp');
  // The form that follows has the same items as the first, so only its subject tells that it has
  // come.
  await vi.waitUntil(() => find('Subject')?.textContent?.includes(`Follow-up : ${review}`));
  await tap('btnCancel');
  // Leaving the follow-up doesn't undo the first save: the result is the activity that was saved
  // before it.
  expect(await edited).toMatchObject({ ActivityID: entry!.ActivityID, Subject: review });
  await isLeft();
  const followed = editActivity(entry!);
  await tap('btnSaveCreateFollowUp');
  await vi.waitUntil(() => find('Subject')?.textContent?.includes(`Follow-up : ${review}`));
  await tap('btnSave');
  // With the follow-up saved, that is the result, and no longer the activity it follows.
  expect(await followed).toMatchObject({ Subject: `Follow-up : ${review}` });
  await isLeft();
  // Forgets the calls so far, so that sentTo below gives only the two touchpoints.
  firm().journal.length = 0;

  const record = (await getContactById('F1C1'))!;
  settings.IsTarvikCRM = true;
  const added = addActivity({ kind: 'Contact', sort: 'Touchpoint', record });
  await tap('btnSaveCreateFollowUp');
  // A touchpoint has no subject on its form, so what it follows is written in its notes.
  await vi.waitUntil(() => find('Notes')?.textContent?.includes('Follow-up :'));
  expect((await get('ContactName')).textContent).toContain('Amara Okonkwo');
  await tap('btnSave');
  const last = (await added)!;
  const [first, second] = sentTo('CreateActivities');
  // The first went out without notes, so the second has only the words put before them.
  expect([first!.Notes, second!.Notes]).toEqual([null, 'Follow-up : ']);
  // Two new activities were stored in a row, and the user goes on with the later one.
  expect(last.ActivityID).toBe(second!.ActivityID);
});
