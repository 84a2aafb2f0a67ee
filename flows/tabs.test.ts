/*
 * Runs several tabs of one browser context against the same firm object and checks what a change
 * in one tab does to the others. The first tab comes from openMainView or openApp, and further
 * ones are opened in its context, so they share its localStorage. A tab opened after a PIN was
 * chosen starts at the PIN panel, hence the typePin('1234') before most steps there. Clearing
 * firm.sessions ends the sessions while the tabs stay open, so the next request has to sign in
 * anew.
 */
import { expect, test } from 'vitest';
import { type App, openApp, openMainView, openTab, useBrowser } from './app';

useBrowser();

/** Opens the app in a second tab, which asks for the PIN. */
async function openSecond({ page, firm }: App): Promise<App> {
  const second = await openTab(page.context(), firm);
  await second.sees('pinloginpanel');
  return second;
}

/** Changes a setting in one tab while another shows the settings, and finds it at the next start with the new PIN. */
async function expectSharedSetting(one: App, other: App): Promise<void> {
  await one.open('menuItemSettings');
  await one.field('status').selectOption('Last, First');
  // The option is picked by its label but read back by its value, so "Last, First" comes out as
  // "2". Polling gives the other tab time to take over the change.
  await expect.poll(() => other.field('status').inputValue()).toBe('2');
  // The reload discards what the page holds in memory, so the value read below must have been
  // stored, and 9876 must open this tab even if the other one chose it.
  await one.page.reload();
  await one.typePin('9876');
  await one.open('menuItemSettings');
  expect(await one.field('status').inputValue()).toBe('2');
}

test('who is forgotten in one tab is signed out of all, whatever is open there', async () => {
  const one = await openMainView();
  // This tab stays at the PIN panel, so the sign-out is also checked where nobody has typed the
  // PIN.
  const locked = await openSecond(one);
  const other = await openSecond(one);
  await one.tap('add');
  await one.field('LastName').fill('Halvorsen');
  await other.typePin('1234');
  await other.open('menuItemSettings');
  await other.tap('settingsForgetme');

  await locked.sees('startuppanel');
  await one.sees('signedout');
  expect(await one.answer()).toContain('You were signed out in another tab.');
  await one.sees('startuppanel');
  expect(await one.page.evaluate(() => localStorage.length)).toBe(0);
});

test('another PIN and another setting hold in all tabs', async () => {
  const one = await openMainView();
  const other = await openSecond(one);
  await other.typePin('1234');
  await other.open('menuItemSettings');
  await other.tap('changePinButton');
  await other.field('password').fill('demo');
  await other.tap('donePasswordChangePin');
  await other.choosePin('9876');
  await other.sees('settingspanel');

  await expectSharedSetting(one, other);
});

test('a PIN that is dropped in one tab is asked for in none', async () => {
  const one = await openMainView();
  const other = await openSecond(one);
  await other.typePin('1234');
  await other.open('menuItemSettings');
  await other.tap('changePinButton');
  // The right password is "demo". With a wrong one the change ends in a message, not in the choice
  // of a new PIN.
  await other.field('password').fill('guess');
  await other.tap('donePasswordChangePin');
  await other.answer();

  one.firm.sessions.clear();
  await one.tap('mineButton');
  await one.sees('messagebox');
  await one.field('password').fill('demo');
  expect(await one.answer()).toContain('Please relogin again demo');
  await one.search();
});

test('who loses only the PIN in another tab keeps the form, and goes on with the password', async () => {
  const one = await openMainView();
  await one.tap('add');
  await one.field('FirstName').fill('Grace');
  await one.field('LastName').fill('Kim');
  const other = await openSecond(one);
  await other.tap('resetPin');
  await other.answer();
  await other.sees('loginform');

  // The session ends only after the PIN was reset, so addNext is the step that has to ask for the
  // password while the form is filled.
  one.firm.sessions.clear();
  await one.tap('addNext');
  await one.field('password').fill('demo');
  expect(await one.answer()).toContain('Please relogin again demo');
  await expect.poll(() => one.item('duplicateMessage').innerText()).toContain('3 Contacts');
});

test('a setting is kept though the user has signed in anew in another tab', async () => {
  const one = await openMainView();
  const other = await openSecond(one);
  await other.tap('resetPin');
  await other.answer();
  await other.logIn();
  await other.choosePin('9876');
  await other.open('menuItemSettings');
  await expectSharedSetting(one, other);
});

test('a tab that waits at the login form asks for the PIN that was chosen in another one', async () => {
  const one = await openApp();
  await one.acceptTerms();
  const other = await openTab(one.page.context(), one.firm);
  await other.sees('loginform');
  await one.page.bringToFront();
  await one.logIn();
  // A busy device takes its time to seal the settings, whose key needs one round.
  await one.page.evaluate(() => {
    const { subtle } = crypto;
    const deriveKey = subtle.deriveKey.bind(subtle);
    // Only derivations with a single iteration wait two seconds, and others pass straight through.
    // The bind above is needed because deriveKey throws when it is called without its SubtleCrypto
    // object.
    subtle.deriveKey = async (...request: Parameters<typeof deriveKey>) => {
      const { iterations } = request[0] as Pbkdf2Params;
      if (iterations === 1) await new Promise(resolve => setTimeout(resolve, 2000));
      return deriveKey(...request);
    };
  });
  await one.choosePin();
  await one.sees('crmmain');
  // This tab was last seen at the login form and is not reloaded, so it must have moved to the PIN
  // panel by itself.
  await other.page.bringToFront();
  await other.typePin('1234');
  await other.sees('crmmain');
});
