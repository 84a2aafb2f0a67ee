/*
 * Puts day lists through pulls, saves, searches, failures and late answers. Most tests give a list
 * a fake load, which records the days asked for and answers when and as the test wants; others run
 * the real calendar and tasks on the firm's records. Days are mostly counted from today, so the
 * cases don't depend on the date, and the tests about midnight and the evening set the clock.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { read } from '../../data/back-end';
import { offset } from '../../data/dates';
import { noteChange } from '../../data/freshness';
import { type Activity, activityKind } from '../../data/kinds/activities';
import { change, readRecord } from '../../data/record';
import { save } from '../../data/save';
import { setServerVersion } from '../../shell/versions';
import { useFirm } from '../../testing';
import { openActivity } from '../details/activity-details';
import { calendar } from './calendar';
import { DayList, type Filter } from './day-list';
import { dayFromToday, toDays } from './days';
import { readAll } from './read-all';
import { tasks } from './tasks';

// With spy the module keeps its real functions but they can be watched, and a test can replace
// openActivity for a single call.
vi.mock('../details/activity-details', { spy: true });

const readActivity = (row: object) => readRecord(activityKind, { ...row });
/**
 * Twelve hours after the day begins, in UTC with the final Z cut off. The distance from midnight
 * keeps it in its day even if the clocks change by an hour.
 */
const noonIn = (days: number) => new Date(+dayFromToday(days) + 12 * 60 * 60_000).toISOString().slice(0, -1);

/**
 * How many days ahead an older gateway is asked for, with a text and once the text is emptied.
 */
const reaches = {
  calendar: { withText: 365, emptied: 30 },
  tasks: { withText: 30, emptied: 7 },
};

function createList(reach = reaches.calendar) {
  const load = vi.fn<(filter: Filter) => Promise<Activity[]>>(async () => []);
  const title = 'crm.calendarandactivity.calendar.Calendar';
  const kind = { view: '', title, area: 'Calendar', today: '', draw: () => '', reach, load } as const;
  return { load, list: new DayList(kind) };
}

const search = (list: DayList, text: string) => {
  list.typed.value = text;
  return list.search();
};
const addOn = (list: DayList, day: number) => list.add(readActivity({ StartDate: noonIn(day) }));

/** What shows, as days from today. */
function getShown({ shown }: DayList) {
  const { days, top } = shown.value!;
  // Rounded because two midnights with a change of the clocks between them are not a whole number
  // of 24 hours apart. A missing day stays undefined, as the top does after more days were added
  // at the end.
  const count = (day?: string) =>
    day && Math.round((+new Date(`${day}T00:00`) - +dayFromToday(0)) / 86_400_000);
  return [count(days[0]?.day), count(days.at(-1)?.day), count(top)];
}

const firm = useFirm();

type Act = (list: DayList) => Promise<void>;
const earlier: Act = list => list.earlier();
const later: Act = list => list.later();

