/*
 * Drives the calendar and the list of tasks: which days they show, which they ask the firm for,
 * and whether rows, ticks and scroll position stay right when data, clock or time zone change.
 * Days are counted from today, and `dayName` turns such an offset into the text of a head, so that
 * `readDays` can be compared with it. `asked` and the journal show the requests behind a list.
 * Flows that need special records or answers set them on their own firm before the step that reads
 * them.
 */
import { expect, test } from 'vitest';
import { configuration } from '../gateway/data/configuration.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

const day = 24 * 60 * 60_000;
/**
 * Has to give the same text as the heads of the list, with two digits for the day, or no
 * comparison with `readDays` holds.
 */
const nameDay = (date: Date) =>
  date.toLocaleDateString('en-US', { month: 'long', day: '2-digit', year: 'numeric' });
const dayName = (days: number) => nameDay(new Date(Date.now() + days * day));

/** The dates above the days of the list on show. */
async function readDays(app: App): Promise<string[]> {
  const heads = await app.page.locator('.days:visible h2').allInnerTexts();
  // A head can have several lines, and the date is the last of them.
  return heads.map(head => head.split('\n').at(-1)!);
}

/** What the last request for days asked for. */
const asked = (app: App) =>
  app.firm.journal.filter(({ service }) => /^Get(Calendar|Activities)$/.test(service)).at(-1)!;

/** Pulls the list down with a finger, and lets go. */
async function pull(app: App): Promise<void> {
  const touches = await app.page.context().newCDPSession(app.page);
  // Without `y` the list of touch points is empty, as it must be when the finger is lifted.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    touches.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  await touch('touchStart', 200);
  // Moves in steps of ten pixels, from 210 to 390, so that the list sees a drag and not a jump.
  for (let y = 210; y < 400; y += 10) await touch('touchMove', y);
  await touch('touchEnd');
}

const scrollToEnd = (app: App) =>
  app.page.locator('.days:visible').evaluate(list => list.scrollTo(0, list.scrollHeight));

test('the calendar goes on at its end, brings earlier days when it is pulled, and leads back to today', async () => {
  const app = await openMainView();
  for (const row of app.firm.records.activities) {
    // Takes the date from whatever falls on the day after tomorrow, which leaves that day empty.
    // The stored times are UTC without a mark, hence the added Z. It has to happen before the
    // calendar is opened and reads the records.
    if (nameDay(new Date(`${row.StartDate}Z`)) === dayName(2)) row.StartDate = null;
  }
  await app.open('menuItemCalendar');
  // Today and the seven days after it.
  await expect.poll(() => readDays(app)).toHaveLength(8);
  expect((await readDays(app))[0]).toBe(dayName(0));
  await expect.poll(() => app.item('calendarToday').isDisabled()).toBe(true);
  // A day without entries is a head, and nothing below it.
  const empty = app.page.locator('.days:visible section').nth(2);
  expect(await empty.innerText()).toContain(dayName(2));
  expect(await empty.getByRole('listitem').count()).toBe(0);

  // Each arrival at the end adds seven days. Waiting for the new last day matters, since the next
  // scroll would otherwise go to the old end again.
  for (const last of [14, 21, 28]) {
    await scrollToEnd(app);
    await expect.poll(async () => (await readDays(app)).at(-1)).toBe(dayName(last));
  }
  await app.tap('calendarToday');
  await expect.poll(() => readDays(app)).toHaveLength(8);
  await pull(app);
  await expect.poll(async () => (await readDays(app))[0]).toBe(dayName(-7));
  // The request reaches one day further than the list on either side: days -7 to 7 are shown, -8
  // to 8 are asked for.
  expect(asked(app).body.filter).toEqual({ StartDays: -8, EndDays: 8, search: '' });
  await app.page.getByRole('button', { name: 'Wind study results' }).waitFor();
  await app.tap('calendarToday');
  await expect.poll(() => app.item('calendarToday').isDisabled()).toBe(true);
  expect(await readDays(app)).toEqual([0, 1, 2, 3, 4, 5, 6, 7].map(dayName));
});

test('the days are those of where the user has come to, also where the clocks change at midnight', async () => {
  const app = await openMainView();
  const browser = await app.page.context().newCDPSession(app.page);
  await browser.send('Emulation.setTimezoneOverride', { timezoneId: 'Africa/Cairo' });
  await app.page.evaluate(() => {
    const now = Date.parse('2026-04-20T12:00Z');
    // Only `new Date()` without arguments gets the fixed moment. Dates made from a value, and
    // static calls such as `Date.parse`, work as before.
    globalThis.Date = new Proxy(Date, {
      construct: (date, given) => Reflect.construct(date, given.length > 0 ? given : [now]),
    });
  });
  await app.open('menuItemCalendar');
  // April 24 begins at one there.
  await expect
    .poll(() => readDays(app))
    .toEqual([20, 21, 22, 23, 24, 25, 26, 27].map(day => `April ${day}, 2026`));
});

