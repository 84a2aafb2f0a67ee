import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

/** Finds a contact and opens it. */
async function openContact(app: App, name: string, title = name): Promise<void> {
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
  const { ContactCustomTabFields: rows, ...contact } = sent(app) as { ContactCustomTabFields: object[] };
  expect(contact).toMatchObject({ LastName: 'Brightwater' });
  expect(rows).toEqual([
    expect.objectContaining({
      ...{ transType: 'U', ContactID: 'F7C1' },
      ...{ custMet: '2025-12-31T00:00:00.000Z', custSurveyor: '100' },
      // Nobody has touched these.
      ...{ custTour: '3/5/2024', custBalance: '-1,234.5', custFacade: 'Terracotta' },
    }),
  ]);
});

test('what is missing is told before anything is sent', async () => {
  const app = await openMainView();
  await openContact(app, 'Grace Kim', 'Development Manager');
  await app.tap('edit');
  await app.tap('save');
  await expect.poll(() => app.item('errPanel').innerText()).toBe('Best Reached By is required');
  expect(app.firm.journal.filter(({ service }) => service === 'UpdateContacts')).toEqual([]);
  await app.tap('MiscButton');
  await app.field('custChannel').selectOption('Phone');
  await app.tap('save');
  expect(await app.answer()).toContain('Warning: This contact asked not to be called before noon.');
  await app.sees('contactDetails');
  expect(sent(app)).toMatchObject({ ContactCustomTabFields: [{ custChannel: '01' }] });
});

test('a form survives the end of the session, and is saved after it', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.field('FirstName').fill('Ellen');
  app.firm.sessions.clear();
  await app.tap('save');
  await app.sees('pinloginpanel');
  await app.typePin('1234');
  await app.view('pinloginpanel').waitFor({ state: 'hidden' });
  expect(await app.field('FirstName').inputValue()).toBe('Ellen');
  await app.tap('save');
  await expect.poll(() => app.view('contactDetails').innerText()).toContain('Ellen Brightwater');
});
