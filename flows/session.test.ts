/*
 * Ends the session on the gateway's side while the app is in use, and checks what the user has to
 * do to get on and what survives it. Clearing app.firm.sessions makes the next call fail for want
 * of a session, which brings up the PIN panel; after a successful sign-in the held-up call is
 * carried out. Accounts, passwords and rights are changed in app.firm.options, where the next
 * sign-in meets them. The clearing has to come after the steps that still need a session and
 * before the one that is to find it gone.
 */
import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

/**
 * A locator is looked up anew at each use, so the count follows the list as it changes.
 */
const rows = (app: App) => app.view('contactlist').getByRole('listitem');

/** Ends the session, and searches. */
async function searchInVain(app: App, text = 'university'): Promise<void> {
  // This search still has its session. It fills the list, against which the result of the later
  // one can be told apart.
  await app.search();
  app.firm.sessions.clear();
  await app.field('query').fill(text);
  // Leaving the field is enough to start the search.
  await app.field('query').press('Tab');
  await app.sees('pinloginpanel');
}

test('an expired session costs one PIN, and the list that was searched for comes', async () => {
  const app = await openMainView();
  await searchInVain(app);
  expect(await app.item('pintext').innerText()).toMatch(/^Session Expired\.\s+Welcome Ines Halvorsen\./);
  await app.typePin('1111');
  expect(await app.answer()).toContain('The PIN you entered is not valid');
  await app.typePin('1234');
  await app.view('pinloginpanel').waitFor({ state: 'hidden' });
  // Fewer than ten rows tell the filtered list from the full one. An empty list would pass as
  // well, so the next line looks for a name in it.
  await expect.poll(() => rows(app).count()).toBeLessThan(10);
  await expect.poll(() => rows(app).first().innerText()).toContain('Larkspur');
  expect(await app.field('query').inputValue()).toBe('university');
});

test('no key gets past the PIN, and a lost connection costs neither the PIN nor the screen', async () => {
  const app = await openMainView();
  await searchInVain(app);
  for (let i = 0; i < 5; i++) await app.page.keyboard.press('Escape');
  await app.sees('pinloginpanel');
  // Two failures are queued because the app asks again after the first, and a single one would be
  // overcome without a message.
  app.firm.next('severVersion', () => Promise.reject(new TypeError()));
  app.firm.next('severVersion', () => Promise.reject(new TypeError()));
  await app.typePin('1234');
  expect(await app.answer()).toContain('There was no response from the server.');
  // The same PIN works at once, so the failed try has not used it up.
  await app.typePin('1234');
  await expect.poll(() => rows(app).count()).toBeLessThan(10);
  // The session comes back without the user's details being fetched again.
  expect(app.firm.journal.map(({ service }) => service)).not.toContain('GetCurrentUserInfo');
});

test('who cancels starts anew, and the third wrong PIN forgets the user', async () => {
  const app = await openMainView();
  await searchInVain(app);
  await app.tap('cancelPinLogin');
  // Waiting for this button makes sure that the PIN goes into the panel of a fresh start and not
  // into the one just cancelled.
  await app.item('changeUser').waitFor();
  await app.typePin('1234');
  await searchInVain(app);
  for (const pin of ['1111', '2222']) {
    await app.typePin(pin);
    // The message has to be closed before the next PIN can be typed.
    await app.answer();
  }
  await app.typePin('3333');
  expect(await app.answer()).toContain('incorrectly 3 times');
  await app.sees('loginform');
});

test('who is refused reads why, keeps the form, and gets on with the same PIN later', async () => {
  const app = await openMainView();
  await app.tap('add');
  await app.field('FirstName').fill('Grace');
  await app.field('LastName').fill('Kim');
  app.firm.sessions.clear();
  await app.tap('addNext');
  // This is the gateway's own user object, so its flags take effect at the next sign-in.
  const [user] = app.firm.options.users;
  user!.isLocked = true;
  await app.typePin('1234');
  expect(await app.answer()).toContain('Your account is locked.');
  Object.assign(user!, { isLocked: false, isExpired: true });
  await app.typePin('1234');
  expect(await app.answer()).toContain('Your password has expired.');
  await app.tap('cancelPinLogin');
  // The form behind the panel holds unsaved input, hence the question. Answering “cancel” stays at
  // the PIN panel, where the next PIN is typed.
  expect(await app.answer('cancel')).toContain('Any unsaved changes will be discarded.');
  user!.isExpired = false;
  await app.typePin('1234');
  // The check for duplicates that was held up by addNext now runs with the names typed before,
  // which shows that the form was kept.
  await expect.poll(() => app.item('duplicateMessage').innerText()).toContain('3 Contacts');
});

test('whose password has changed since types the new one, and finds the screen as it was', async () => {
  const app = await openMainView();
  await searchInVain(app);
  // The PIN is still right, but the password it unlocks no longer is.
  app.firm.options.users[0]!.password = 'changed';
  await app.typePin('1234');
  expect(await app.answer()).toContain('The user name or password you entered is unknown.');
  await app.field('password').fill('locked out');
  // Queued between filling the field and confirming it, since the confirmation in the next line
  // sends the Authenticate call.
  app.firm.next('Authenticate', () => Response.json({ d: { ERROR: 'Your account is locked.' } }));
  await app.answer();
  expect(await app.answer()).toContain('Your account is locked.');
  await app.field('password').fill('changed');
  app.firm.next('Authenticate', () => Promise.reject(new TypeError()));
  await app.answer();
  expect(await app.answer()).toContain('There was no response from the server.');
  await app.field('password').fill('changed');
  // The text belongs to the prompt itself, which has come back after the lost connection.
  // Confirming it now sends the right password.
  expect(await app.answer()).toContain('Session Expired. Please relogin again demo');
  await expect.poll(() => rows(app).count()).toBeLessThan(10);
  await app.page.reload();
  // After a sign-in by password alone, the next start offers the login form instead of the PIN.
  await app.sees('loginform');
});

test('a renewed session brings the rights and words of today, and leaves what is open as it is', async () => {
  const app = await openMainView();
  await app.tap('add');
  await app.field('FirstName').fill('Grace');
  await app.field('LastName').fill('Kim');
  const { configuration } = app.firm.options;
  configuration.UserSecurity.Clients = '';
  // Right and label change before the session ends, so the app can learn of them through the
  // renewal alone.
  configuration.CFGLabels!.find(({ PlaceHolder }) => PlaceHolder === '[Contacts]')!.LabelValue = 'People';
  app.firm.sessions.clear();
  await app.tap('addNext');
  await app.typePin('1234');
  await expect.poll(() => app.item('duplicateMessage').innerText()).toContain('3 People');
  await app.tap('duplicateCancel');
  // The new words are in use, yet the form opened before the renewal still holds its input.
  expect(await app.field('LastName').inputValue()).toBe('Kim');
  await app.tap('cancelAdd');
  await app.tap('slidingmenu');
  expect(await app.item('menuItemContacts').innerText()).toBe('People');
  expect(await app.item('menuItemClients').count()).toBe(0);
});
