/*
 * Drives one page with mouse, touch and keyboard in awkward orders: double taps, held buttons,
 * late answers, and steps that move the focus. A handler given to firm.next decides how the next
 * call of the named service is answered, so it must be set before the tap that sends the request.
 * Afterwards count reads from firm.journal how often a service was called. Where the page may
 * react a little later, expect.poll or waitFor repeats the look, while a plain expect stands where
 * the state must hold already.
 */
import { expect, test } from 'vitest';
import { type App, openApp, openMainView, useBrowser } from './app';

useBrowser();

/**
 * Builds a handler for firm.next that first waits and then lets the real answer through with
 * proceed. So late(500) leaves half a second in which a second tap could send the same request
 * again.
 */
const late = (milliseconds: number) => async (proceed: () => Promise<Response>) => {
  await new Promise(resolve => setTimeout(resolve, milliseconds));
  return proceed();
};

const count = (app: App, service: string) => app.firm.journal.filter(call => call.service === service).length;

/**
 * The name serves as search text and as part of the button's accessible name. It must fit a single
 * row, because click refuses to choose between several matches.
 */
async function openContact(app: App, name: string): Promise<void> {
  await app.search(name);
  await app.page.getByRole('button', { name }).click();
  await app.sees('contactDetails');
}

/** The item that has the focus. */
const focus = (app: App) => app.page.evaluate(() => (document.activeElement as HTMLElement).dataset.item);

test('what is tapped twice or confirmed twice with Return happens once', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.field('userId').fill('demo');
  await app.field('password').fill('demo');
  // Without the delay the answer might arrive between the two clicks, and the second would no
  // longer meet a login under way.
  app.firm.next('Authenticate', late(500));
  await app.item('loginButton').dblclick();
  await app.choosePin();
  await app.sees('crmmain');
  expect(count(app, 'Authenticate')).toBe(1);

  await openContact(app, 'Jürgen Weiß');
  // Until it is known that the user may write there, notes open to be read.
  await app.item('edit').waitFor();
  await app.tap('notes');
  await app.item('notesDiv').fill('Calls back on Friday');
  await app.item('updateNote').focus();
  app.firm.next('UpdateContacts', late(500));
  // Return on a focused button clicks it, so these are three clicks while the first update is
  // still held back.
  for (let i = 0; i < 3; i++) await app.page.keyboard.press('Enter');
  // Once the notes have closed, the journal also holds any update that a repeated key press sent
  // before that.
  await app.view('ostrelNotesView').waitFor({ state: 'hidden' });
  expect(count(app, 'UpdateContacts')).toBe(1);
});

test('Return neither deletes a record nor drops a form when the PIN is asked for', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.field('FirstName').fill('Ellen');
  await app.item('erase').focus();
  await app.page.keyboard.press('Enter');
  await app.sees('messagebox');
  // The first Return opened the question whether to delete. This one must close it without a
  // DestroyContacts call and give the focus back to the erase button.
  await app.page.keyboard.press('Enter');
  await app.view('messagebox').waitFor({ state: 'hidden' });
  await expect.poll(() => focus(app)).toBe('erase');
  expect(count(app, 'DestroyContacts')).toBe(0);

  app.firm.sessions.clear();
  await app.tap('save');
  await app.sees('pinloginpanel');
  // No digit has been typed yet, so this Return must leave both the panel and the form behind it
  // alone. The digits then go to the page as a whole, without a field being chosen first.
  await app.page.keyboard.press('Enter');
  await app.page.keyboard.type('1234');
  await app.view('pinloginpanel').waitFor({ state: 'hidden' });
  expect(await app.field('FirstName').inputValue()).toBe('Ellen');
});

test('the PIN can be typed while another answer is still awaited', async () => {
  const app = await openMainView();
  await app.open('menuItemClients');
  await app.field('query').fill('Larkspur University');
  await app.field('query').press('Enter');
  const client = app.page.getByRole('button', { name: 'Larkspur University' });
  await client.waitFor();
  app.firm.sessions.clear();
  // Read together with others, which find the session over at once.
  app.firm.next('GetClientType', late(20_000));
  await client.click();
  await app.sees('pinloginpanel');
  // By now the mask would show.
  await app.page.waitForTimeout(500);
  // GetClientType is held for 20 seconds, so the panel has to accept the PIN and close while that
  // answer is still outstanding.
  await app.typePin('1234');
  await app.view('pinloginpanel').waitFor({ state: 'hidden' });
});

test('a second tap on OK types no digit', async () => {
  const app = await openMainView();
  // Here the button lies over a key.
  await app.page.setViewportSize({ width: 360, height: 640 });
  await app.page.reload();
  // A wrong PIN, which brings up the message whose OK button is tapped below.
  await app.typePin('1111');
  await app.sees('messagebox');
  await app.page.waitForTimeout(300);
  const { x, y } = (await app.item('ok').boundingBox())!;
  // Clicks at a point, not on an item, so the second click hits whatever lies there once the box
  // is gone. If it typed a 5, the entry below would become 5123 and the PIN would be refused.
  await app.page.mouse.dblclick(x + 20, y + 20);
  await app.typePin('1234');
  await app.sees('crmmain');
});

