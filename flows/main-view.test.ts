/*
 * Drives the main view through its menu, the screens behind it, the contact list and the help
 * window. Each test opens an app of its own, with a changed firm configuration where rights or
 * edition matter, then taps items by name and reads the page or the firm's journal. Checks on what
 * follows a tap mostly poll, and where something has to be absent, a test first waits for
 * something that shows the view has been drawn.
 */
import { expect, test } from 'vitest';
import { configuration } from '../gateway/data/configuration.ts';
import { openApp, openMainView, useBrowser } from './app';

useBrowser();

test('the menu leads to the other screens in the words of the firm, and closes by a swipe', async () => {
  const app = await openMainView();
  await app.tap('slidingmenu');
  await app.tap('menuItemClients');
  await app.sees('clientlist');
  expect(await app.view('clientlist').getByRole('heading').innerText()).toBe('Firms');

  await app.tap('slidingmenu');
  // Who wants less motion sees none.
  expect(await app.page.evaluate(() => document.getAnimations().length)).toBe(0);
  await expect.poll(() => app.item('menuItemClients').getAttribute('aria-current')).toBe('page');
  // The swipe goes 60 pixels to the left, from x = 350 to 290 at one height. The shield has to be
  // gone afterwards, with the client list still the current screen.
  await app.page.mouse.move(350, 400);
  await app.page.mouse.down();
  await app.page.mouse.move(290, 400);
  await app.page.mouse.up();
  await app.page.locator('.shield').waitFor({ state: 'hidden' });
  await app.sees('clientlist');
});

test('a screen that was left is found as it was', async () => {
  const app = await openMainView();
  await app.search();
  const list = app.page.locator('.rows');
  await list.evaluate(rows => rows.scrollTo(0, 400));
  await app.tap('slidingmenu');
  await app.tap('menuItemSettings');
  await app.sees('settingspanel');
  await app.tap('slidingmenu');
  await app.tap('menuItemContacts');
  await app.sees('contactlist');
  // The locator finds the contact rows again after the detour through Settings, so 400 shows that
  // the scroll position outlived the change of screens.
  expect(await list.evaluate(rows => rows.scrollTop)).toBe(400);
});

test('the first screen is the first that the user may see', async () => {
  // A blank counts as no right, just like an empty string. Calendar alone has a letter, so it
  // becomes the first screen.
  const UserSecurity = { Contacts: ' ', Clients: '', Opportunities: '', Calendar: 'R', Activities: '' };
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSecurity } } });
  await app.sees('calendarpanel');
  await app.tap('slidingmenu');
  // count() does not wait, and a menu that is not drawn yet would also give 0.
  await app.item('menuItemCalendar').waitFor();
  for (const hidden of ['menuItemContacts', 'menuItemClients', 'menuItemTaskAndOtherActivities']) {
    expect(await app.item(hidden).count()).toBe(0);
  }
});

test('the CRM-only edition has companies, and no calendar, also when the next start cannot ask for it', async () => {
  const ProductType = { Pexra: false, Felgan: false, Lumeno: true };
  const app = await openApp({ firm: { configuration: { ...configuration, ProductType } } });
  await app.setUp();
  // The request fails as a lost connection does, so the edition has to come from what the first
  // start kept.
  app.firm.next('GetCRMConfiguration', () => Promise.reject(new TypeError()));
  await app.page.reload();
  await app.typePin('1234');
  await app.answer('cancel');
  await app.tap('slidingmenu');
  await expect.poll(() => app.item('menuItemClients').innerText()).toBe('Companies');
  expect(await app.item('menuItemCalendar').count()).toBe(0);
  await app.tap('menuItemClients');
  expect(await app.view('clientlist').getByRole('heading').innerText()).toBe('Companies');
});

test('the list searches when the field is left, and adds a page at a time', async () => {
  const app = await openMainView();
  const list = app.view('contactlist');
  const rows = list.getByRole('listitem');
  await expect.poll(() => list.innerText()).toContain('Tap search and type name or Firm of the Contact');
  expect(app.firm.journal.map(({ service }) => service)).not.toContain('GetContacts');
  await app.search();
  await expect.poll(() => rows.count()).toBe(25);
  await app.tap('more');
  await expect.poll(() => rows.count()).toBe(50);
  // Enter is not pressed here: the tap on the menu takes the focus from the field, and that alone
  // has to start the search.
  await app.field('query').fill('university');
  await app.tap('slidingmenu');
  await app.item('menuItemHelp').waitFor();
  await expect.poll(() => rows.count()).toBeLessThan(10);
  await expect.poll(() => rows.first().innerText()).toContain('Larkspur');
});

test('the help opens the guide in a window of its own', async () => {
  const app = await openMainView();
  await app.tap('slidingmenu');
  // The wait for the popup begins before the tap, or the window could open unnoticed.
  const [guide] = await Promise.all([app.page.waitForEvent('popup'), app.tap('menuItemHelp')]);
  await expect.poll(() => guide.url()).toContain('/help/TarvikOstrelQuivaCRMUserGuide.pdf');
});
