import { expect, type Mock, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { offset } from '../data/dates';
import { noteChange } from '../data/freshness';
import { begin, Cancelled, showLoadMask } from '../shell/load-mask';
import { wait } from '../shell/wait';
import { showScreen } from '../testing';
import { beginsWith, type Choice, contains, pickOne } from './pick-one';
import { type Load, RowList, Rows } from './row-list';

const draw = (row: string) => <b>{row}</b>;
const rowsOf = () => [...document.querySelectorAll('.rows b')].map(({ textContent }) => textContent);

/** 50 streets, and "nowhere" for those who seek that. */
const streets = (sought: string, page: number) =>
  sought === 'nowhere' || page > 2 ? [] : Array.from({ length: 25 }, (_, i) => `${sought} ${page}.${i}`);

const getSearches = ({ mock }: Mock<Load<string>>) => mock.calls.map(([sought, page]) => [sought, page]);

test('a full page may be followed by another, also by an empty one', async () => {
  const rows = new Rows(async (sought, page) => streets(sought, page));
  const onPick = vi.fn();
  showScreen(() => <RowList rows={rows} draw={draw} onPick={onPick} empty="None" />);
  await rows.search();
  const more = page.getByRole('button', { name: 'More...' });
  await more.click();
  await expect.poll(rowsOf).toHaveLength(50);
  await more.click();
  await expect.element(more).not.toBeInTheDocument();
  expect(rowsOf()).toHaveLength(50);
  await page.getByText('2.24').click();
  expect(onPick).toHaveBeenCalledWith(' 2.24');
  rows.typed.value = 'nowhere';
  await rows.search();
  await expect.element(page.getByText('None')).toBeVisible();
});

test('rows that show a time go by the clock of where the user has come to', async () => {
  const rows = new Rows(async () => ['a', 'b']);
  let clock = 'here';
  showScreen(() => <RowList rows={rows} draw={row => draw(`${row} ${clock}`)} empty="None" />);
  await rows.search();
  await expect.poll(rowsOf).toEqual(['a here', 'b here']);
  clock = 'there';
  offset.value += 60;
  await expect.poll(rowsOf).toEqual(['a there', 'b there']);
});

test('a page that fails to come is asked for again, and a late one is dropped', async () => {
  const load = vi.fn<Load<string>>(async (sought, page) => streets(sought, page));
  const rows = new Rows(load);
  const search = (typed: string) => {
    rows.typed.value = typed;
    return rows.search();
  };
  await search('a');
  load.mockRejectedValueOnce(new Error());
  await expect(rows.more()).rejects.toThrow();
  expect(rows.pages.value).toEqual([streets('a', 1)]);
  await rows.more();
  expect(getSearches(load)).toEqual([
    ['a', 1],
    ['a', 2],
    ['a', 2],
  ]);

  let answer = (_: string[]) => {};
  load.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
  const late = search('b');
  await search('c');
  answer(['b']);
  await late;
  expect(rows.pages.value).toEqual([streets('c', 1)]);
});

test.each([
  ['another text', 'Kim'],
  ['the same text under another option', 'university'],
])('rows go when those for %s fail to come, and can be asked for again', async (_, typed) => {
  const load = vi.fn<Load<string>>(async (sought, page) => streets(sought, page));
  const rows = new Rows(load);
  showScreen(() => <RowList rows={rows} draw={draw} empty="None" />);
  rows.typed.value = 'university';
  await rows.search();
  await expect.poll(rowsOf).toHaveLength(25);
  if (typed === 'university') rows.outdate();
  rows.typed.value = typed;
  load.mockRejectedValueOnce(new Error());
  await expect(rows.search()).rejects.toThrow();
  await expect.poll(rowsOf).toEqual([]);
  expect([rows.hasMore.value, rows.areCurrent()]).toEqual([false, false]);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.poll(rowsOf).toContain(`${typed} 1.0`);
});

test('rows that can’t be read again stay, but not one that the user has changed', async () => {
  const load = vi.fn<Load<string>>(async (sought, page) => streets(sought, page));
  const rows = new Rows(load);
  showScreen(() => <RowList rows={rows} draw={draw} empty="None" />);
  await rows.search();
  load.mockRejectedValue(new Error());
  await rows.refresh(true);
  expect(rows.hasFailed.value).toBe(false);
  // One that the user has added is missing.
  await expect(rows.renew()).rejects.toThrow();
  expect(rows.hasFailed.value).toBe(true);
  await expect.poll(rowsOf).toHaveLength(25);
  await expect(rows.renew(' 1.3')).rejects.toThrow();
  await expect.poll(rowsOf).toHaveLength(24);
  expect(rowsOf()).not.toContain(' 1.3');
  load.mockReset().mockImplementation(async (sought, page) => streets(sought, page));
  await rows.more();
  await expect.poll(rowsOf).toHaveLength(49);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.poll(rowsOf).toHaveLength(50);
});

test('rows that were asked for before a save don’t keep away those that were asked for after it', async () => {
  const answers: ((rows: string[]) => void)[] = [];
  const load = vi.fn<Load<string>>(() => new Promise(resolve => answers.push(resolve)));
  const rows = new Rows(load.mockResolvedValueOnce(['first']));
  await rows.search();
  const early = rows.refresh(true);
  noteChange();
  const late = rows.refresh();
  answers[0]!(['before']);
  await early;
  answers[1]!(['after']);
  await late;
  expect(rows.pages.value).toEqual([['after']]);
});

test('who has waited long can give up what is read, and ask for it again, but never what is saved', async () => {
  const hang = () => new Promise<never>(() => {});
  const load = vi.fn<Load<string>>(async (sought, page) => streets(sought, page));
  const rows = new Rows(load);
  showScreen(() => <RowList rows={rows} draw={draw} empty="None" />);
  load.mockImplementationOnce(() => Promise.all([showLoadMask('', hang), showLoadMask('', hang)]));
  begin(() => expect(rows.search()).rejects.toBeInstanceOf(Cancelled));
  const cancel = page.getByRole('button', { name: 'Cancel' });
  const save = async () => {
    await wait(6000);
    expect([page.getByText('Saving').query(), cancel.query()]).toEqual([expect.any(Element), null]);
  };
  await showLoadMask('Saving', save, 'never');
  await cancel.click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.poll(rowsOf).toHaveLength(25);
});

test('other rows are read from the top, more of the same from where the user is', async () => {
  const rows = new Rows(async (sought, page) => streets(sought, page));
  showScreen(() => <RowList rows={rows} draw={draw} empty="" />);
  await rows.search();
  await expect.poll(rowsOf).toHaveLength(25);
  const list = document.querySelector('.rows')!;
  list.scrollTo(0, 300);
  await rows.more();
  await expect.poll(rowsOf).toHaveLength(50);
  expect(list.scrollTop).toBe(300);
  for (const readAgain of [rows.renew, () => rows.search()]) {
    await readAgain();
    expect(rows.pages.value).toEqual([streets('', 1), streets('', 2)]);
    expect(list.scrollTop).toBe(300);
  }
  rows.typed.value = 'Elm';
  await rows.search();
  await expect.poll(() => list.scrollTop).toBe(0);
});

const pick = (more: Partial<Choice<string>> & Pick<Choice<string>, 'from'>) => {
  showScreen(() => null);
  return pickOne('streets', { title: 'Street', draw, empty: 'None', ...more });
};

test('typing ends with a search, unless the tap that ends it picks a row', async () => {
  const load = vi.fn<Load<string>>(async (sought, page) => streets(sought, page));
  const answer = pick({ from: { load } });
  const search = page.getByRole('searchbox');
  await search.fill('Elm');
  await page.getByRole('heading').click();
  await expect.poll(rowsOf).toContain('Elm 1.0');
  await search.fill('Oak');
  await page.getByText('Elm 1.3').click();
  expect(await answer).toBe('Elm 1.3');
  await new Promise(resolve => setTimeout(resolve, 700));
  expect(getSearches(load)).toEqual([
    ['', 1],
    ['Elm', 1],
  ]);
  await expect.poll(() => document.querySelector('[data-view=streets]')).toBeNull();
});

test('where the search may take the rows away, the first tap only ends the typing', async () => {
  const answered = vi.fn();
  const load: Load<string> = async (sought, page) => streets(sought, page);
  void pick({ from: { load, isTapSpent: true } }).then(answered);
  await page.getByRole('searchbox').fill('Elm');
  await page.getByText('1.3').click();
  await expect.poll(rowsOf).toContain('Elm 1.3');
  expect(answered).not.toHaveBeenCalled();
  await page.getByText('Elm 1.3').click();
  expect(answered).toHaveBeenCalledWith('Elm 1.3');
});

test('rows that are at hand are found while typing', async () => {
  const all = ['Lab visit', 'ABC', 'Call [home]'];
  for (const [matches, typed, found] of [
    [contains((row: string) => row), 'AB', ['Lab visit', 'ABC']],
    [contains((row: string) => row), '[', ['Call [home]']],
    [beginsWith((row: string) => row), 'ab', ['ABC']],
  ] as const) {
    const answer = pick({ from: { all, matches } });
    await page.getByRole('searchbox').fill(typed);
    await expect.poll(rowsOf).toEqual(found);
    await page.getByRole('button', { name: 'Cancel' }).click();
    expect(await answer).toBeUndefined();
  }
});

test('another text can be written, and a row or Cancel drops it', async () => {
  const other = { text: 'Own', maxLength: 5, toRow: (text: string) => `(${text})` };
  const open = (current = 'Own') =>
    pick({
      from: { all: ['Listed'] },
      isCurrent: row => row === current,
      other: { ...other, text: current },
    });
  const field = page.getByLabelText('Other');

  let answer = open();
  await field.fill('Mine');
  await userEvent.keyboard('{Enter}');
  expect(await answer).toBe('(Mine)');

  answer = open();
  await field.fill('Min');
  // The user looks something up in another app.
  field.element().dispatchEvent(new FocusEvent('blur'));
  await userEvent.keyboard('e{Enter}');
  expect(await answer).toBe('(Mine)');

  answer = open();
  await field.fill('');
  await page.getByRole('heading').click();
  expect(await answer).toBe('()');

  answer = open();
  await field.fill('Mine');
  await page.getByText('Listed').click();
  expect(await answer).toBe('Listed');

  answer = open();
  await field.fill('Mine');
  await page.getByRole('button', { name: 'Cancel' }).click();
  expect(await answer).toBeUndefined();

  // What is listed is marked there, and not written again. Who leaves the field empty with Return wants nothing.
  answer = open('Listed');
  await expect.element(field).toHaveValue('');
  await expect.element(page.getByRole('button', { name: 'Listed' })).toHaveAttribute('aria-current', 'true');
  await field.click();
  await userEvent.keyboard('{Enter}');
  expect(await answer).toBe('()');
});