test('who lands in another time zone reads the times of there, also before anybody has answered', async () => {
  const app = await openMainView();
  const browser = await app.page.context().newCDPSession(app.page);
  const travel = (timezoneId: string) => browser.send('Emulation.setTimezoneOverride', { timezoneId });
  const row = app.page.getByRole('button', { name: 'Fabric samples for the pavilion' });
  await travel('Pacific/Honolulu');
  await app.open('menuItemCalendar');
  // The stored time is 23:30 UTC, which is 13:30 in Honolulu, ten hours behind, and 08:30 of the
  // next day in Tokyo, nine hours ahead.
  await expect.poll(() => row.innerText()).toContain('01:30 PM');
  // This request is never answered, so the new time can only come from the rows that the app
  // already has.
  app.firm.next('GetCalendar', () => new Promise(() => {}));
  await travel('Asia/Tokyo');
  // The app gets the event of a user who comes back to it, and takes that as the occasion to look
  // at the clock again.
  await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })));
  await expect.poll(() => row.innerText()).toContain('08:30 AM');
});

test('an activity that is open on a journey, or on its form, goes by the new clock, too', async () => {
  const app = await openMainView();
  const browser = await app.page.context().newCDPSession(app.page);
  const travel = async (timezoneId: string) => {
    await browser.send('Emulation.setTimezoneOverride', { timezoneId });
    await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })));
  };
  const details = app.view('calendarTaskActivitydetailspanel');
  const review = app.firm.records.activities.find(({ Subject }) => Subject === 'Public roof: client review')!;
  // Replaces the time and keeps the day, so the activity stays within the days that the calendar
  // shows first.
  review.StartDate = `${review.StartDate}`.replace(/T.*/, 'T23:30:00');
  review.EndDate = null;
  await travel('Pacific/Honolulu');
  await app.open('menuItemCalendar');
  await app.page.getByRole('button', { name: 'Public roof: client review' }).click();
  await expect.poll(() => details.innerText()).toContain('01:30 pm');
  await travel('Asia/Tokyo');
  await expect.poll(() => details.innerText()).toContain('08:30 am');
  await app.tap('onTapEdit');
  await expect.poll(() => app.field('tmStartTime').inputValue()).toBe('08:30');
  await travel('Pacific/Honolulu');
  await expect.poll(() => app.field('tmStartTime').inputValue()).toBe('13:30');
});

test('a list with room to spare asks for no more while its screen slides away', async () => {
  const app = await openMainView();
  const { records } = app.firm;
  // With a single activity the list is too short to fill its screen, so its end is in sight
  // without any scrolling.
  records.activities = records.activities.filter(({ Subject }) => Subject === 'Topping out');
  await app.open('menuItemCalendar');
  const row = app.page.getByRole('button', { name: 'Topping out' });
  await row.waitFor();
  // `openApp` asks for reduced motion. Here the screens have to slide, as the flow is about what
  // happens meanwhile.
  await app.page.emulateMedia({ reducedMotion: 'no-preference' });
  await row.click();
  await app.sees('calendarTaskActivitydetailspanel');
  await app.tap('backToActivityList');
  await app.view('calendarTaskActivitydetailspanel').waitFor({ state: 'hidden' });
  const reads = app.firm.journal.filter(({ service }) => service === 'GetCalendar');
  // The first read ends at day 8. A request for more days would have another end and would be left
  // over here.
  expect(reads.filter(({ body }) => Object(body.filter).EndDays !== 8)).toEqual([]);
});

