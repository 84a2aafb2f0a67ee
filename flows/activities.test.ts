/*
 * Tests what a user does with an activity: reading its details, following its links, mailing its
 * contacts, and changing it alone or as one day of a series. Each test opens the main view with a
 * firm of its own, works through the screens, and then checks what they show or what the firm's
 * records hold. Some tests change those records beforehand or have the firm lose an answer.
 * Screens change some time after a tap, so most checks poll until the expected text is there.
 */
import { expect, test } from 'vitest';
import { configuration } from '../gateway/data/configuration.ts';
import { loseAnswer } from '../gateway/firm.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

const details = 'calendarTaskActivitydetailspanel';

/**
 * The name may be just a part of the button's text. The first match is taken, since a series has a
 * button for more than one day.
 */
async function openFromCalendar(app: App, name: string): Promise<void> {
  await app.open('menuItemCalendar');
  await app.page.getByRole('button', { name }).first().click();
  await app.sees(details);
}

/**
 * Reads the text once, without waiting for a change. After a save it has to be polled.
 */
const readDetails = (app: App) => app.view(details).innerText();

/** The mails that the app hands over. Here is no mail program, so the browser only tells that it was asked for one. */
async function listenForMails(app: App): Promise<URL[]> {
  // Filled by the listener after this function has returned, so a test must poll the array. The
  // browser sends no Page events until Page.enable.
  const mails: URL[] = [];
  const browser = await app.page.context().newCDPSession(app.page);
  browser.on('Page.frameRequestedNavigation', ({ url }) => mails.push(new URL(url)));
  await browser.send('Page.enable');
  return mails;
}

test('a meeting says where, when and with whom, leads to them, and back to itself', async () => {
  const app = await openMainView();
  await openFromCalendar(app, 'Public roof: client review');
  const shown = await readDetails(app);
  expect(shown).toContain('40 Harbor Row, 2nd floor');
  expect(shown).toContain('15 Minutes before');
  // One date, since it takes an hour.
  expect(shown.match(/\d+\/\d+\/\d{4}/g)).toHaveLength(1);

  await app.tap('clientInfo');
  await expect.poll(() => app.view('clientDetails').innerText()).toContain('Alder & Quay Development');
  await app.tap('backButton');
  await app.page.getByRole('button', { name: "Sean O'Dwyer" }).click();
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('Construction Manager');
  await app.tap('backButton');
  await app.tap('opportunityInfo');
  await expect.poll(() => app.view('opportunityDetails').innerText()).toContain('Quay Tower, Public Roof');
  await app.tap('backButton');
  await app.tap('notesInfo');
  await expect.poll(() => app.view('ostrelNotesView').innerText()).toContain('Who pays for elevator 2?');
  // count doesn't wait, so the note's text is awaited first. Otherwise 0 could just mean that the
  // screen isn't drawn yet.
  expect(await app.item('updateNote').count()).toBe(0);
  await app.tap('cancelNotes');
  await app.sees(details);
  await app.tap('backToActivityList');
  await app.sees('calendarpanel');
});

test('who has no right to contacts is told so, and goes on with the activity', async () => {
  // Copied at both levels, because the other tests share the imported configuration.
  const UserSecurity = { ...configuration.UserSecurity, Contacts: ' ' };
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSecurity } } });
  await openFromCalendar(app, 'Public roof: client review');
  await app.page.getByRole('button', { name: "Sean O'Dwyer" }).click();
  expect(await app.answer()).toContain('Sorry, you do not have access to this record');
  await app.tap('backToActivityList');
  await app.sees('calendarpanel');
});

test('a mail to the contacts is handed over whole, and the activity stays', async () => {
  const app = await openMainView();
  const mails = await listenForMails(app);
  // Each of these signs has a meaning in an address. Left unescaped, the & would end the subject
  // after the A, and the # would cut off the rest.
  app.firm.records.activities.find(({ Subject }) => Subject === 'Public roof: client review')!.Subject =
    'A & B? 100% #1';
  await openFromCalendar(app, 'A & B?');
  await app.tap('btnMenu');
  await app.tap('onSendEmailsToContactsOnly');
  await expect.poll(() => mails).toHaveLength(1);
  const [{ protocol, pathname, searchParams }] = mails as [URL];
  expect([protocol, pathname]).toEqual([
    'mailto:',
    'amara.okonkwo@alderquay.example,sean.odwyer@alderquay.example',
  ]);
  expect(searchParams.get('subject')).toBe('A & B? 100% #1');
  expect(searchParams.get('cc')).toBe('ihalvorsen@studio.example');
  expect(await readDetails(app)).toContain('A & B?');
});

