import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

const openApp = () => openMainView({ prepare: context => context.clock.install() });

/** Time passes, but no request of the app runs out of it. */
async function pass(app: App, minutes: number): Promise<void> {
  const now = await app.page.evaluate(() => Date.now());
  await app.page.clock.setSystemTime(now + minutes * 60_000);
}

/** The phone sleeps for hours, and wakes again. */
async function sleep(app: App): Promise<void> {
  await pass(app, 180);
  await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })));
}

const row = (app: App, name: string) => app.page.getByRole('listitem').filter({ hasText: name });

/** Takes the connection away until the returned function is called. */
function cutLine({ firm }: App): () => void {
  const { fetch } = firm;
  firm.fetch = () => Promise.reject(new TypeError());
  return () => {
    firm.fetch = fetch;
  };
}

test('after hours the list, the details and the form show what colleagues have made of a record', async () => {
  const app = await openApp();
  const contact = app.firm.records.contacts.find(({ LastName }) => LastName === 'Kim')!;
  await app.search('Kim');
  contact.LastName = 'Kim-Moreau';
  await sleep(app);
  await row(app, 'Kim-Moreau').waitFor();

  // One that was read long ago is read again when it opens, and so is what stands open.
  contact.CellPhone = '555 0101';
  await pass(app, 2);
  await row(app, 'Kim-Moreau').getByRole('button').click();
  await app.page.getByText('555 0101').waitFor();
  contact.CellPhone = '555 0102';
  await sleep(app);
  await app.page.getByText('555 0102').waitFor();
  contact.CellPhone = '555 0103';
  await pass(app, 2);
  await app.tap('edit');
  expect(await app.field('CellPhone').inputValue()).toBe('555 0103');
});

test('waking asks for no PIN, and whoever gives it for something else sees what is true by now', async () => {
  const app = await openApp();
  await app.search('Kim');
  await row(app, 'Kim').first().getByRole('button').click();
  await app.item('edit').waitFor();
  const contact = app.firm.records.contacts.find(({ LastName }) => LastName === 'Kim')!;
  contact.CellPhone = '555 0101';
  app.firm.sessions.clear();
  const asked = app.firm.journal.length;
  await sleep(app);
  await expect
    .poll(() => app.firm.journal.slice(asked).map(({ service }) => service))
    .toContain('GetContactsByID');
  expect(await app.view('pinloginpanel').count()).toBe(0);
  await app.tap('activitiesLink');
  await app.typePin('1234');
  await app.tap('listBack');
  await app.page.getByText('555 0101').waitFor();

  contact.CellPhone = '555 0102';
  app.firm.sessions.clear();
  await pass(app, 2);
  await app.tap('edit');
  await app.typePin('1234');
  expect(await app.field('CellPhone').inputValue()).toBe('555 0102');
});

test('waking is quiet also where the firm has no sources of opportunities', async () => {
  const app = await openApp();
  app.firm.next('GetOpportunitySource', () => Response.json({ d: [] }));
  await app.open('menuItemOpportunities');
  await app.tap('mineButton');
  const first = app.view('opportunityList').getByRole('listitem').first();
  await first.waitFor();
  app.firm.sessions.clear();
  await Promise.all([app.page.waitForResponse(/GetOpportunities/), sleep(app)]);
  await first.getByRole('button').click({ trial: true });
});

test('what colleagues take away or move disturbs nobody who does something else by then', async () => {
  const app = await openApp();
  const { records } = app.firm;
  await app.search('Kim');
  await row(app, 'Kim').first().getByRole('button').click();
  await app.item('edit').waitFor();
  let answer = () => {};
  app.firm.next('GetContactsByID', async proceed => {
    await new Promise<void>(resolve => (answer = resolve));
    return proceed();
  });
  records.contacts = records.contacts.filter(({ LastName }) => LastName !== 'Kim');
  await sleep(app);
  await app.tap('edit');
  await app.field('CellPhone').fill('555 0101');
  await Promise.all([app.page.waitForResponse(/GetContactsByID/), answer()]);
  await app.tap('cancelEdit');
  // Who has come back learns it.
  await app.sees('contactlist');
  await expect.poll(() => row(app, 'Kim').count()).toBe(0);

  const meeting = app.page.getByRole('button', { name: 'Kitchen exhaust' });
  const stored = records.activities.find(({ Subject }) => `${Subject}`.startsWith('Kitchen exhaust'))!;
  /** Opens the meeting, which moves then, and goes back without a line. */
  const lookAtMeeting = async (days: number) => {
    await meeting.click();
    const details = app.view('calendarTaskActivitydetailspanel');
    const before = await details.innerText();
    stored.StartDate = stored.EndDate = new Date(Date.now() + days * 86_400_000).toISOString().slice(0, -1);
    await sleep(app);
    await expect.poll(() => details.innerText()).not.toBe(before);
    const mend = cutLine(app);
    await app.tap('backToActivityList');
    return mend;
  };
  await app.open('menuItemClients');
  await app.tap('allButton');
  await app
    .field('query')
    .fill(`${records.clients.find(({ ClientID }) => ClientID === stored.ClientID)!.Name}`);
  await app.field('query').press('Enter');
  await app.view('clientlist').getByRole('listitem').first().getByRole('button').click();
  await app.tap('activitiesLink');
  const mend = await lookAtMeeting(3);
  await app.tap('listBack');
  mend();
  await app.tap('backButton');
  await app.open('menuItemCalendar');
  const mendAgain = await lookAtMeeting(20);
  await meeting.click();
  mendAgain();
  await app.tap('backToActivityList');
  await meeting.waitFor({ state: 'hidden' });
  expect(await app.page.locator('.days:visible section').count()).toBe(8);
});

