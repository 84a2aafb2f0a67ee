import { expect, test } from 'vitest';
import { openApp, useBrowser } from './app';

useBrowser();

test('a new user gets from the welcome to the contacts, and the next start asks for the PIN', async () => {
  const app = await openApp();
  await app.setUp();
  await app.view('contactlist').getByRole('listitem').first().waitFor();

  await app.page.reload();
  await app.sees('pinloginpanel');
  await app.typePin('1234');
  await app.view('contactlist').getByRole('listitem').first().waitFor();
  expect(app.firm.journal.filter(({ service }) => service === 'Authenticate')).toHaveLength(2);
});
