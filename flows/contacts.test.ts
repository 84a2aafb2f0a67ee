/*
 * Walks through the contact screens in a browser: finding, editing, adding and deleting contacts,
 * their notes, and what rights and settings allow. The tests act on the views through `app` and
 * then look at the journal or the records of `app.firm` to see what was really sent or stored.
 * Most begin with the main view and `openContact`, which leaves them on the details; from there,
 * edit leads to the form. Where a refusal or an odd answer is needed, `firm.next` has to be called
 * before the tap that sends the request.
 */
import { expect, test } from 'vitest';
import { configuration, design } from '../gateway/data/configuration.ts';
import { type App, openApp, openMainView, useBrowser } from './app';

useBrowser();

/** Finds a contact and opens it. */
async function openContact(app: App, name: string, title = name): Promise<void> {
  // The name serves as the query, and `title` picks the button among the results. Several contacts
  // are called Grace Kim, so a caller gives the job title to tell them apart.
  await app.search(name);
  await app.page.getByRole('button', { name: title }).click();
  await app.sees('contactDetails');
}

/** What the last save of a contact sent. */
const sent = (app: App) =>
  (app.firm.journal.filter(({ service }) => service === 'UpdateContacts').at(-1)!.body.data as object[])[0];

test('the firm’s own fields are edited like the app’s, and come back as they were saved', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  const form = app.view('editContactDetails');
  await form.getByRole('button', { name: 'More' }).click();
  await form.getByLabel('First Met').fill('2025-12-31');
  await form.getByRole('button', { name: 'Surveyor' }).click();
  await app.page.getByText('Acorn Arborists').click();
  await app.tap('save');

  const details = app.view('contactDetails');
  await details.getByRole('button', { name: 'More' }).click();
  await expect.poll(() => details.innerText()).toMatch(/First Met\s+12\/31\/2025/);
  await expect.poll(() => details.innerText()).toMatch(/Surveyor\s+Acorn Arborists/);
  // The firm's own fields travel as a list of rows within the contact, so they are taken out and
  // compared apart from the rest.
  const { ContactCustomTabFields: rows, ...contact } = sent(app) as { ContactCustomTabFields: object[] };
  expect(contact).toMatchObject({ LastName: 'Brightwater' });
  // A typed date is sent as midnight UTC, and a picked surveyor as a key instead of the name
  // shown. Values that nobody touched go back exactly as they were written, such as 3/5/2024 and
  // -1,234.5, without being converted.
  expect(rows).toEqual([
    expect.objectContaining({
      transType: 'U',
      ContactID: 'F7C1',
      custMet: '2025-12-31T00:00:00.000Z',
      custSurveyor: '100',
      // Nobody has touched these.
      custTour: '3/5/2024',
      custBalance: '-1,234.5',
      custFacade: 'Terracotta',
    }),
  ]);
});

test('what is missing is told before anything is sent', async () => {
  const app = await openMainView();
  await openContact(app, 'Grace Kim', 'Development Manager');
  await app.tap('edit');
  // Nothing can be saved without it: a star says so.
  await app.page.locator('.required [name="LastName"]').fill('');
  // Without a last name the button itself is off. Other required fields, like the one below, are
  // only reported once save is tapped.
  expect(await app.item('save').isDisabled()).toBe(true);
  await app.field('LastName').fill('Kim');
  await app.tap('save');
  await expect.poll(() => app.item('errPanel').innerText()).toBe('Best Reached By is required');
  expect(app.firm.journal.filter(({ service }) => service === 'UpdateContacts')).toEqual([]);
  // The missing field is one of the firm's own and lies on another page of the form. The choice is
  // made by its label, Phone, and sent as its code, 01.
  await app.tap('MiscButton');
  await app.field('custChannel').selectOption('Phone');
  await app.tap('save');
  // A warning is not a refusal: the contact is saved, and the details open after the message.
  expect(await app.answer()).toContain('Warning: This contact asked not to be called before noon.');
  await app.sees('contactDetails');
  expect(sent(app)).toMatchObject({ ContactCustomTabFields: [{ custChannel: '01' }] });
});

