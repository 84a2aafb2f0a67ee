/*
 * Walks through the client screens in a browser and checks two sides of each step: what the views
 * show, and what the back end was sent or holds. Each test opens a main view of its own, whose
 * `app.firm` gives the journal of calls, the records behind the answers, and `next`, which puts
 * another answer in place of a usual one. Records that a test changes beforehand have to be
 * changed before the client is opened. Views follow a tap with some delay, so their texts are
 * mostly polled, and the records or the journal are read once the view shows that a step is over.
 */
import { expect, test } from 'vitest';
import { configuration, design } from '../gateway/data/configuration.ts';
import { loseAnswer } from '../gateway/firm';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

async function openClient(app: App, name: string): Promise<void> {
  // The menu is used only when the list is not in sight already. `isVisible` answers at once
  // without waiting, so the app has to be at rest when this is called.
  if (!(await app.view('clientlist').isVisible())) await app.open('menuItemClients');
  await app.field('query').fill(name);
  await app.field('query').press('Enter');
  // Playwright refuses to click when several buttons match, so the query has to leave one button
  // whose name contains `name`.
  await app.page.getByRole('button', { name }).click();
  await app.sees('clientDetails');
}

/** What the last save of a client sent. */
const sent = (app: App, service = 'UpdateClients') =>
  (
    app.firm.journal.filter(call => call.service === service).at(-1)!.body.data as Record<string, never>[]
  )[0]!;

test('what a client is to the firm changes only when both forms are done', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.tap('Type');
  await app.field('Type').selectOption('Private');
  // The type lies in a form within the form. Cancelling the inner one brings the old value back,
  // though the outer one is still open.
  await app.tap('cancelEditTypeStatus');
  await expect.poll(() => app.item('Type').innerText()).toContain('Charity or School');
  await app.tap('Type');
  await app.field('Type').selectOption('Private');
  await app.tap('typeStatusDoneButton');
  // This time the inner form was done, and the outer one is cancelled. The change must be lost all
  // the same, so the details still show the old market.
  await app.tap('cancelEdit');
  await expect.poll(() => app.view('clientDetails').innerText()).toMatch(/Market\s+Charity or School/);
  await app.tap('edit');
  await app.tap('Type');
  await app.field('Type').selectOption('Private');
  await app.field('Client').fill('12/34');
  await app.tap('typeStatusDoneButton');
  expect(await app.answer()).toContain('12/34 is invalid. The correct format is XXXXXX');
  // The second tap goes through with nothing typed in between, and the save below sends 000007. So
  // the refused 12/34 has given way to the number from before, while the new type has stayed.
  await app.tap('typeStatusDoneButton');
  await app.tap('save');
  await expect.poll(() => app.view('clientDetails').innerText()).toMatch(/Market\s+Private/);
  // No address was touched, so `claddress` has to be there and be empty: `toMatchObject` compares
  // arrays by length, too.
  expect(sent(app)).toMatchObject({ Type: '01', Client: '000007', claddress: [] });
});

test('a number that the back end has is right as it is, and comes back when it is emptied', async () => {
  const app = await openMainView();
  // This is set before the client is opened, so that the app reads it as the stored number. It has
  // a slash like the 12/34 that is refused when a user types it.
  app.firm.records.clients.find(({ Name }) => Name === 'Larkspur University')!.Client = 'l/7';
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.tap('Type');
  // The field gets the focus but no new text. Done has to accept the odd number then, since only
  // what is typed is checked against the format.
  await app.field('Client').click();
  await app.tap('typeStatusDoneButton');
  await expect.poll(() => app.item('Client').innerText()).toContain('l/7');
  await app.tap('Client');
  // An emptied field is no request to remove the number: the one from before, l/7, is back after
  // Done.
  await app.field('Client').fill('');
  await app.tap('typeStatusDoneButton');
  await expect.poll(() => app.item('Client').innerText()).toContain('l/7');
  await app.tap('Client');
  // Short numbers are filled up with zeros to the six places of the format, so 123 becomes 000123.
  await app.field('Client').fill('123');
  await app.tap('typeStatusDoneButton');
  await expect.poll(() => app.item('Client').innerText()).toContain('000123');
});

