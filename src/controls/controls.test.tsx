import { signal } from '@preact/signals';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { messages, showMessage } from '../shell/message-box';
import { pickOnIphone, showScreen } from '../testing';
import { DateField, TimeField } from './date-field';
import { MenuButton } from './menu';
import { alertfade, confirm, confirmDecline, prompt } from './messages';
import { getClockSlots, getHoursSlots, getMinutes, readHours, Slots, writeHours } from './slots';

test('dates and times read as the user writes them, and are picked with the browser’s own picker', async () => {
  const day = signal('');
  const time = signal('');
  const change = vi.fn();
  showScreen(() => (
    <>
      <DateField name="day" item="day" label="Day" value={day} onChange={change} />
      <TimeField name="time" item="time" label="Time" value={time} />
    </>
  ));
  const texts = () => [...document.querySelectorAll('output')].map(({ textContent }) => textContent);
  await expect.poll(texts).toEqual(['', '']);
  await page.getByLabelText('Day').fill('2026-03-05');
  await page.getByLabelText('Time').fill('00:15');
  await expect.poll(texts).toEqual(['3/5/2026', '12:15 am']);
  await page.getByLabelText('Day').fill('');
  await page.getByLabelText('Time').fill('');
  await expect.poll(texts).toEqual(['', '']);
  expect(change.mock.calls).toEqual([['2026-03-05'], ['']]);
});

test.each([
  ['07/04/2025', '2025-07-04'],
  ['07/04/25', '2025-07-04'],
  ['07/04/98', '1998-07-04'],
  // A part that makes no sense stays as it was.
  ['07/04/2500', '2024-07-04'],
  ['07/04/1850', '2024-07-04'],
  ['07{Backspace}', '2024-07-05'],
])('a date typed as %s is %s', async (typed, taken) => {
  const day = signal('2024-03-05');
  showScreen(() => <DateField name="day" item="day" label="Day" value={day} />);
  const field = page.getByLabelText('Day');
  await expect.element(field).toBeInTheDocument();
  const input = field.element() as HTMLInputElement;
  input.focus();
  await userEvent.keyboard(typed.replaceAll('/', ''));
  input.blur();
  expect(day.value).toBe(taken);
  await expect.poll(() => input.value).toBe(taken);
});

test('a day that a field does not take goes with a word', async () => {
  const day = signal('2024-03-05');
  showScreen(() => <DateField name="day" item="day" label="Day" value={day} />);
  const field = page.getByLabelText('Day');
  await expect.element(field).toBeInTheDocument();
  pickOnIphone(field.element() as HTMLInputElement, '2100-01-01');
  expect(day.value).toBe('2024-03-05');
  expect(messages.value.map(message => message.text)).toEqual(['Pick a day from 1/1/1900 to 12/31/2099.']);
});

test.each([
  ['W', false, ['00']],
  ['H', true, ['00', '50']],
  [25, true, ['00', '25', '50', '75']],
  ['T', false, ['00', '06', '12', '18', '24', '30', '36', '42', '48', '54']],
  ['E', true, ['00', '10', '20', '30', '40', '50']],
] as const)('hours entered by %s have the minutes %s %s', (increment, isDecimal, minutes) => {
  expect(getMinutes(increment, isDecimal)).toEqual(minutes);
});

test('a duration is picked part by part', async () => {
  const value = signal(readHours('-2:30'));
  const next = vi.fn();
  showScreen(() => <Slots slots={getHoursSlots(getMinutes('Q'), true)} value={value} next={next} />);
  await page.getByLabelText('Hours').selectOptions('3');
  expect(writeHours(value.value)).toBe('- 3:30');
  await page.getByRole('button', { name: 'Next' }).click();
  expect(next).toHaveBeenCalledOnce();
  expect(writeHours(readHours('4'))).toBe('4:00');
  expect(getClockSlots(['00']).map(({ values }) => values.length)).toEqual([12, 1, 2]);
});

