import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { showScreen } from '../testing';
import { DateField, TimeField } from './date-field';
import { MenuButton } from './menu';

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
  await expect.poll(texts).toEqual(['', '08:00 am']);
  await page.getByLabelText('Day').fill('2026-03-05');
  await page.getByLabelText('Time').fill('00:15');
  await expect.poll(texts).toEqual(['3/5/2026', '12:15 am']);
  await page.getByLabelText('Day').fill('');
  await page.getByLabelText('Time').fill('');
  await expect.poll(texts).toEqual(['', '08:00 am']);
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
  (field.element() as HTMLElement).focus();
  await userEvent.keyboard(typed.replaceAll('/', ''));
  (field.element() as HTMLElement).blur();
  expect(day.value).toBe(taken);
  await expect.element(field).toHaveValue(taken);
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
  await page.getByRole('button', { name: 'Cancel' }).click({ position: { x: 20, y: 500 } });
  await expect.element(page.getByText('Pursuit')).not.toBeInTheDocument();
  expect(onClick).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByText('Pursuit').click();
  expect(onClick).toHaveBeenCalledOnce();
  await expect.element(page.getByText('Pursuit')).not.toBeInTheDocument();
});