test('a new client gets its number from the back end, and keeps its addresses when a save is refused', async () => {
  // The firm requires a description and a street for addresses of clients. These two entries
  // replace all other user settings for this test.
  const UserSettings = ['txtAddrDesc', 'txtAddress1'].map(element =>
    design('Clients', element, { Required: 'Y', GridID: 'X' }),
  );
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSettings } } });
  await app.open('menuItemClients');
  await app.tap('add');
  await app.field('Name').fill('Quarry Lane Studio');
  await app.tap('addNext');
  await app.sees('editClientDetails');
  await expect.poll(() => app.item('Client').innerText()).toContain('[AUTONUMBER]');
  // A client without any address is held back because the firm requires fields of an address. The
  // message appears in the form itself, not in a dialog.
  await app.tap('save');
  await expect.poll(() => app.view('editClientDetails').innerText()).toContain('Address is required');
  await app.tap('addresses');
  await app.tap('addNewClientAddress');
  // The first address comes with its description filled in, which is why only the street is
  // reported as missing below.
  expect(await app.field('Address').inputValue()).toBe('<Default>');
  await app.tap('doneAddressForm');
  await expect.poll(() => app.view('clientAddressForm').innerText()).toContain('Street is required');
  await app.field('Address1').fill('7 Quarry Lane');
  await app.tap('doneAddressForm');
  await app.tap('addressesBack');
  // Only one answer is replaced. The first save is refused by it, and the second one, with the
  // same form, gets the usual answer.
  app.firm.next('CreateClients', () =>
    Response.json({ d: { success: false, data: [], message: 'Not now.' } }),
  );
  await app.tap('save');
  expect(await app.answer()).toContain('Error: Not now.');
  // The address was typed before the refused save and is not stored anywhere yet. If the form
  // dropped it here, the user would have to type it again.
  await expect.poll(() => app.item('addresses').innerText()).toContain('7 Quarry Lane');
  await app.tap('save');
  await expect.poll(() => app.view('clientDetails').innerText()).toContain('7 Quarry Lane');
  expect(sent(app, 'CreateClients').ClientID).toMatch(/^demo/);
  // Both arrays must hold exactly one entry, so the refused attempt has not doubled the address or
  // the employee. The only address has become the main one without a tap on the toggle, and the
  // number is still the placeholder.
  expect(sent(app, 'CreateClients')).toMatchObject({
    Name: 'Quarry Lane Studio',
    Client: '[AUTONUMBER]',
    Status: 'A',
    transType: 'I',
    claddress: [{ Address: '<Default>', Address1: '7 Quarry Lane', PrimaryInd: 'Y', transType: 'I' }],
    EMClientAssoc: [{ Employee: '00101', transType: 'I' }],
  });
});