test('who changes one day of a series is told so first; the details show that day as it is then', async () => {
  const app = await openMainView();
  await openFromCalendar(app, 'Quay Tower stand-up');
  await app.tap('onTapEdit');
  expect(await app.answer()).toContain('You are editing one instance of a recurring activity');
  await app.sees('editActivityDetails');
  await app.field('Location').fill('Crane 2');
  await app.tap('btnSave');
  await app.answer('yes');
  await expect.poll(() => readDetails(app)).toContain('Crane 2');
  // This time no notice is answered: the day has become an activity of its own by the first save.
  await app.tap('onTapEdit');
  await app.field('Location').fill('Crane 3');
  await app.tap('btnSave');
  await expect.poll(() => readDetails(app)).toContain('Crane 3');
  const standUps = app.firm.records.activities.filter(({ Subject }) => Subject === 'Quay Tower stand-up');
  // sort compares null as the text "null", which comes after "Crane 3". Three entries also show
  // that the second save changed the same record and added none.
  expect(standUps.map(({ Location }) => Location).sort()).toEqual(['Crane 3', null, null]);
});

test('on a bad line a day of a series moves to another one, and both are there', async () => {
  const app = await openMainView();
  const { activities } = app.firm.records;
  // Filters the firm's live records at each call, so the same function gives the days before and
  // after the move.
  const getDays = () => activities.filter(({ Subject }) => Subject === 'Quay Tower stand-up');
  const [first, second, third] = getDays().map(({ StartDate }) => StartDate);
  await openFromCalendar(app, 'Quay Tower stand-up');
  await app.tap('onTapEdit');
  await app.answer();
  // The Z has the stored time read as UTC, and the Swedish format gives the local day as
  // year-month-day, the form a date field takes.
  await app.field('StartDatePicker').fill(new Date(`${third}Z`).toLocaleDateString('sv'));
  // Set just before the save, to meet its request. The user then saves again without knowing what
  // became of the first try.
  app.firm.next('CreateActivities', loseAnswer);
  await app.tap('btnSave');
  await app.answer('yes');
  expect(await app.answer()).toContain('no response');
  await app.field('Location').fill('Crane 2');
  await app.tap('btnSave');
  await app.answer('yes');
  await expect.poll(() => readDetails(app)).toContain('Crane 2');
  const days = getDays().map(({ RecurrID, StartDate, Location }) => [RecurrID, StartDate, Location]);
  // Were both dates the same, the day wouldn't have moved and the check below would prove little.
  expect(first).not.toBe(third);
  // The first day has left its old place and stands on the third one's date, beside the day that
  // was there. A repeated save that created the day twice would show as a fourth entry.
  expect(days).toEqual([
    [null, second, null],
    [null, third, null],
    ['A100', third, 'Crane 2'],
  ]);
});

test('after a save that nobody has answered the details show the activity as it is now', async () => {
  const app = await openMainView();
  await openFromCalendar(app, 'Public roof: client review');
  await app.tap('onTapEdit');
  await app.field('Location').fill('Crane 2');
  // The firm stores the change although its answer is lost. So even after Cancel the details must
  // show Crane 2, not the location they had before.
  app.firm.next('UpdateActivities', loseAnswer);
  await app.tap('btnSave');
  await app.answer();
  await app.tap('btnCancel');
  await expect.poll(() => readDetails(app)).toContain('Crane 2');
});

/** Gives the activity on the form a subject of one's own. */
async function nameIt(app: App, subject: string): Promise<void> {
  // The subject is chosen on a screen of its own. Enter leads back to the form, which must show
  // before the test goes on.
  await app.tap('Subject');
  await app.field('titleOther').fill(subject);
  await app.field('titleOther').press('Enter');
  await app.sees('editActivityDetails');
}

const row = (app: App, name: string) => app.page.getByRole('button', { name });

test('a client lists its activities as they are, and is plain text on them', async () => {
  const app = await openMainView();
  await app.open('menuItemClients');
  await app.field('query').fill('Alder');
  await app.field('query').press('Enter');
  await row(app, 'Alder & Quay Development').click();
  await app.tap('activitiesLink');
  await row(app, 'Public roof: client review').click();
  await app.sees(details);
  // Whoever comes from the client needs no link back to it, so the line is a plain DIV here, while
  // from the calendar it can be tapped.
  expect(await app.item('clientInfo').evaluate(line => line.tagName)).toBe('DIV');
  await app.tap('onTapEdit');
  await nameIt(app, 'Public roof: they love it');
  await app.tap('btnSave');
  await expect.poll(() => readDetails(app)).toContain('they love it');
  await app.tap('backToActivityList');
  // This wait is the check itself: it fails if the list still shows the old subject.
  await row(app, 'Public roof: they love it').waitFor();
});
