/*
 * Checks that the page makes the browser ask before leaving while a form holds changes, and only
 * then. The table of forms says how to reach, change and cancel each one, and a single test takes
 * every entry through the same cycle. For that, asks dispatches a cancelable beforeunload event.
 * Since dispatchEvent returns false once a listener has prevented it, the negated result is true
 * when the browser would ask. The last two tests also set off real attempts to leave, with
 * history.back and a telephone link.
 */
import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

/** Whether the browser would ask before it leaves the page. */
const asks = (app: App) =>
  app.page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })));

/**
 * Return sends the search, and the click waits until a button with the name is there. Of several
 * matches the top one is taken.
 */
async function open(app: App, menuItem: string, name: string): Promise<void> {
  await app.open(menuItem);
  await app.field('query').fill(name);
  await app.field('query').press('Enter');
  await app.page.getByRole('button', { name }).first().click();
}

/**
 * The item named by cancel must exist just as long as the form does, because the test takes its
 * appearance and its removal as the signs that the form is open and closed.
 */
interface Form {
  /** Leads to the form. */
  open: (app: App) => Promise<void>;
  /**
   * Has to alter something, as the browser is expected to ask from this step on.
   */
  change: (app: App) => Promise<void>;
  cancel: string;
}

/**
 * The keys are put into the test's title in place of %s.
 */
const forms: Record<string, Form> = {
  'a contact': {
    // Inside this method, open means the function above with its three parameters. A method in an
    // object literal does not bring its own name into scope, so it does not call itself.
    async open(app) {
      await open(app, 'menuItemContacts', 'Eleanor Brightwater');
      await app.tap('edit');
    },
    change: app => app.field('FirstName').fill('Ellen'),
    cancel: 'cancelEdit',
  },
  notes: {
    async open(app) {
      await open(app, 'menuItemContacts', 'Jürgen Weiß');
      await app.tap('notes');
    },
    change: app => app.item('notesDiv').fill('Wants the section at 1:50'),
    cancel: 'cancelNotes',
  },
  'an address': {
    async open(app) {
      await open(app, 'menuItemClients', 'Larkspur University');
      await app.tap('edit');
      await app.tap('addresses');
      await app.tap('addNewClientAddress');
    },
    change: app => app.field('Address1').fill('7 Quarry Lane'),
    cancel: 'cancelAddressForm',
  },
  'the days of an opportunity': {
    async open(app) {
      await open(app, 'menuItemOpportunities', 'Warehouse 9 Lofts');
      await app.tap('edit');
      await app.tap('OpenDate');
    },
    change: app => app.field('OpenDate').fill('2026-01-31'),
    cancel: 'CancelDateRange',
  },
  'a link': {
    async open(app) {
      await open(app, 'menuItemContacts', 'Eleanor Brightwater');
      await app.tap('btnMenu');
      await app.tap('associateEmployee');
      await app.page.getByRole('button', { name: 'Lavoie, Marguerite' }).click();
    },
    change: app => app.field('RoleDescription').fill('Signs'),
    cancel: 'cancelAssociation',
  },
  'a new activity': {
    async open(app) {
      await app.open('menuItemCalendar');
      await app.tap('addActivity');
    },
    change: app => app.field('Location').fill('On the roof'),
    cancel: 'btnCancel',
  },
  'a subject of one’s own': {
    async open(app) {
      await app.open('menuItemCalendar');
      await app.tap('addActivity');
      await app.tap('Subject');
    },
    change: app => app.field('titleOther').fill('Topping out'),
    cancel: 'backCancel',
  },
  'who attends': {
    async open(app) {
      await app.open('menuItemCalendar');
      await app.tap('addActivity');
      await app.tap('Attendees');
    },
    // Here the tap itself is the change, without anything being typed.
    change: app => app.page.locator('.rows').getByRole('button', { name: 'Amara Okonkwo' }).click(),
    cancel: 'btnCancelAttendees',
  },
};

test.each(Object.entries(forms))(
  'the browser asks before it drops %s, from the first change until it is given up',
  async (_, form) => {
    const app = await openMainView();
    await form.open(app);
    // Without this wait the next line could pass before the form is there, and would then say
    // nothing about an untouched form.
    await app.item(form.cancel).waitFor();
    expect(await asks(app)).toBe(false);
    await form.change(app);
    await expect.poll(() => asks(app)).toBe(true);
    await app.tap(form.cancel);
    await app.item(form.cancel).waitFor({ state: 'detached' });
    await expect.poll(() => asks(app)).toBe(false);
  },
);

const addContact = async (app: App) => {
  await app.tap('add');
  await app.field('FirstName').fill('Grace');
  await app.field('LastName').fill('Kim');
};

test('who thinks better of leaving finds the form as it was, and is not asked once it is saved', async () => {
  const app = await openMainView();
  const asked: string[] = [];
  // With a listener in place Playwright no longer closes dialogs by itself, so the handler must
  // answer or the page stays blocked. Dismissing a beforeunload dialog means staying on the page.
  app.page.on('dialog', async dialog => {
    asked.push(dialog.type());
    await dialog.dismiss();
  });
  await addContact(app);
  // The timeout lets evaluate return before the page tries to leave. Otherwise the call could hang
  // on the dialog that it sets off.
  await app.page.evaluate(() => setTimeout(() => history.back()));
  await expect.poll(() => asked).toEqual(['beforeunload']);
  expect(await app.field('LastName').inputValue()).toBe('Kim');

  await app.tap('addNext');
  await app.tap('createNew');
  await app.field('Phone').fill('(617) 555-0177');
  await app.tap('save');
  await app.sees('contactDetails');
  expect(await asks(app)).toBe(false);
});

test('nobody is asked who only calls somebody while a form is open', async () => {
  const app = await openMainView();
  await addContact(app);
  await app.tap('addNext');
  // Opens a contact that is listed after addNext. The unsaved form must still count while these
  // details are shown, as the next check proves.
  await app.page.getByRole('button', { name: 'Development Manager' }).click();
  await app.view('contactDetails').waitFor();
  expect(await asks(app)).toBe(true);
  // Not awaited here, because it resolves only when the click below makes the page leave.
  // Listeners run in the order they were added, so this one sees whether an earlier one has
  // already prevented the event.
  const left = app.page.evaluate(
    () => new Promise(resolve => addEventListener('beforeunload', event => resolve(!event.defaultPrevented))),
  );
  // The flow ends here: the browser asks in a box of its own whether it may call, and takes no taps until that is gone.
  await app.view('contactDetails').locator('a[href^="tel:"]').first().click();
  expect(await left).toBe(true);
});