test('a client has one main address, names only once, and another main address when that goes', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.tap('addresses');
  await app.tap('addNewClientAddress');
  // Neither the space in front nor the small letter makes this another description than
  // `<Default>`. The form stays open after the message, so the name is corrected in place.
  await app.field('Address').fill(' <default>');
  await app.tap('doneAddressForm');
  expect(await app.answer()).toContain('This Firm already has an address with a description of <default>');
  await app.field('Address').fill('Boathouse');
  await app.tap('primaryAddressToggle');
  await app.tap('doneAddressForm');
  const names = () => app.item('clientAddress').allInnerTexts();
  const others = ['<Default>', 'Research Park', 'Accounts Payable'];
  // The main address is listed first, and the others keep their order behind it.
  await expect.poll(names).toEqual(['Boathouse - Primary', ...others]);
  await app.tap('addressesBack');
  await app.tap('save');
  await app.sees('clientDetails');
  expect(sent(app).transType).toBe('U');
  // Two of the four addresses are sent: the new one, and the one that loses the mark to it.
  // Research Park and Accounts Payable have not changed and must not be in the list.
  expect(sent(app).claddress).toMatchObject([
    { Address: '<Default>', PrimaryInd: 'N', transType: 'U' },
    { Address: 'Boathouse', PrimaryInd: 'Y', transType: 'I' },
  ]);

  await app.tap('edit');
  await app.tap('addresses');
  await app.page.getByRole('button', { name: 'Boathouse' }).click();
  await app.tap('deleteClientAddress');
  // Cancelling the question leaves the address where it is, so that it can be deleted again in the
  // next step.
  await app.tap('cancel');
  await app.tap('deleteClientAddress');
  // A deletion goes to the back end as soon as it is confirmed, through the same service as a
  // save. It doesn't wait for the form.
  app.firm.next('UpdateClients', () =>
    Response.json({ d: { success: false, data: [], message: 'In use.' } }),
  );
  await app.tap('confirm');
  expect(await app.answer()).toContain('Error: In use.');
  // After a refusal the list is as it was, with the mark still on Boathouse.
  await expect.poll(names).toEqual(['Boathouse - Primary', ...others]);
  await app.page.getByRole('button', { name: 'Boathouse' }).click();
  await app.tap('deleteClientAddress');
  await app.tap('confirm');
  // Boathouse became the main one in an earlier edit that has been saved since. The mark goes to
  // the last of those that remain, Accounts Payable, which therefore moves to the front.
  await expect.poll(names).toEqual(['Accounts Payable - Primary', '<Default>', 'Research Park']);
  await app.page.getByRole('button', { name: 'Accounts Payable' }).click();
  await app.tap('deleteClientAddress');
  // Here the answer is lost, so the app can't know whether the address is gone. It says so, takes
  // the address off the list, and shows none of the others as the main one.
  app.firm.next('UpdateClients', loseAnswer);
  await app.tap('confirm');
  expect(await app.answer()).toContain('may have been saved');
  await expect.poll(names).toEqual(['<Default>', 'Research Park']);
  await app.tap('addressesBack');
  await app.field('Name').fill('Larkspur College');
  await app.tap('save');
  await expect.poll(() => app.view('clientDetails').innerText()).toContain('Larkspur College');
  // The list of addresses is empty, so the deletion with the lost answer is not sent a second time
  // along with the new name.
  expect(sent(app)).toMatchObject({ Name: 'Larkspur College', claddress: [] });
  await app.tap('clientDetailsBusiness');
  // The details show a main address again, although the last save sent none. Research Park was the
  // last of the two that were left.
  await expect.poll(names).toEqual(['Research Park - Primary', '<Default>']);
});

test('who was the main address before another one is so again when that goes', async () => {
  const app = await openMainView();
  const names = () => app.item('clientAddress').allInnerTexts();
  const openAddress = (name: string) => app.page.getByRole('button', { name }).click();
  // The new address takes the mark from whichever had it. That makes the order of these calls the
  // history on which the expected lists below depend.
  const add = async (name: string) => {
    await app.tap('addNewClientAddress');
    await app.field('Address').fill(name);
    await app.tap('primaryAddressToggle');
    await app.tap('doneAddressForm');
  };
  const remove = async (name: string) => {
    await openAddress(name);
    await app.tap('deleteClientAddress');
    await app.tap('confirm');
  };
  const makeMain = async (name: string) => {
    await openAddress(name);
    await app.tap('primaryAddressToggle');
    await app.tap('doneAddressForm');
  };
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.tap('addresses');
  await makeMain('Research Park');
  await add('Boathouse');
  await remove('Boathouse');
  // The mark went from `<Default>` to Research Park to Boathouse. Taking Boathouse away leads one
  // step back, and taking Research Park away leads back to `<Default>`, not to Accounts Payable,
  // which is last in the list.
  await expect.poll(names).toEqual(['Research Park - Primary', '<Default>', 'Accounts Payable']);
  await remove('Research Park');
  await expect.poll(names).toEqual(['<Default> - Primary', 'Accounts Payable']);
  // F7 is the key of Larkspur University. The form has not been saved, yet the records hold the
  // two addresses that are left, with the mark on the first.
  const stored = app.firm.records.addresses.filter(({ ClientID }) => ClientID === 'F7');
  expect(stored.map(({ PrimaryInd }) => PrimaryInd)).toEqual(['Y', 'N']);

  // Those of a new client wait for it.
  for (const item of ['addressesBack', 'cancelEdit', 'backButton', 'add']) await app.tap(item);
  await app.field('Name').fill('Quarry Lane Studio');
  await app.tap('addNext');
  await app.tap('addresses');
  await app.tap('addNewClientAddress');
  await app.tap('doneAddressForm');
  await add('Pier');
  // This gives `<Default>` the mark a second time, after Pier. When Yard goes, the latest one
  // before it counts, so the mark returns to `<Default>` and not to Pier.
  await makeMain('<Default>');
  await add('Yard');
  await remove('Yard');
  await expect.poll(names).toEqual(['<Default> - Primary', 'Pier']);
});