test('a box that fades goes by itself, or with one tap, and answers once', async () => {
  showScreen(() => null);
  vi.useFakeTimers();
  const answers = [alertfade('Copied'), alertfade('Sent')];
  await vi.advanceTimersByTimeAsync(100);
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  expect(await answers[0]).toBe('ok');
  await expect.element(page.getByText('Sent')).toBeVisible();
  await page.getByText('Sent').click();
  expect(await answers[1]).toBe('ok');
  expect(messages.value).toEqual([]);
});

test('ready-made boxes answer with what was chosen or typed', async () => {
  showScreen(() => null);
  const choose = async <T,>(answer: Promise<T>, button: string) => {
    await page.getByRole('button', { name: button }).click();
    return answer;
  };
  expect(await choose(confirm('Sure?'), 'No')).toBe(false);
  expect(await choose(confirmDecline('Delete'), 'Delete')).toBe(true);
  const asked = prompt('Why?', undefined, 'Because');
  await page.getByRole('textbox', { name: 'Why?' }).fill('Rain');
  expect(await choose(asked, 'OK')).toBe('Rain');
  expect(await choose(prompt('Why?'), 'Cancel')).toBeUndefined();
});

test('Escape is Cancel, and answers no question that has none', async () => {
  showScreen(() => null);
  const isShown = async (text: string) =>
    expect.element(page.getByRole('button', { name: text })).toBeVisible();
  const declined = confirmDecline('Delete');
  await isShown('Delete');
  await userEvent.keyboard('{Escape}');
  expect(await declined).toBe(false);
  const asked = prompt('Why?');
  await isShown('OK');
  await userEvent.keyboard('{Escape}');
  expect(await asked).toBeUndefined();
  const read = showMessage({ text: 'Saved' });
  await isShown('OK');
  await userEvent.keyboard('{Escape}');
  expect(await read).toBe('ok');
  const sure = confirm('Sure?');
  await isShown('Yes');
  await userEvent.keyboard('{Escape}{Escape}');
  await page.getByRole('button', { name: 'Yes' }).click();
  expect(await sure).toBe(true);
});

test('a long message begins at its title, with its buttons in sight; a field to be typed in is in sight, too', async () => {
  // A phone that is held sideways
  await page.viewport(667, 375);
  onTestFinished(() => page.viewport(390, 800));
  showScreen(() => null);
  const answer = showMessage({ title: 'Title', text: 'Line<br>'.repeat(200) });
  await expect.element(page.getByRole('heading', { name: 'Title' })).toBeInViewport({ ratio: 0.9 });
  await expect.element(page.getByRole('button', { name: 'OK' })).toBeInViewport({ ratio: 0.9 });
  await page.getByRole('button', { name: 'OK' }).click();
  await answer;
  void prompt('Line<br>'.repeat(200));
  await expect.element(page.getByRole('textbox')).toBeInViewport({ ratio: 0.9 });
});

test('a menu goes with a choice, and with a tap beside it', async () => {
  const onClick = vi.fn();
  const groups = [
    { header: 'Create New...', entries: [{ item: 'new', text: 'Pursuit', onClick }] },
    { header: 'Associate Existing...', entries: [] },
  ];
  showScreen(() => <MenuButton item="btnMenu" label="More" groups={groups} />);
  await page.getByRole('button', { name: 'More' }).click();
  await expect.element(page.getByText('Associate Existing...')).not.toBeInTheDocument();
  await expect.element(page.getByText('Pursuit')).toHaveFocus();
  await page.getByRole('button', { name: 'Cancel' }).click({ position: { x: 20, y: 500 } });
  await expect.element(page.getByText('Pursuit')).not.toBeInTheDocument();
  expect(onClick).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByText('Pursuit').click();
  expect(onClick).toHaveBeenCalledOnce();
  await expect.element(page.getByText('Pursuit')).not.toBeInTheDocument();
});