test('whoever comes back to a list after minutes sees what colleagues have changed there', async () => {
  const app = await openApp();
  await app.search();
  await app.view('contactlist').getByRole('listitem').first().getByRole('button').click();
  await app.item('edit').waitFor();
  app.firm.records.contacts.find(({ LastName }) => LastName === 'Warsame')!.Title = 'Minister';
  await pass(app, 2);
  await app.tap('backButton');
  await row(app, 'Minister').waitFor();
});

test('a record that a colleague has made inactive stays listed for who comes back from it', async () => {
  const app = await openApp();
  await app.search('');
  await app.tap('more');
  await row(app, 'Asante').getByRole('button').click();
  await app.item('edit').waitFor();
  app.firm.records.contacts.find(({ LastName }) => LastName === 'Asante')!.ContactStatus = 'I';
  await sleep(app);
  await app.view('contactDetails').getByText('Inactive').waitFor();
  await app.tap('backButton');
  await expect.poll(() => app.item('allButton').getAttribute('aria-pressed')).toBe('true');
  await row(app, 'Asante').waitFor();
});

test('whoever comes back to an old list has nothing to wait for there', async () => {
  const app = await openApp();
  const comeBack = async (service: string, button: string) => {
    await app.item(button).waitFor();
    await pass(app, 2);
    app.firm.next(service, () => new Promise(() => {}));
    await Promise.all([app.page.waitForRequest(request => request.url().includes(service)), app.tap(button)]);
  };
  await app.search();
  await app.tap('add');
  await comeBack('GetContacts', 'cancelAdd');
  await app.open('menuItemCalendar');
  await app.tap('addActivity');
  await comeBack('GetCalendar', 'btnCancel');
  await app.open('menuItemClients');
  await app.tap('mineButton');
  await app.view('clientlist').getByRole('listitem').first().getByRole('button').click();
  await app.tap('contactsLink');
  const contact = app.view('contactsFromClient').getByRole('listitem').first().getByRole('button').first();
  await contact.click();
  await comeBack('GetContactsFromClient', 'backButton');
  await contact.click();
  await app.sees('contactDetails');
});

test('without a line what is merely old stays and opens, and only what the user has changed goes', async () => {
  const app = await openApp();
  await app.open('menuItemTaskAndOtherActivities');
  const task = row(app, 'See the dentist');
  await task.getByRole('button').first().click();
  const stored = app.firm.records.activities.find(({ Subject }) => Subject === 'See the dentist')!;
  await expect.poll(() => stored.CompletionInd).toBe('Y');
  const mend = cutLine(app);
  for (let i = 0; i < 2; i++) {
    await task.getByRole('button').last().click();
    await app.tap('backToActivityList');
    await task.waitFor();
  }
  mend();
  let mendAgain = () => {};
  app.firm.next('UpdateActivities', () => {
    mendAgain = cutLine(app);
    return Promise.reject(new TypeError());
  });
  await task.getByRole('button').first().click();
  await app.answer();
  await app.answer('cancel');
  expect(await task.count()).toBe(0);
  mendAgain();
  await app.item('tryAgain').click({ scroll: 'none' });
  await task.waitFor();

  await app.open('menuItemClients');
  await app.field('query').fill('Larkspur University');
  await app.field('query').press('Enter');
  await row(app, 'Larkspur University').getByRole('button').click();
  await app.tap('employeesLink');
  await row(app, 'Halvorsen').getByRole('button').click();
  await app.tap('removeAssociation');
  // The back end's rules are asked first.
  app.firm.next('UpdateClients', proceed => proceed());
  app.firm.next('UpdateClients', async proceed => {
    const answer = await proceed();
    cutLine(app);
    return answer;
  });
  await app.tap('confirm');
  expect(await app.answer('cancel')).toContain('There was no response from the server.');
  await app.item('tryAgain').waitFor();
  expect(await app.view('employeesFromClient').getByRole('listitem').count()).toBe(2);
  expect(await row(app, 'Halvorsen').count()).toBe(0);
});