test('the first address of a client that had none leaves the mark to the next one', async () => {
  const app = await openMainView();
  const { records } = app.firm;
  // The array is replaced on the same `records` object that the back end uses, before the client
  // is opened. The client therefore starts without any address.
  records.addresses = records.addresses.filter(({ ClientID }) => ClientID !== 'F7');
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.tap('addresses');
  // The toggle is not tapped for either address, so the mark has to come and move by rule alone.
  for (const name of ['Office', 'Site']) {
    await app.tap('addNewClientAddress');
    await app.field('Address').fill(name);
    await app.tap('doneAddressForm');
  }
  await app.page.getByRole('button', { name: 'Office' }).click();
  await app.tap('deleteClientAddress');
  await app.tap('confirm');
  await expect.poll(() => app.item('clientAddress').allInnerTexts()).toEqual(['Site - Primary']);
  // Nobody has tapped save. Still, the newest row is Site with the mark on it, so the change has
  // reached the records and not just the list on the screen.
  expect(records.addresses.at(-1)).toMatchObject({ ClientID: 'F7', Address: 'Site', PrimaryInd: 'Y' });
});

test('a form can be left without a connection, and addresses that were deleted there stay away', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('edit');
  await app.field('Name').fill('Typed');
  await app.tap('addresses');
  await app.page.getByRole('button', { name: 'Research Park' }).click();
  await app.tap('deleteClientAddress');
  // The deletion is done at once, unlike the name typed above, which waits for a save. Cancelling
  // the form later must undo the one and not the other.
  await app.tap('confirm');
  const names = () => app.item('clientAddress').allInnerTexts();
  await expect.poll(names).toEqual(['<Default> - Primary', 'Accounts Payable']);
  await app.tap('addressesBack');
  // From here on all requests to the back end fail. Whatever the views show after this has to come
  // from what the app already holds.
  await app.page.route(/\/backend\//, route => route.abort());
  await app.tap('cancelEdit');
  await app.sees('clientDetails');
  expect(await app.view('clientDetails').innerText()).toContain('Larkspur University');
  await app.tap('clientDetailsBusiness');
  // An older copy of the client would still contain Research Park. The details must show the
  // addresses as they were after the deletion.
  await expect.poll(names).toEqual(['<Default> - Primary', 'Accounts Payable']);
});

test('a contact opens from its client, stays with it and leads back there; its link has a form of its own', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('contactsLink');
  await app.page.getByRole('button', { name: 'Eleanor Brightwater' }).click();
  await expect
    .poll(() => app.view('contactDetails').innerText())
    .toContain('Association grid is not available in this view');
  await app.tap('edit');
  await app.sees('editContactDetails');
  // A contact that was opened from its client can't be moved to another one on this form, so the
  // client is no button there.
  expect(await app.page.getByRole('button', { name: 'Larkspur University' }).isVisible()).toBe(false);
  await app.tap('cancelEdit');
  await app.tap('backButton');
  await app.sees('contactsFromClient');

  await app.tap('btnMenu');
  await app.tap('associateContact');
  await app.field('searchQuery').fill('Solberg');
  await app.field('searchQuery').press('Enter');
  await app.page.getByRole('button', { name: 'Ingrid Solberg' }).click();
  const clientOfSolberg = () =>
    app.firm.records.contacts.find(({ LastName }) => LastName === 'Solberg')!.ClientID;
  await app.tap('save');
  // Ingrid Solberg belongs to another client, F9. The answer no leaves her there, which the record
  // shows, and the same save can be tapped again to say yes.
  expect(await app.answer('no')).toMatch(/Ingrid Solberg is already associated with Firm F9 - Northgate/);
  expect(clientOfSolberg()).toBe('F9');
  await app.tap('save');
  await app.answer('yes');
  const solberg = app.page.getByRole('button', { name: 'Ingrid Solberg' });
  await solberg.waitFor();
  // Other rows may have a button with the same label, so the row is found first by the contact in
  // it.
  await app
    .view('contactsFromClient')
    .getByRole('listitem')
    .filter({ has: solberg })
    .getByLabel('Association')
    .click();
  await app.tap('removeAssociation');
  await app.tap('confirm');
  await app.sees('contactsFromClient');
  // The row has to be gone before the records are read, or the check could run ahead of the
  // removal.
  await solberg.waitFor({ state: 'detached' });
  expect(app.firm.records.contacts.find(({ LastName }) => LastName === 'Solberg')!.ClientID).toBeNull();
  // The other six contacts of the client keep their link, so only the chosen one was removed.
  expect(app.firm.records.contacts.filter(({ ClientID }) => ClientID === 'F7')).toHaveLength(6);
});