test('what others have changed comes while the user reads on, and disturbs nobody if it fails to', async () => {
  const app = await openMainView();
  const { activities } = app.firm.records;
  await app.open('menuItemCalendar');
  const row = app.page.getByRole('button', { name: 'Kitchen exhaust' });
  await row.evaluate(element => {
    element.scrollIntoView();
    // Some phones leave the place to the app.
    element.closest<HTMLElement>('.days')!.style.setProperty('overflow-anchor', 'none');
  });
  // Rounded, so that fractions of a pixel don't count as a move.
  const placeOf = async () => Math.round((await row.boundingBox())!.y);
  // Nobody scrolls before a tap, and days have their height only when they are in sight.
  await row.click({ scroll: 'none', trial: true });
  const place = await placeOf();
  // One look at the details and back makes the app read the calendar once more. The row is tapped
  // without scrolling, because a scroll by the driver would spoil the place that is being
  // measured.
  const lookAtDetails = async () => {
    await row.click({ scroll: 'none' });
    await app.tap('backToActivityList');
  };

  const call = activities.find(({ Subject }) => Subject === 'Rajesh about platform heights')!;
  // The copies need ids of their own to count as separate activities. They share the day and time
  // of the original.
  for (let i = 0; i < 3; i++) activities.push({ ...call, ActivityID: `N${i}`, Subject: `New ${i}` });
  await lookAtDetails();
  // Attached is enough, as the new row may well be out of sight.
  await app.page.getByRole('button', { name: 'New 2' }).waitFor({ state: 'attached' });
  await expect.poll(placeOf).toBe(place);

  // What comes while the details are in front moves the rows as little.
  const details = 'calendarTaskActivitydetailspanel';
  // Holds the answer back until the details are visible, so that the rows change while the list is
  // behind them.
  app.firm.next('GetCalendar', proceed => app.sees(details).then(proceed));
  await lookAtDetails();
  activities.push({ ...call, ActivityID: 'N3', Subject: 'New 3' });
  // The wait for the response begins before the tap, or a quick answer could be missed.
  await Promise.all([app.page.waitForResponse(/GetCalendar/), row.click({ scroll: 'none' })]);
  await app.tap('backToActivityList');
  await app.page.getByRole('button', { name: 'New 3' }).waitFor({ state: 'attached' });
  await expect.poll(placeOf).toBe(place);

  const reads = () => app.firm.journal.filter(({ service }) => service === 'GetCalendar').length;
  const before = reads();
  // The first of the next two reads stays without an answer, and the second one fails.
  app.firm.next('GetCalendar', () => new Promise(() => {}));
  app.firm.next('GetCalendar', () => Promise.reject(new TypeError()));
  await lookAtDetails();
  await lookAtDetails();
  // Two more reads show that both the silence and the failure were really met before the place is
  // checked.
  await expect.poll(reads).toBe(before + 2);
  await lookAtDetails();
  expect(await placeOf()).toBe(place);
});

test('at midnight the list goes on to the new day', async () => {
  const evening = new Date();
  evening.setHours(23, 58);
  // The clock is installed before the tab opens, so the app starts at 23:58 and never sees the
  // real time.
  const app = await openMainView({ prepare: context => context.clock.install({ time: evening }) });
  await app.open('menuItemCalendar');
  await expect.poll(() => readDays(app)).toEqual([0, 1, 2, 3, 4, 5, 6, 7].map(dayName));
  // Five minutes, from 23:58 to 00:03 of the next day.
  await app.page.clock.fastForward('05:00');
  // `dayName` still counts by the real clock of the test, for which the new day is tomorrow. Thus
  // the list runs from 1 to 8.
  await expect.poll(() => readDays(app)).toEqual([1, 2, 3, 4, 5, 6, 7, 8].map(dayName));
  expect(await app.page.locator('.days:visible [aria-current]').innerText()).toContain(dayName(1));
});

test('a search shows the days on which something was found, and the menu leads back to all of them', async () => {
  const app = await openMainView();
  await app.open('menuItemCalendar');
  await app.field('activityQuery').fill('Weiß');
  await app.field('activityQuery').press('Enter');
  await expect.poll(() => readDays(app)).toEqual([dayName(12)]);
  // A search looks 183 days back and ahead, not just at the days on show, and so finds the entry
  // twelve days away.
  expect(asked(app).body.filter).toEqual({ StartDays: -183, EndDays: 183, search: 'Weiß' });
  await app.field('activityQuery').fill('nothing of the kind');
  await app.field('activityQuery').press('Enter');
  await app.page.getByText('No Matching Activity').waitFor();
  // The emptied field is not sent with Enter. It is the menu that has to bring back the usual
  // eight days.
  await app.field('activityQuery').fill('');
  await app.open('menuItemCalendar');
  await expect.poll(() => readDays(app)).toHaveLength(8);
});

