/*
 * Changes records through the app's forms while the test alters the same records from outside, and
 * compares what the screen shows with what the records hold. The objects under app.firm.records
 * are shared with the gateway, so an assignment to one plays the save of a colleague, and an
 * expect on one reads what the app has written. An answer queued with app.firm.next has to be in
 * place before the tap that sends the call. Screen texts are polled because they follow a tap with
 * a delay, and records are compared after the screen has shown the outcome.
 */
import { expect, test } from 'vitest';
import { loseAnswer } from '../gateway/firm.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

/**
 * A name given as a string matches any part of a button's label, so several rows can fit. Without
 * first(), Playwright would refuse to click on an ambiguous match.
 */
const row = (app: App, name: string) => app.page.getByRole('button', { name }).first();

/**
 * Returns once btnMenu is there, so that the caller's next tap meets the opened record and not the
 * list.
 */
async function open(app: App, menuItem: string, name: string): Promise<void> {
  await app.open(menuItem);
  await app.field('query').fill(name);
  await app.field('query').press('Enter');
  await row(app, name).click();
  await app.item('btnMenu').waitFor();
}

test('a new opportunity is there once, though its answer was lost and the session ended on the way', async () => {
  const app = await openMainView();
  const { opportunities, opportunityClients } = app.firm.records;
  // The list grows in place, so slice(before) further down yields just the rows that this test has
  // added.
  const before = opportunities.length;
  await app.open('menuItemOpportunities');
  await app.tap('add');
  await app.field('Name').fill('Lighthouse');
  await app.tap('clName');
  await app.field('searchQuery').fill('Northgate');
  await app.field('searchQuery').press('Enter');
  await row(app, 'Northgate').click();
  app.firm.next('CreateOpportunities', loseAnswer);
  await app.tap('save');
  expect(await app.answer()).toContain('may have been saved all the same. It is safe to try again.');

  // The name changes between the two tries. The second save therefore has to recognise the row
  // under its first name, which the question below still quotes, and then bring it the new one.
  await app.field('Name').fill('Lighthouse Café');
  // The session ends when the update is already on its way, so that this very call is refused and
  // not one before it.
  app.firm.next('UpdateOpportunities', proceed => {
    app.firm.sessions.clear();
    return proceed();
  });
  await app.tap('save');
  expect(await app.answer('yes')).toContain('“Lighthouse” is there now');
  await app.typePin('1234');
  // The size is 0 after the clear and 1 once the PIN has been accepted. A save tapped earlier
  // could run ahead of the new session.
  await expect.poll(() => app.firm.sessions.size).toBe(1);
  await app.tap('save');
  await expect.poll(() => app.view('opportunityDetails').innerText()).toMatch(/Lighthouse Café\s+Number : 0/);
  const added = opportunities.slice(before);
  // toMatchObject also compares the length of arrays, so a second row from the repeated save would
  // fail here.
  expect(added).toMatchObject([{ Name: 'Lighthouse Café', ClientID: 'F9' }]);
  const { OpportunityID } = added[0]!;
  expect(opportunityClients.at(-1)).toMatchObject({ OpportunityID, ClientID: 'F9', Role: 'sysOwner' });
});

