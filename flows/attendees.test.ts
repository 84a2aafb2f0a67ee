/*
 * Follows the people of an activity from the attendee screen to the form and on to the firm.
 * Changes there form a draft: saving the attendees hands it to the form, cancelling drops it, and
 * the firm hears of it only when the form itself is saved. The flows therefore leave the screens
 * in that order, wait for the form to close, and then let `sent` boil the last save down to short
 * rows. In the names on screen, a star marks the primary contact and the owner.
 */
import { expect, test } from 'vitest';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

async function add(app: App): Promise<void> {
  await app.open('menuItemTaskAndOtherActivities');
  await app.tap('addActivity');
  await app.sees('editActivityDetails');
}

async function edit(app: App, subject: string): Promise<void> {
  await app.open('menuItemCalendar');
  await app.page.getByRole('button', { name: subject }).first().click();
  await app.tap('onTapEdit');
  await app.sees('editActivityDetails');
}

/**
 * Waits for a first row as well, so that the callers find a filled list when they start to invite
 * or tap.
 */
const openAttendees = async (app: App) => {
  await app.tap('Attendees');
  await app.view('editCalendarTaskActivityAttendees').getByRole('listitem').first().waitFor();
};

/** Invites somebody from the list of those who were found. */
const invite = (app: App, name: string) =>
  app.page.locator('.rows').getByRole('button', { name }).first().click();

/**
 * A part of the name is enough, but it has to fit just one attendee, since a click on several
 * matches fails. The tap on the name brings up the action that is tapped next.
 */
async function tapName(
  app: App,
  name: string,
  action: 'contactMakePrimaryOwner' | 'contactRemoveFromActivity',
) {
  await app.item('attendee').filter({ hasText: name }).click();
  await app.tap(action);
}

const names = (app: App) => app.item('attendee').allInnerTexts();

/** What the last save said of those who attend. */
function sent(app: App, service: string) {
  // Takes the last call of the service, so earlier saves in the same flow don't count.
  const { data } = app.firm.journal.filter(call => call.service === service).at(-1)!.body as {
    data: Record<string, Record<string, string>[]>[];
  };
  const { ContactActivity, EMActivity, ...activity } = data[0]!;
  // Contacts come before employees, each as change, id and flag: `I F1C1 Y` is an inserted primary
  // contact, `D 00102 N` a deleted employee who was not the owner.
  const rows = [...ContactActivity!, ...EMActivity!].map(
    ({ transType, ContactID, Employee, PrimaryInd, Owner }) =>
      `${transType} ${ContactID ?? Employee} ${PrimaryInd ?? Owner}`,
  );
  return { activity, rows };
}

test('three people are invited with three taps, and the first one brings the client along', async () => {
  const app = await openMainView();
  await add(app);
  await openAttendees(app);
  for (const name of ['Amara Okonkwo', 'Agnieszka Żukowska']) await invite(app, name);
  await app.tap('employeeSegBtn');
  await invite(app, 'Bram Oosterhuis');
  // Nobody invites Ines Halvorsen here: a new activity already has her as its owner. She stands
  // after the contacts, although they were added later.
  await expect
    .poll(() => names(app))
    .toEqual(['Amara Okonkwo*', 'Agnieszka Żukowska', 'Ines Halvorsen*', 'Bram Oosterhuis']);
  await app.tap('btnSaveAttendees');
  await expect.poll(() => app.item('ClientName').innerText()).toContain('Alder & Quay Development');
  await app.tap('Subject');
  await app.field('titleOther').fill('Site visit');
  await app.field('titleOther').press('Enter');
  await app.field('Type').selectOption('Meeting');
  await app.tap('btnSave');
  await app.view('editActivityDetails').waitFor({ state: 'hidden' });
  const { activity, rows } = sent(app, 'CreateActivities');
  expect(activity).toMatchObject({ Subject: 'Site visit', ClientID: 'F1', ContactID: 'F1C1' });
  expect(rows).toEqual(['I F1C1 Y', 'I F11C2 N', 'I 00101 Y', 'I 00102 N']);
});

test('what happens to those who attend counts only when the user is done', async () => {
  const app = await openMainView();
  await edit(app, 'Public roof: client review');
  const before = await app.item('Attendees').innerText();
  await openAttendees(app);
  await invite(app, 'Agnieszka Żukowska');
  await tapName(app, 'Agnieszka', 'contactMakePrimaryOwner');
  // The new primary contact belongs to another client, so the app asks first, and the button that
  // is tapped here agrees to change the client, too.
  expect(await app.answer('changeClientAttendee')).toContain('from Alder & Quay Development to Pike & Larch');
  await expect
    .poll(() => app.item('calendaractivityclientname').innerText())
    .toContain('Pike & Larch Structural Engineers');
  await tapName(app, 'Amara', 'contactRemoveFromActivity');
  await tapName(app, 'Ines', 'contactRemoveFromActivity');
  // This has to undo the invitation, the new primary contact, both removals and the change of
  // client in one go.
  await app.tap('btnCancelAttendees');
  await expect.poll(() => app.item('Attendees').innerText()).toBe(before);
  await expect.poll(() => app.item('ClientName').innerText()).toContain('Alder & Quay Development');

  await openAttendees(app);
  await tapName(app, 'Amara', 'contactRemoveFromActivity');
  await tapName(app, 'Sean', 'contactRemoveFromActivity');
  await tapName(app, 'Bram', 'contactRemoveFromActivity');
  await invite(app, 'Amara Okonkwo');
  await app.tap('btnSaveAttendees');
  await app.tap('btnSave');
  await app.view('editActivityDetails').waitFor({ state: 'hidden' });
  const { activity, rows } = sent(app, 'UpdateActivities');
  // Removing Amara and inviting her again cancel each other out, so no row mentions her. Only Sean
  // (F1C2) and Bram (00102) are reported as deleted.
  expect([activity.Employee, ...rows]).toEqual(['00101', 'D F1C2 N', 'D 00102 N']);
});

test('another client has another primary contact', async () => {
  const app = await openMainView();
  await edit(app, 'Public roof: client review');
  await openAttendees(app);
  await invite(app, 'Agnieszka Żukowska');
  await app.tap('btnSaveAttendees');
  await app.tap('ClientName');
  await app.field('searchQuery').fill('Pike');
  await app.field('searchQuery').press('Enter');
  await app.view('companylist').getByRole('button', { name: 'Pike & Larch' }).click();
  // The star passes to the attendee who belongs to the new client, and she moves to the front.
  // Amara stays invited without it.
  await expect.poll(() => app.item('Attendees').innerText()).toContain('Agnieszka Żukowska*, Amara Okonkwo,');
});
