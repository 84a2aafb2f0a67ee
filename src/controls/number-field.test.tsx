/*
 * Drives a NumberField in a real page and follows one entry through three places: the text in the
 * input, the signal that stores the number, and the list of messages. Tests call draw for a fresh
 * form, act on the input through the shared locator, and then compare. What is typed counts only
 * once the input loses focus, so the tests differ mainly in how it is left: by Enter, blur,
 * Cancel, or not really at all.
 */
import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { readTyped } from '../localization/numbers';
import { messages } from '../shell/message-box';
import { showScreen } from '../testing';
import { NumberField, refuseNumber } from './number-field';
import { CancelButton, TitleBar } from './title-bar';

const changed = vi.fn();
beforeEach(() => void changed.mockClear());

/** A form with an amount on it, of which nothing is taken but numbers. */
function draw(before: string) {
  const value = signal(before);
  // The type of the result decides what the field does: a string such as '-0.50' is stored, while
  // the box from refuseNumber is shown as a message and '' is stored.
  const read = (typed: string) => readTyped(typed, 2)?.toFixed(2) ?? refuseNumber(typed, 2);
  const field = { name: 'n', item: 'n', label: 'Amount', value, decimals: 2, read, onChange: changed };
  const cancel = <CancelButton item="cancel" onClick={() => {}} />;
  showScreen(() => (
    <>
      <TitleBar title="Form" left={cancel} />
      <NumberField {...field} canBeNegative />
    </>
  ));
  return value;
}

/**
 * A locator searches the page anew at each use, so this one constant serves whatever form was
 * drawn last.
 */
const field = page.getByLabelText('Amount');
const getInput = () => field.element() as HTMLInputElement;
/** On iPhones a button that is touched gets no focus: the screen around it does. */
function touchOnIphone(element: Element): void {
  // The blur that follows names the surrounding element as the new focus, so this event is the
  // only trace of which button was touched.
  element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  element.closest<HTMLElement>('[tabindex]')!.focus();
}

const told = () => messages.value.map(message => message.text);

test.each([
  ['-.5', '-0.50', '-0.50'],
  ['1.234,5', '1234.50', '1,234.50'],
  ['12a', '', ''],
  ['1.2.3', '', ''],
])('"%s" is read when the field is left: %s', async (typed, stored, shown) => {
  const value = draw('7');
  await userEvent.clear(field);
  await userEvent.type(field, typed);
  // Nothing is read during typing: even '12a' stands there untouched and without a message.
  expect([getInput().value, told()]).toEqual([typed, []]);
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toHaveValue(shown);
  expect(value.value).toBe(stored);
  // A refused entry is reported too, exactly once, with ''.
  expect(changed.mock.calls).toEqual([[stored]]);
  expect(told()).toEqual(stored ? [] : [expect.stringContaining(`'${typed}'`)]);
});

test('what was only looked at stays as it was, in a form that is easy to type on meanwhile', async () => {
  // Each row holds the stored text, then the input's text with and without focus. '1.234,50' is no
  // stored number, so it stays as written.
  for (const [before, inside, outside] of [
    ['', '', ''],
    ['0.0000', '', '0.00'],
    ['1234.5', '1234.5', '1,234.50'],
    ['1.234,50', '1.234,50', '1.234,50'],
    ['n/a', 'n/a', 'n/a'],
  ]) {
    const value = draw(before!);
    await expect.element(field).toHaveValue(outside!);
    getInput().focus();
    await expect.element(field).toHaveValue(inside!);
    getInput().blur();
    await expect.element(field).toHaveValue(outside!);
    expect(value.value).toBe(before);
  }
  expect(changed).not.toHaveBeenCalled();
});

test('who comes by the Tab key types a new number', async () => {
  const value = draw('1234.5');
  await page.getByRole('button', { name: 'Cancel' }).click();
  // Cancel has the focus, so Tab leads into the field. The old number is selected there, and 99
  // replaces it.
  await userEvent.keyboard('{Tab}99{Enter}');
  expect(value.value).toBe('99.00');
});

test('who looks something up in another app is still in the field', async () => {
  const value = draw('12.5');
  await field.fill('7,');
  // Dispatched events don't move the focus: the input remains the document's active element, as
  // when the whole window loses focus.
  getInput().dispatchEvent(new FocusEvent('blur'));
  getInput().dispatchEvent(new FocusEvent('focus'));
  await expect.element(field).toHaveValue('7,');
  expect(changed).not.toHaveBeenCalled();
  getInput().blur();
  expect(value.value).toBe('7.00');
});

test('who cancels hears nothing of what was typed', async () => {
  draw('12.5');
  await field.fill('12a');
  const cancel = page.getByRole('button', { name: 'Cancel' });
  await cancel.click();
  expect(told()).toEqual([]);
  await field.fill('12a');
  touchOnIphone(cancel.element());
  expect(told()).toEqual([]);
  // Beside the button nobody cancels.
  await field.fill('12a');
  touchOnIphone(cancel.element().parentElement!);
  expect(told()).toEqual([expect.stringContaining("'12a'")]);
});

test('a key turns the sign, which number pads lack, while the user types on', async () => {
  const value = draw('');
  await field.click();
  const key = document.querySelector<HTMLElement>('.sign')!;
  // It shows on phones only.
  key.style.display = 'block';
  // The press must not blur the input. The empty entry becomes '-', and the digits typed next make
  // it '-25'.
  await userEvent.click(key);
  await userEvent.keyboard('25{Enter}');
  expect(value.value).toBe('-25.00');
});