test('a form survives the end of the session, and is saved after it', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.field('FirstName').fill('Ellen');
  // The session ends on the back end only. The app finds out when it tries to save, and asks for
  // the PIN on top of the form.
  app.firm.sessions.clear();
  await app.tap('save');
  await app.sees('pinloginpanel');
  await app.typePin('1234');
  await app.view('pinloginpanel').waitFor({ state: 'hidden' });
  expect(await app.field('FirstName').inputValue()).toBe('Ellen');
  // The save is tapped again after the PIN, with the form as the user left it. The new first name
  // must not have been lost on the way.
  await app.tap('save');
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('Ellen Brightwater');
});

/**
 * Reads the first line of each row, which holds the name. This is a snapshot of the list, so
 * callers poll it until the list has settled.
 */
const names = (app: App) =>
  app
    .view('contactlist')
    .getByRole('listitem')
    .allInnerTexts()
    .then(rows => rows.map(row => row.split('\n')[0]));

test('the contacts opened last come first, and one that is no longer active stays in sight', async () => {
  const app = await openMainView();
  await app.tap('recentButton');
  await expect.poll(() => app.view('contactlist').innerText()).toContain('No Recent Contact Found');
  await app.tap('activeButton');
  // Eleanor is opened twice, with Yusuf in between. She must be listed once, and first, because
  // her latest visit counts.
  for (const name of ['Eleanor Brightwater', 'Yusuf Demir', 'Eleanor Brightwater']) {
    await openContact(app, name);
    await app.tap('backButton');
    await app.sees('contactlist');
  }
  await app.tap('recentButton');
  await expect.poll(() => names(app)).toEqual(['Eleanor Brightwater', 'Yusuf Demir']);
  // The recent contacts are a list of their own that can't be searched, so the query is locked as
  // long as it is shown.
  expect(await app.field('query').isDisabled()).toBe(true);
  await app.page.getByRole('button', { name: 'Yusuf Demir' }).click();
  await app.tap('backButton');
  // Opening a contact from this list counts as a visit, too, and moves Yusuf to the front.
  await expect.poll(() => names(app)).toEqual(['Yusuf Demir', 'Eleanor Brightwater']);

  await app.tap('activeButton');
  await openContact(app, 'Yusuf Demir');
  await app.tap('edit');
  await app.field('ContactStatus').selectOption('Inactive');
  await app.tap('save');
  await app.view('editContactDetails').waitFor({ state: 'hidden' });
  await app.tap('backButton');
  // An inactive contact would vanish from the list of active ones. The app switches to all
  // contacts instead and keeps the query, so Yusuf is still the one result.
  await expect.poll(() => app.item('allButton').getAttribute('aria-pressed')).toBe('true');
  await expect.poll(() => names(app)).toEqual(['Yusuf Demir']);
});

