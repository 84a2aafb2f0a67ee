/*
 * Goes through the settings panel and checks that a choice takes effect at once and, where it
 * should last, after a new start. A reload plays that start: it drops what the page holds in
 * memory, keeps local storage and leads to the PIN panel, or to the login form if the PIN is gone.
 */
import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

async function openSettings(): Promise<App> {
  const app = await openMainView();
  await app.open('menuItemSettings');
  await app.sees('settingspanel');
  return app;
}

test('the contacts come in the order of names that the user prefers, then and later', async () => {
  // openSettings isn't used here, because a contact list has to exist before the order is changed.
  const app = await openMainView();
  await app.search();
  await app.open('menuItemSettings');
  const firstRow = app.view('contactlist').getByRole('listitem').first();
  await app.field('status').selectOption('Last, First');
  await app.open('menuItemContacts');
  // The list was loaded in the other order and no search has been made since, so the app has to
  // renew it by itself.
  await expect.poll(() => firstRow.innerText()).toContain('Adeyemi, Femi');
  await app.page.reload();
  await app.typePin('1234');
  await app.search();
  await expect.poll(() => firstRow.innerText()).toContain('Adeyemi, Femi');
});

test('the right password leads to a new PIN, which alone opens the app from then on', async () => {
  const app = await openSettings();
  await app.tap('changePinButton');
  await app.field('password').fill('demo');
  await app.tap('donePasswordChangePin');
  await app.choosePin('9876');
  await app.sees('settingspanel');
  await app.page.reload();
  // The old PIN goes first, to show that it was replaced and not merely joined by the new one.
  await app.typePin('1234');
  expect(await app.answer()).toContain('The PIN you entered is not valid');
  await app.typePin('9876');
  await app.sees('crmmain');
});

test('a new PIN that is not wanted after all leaves the old one', async () => {
  const app = await openSettings();
  await app.tap('changePinButton');
  // Enter on an empty field must not lead on, just as the button stays disabled.
  await app.field('password').press('Enter');
  expect(await app.item('donePasswordChangePin').isDisabled()).toBe(true);
  await app.tap('cancelPasswordChangePin');
  await app.tap('changePinButton');
  await app.field('password').fill('demo');
  await app.field('password').press('Enter');
  // The password was accepted by then, so this cancels at the choice of the new PIN, the last step
  // before the old one would be replaced.
  await app.tap('doCancel');
  await app.sees('settingspanel');
  await app.page.reload();
  await app.typePin('1234');
  await app.sees('crmmain');
});

test('a wrong password costs the PIN, but not the session', async () => {
  const app = await openSettings();
  await app.tap('changePinButton');
  await app.field('password').fill('guess');
  await app.tap('donePasswordChangePin');
  expect(await app.answer()).toContain('The password you entered is unknown.');
  await app.tap('cancelPasswordChangePin');
  await app.open('menuItemContacts');
  // The search works without a new sign-in, so the session is still alive. That the PIN is gone
  // shows after the reload.
  await app.search();
  await app.page.reload();
  await app.sees('loginform');
  expect(await app.field('userId').inputValue()).toBe('demo');
});

test('a mail tells the support desk about the installation', async () => {
  const app = await openSettings();
  await app.tap('about');
  await expect.poll(() => app.item('coresystemversion').innerText()).toMatch(/Ostrel\s+7\.6\.0764\.0/);
  // No mail program can open in the test, so the address is put into the page's title, from where
  // the test can read it.
  await app.page.evaluate(() => {
    window.open = address => {
      document.title = String(address);
      return null;
    };
  });
  await app.tap('mailInfo');
  const mail = new URL(await app.page.title());
  expect(mail.protocol).toBe('mailto:');
  expect(mail.searchParams.get('subject')).toBe('Device Information');
  // searchParams has already decoded the text. A dot doesn't match a line break, so the browser's
  // details must fill one line and the app's version the next.
  expect(mail.searchParams.get('body')).toMatch(/User Agent: Mozilla.*\r\nWeb App: 1\.7\.36\r\n/);
  await app.tap('closeAbout');
  await app.sees('settingspanel');
});

test('who wants to be forgotten leaves nothing behind', async () => {
  const app = await openSettings();
  await app.tap('settingsForgetme');
  await app.sees('startuppanel');
  expect(await app.page.evaluate(() => localStorage.length)).toBe(0);
});