test('a contact added from a client is its own from the start, and the link is shown to be kept or undone', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('btnMenu');
  await app.tap('createContact');
  const firm = () => app.item('Company').innerText();
  await expect.poll(firm).toContain('Larkspur University');
  await app.field('LastName').fill('Quist');
  await app.tap('addNext');
  // Cancel on the second form leads back to the first one, with the name still in it, rather than
  // out of the whole task.
  await app.tap('cancelEdit');
  expect(await app.field('LastName').inputValue()).toBe('Quist');
  await app.tap('addNext');
  await app.sees('editContactDetails');
  expect(await app.page.getByRole('button', { name: 'Larkspur University' }).isVisible()).toBe(false);
  await app.field('Phone').fill('(734) 555-0199');
  await app.tap('save');
  // After the save the link itself is shown. The contact is already stored with F7 and its default
  // address; staying keeps that, and removing it leads back to the client.
  await app.item('removeAssociation').waitFor();
  expect(app.firm.records.contacts.find(({ LastName }) => LastName === 'Quist')).toMatchObject({
    ClientID: 'F7',
    CLAddress: '<Default>',
  });
  await app.tap('removeAssociation');
  await app.tap('confirm');
  await app.sees('clientDetails');

  await app.tap('contactsLink');
  await app.tap('btnMenu');
  await app.tap('associateContact');
  await app.field('searchQuery').fill('Quist');
  await app.field('searchQuery').press('Enter');
  await app.page.getByRole('button', { name: 'Quist' }).click();
  // The wait starts before the tap, since an answer that arrived in between would be missed.
  // Without it the check that there is no edit button could pass merely because the rights were
  // not known yet.
  const mayEdit = app.page.waitForResponse(/GetUpdateSecurity/);
  await app.tap('associationDetails');
  await mayEdit;
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('(734) 555-0199');
  expect(await app.item('edit').isVisible()).toBe(false);
  await app.tap('backButton');
  await app.tap('save');
  await app.view('contactsFromClient').getByRole('button', { name: 'Quist' }).waitFor();
});

test('a contact who stays with another client is none that could not be linked', async () => {
  const app = await openMainView();
  await openClient(app, 'Larkspur University');
  await app.tap('btnMenu');
  await app.tap('createContact');
  await app.field('FirstName').fill('Sean');
  await app.field('LastName').fill("O'Dwyer");
  await app.tap('addNext');
  await app.page.getByRole('button', { name: "Sean O'Dwyer" }).click();
  await app.tap('edit');
  await app.tap('save');
  // Sean O'Dwyer is found as a contact with a similar name and belongs to another client, so
  // saving asks first. No is a valid choice here: the user returns to the client, and no message
  // reports a failure.
  expect(await app.answer('no')).toContain('lready associated');
  await app.sees('clientDetails');
  expect(await app.view('messagebox').count()).toBe(0);
});

test('what changes on the way to a contact is there when one looks among the contacts again', async () => {
  const app = await openMainView();
  await app.search();
  await app.tap('more');
  const rows = app.view('contactlist').getByRole('listitem');
  // Another page has been loaded by now. The same number is expected at the end, so the list must
  // take in the new phone number without falling back to its first page.
  await expect.poll(() => rows.count()).toBe(50);
  await openClient(app, 'Larkspur University');
  await app.tap('contactsLink');
  // A locator looks for its element anew at each use, so this one serves both for the client's
  // contacts and for the main list.
  const eleanor = app.page.getByRole('button', { name: 'Eleanor Brightwater' });
  await eleanor.click();
  await app.tap('edit');
  await app.field('Phone').fill('(734) 555-0123');
  await app.tap('save');
  for (const back of ['backButton', 'listBack', 'backButton']) await app.tap(back);
  await app.open('menuItemContacts');
  await eleanor.click();
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('(734) 555-0123');
  await app.tap('backButton');
  await expect.poll(() => rows.count()).toBe(50);
});