test('quick taps on different buttons all count', async () => {
  const app = await openMainView();
  await openContact(app, 'Eleanor Brightwater');
  // Taps at coordinates follow each other without the checks that click makes. If the second were
  // swallowed as a repeat of the first, the edit form would stay open.
  for (const item of ['edit', 'cancelEdit']) {
    const { x, y } = (await app.item(item).boundingBox())!;
    await app.page.touchscreen.tap(x + 20, y + 20);
  }
  await app.view('editContactDetails').waitFor({ state: 'hidden' });
});

test('nobody waits for the right to edit who only wants to call', async () => {
  const app = await openMainView();
  // This promise never settles, so the answer about the right to edit stays out for the whole
  // test.
  app.firm.next('GetUpdateSecurity', () => new Promise(() => {}));
  await openContact(app, 'Jürgen Weiß');
  await app.page.waitForTimeout(500);
  // A trial click checks that the link is visible, still and not covered, but does not click, so
  // no call is started.
  await app.page.locator('[href^="tel:"]').first().click({ trial: true });
  await app.tap('backButton');
  await app.sees('contactlist');
});

test('a row opens that is pressed for long with the mouse, though a search is due', async () => {
  const app = await openMainView();
  await app.search();
  // A locator is looked up anew at each use, so this means whichever row is fourth at that moment.
  // The last line relies on that to see the row change once the search has run.
  const pressed = app.view('contactlist').getByRole('listitem').nth(3);
  // Read before the press, since the search that is due will put another name into this row.
  const name = (await pressed.innerText()).split('\n')[0]!;
  await app.field('query').fill('university');
  const { x, y } = (await pressed.boundingBox())!;
  await app.page.mouse.move(x + 40, y + 20);
  await app.page.mouse.down();
  // The button is held for 1.2 seconds, long enough for the search to come due. The row must not
  // be exchanged under the pointer, or another contact would open.
  await app.page.waitForTimeout(1200);
  await app.page.mouse.up();
  await app.sees('contactDetails');
  expect(await app.view('contactDetails').innerText()).toContain(name);
  await app.tap('backButton');
  await expect.poll(() => pressed.innerText()).toContain('Larkspur');
});

test('a search waits while the user types on another screen', async () => {
  const app = await openMainView();
  await app.field('query').fill('Brightwater');
  await app.tap('add');
  // Seven letters at 120 ms each take over 800 ms, time in which the waiting search could be sent
  // if typing elsewhere did not hold it back.
  await app.field('FirstName').pressSequentially('Eleanor', { delay: 120 });
  expect(count(app, 'GetContacts')).toBe(0);
  await app.tap('cancelAdd');
  // Nothing is typed after the form is cancelled, so the search has to start by itself for this
  // row to appear.
  await app.page.getByRole('button', { name: 'Eleanor Brightwater' }).waitFor();
});

test('where there is only one thing to type the user is in its field', async () => {
  const app = await openMainView();
  await app.tap('add');
  await expect.poll(() => focus(app)).toBe('FirstName');
  await app.tap('cancelAdd');
  await openContact(app, 'Eleanor Brightwater');
  await app.tap('edit');
  await app.tap('Memo');
  await expect.poll(() => focus(app)).toBe('notesDiv');
  await app.tap('cancelNotes');
  await app.tap('Title');
  await app.view('contactTitle').getByRole('listitem').first().waitFor();
  // This picker offers its rows without a search, so the search field must not take the focus. For
  // emPrincipal below the opposite is expected.
  expect(await focus(app)).not.toBe('searchQuery');
  await app.tap('backCancel');
  await app.tap('cancelEdit');
  await app.tap('backButton');
  await app.open('menuItemOpportunities');
  await app.tap('mineButton');
  await app.view('opportunityList').getByRole('listitem').first().getByRole('button').click();
  await app.tap('edit');
  await app.tap('emPrincipal');
  await expect.poll(() => focus(app)).toBe('searchQuery');
});

test('the focus comes back from a screen, a picker and the menu', async () => {
  const app = await openMainView();
  app.firm.next('GetContacts', late(600));
  await app.search('Eleanor Brightwater');
  // Its keyboard would cover what was found.
  expect(await focus(app)).not.toBe('mainsearch');
  await app.page.getByRole('button', { name: 'Eleanor Brightwater' }).click();
  await app.tap('edit');
  await app.tap('Title');
  await app.tap('backCancel');
  // The focus returns to the item that opened what was just closed: Title after the picker, edit
  // after the form, slidingmenu after the menu.
  await expect.poll(() => focus(app)).toBe('Title');
  await app.tap('cancelEdit');
  await expect.poll(() => focus(app)).toBe('edit');
  await app.tap('backButton');
  await app.tap('slidingmenu');
  await expect.poll(() => focus(app)).toBe('menuItemContacts');
  await app.page.keyboard.press('Escape');
  await expect.poll(() => focus(app)).toBe('slidingmenu');
});