test('a task is ticked where it stands, and the tick goes back when it is refused', async () => {
  const app = await openMainView();
  await app.open('menuItemTaskAndOtherActivities');
  const row = app
    .view('tasksandactivitiespanel')
    .getByRole('listitem')
    .filter({ hasText: 'See the dentist' });
  // Looked up anew for each use, and its label tells the state of the task.
  const tick = () => row.getByRole('button').first();
  const isDone = () => tick().getAttribute('aria-label');
  const stored = () => app.firm.records.activities.find(({ Subject }) => Subject === 'See the dentist')!;
  // The refusal is a regular answer whose `success` is false, not a failed request.
  app.firm.next('UpdateActivities', () =>
    Response.json({ d: { success: false, data: [], message: 'Not before Friday.' } }),
  );
  await tick().click();
  // Read at once, without polling: the tick has to show before the user has dealt with the
  // message, and goes back afterwards.
  expect(await isDone()).toBe('Completed');
  expect(await app.answer()).toContain('Error: Not before Friday.');
  await expect.poll(isDone).toBe('Not Completed');

  // Of the list: a save reads the one task again.
  const reads = () =>
    app.firm.journal.filter(({ service, body }) => service === 'GetActivities' && !Object(body.filter).id)
      .length;
  const before = 2;
  // The count has to be steady before the next tick, so that a further read of the list could only
  // be due to that tick.
  await expect.poll(reads).toBe(before);
  await tick().click();
  await expect.poll(() => stored().CompletionInd).toBe('Y');
  expect(await isDone()).toBe('Completed');
  expect(await app.view('calendarTaskActivitydetailspanel').count()).toBe(0);
  expect(reads()).toBe(before);
  // Among the incomplete tasks the ticked one has no place. The list of all brings it back, so
  // that it can be unticked.
  await app.tap('taskActivityIncomplete');
  await row.waitFor({ state: 'hidden' });
  await app.tap('taskActivityAll');
  await tick().click();
  await expect.poll(() => stored().CompletionInd).toBe('N');
});

test('a tick on one day of a series leaves the others alone', async () => {
  const app = await openMainView();
  await app.open('menuItemTaskAndOtherActivities');
  const rows = app
    .view('tasksandactivitiespanel')
    .getByRole('listitem')
    .filter({ hasText: 'Quay Tower stand-up' });
  const ticks = () =>
    rows.locator('button:first-child').evaluateAll(all => all.map(tick => tick.getAttribute('aria-label')));
  const [done, undone] = ['Completed', 'Not Completed'];
  await rows.first().getByRole('button').first().click();
  expect(await app.answer('yes')).toContain('single occurence of a recurring activity');
  // Three days of the series are listed, and only the first one changes. Opening the list again
  // then shows that this is not just the look of the screen.
  await expect.poll(ticks).toEqual([done, undone, undone]);
  await app.open('menuItemTaskAndOtherActivities');
  await expect.poll(ticks).toEqual([done, undone, undone]);
});

test('who may only read activities ticks none, and opens them', async () => {
  // Spreads the shared configuration into a new object, so that the lesser right holds for this
  // flow alone.
  const UserSecurity = { ...configuration.UserSecurity, Activities: 'R' };
  const app = await openMainView({ firm: { configuration: { ...configuration, UserSecurity } } });
  await app.open('menuItemTaskAndOtherActivities');
  await expect.poll(() => app.item('activityTaskIncomplete').first().isDisabled()).toBe(true);
  await app.page.getByRole('button', { name: 'See the dentist' }).click();
  await app.sees('calendarTaskActivitydetailspanel');
});

test('a new activity ends in the list of its type, at its day, with its details in front', async () => {
  const app = await openMainView();
  // Each round begins at a list and ends at one, after the details have been seen, so a second
  // activity can be added right after the first.
  const add = async (type: string, days: number) => {
    await app.tap('addActivity');
    await app.page.getByRole('button', { name: 'Subject' }).click();
    await app.field('titleOther').fill(`${type} with nobody`);
    await app.field('titleOther').press('Enter');
    await app.field('Type').selectOption(type);
    const date = new Date(Date.now() + days * day).toLocaleDateString('sv');
    await app.field('StartDatePicker').fill(date);
    await app.tap('btnSave');
    await app.sees('calendarTaskActivitydetailspanel');
    await app.tap('backToActivityList');
  };
  /** The day at the top of the list. */
  const top = () =>
    app.page
      .locator('.days:visible')
      .evaluate(list =>
        [...list.querySelectorAll('section')].findIndex(day => day.offsetTop >= list.scrollTop),
      );
  await app.open('menuItemTaskAndOtherActivities');
  await add('Meeting', 14);
  await app.sees('calendarpanel');
  await expect.poll(async () => (await readDays(app))[await top()]).toBe(dayName(14));
  // The new meeting lies beyond the days on show, so the list starts afresh at its day. Days 14 to
  // 21 are shown, with one more asked for on either side.
  expect(asked(app).body.filter).toEqual({ StartDays: 13, EndDays: 22, search: '' });
  // Added from the calendar, yet a task has to lead to the list of tasks.
  await add('ToDo', 3);
  await app.sees('tasksandactivitiespanel');
  await expect.poll(async () => (await readDays(app))[await top()]).toBe(dayName(3));
  // Day 3 is among the first eight days, so this list still begins with today and is only
  // scrolled.
  expect((await readDays(app))[0]).toBe(dayName(0));
  await app.tap('taskActToday');
  await expect.poll(async () => (await readDays(app))[await top()]).toBe(dayName(0));
});