test('a new contact is added once it is clear that nobody like it is known', async () => {
  const app = await openMainView();
  await app.tap('add');
  await app.field('LastName').fill('Kim');
  // A last name alone is not enough to go on. It takes a first name as well, or an email address
  // as in the next test.
  expect(await app.item('addNext').isDisabled()).toBe(true);
  await app.field('FirstName').fill('Grace');
  await app.tap('addNext');
  await expect
    .poll(() => app.item('duplicateMessage').innerText())
    .toBe('You have 3 Contacts with similar names');
  await app.tap('duplicateCancel');
  // What was typed is still there.
  await app.tap('addNext');
  await app.page.getByRole('button', { name: 'Model Maker' }).click();
  await app.sees('contactDetails');
  // Looking at one of the similar contacts doesn't end the task: going back leads to the choice
  // again, where a new one can still be created.
  await app.tap('backButton');
  await app.tap('createNew');
  await app.field('Phone').fill('(617) 555-0177');
  await app.tap('Company');
  await app.page.getByRole('button', { name: 'Larkspur University' }).click();
  // Picking a client also brings its address, which nobody has chosen here. It is sent as
  // `CLAddress` with the name `<Default>`.
  await expect.poll(() => app.item('CLAddress').innerText()).toContain('1 College Green');
  await app.tap('save');
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('Larkspur University');

  const created = app.firm.journal.find(({ service }) => service === 'CreateContacts')!.body.data as object[];
  // Exactly one contact is sent, although the list of similar ones was opened twice. Country, the
  // employee and `custOrigin` were not typed in this test and have to be filled in by the app.
  expect(created).toEqual([
    expect.objectContaining({
      FirstName: 'Grace',
      LastName: 'Kim',
      ClientID: 'F7',
      CLAddress: '<Default>',
      Country: 'US',
      EMContactAssoc: [expect.objectContaining({ Employee: '00101', transType: 'I' })],
      ContactCustomTabFields: [expect.objectContaining({ custOrigin: 'Made on the way', transType: 'I' })],
    }),
  ]);
  // The list behind the details holds just the new contact. Searching again brings back the usual
  // first page of 25.
  await app.tap('backButton');
  await expect.poll(() => names(app)).toEqual(['Grace Kim']);
  await app.field('query').press('Enter');
  await expect.poll(() => names(app)).toHaveLength(25);
});

test('a new contact whose key the back end doesn’t tell is left to be found in the list', async () => {
  const app = await openMainView();
  await app.tap('add');
  await app.field('LastName').fill('Quist');
  await app.field('EMail').fill('quist@example.com');
  await app.tap('addNext');
  await app.field('Phone').fill('(617) 555-0188');
  // The back end reports success but returns no row, hence no key. The app can't open details
  // without one, so it shows the message and goes to the list.
  app.firm.next('CreateContacts', () =>
    Response.json({ d: { success: true, data: [], message: 'Sent for approval.' } }),
  );
  await app.tap('save');
  expect(await app.answer()).toContain('Warning: Sent for approval.');
  await app.sees('contactlist');
  expect(await app.view('contactDetails').isVisible()).toBe(false);
});

test('notes are saved from the details, and stay in the editor when the back end refuses them', async () => {
  const app = await openMainView();
  await openContact(app, 'Jürgen Weiß');
  const notes = app.item('notesDiv');
  // Until it is known that the user may write there, notes open to be read.
  await app.item('edit').waitFor();
  await app.tap('notes');
  await notes.fill('Wants the section at 1:50');
  // This refusal carries no message. The app has to put words of its own in its place, and must
  // keep the editor open with the text.
  app.firm.next('UpdateContacts', () => Response.json({ d: { success: false, data: [] } }));
  await app.tap('updateNote');
  expect(await app.answer()).toContain('Error: The server refused, and gave no reason.');
  expect(await notes.innerText()).toContain('Wants the section at 1:50');
  // The replaced answer has been used up, so the same text is accepted now without being typed
  // again.
  await app.tap('updateNote');
  await expect.poll(() => app.item('notes').innerText()).toContain('Wants the section at 1:50');
  expect(app.firm.records.contacts.find(({ LastName }) => LastName === 'Weiß')!.Memo).toContain('1:50');
});

test('a double tap on Cancel closes the picker, not the form behind it', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.field('PreferredName').fill('Ellie');
  await app.tap('Title');
  // The place is measured while the picker is open, because the double click goes to a point on
  // the screen and not to an element. Its second click lands there when the picker is already
  // closing.
  const { x, y } = (await app.item('backCancel').boundingBox())!;
  // The picker has arrived.
  await app.page.waitForTimeout(400);
  await app.page.mouse.dblclick(x + 9, y + 9);
  // If the second click did reach the form's own Cancel, the form would need a moment to close.
  // Checking at once would miss that.
  await app.page.waitForTimeout(400);
  expect(await app.field('PreferredName').inputValue()).toBe('Ellie');
  expect(app.firm.journal.some(({ service }) => service === 'UpdateContacts')).toBe(false);
});