// The numbers are the first day, the last day and the one to be at the top. A pull adds a week
// before, and the end a week after. A save for a day in sight makes the list reach at least a week
// beyond it, so day 3 gives 0 to 10. A save for day 14, which is out of sight ahead, begins a new
// list there, 14 to 21, whereas one for day -20 stretches the list back to it.
test.each<[name: string, acts: Act[], shown: (number | undefined)[]]>([
  ['the start', [], [0, 7, 0]],
  ['a pull', [earlier], [-7, 7, -7]],
  ['two pulls', [earlier, earlier], [-14, 7, -14]],
  ['the end, three times', [later, later, later], [0, 28, undefined]],
  ['the end after a pull', [earlier, later], [-7, 14, undefined]],
  ['a read of the same days', [earlier, list => list.reload()], [-7, 7, undefined]],
  ['Today', [earlier, later, list => list.goToToday()], [0, 7, 0]],
  ['the menu', [earlier, later, list => list.reset()], [0, 7, 0]],
  ['an emptied search', [earlier, list => search(list, 'a'), list => search(list, '')], [0, 7, 0]],
  ['a save for today', [list => addOn(list, 0)], [0, 7, 0]],
  // Today is out of sight then, and the button has to lead back to it.
  ['a save for a day that shows', [list => addOn(list, 3)], [0, 10, 3]],
  ['a save for a day behind us that shows', [earlier, list => addOn(list, -3)], [-7, 7, -3]],
  ['a save for later', [earlier, list => addOn(list, 14)], [14, 21, 14]],
  ['the end after a save', [list => addOn(list, 14), later], [14, 28, undefined]],
  ['a pull after a save', [list => addOn(list, 14), earlier], [7, 21, 7]],
  ['a save for a day behind us', [list => addOn(list, -20)], [-20, 7, -20]],
  ['a save after a search', [list => search(list, 'a'), list => addOn(list, 3)], [0, 10, 3]],
])('%s', async (_, acts, shown) => {
  const { list, load } = createList();
  await list.reset();
  for (const act of acts) await act(list);
  expect(getShown(list)).toEqual(shown);
  const [first, last] = shown;
  // One day more is asked for on either side than shows: 0 to 7 needs -1 to 8.
  expect(load.mock.lastCall![0]).toEqual({ StartDays: first! - 1, EndDays: last! + 1, search: '' });
  // It isn't enough to begin today: after a save for day 3 the list ends on day 10, and this is
  // false.
  expect(list.isAtToday.value).toBe(first === 0 && last === 7);
});

/**
 * Only the date is faked, so timers and promises go on as usual.
 */
const setClock = (now: Date) => vi.useFakeTimers({ toFake: ['Date'], now });
afterEach(() => {
  vi.useRealTimers();
});

// The result is counted from the new today. A first day that stays where it was is thus one less,
// 14 becoming 13 and -7 becoming -8, while the end keeps its distance from today.
test.each<[begins: string, acts: Act[], shown: number[]]>([
  ['today still does', [], [0, 7]],
  ['ahead of us keeps its first day', [list => addOn(list, 14)], [13, 21]],
  ['behind us keeps its first day', [earlier], [-8, 7]],
])('at midnight a list that begins %s', async (_, acts, shown) => {
  setClock(new Date(2026, 1, 5, 23, 59));
  const { list } = createList();
  await list.reset();
  for (const act of acts) await act(list);
  setClock(new Date(2026, 1, 6));
  await list.reload();
  expect(getShown(list).slice(0, 2)).toEqual(shown);
});

test('in the evening, when the back end has come to tomorrow, the first day is whole, too', async () => {
  const now = new Date(2026, 1, 5, 21);
  setClock(now);
  const { activities } = firm().records;
  // Empties the records and keeps one activity as the pattern for the new ones.
  const [activity] = activities.splice(0);
  // One activity an hour for twelve and a half days either way is more than the 15 days from -7 to
  // 7 that show. So each of them must hold exactly 24, and a day cut off at its edge would have
  // fewer.
  for (let hour = -300; hour < 300; hour++) {
    const StartDate = new Date(+now + hour * 60 * 60_000).toISOString().slice(0, -1);
    activities.push({ ...activity!, ActivityID: `H${hour}`, StartDate });
  }
  await calendar.reset();
  await calendar.earlier();
  expect(calendar.shown.value!.days.map(day => day.activities.length)).toEqual(Array(15).fill(24));
});

// The first pair is the window for the text, the second the one after it was emptied. The newer
// gateway is asked for 183 days either way in both lists. For the older one the end comes from the
// reach of the list plus the extra day: 365 gives 366 and 30 gives 31 in the calendar, 30 gives 31
// and 7 gives 8 in the tasks.
test.each([
  ['1.5.0.0', 'calendar', [-183, 183], [-1, 8]],
  ['1.5.0.0', 'tasks', [-183, 183], [-1, 8]],
  ['1.4.0.0', 'calendar', [-8, 366], [-1, 31]],
  ['1.4.0.0', 'tasks', [-8, 31], [-1, 8]],
] as const)(
  'on gateway %s a text is sought in the %s for %j days, none for %j',
  async (version, kind, ...asked) => {
    setServerVersion(version);
    const { list, load } = createList(reaches[kind]);
    await list.reset();
    await list.earlier();
    await search(list, ' roof ');
    await search(list, '');
    const days = load.mock.calls.map(([{ StartDays, EndDays }]) => [StartDays, EndDays]);
    // The first two calls belong to the reset and the pull.
    expect(days.slice(2)).toEqual(asked);
    // The blanks around the text are not sent.
    expect(load.mock.calls[2]![0].search).toBe('roof');
  },
);

