/*
 * Drives the form for an activity in the browser and checks the outcome on two sides: what the
 * fields and the details view show, and what the journal of the flow's own firm holds. `sent`
 * reads that journal by service, so a save can be compared field by field and a cancelled edit can
 * be shown to have sent nothing. The flows wait for the screen to show a result before they read
 * the journal.
 */
import { expect, test } from 'vitest';
import { codeLists } from '../gateway/data/codes.ts';
import { configuration, design } from '../gateway/data/configuration.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

const details = 'calendarTaskActivitydetailspanel';

/** What a service got of each activity. */
const sent = (app: App, service: string) =>
  app.firm.journal
    .filter(call => call.service === service)
    .map(({ body }) => (body.data as Record<string, unknown>[])[0]!);

/**
 * The Swedish locale writes a date as year-month-day, which is what a date input takes, and does
 * so for the local day. The day of `toISOString` would be that of UTC.
 */
const toDayText = (date: Date) => date.toLocaleDateString('sv');

test('the next step is planned with its subject, its type and its time, and the one after it follows', async () => {
  const app = await openMainView();
  await app.open('menuItemCalendar');
  await app.tap('addActivity');
  await app.tap('Subject');
  await app.page.getByRole('button', { name: 'Review the fee' }).click();
  await app.field('Type').selectOption('Meeting');
  const day = new Date();
  day.setDate(day.getDate() + 1);
  await app.field('StartDatePicker').fill(toDayText(day));
  // The order matters: 22:00 to 23:00 makes the activity one hour long, and only then does the
  // start move to 23:30.
  for (const [field, time] of [
    ['tmStartTime', '22:00'],
    ['tmEndTime', '23:00'],
    ['tmStartTime', '23:30'],
  ] as const) {
    await app.field(field).fill(time);
  }
  const nextDay = new Date(day);
  nextDay.setDate(day.getDate() + 1);
  // The hour is kept when the start moves, so the end goes from 23:00 to 00:30 and its date to the
  // next day.
  await expect.poll(() => app.field('EndDatePicker').inputValue()).toBe(toDayText(nextDay));
  expect(await app.field('tmEndTime').inputValue()).toBe('00:30');

  await app.tap('btnSaveCreateFollowUp');
  await expect.poll(() => app.item('Subject').innerText()).toContain('Follow-up : Review the fee');
  await app.tap('btnSave');
  await expect.poll(() => app.view(details).innerText()).toContain('Follow-up : Review the fee');
  const [first, second] = sent(app, 'CreateActivities');
  // Text without a zone is parsed as local time. The firm gets the same moment in UTC without the
  // final Z, which `slice` cuts off.
  const start = new Date(`${toDayText(day)}T23:30`).toISOString().slice(0, -1);
  expect(first).toMatchObject({ Subject: 'Review the fee', Type: 'Meeting', StartDate: start });
  expect(second).toMatchObject({ Type: 'Meeting', EMActivity: [{ Employee: '00101', Owner: 'Y' }] });
});

test('an edit that is given up leaves no trace', async () => {
  const app = await openMainView();
  await app.open('menuItemCalendar');
  await app.page.getByRole('button', { name: 'Public roof: client review' }).click();
  await app.sees(details);
  const before = await app.view(details).innerText();
  await app.tap('onTapEdit');
  await app.tap('ClientName');
  await app.view('companylist').getByRole('listitem').nth(3).getByRole('button').click();
  // The attendees change along with the client, so the draft differs in more than one field before
  // it is cancelled.
  await expect.poll(() => app.item('Attendees').innerText()).not.toContain('Amara Okonkwo*');
  await app.field('Location').fill('Elsewhere');
  await app.tap('btnCancel');
  await expect.poll(() => app.view(details).innerText()).toBe(before);
  await app.tap('onTapEdit');
  await expect.poll(() => app.item('ClientName').innerText()).toContain('Alder & Quay Development');
  expect(sent(app, 'UpdateActivities')).toEqual([]);
});

test.each(['N', 'Y'])('a type that has left the firm’s list keeps its name, locked: %s', async Locked => {
  const UserSettings = [design('Activity', 'txtType', { Locked })];
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSettings } } });
  // `filter` makes a new list and leaves `codeLists`, which other flows may read, as it is.
  const left = codeLists.GetActivityType!.filter(({ Code }) => Code !== 'Meeting');
  app.firm.next('GetActivityType', () => Response.json({ d: left }));
  await app.open('menuItemCalendar');
  await app.page.getByRole('button', { name: 'Public roof: client review' }).click();
  await expect.poll(() => app.item('typeInfo').innerText()).toContain('Client Meeting');
  await app.tap('onTapEdit');
  // The type may be shown as a select or as plain output, and the name has to be right in both.
  const type = app.item('Type').locator('option:checked, output');
  await expect.poll(() => type.innerText()).toBe('Client Meeting');
});