test('what the firm has locked can be read on the form, too', async () => {
  const UserSettings = ['txtNotes', 'txtStatus'].map(field => design('Contacts', field, { Locked: 'Y' }));
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSettings } } });
  await openContact(app, 'Jürgen Weiß');
  // The same notes are opened twice: first from the details, then from the form, which the end of
  // the first round opens. Both must show the text without a way to save it.
  for (const item of ['notes', 'Memo']) {
    await app.tap(item);
    await expect.poll(() => app.view('ostrelNotesView').innerText()).toContain('Contact Notes');
    expect(await app.item('updateNote').isVisible()).toBe(false);
    await app.tap('cancelNotes');
    if (item === 'notes') await app.tap('edit');
  }
  // The locked status appears as plain text with its label, not as a list to choose from.
  await expect.poll(() => app.item('ContactStatus').innerText()).toMatch(/Status\s+Active/);
});

test('a contact is deleted only after a second question, and a refusal leaves everything as it was', async () => {
  const app = await openMainView();
  await openContact(app, 'Cornelius Thackerby');
  await app.tap('edit');
  await app.tap('erase');
  // Cancelling the second question leaves the form open, so that erase can be tapped again.
  await app.tap('cancel');
  await app.tap('erase');
  await app.tap('confirm');
  // The back end refuses this one. The form is still there to be cancelled, and the contact
  // remains among the recent ones at the end.
  expect(await app.answer()).toContain('Error: This contact is kept by the legal department.');
  await app.tap('cancelEdit');
  await app.tap('backButton');

  await openContact(app, 'Philippa Oyelaran');
  await app.tap('edit');
  await app.tap('erase');
  await app.tap('confirm');
  await expect.poll(() => names(app)).toEqual([]);
  await app.tap('recentButton');
  // Both contacts were opened, but the deleted one must be gone from the recent list as well, not
  // only from the results.
  await expect.poll(() => names(app)).toEqual(['Cornelius Thackerby']);
});

// The three flags tell whether the user may add, edit and delete. As numbers they are the expected
// count of each button, so false means that the button is not there at all.
test.each([
  ['reader', false, false, false],
  ['editor', false, true, false],
  ['assistant', true, true, false],
])('what the right of %s allows is offered', async (user, mayAdd, mayEdit, mayDelete) => {
  // The main view is reached step by step here, because the user who logs in differs from case to
  // case.
  const app = await openApp();
  await app.acceptTerms();
  await app.logIn(user);
  await app.choosePin();
  await app.sees('crmmain');
  await expect.poll(() => app.item('add').count()).toBe(Number(mayAdd));
  await openContact(app, 'Eleanor Brightwater');
  await expect.poll(() => app.item('edit').count()).toBe(Number(mayEdit));
  // Who may not edit never gets to the form with the erase button, so there is nothing more to
  // check.
  if (!mayEdit) return;
  await app.tap('edit');
  await app.sees('editContactDetails');
  expect(await app.item('erase').count()).toBe(Number(mayDelete));
});

test('a country brings its states, and another one takes them away', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.tap('State');
  await app.page.getByRole('button', { name: 'Alabama' }).click();
  await expect.poll(() => app.item('State').innerText()).toContain('AL');
  await app.tap('Country');
  await app.field('searchQuery').fill('fra');
  await app.page.getByRole('button', { name: 'France' }).click();
  // The new country has to be shown before the state is read. AL belongs to the United States and
  // must not stay beside FR.
  await expect.poll(() => app.item('Country').innerText()).toContain('FR');
  expect(await app.item('State').innerText()).not.toContain('AL');
});