test('the list follows what the user has moved, but not what began on another day than the one opened', async () => {
  const { list, load } = createList();
  await list.reset();
  const open = (before: object, after: object) => {
    vi.mocked(openActivity).mockImplementationOnce(async () => {
      noteChange();
      return readActivity(after);
    });
    return list.open(readActivity(before));
  };
  const fair = { StartDate: noonIn(-1), EndDate: noonIn(2) };
  const secondDay = { StartDate: noonIn(0), EndDate: noonIn(1) };
  // What is opened is the second day of a fair that lasts from day -1 to day 2, and what comes
  // back has the dates of the whole fair. Compared with origStart nothing has moved, so the list
  // must not jump to day -1.
  await open({ ...secondDay, isCalendar: 'Y', origStart: fair.StartDate, origEnd: fair.EndDate }, fair);
  expect(getShown(list).slice(0, 2)).toEqual([0, 7]);
  await open({ StartDate: noonIn(3) }, { StartDate: noonIn(200) });
  expect(getShown(list)).toEqual([200, 207, 200]);
  // What else was found stays.
  await search(list, 'roof');
  await open({ StartDate: noonIn(3) }, { StartDate: noonIn(200) });
  expect(load.mock.lastCall![0]).toEqual({ StartDays: -183, EndDays: 183, search: 'roof' });
});

test('days stay when others fail to come, but not what the user has changed there, or those of another search', async () => {
  const { list, load } = createList();
  // The two rows with the same id are one activity on two days.
  const activities = ['a', 'b', 'b'].map((ActivityID, i) =>
    readActivity({ ActivityID, StartDate: noonIn(i) }),
  );
  load.mockResolvedValue(activities);
  await list.reset();
  load.mockRejectedValueOnce(new Error());
  await expect(list.later()).rejects.toThrow();
  load.mockRejectedValueOnce(new Error());
  await expect(addOn(list, 3)).rejects.toThrow();
  // The new one is missing.
  expect(list.hasFailed.value).toBe(true);
  load.mockRejectedValueOnce(new Error());
  await list.refresh();
  expect(getShown(list).slice(0, 2)).toEqual([0, 7]);
  const getKeys = () =>
    list.shown.value!.days.flatMap(day => day.activities.map(({ ActivityID }) => ActivityID));
  expect(getKeys()).toEqual(['a', 'b', 'b']);
  vi.mocked(openActivity).mockResolvedValueOnce('erased');
  load.mockRejectedValueOnce(new Error());
  await expect(list.open(activities[1]!)).rejects.toThrow();
  // Both rows of the erased activity are gone although the read after it failed.
  expect(getKeys()).toEqual(['a']);
  // Neither another failure nor a journey takes away the button that brings them back.
  load.mockRejectedValueOnce(new Error());
  await expect(list.reload()).rejects.toThrow();
  offset.value += 60;
  expect(list.hasFailed.value).toBe(true);
  load.mockResolvedValue([]);
  await list.reload();
  expect(list.hasFailed.value).toBe(false);
  load.mockRejectedValueOnce(new Error());
  await expect(search(list, 'roof')).rejects.toThrow();
  // Days found for another text would be wrong under the new one, so nothing shows after this
  // failure.
  expect([list.shown.value, list.areCurrent()]).toEqual([undefined, false]);
  await list.reset();
  // The text is still typed, so the reset asks for it again and now gets an empty answer.
  expect(list.shown.value).toMatchObject({ sought: 'roof', days: [] });
});

test('an answer that comes late is dropped', async () => {
  const { list, load } = createList();

  let answer = (_: Activity[]) => {};
  // Resolves only when the test calls answer, so the way back to today overtakes the read for more
  // days. If the late answer counted, the list would end on day 14.
  load.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
  const late = list.later();
  await list.goToToday();
  answer([]);
  await late;
  expect(getShown(list)).toEqual([0, 7, 0]);
});