test('a colleague’s work survives each save here, and is on show after it', async () => {
  const app = await openMainView();
  const contact = app.firm.records.contacts.find(({ LastName }) => LastName === 'Brightwater')!;
  const custom = app.firm.records.contactCustomFields.find(({ ContactID }) => ContactID === 'F7C1')!;
  contact.Memo = 'Likes timber';
  const details = () => app.view('contactDetails').innerText();
  await open(app, 'menuItemContacts', 'Eleanor Brightwater');
  await app.tap('edit');
  // This comes after the form was opened, which still holds the old phone and memo. A save that
  // wrote back all it had loaded would undo both.
  Object.assign(contact, { Phone: '555-0101', Memo: 'Likes timber, and stone' });
  custom.custBadge = 'B-0101';
  await app.field('FirstName').fill('Nell');
  await app.tap('MiscButton');
  // The lists of the other fields are on their way, and the mask that comes with them takes what is typed under it.
  const goesBy = app.field('custGoesBy');
  // The poll repeats the typing together with the reading, until a value stays that no mask has
  // wiped.
  await expect.poll(() => goesBy.fill('Nelly').then(() => goesBy.inputValue())).toBe('Nelly');
  await app.tap('save');
  await expect.poll(details).toContain('555-0101');
  expect(contact).toMatchObject({ FirstName: 'Nell', Phone: '555-0101', Memo: 'Likes timber, and stone' });
  expect(custom).toMatchObject({ custGoesBy: 'Nelly', custBadge: 'B-0101' });

  // Done without a change is no change.
  await app.tap('notes');
  // The notes are already open with the older text. Writing that back on updateNote would lose
  // this change.
  contact.Memo = 'Likes neither';
  await app.tap('updateNote');
  await expect.poll(details).toContain('Likes neither');

  // Two people write in them: the latest is there to begin with, and what comes then stays beside the user's.
  contact.Memo = 'Likes neither. Moves on Friday.';
  await app.tap('notes');
  await expect.poll(() => app.item('notesDiv').innerText()).toContain('Friday');
  await app.item('notesDiv').press('Control+End');
  await app.page.keyboard.type(' Call her.');
  // Both add at the same end of “Moves on Friday.”: the user “Call her.”, the colleague “Ann
  // does.”. The merged text keeps both, the colleague's words first.
  contact.Memo += ' Ann does.';
  await app.tap('updateNote');
  await expect.poll(details).toContain('Likes neither. Moves on Friday. Ann does. Call her.');

  // Notes that are opened again on a form are as the user has left them there.
  await app.tap('edit');
  for (const words of [' On Monday.', ' Or Tuesday.']) {
    await app.tap('Memo');
    await app.item('notesDiv').press('Control+End');
    await app.page.keyboard.type(words);
    await app.tap('updateNote');
    // The colleague writes at the front while the user writes at the end, so the two don't
    // collide. After two rounds the record begins “Ask Or Tuesday. Ask On Monday. Likes neither.”,
    // and the user's words are still in the form alone.
    contact.Memo = `Ask${words} ${contact.Memo}`;
  }
  await app.tap('save');
  await expect.poll(details).toContain('Ask Or Tuesday. Ask On Monday. Likes neither.');
  expect(contact.Memo).toMatch(/Call her\. On Monday\. Or Tuesday\.$/);

  // Both have changed the same words. Who gives up finds those of the other.
  await app.tap('notes');
  await app.item('notesDiv').press('Control+End');
  // The user removes the last full stop, and the colleague turns the word before it into
  // “Sunday.”, so the changes overlap and can't be merged. The “No.” put in front shows later
  // whose text is on display.
  await app.page.keyboard.press('Backspace');
  contact.Memo = `No. ${contact.Memo!.replace(/Tuesday\.$/, 'Sunday.')}`;
  await app.tap('updateNote');
  expect(await app.answer('cancel')).toContain('Somebody else has changed this text, too');
  await app.tap('cancelNotes');
  await expect.poll(details).toContain('No. Ask');

  // Somebody has deleted the contact: the user hears it, and finds it nowhere any more.
  await app.tap('edit');
  app.firm.records.contacts.splice(app.firm.records.contacts.indexOf(contact), 1);
  await app.tap('save');
  expect(await app.answer()).toContain('No Data Found');
  await app.tap('cancelEdit');
  await app.sees('contactlist');
  await expect.poll(() => app.view('contactlist').getByRole('listitem').count()).toBe(0);
});

test('what a client is called is read again after it was saved, and only then', async () => {
  const app = await openMainView();
  const details = () => app.view('opportunityDetails').innerText();
  const countReads = () =>
    app.firm.journal.filter(({ service }) => service === 'GetOpportunitiesByID').length;
  await app.open('menuItemOpportunities');
  await app.tap('mineButton');
  await row(app, 'Quay Tower').click();
  await app.tap('clientsLink');
  await row(app, 'Alder & Quay').click();
  await app.tap('edit');
  await app.tap('cancelEdit');
  await app.tap('backButton');
  await app.tap('listBack');
  await app.sees('opportunityDetails');
  // Zero also means that opening Quay Tower from its row made no such call.
  expect(countReads()).toBe(0);

  await app.tap('clientsLink');
  await row(app, 'Alder & Quay').click();
  await app.tap('edit');
  await app.field('Name').fill('Alder & Sons');
  await app.tap('save');
  await app.tap('backButton');
  await app.tap('listBack');
  await expect.poll(details).toContain('Alder & Sons');
  await app.tap('backButton');
  // Its row is older than the save.
  await row(app, 'Warehouse 9').click();
  await expect.poll(details).toContain('Alder & Sons');
  // What is saved here needs no reading.
  const before = countReads();
  await app.tap('edit');
  await app.field('Name').fill('Lobby');
  await app.tap('save');
  await expect.poll(details).toContain('Lobby\n');
  // The new name is on show before a superfluous read would have to be, so the count waits a
  // little for one to turn up.
  await app.page.waitForTimeout(300);
  expect(countReads()).toBe(before + 1);
});

test('a record that was found among similar ones is linked when its form is saved, and only then', async () => {
  const app = await openMainView();
  const getLinked = () =>
    app.firm.records.opportunityContacts
      .filter(({ OpportunityID }) => OpportunityID === 'P1')
      .map(({ ContactID }) => ContactID);
  const before = getLinked();
  await open(app, 'menuItemOpportunities', 'Quay Tower');
  await app.tap('btnMenu');
  await app.tap('createContact');
  await app.field('FirstName').fill('Eleanor');
  await app.field('LastName').fill('Brightwater');
  await app.tap('addNext');
  await row(app, 'Eleanor Brightwater').click();
  await app.tap('edit');
  // The app can't tell whether this save succeeded, and the user then cancels, so no link may come
  // of it.
  app.firm.next('UpdateContacts', loseAnswer);
  await app.tap('save');
  await app.answer();
  // Who only looks at the notes has saved nothing.
  await app.tap('Memo');
  await app.tap('cancelNotes');
  await app.tap('cancelEdit');
  await app.tap('backButton');
  await app.sees('contactduplicates');
  expect(getLinked()).toEqual(before);

  await row(app, 'Eleanor Brightwater').click();
  await app.tap('edit');
  await app.tap('save');
  await app.sees('contactAssociationFormOpportunity');
  // The list holds the contact once more than before. A link left over from the abandoned try
  // would show up as a second F7C1.
  expect(getLinked()).toEqual([...before, 'F7C1']);
});