test.each([
  ['calendar', calendar],
  ['tasks', tasks],
])('full days to come leave today in the %s as it is', async (_, list) => {
  // After a reset the list begins today, so the index is the number of days from now.
  const readSubjects = async (day: number) => {
    await list.reset();
    return list.shown.value!.days[day]!.activities.map(({ Subject }) => Subject);
  };
  const before = await readSubjects(0);
  expect(before).not.toEqual([]);
  const { activities } = firm().records;
  const later = { ...activities[0]!, StartDate: noonIn(5) };
  for (let i = 0; i < 1000; i++) activities.push({ ...later, ActivityID: `T${i}` });
  expect(await readSubjects(0)).toEqual(before);
  expect((await readSubjects(5)).length).toBeGreaterThanOrEqual(1000);
});

// Whatever page is asked for, the same 500 come. The reading has to stop though no page is ever
// short, and must keep each activity once.
test('a service that knows no pages is not asked for ever', async () => {
  const same = Array.from({ length: 500 }, (_, i) => ({ ActivityID: `T${i}` }));
  expect(await readAll(async () => same, 'GetCalendar', {})).toHaveLength(500);
});

test('what was saved while days were on their way shows as it is then', async () => {
  const { list, load } = createList();
  const found = await read(activityKind, 'GetActivities');
  const task = found.find(({ Subject }) => Subject === 'See the dentist')!;
  load.mockResolvedValue([task]);
  await list.reset();
  const ticked = change(task, { CompletionInd: 'Y' });
  const getTicks = () =>
    list.shown.value!.days.flatMap(({ activities }) => activities.map(({ CompletionInd }) => CompletionInd));

  // The days come before the save has ended.
  list.replace(task, ticked);
  await list.later();
  expect(getTicks()).toEqual(['N']);
  // The list holds the unticked task by now, so the row to be replaced can't be found by comparing
  // objects.
  list.replace(ticked, ticked);
  expect(getTicks()).toEqual(['Y']);

  // They come after it, and are older.
  let answer = (_: Activity[]) => {};
  // The first read waits for the test, and any later one gets the ticked task. The save ends in
  // between, which makes the waiting answer outdated.
  load.mockReturnValueOnce(new Promise(resolve => (answer = resolve))).mockResolvedValue([ticked]);
  const later = list.later();
  await save(ticked);
  answer([task]);
  await later;
  expect(getTicks()).toEqual(['Y']);

  // A tick right after the phone has woken doesn't keep the days from the list.
  load.mockReturnValueOnce(new Promise(resolve => (answer = resolve))).mockResolvedValue([ticked, ticked]);
  const refreshed = list.refresh();
  list.replace(ticked, ticked);
  answer([task]);
  await refreshed;
  // Two rows can come only from the second answer, so the list has read again instead of keeping
  // its old days or taking the outdated answer.
  expect(getTicks()).toEqual(['Y', 'Y']);
});

test('activities stand in the days on which they begin where the user is, what lasts all day first', () => {
  // With a range, each day in it is given even if it is empty, which yields the names of today and
  // tomorrow.
  const [today = '', tomorrow = ''] = toDays([], { first: 0, last: 1 }).map(({ day }) => day);
  // In New York it is still today then.
  const night = `${tomorrow}T02:00:00`;
  const activities = [
    { Subject: 'night', StartDate: night },
    { Subject: 'noon', StartDate: `${today}T17:00:00.000` },
    { Subject: 'all day', StartDate: today, AllDayEventInd: 'Y' },
    { Subject: 'long ago', StartDate: '2003-02-01T12:00:00' },
    { Subject: 'some day', StartDate: null },
  ].map(readActivity);
  const read = (days: ReturnType<typeof toDays>) =>
    days.map(({ day, activities }) => [day, ...activities.map(({ Subject }) => Subject)]);
  const found = [today, 'all day', 'noon', 'night'];
  expect(read(toDays(activities, { first: 0, last: 1 }))).toEqual([found, [tomorrow]]);
  // Without a range only days with activities appear, however long ago. The activity without a
  // date is in neither result.
  expect(read(toDays(activities))).toEqual([['2003-02-01', 'long ago'], found]);
});
