import { signal } from '@preact/signals';
import { render } from 'preact';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { NumberField } from './number-field';

type Limits = Omit<Parameters<typeof NumberField>[0], 'name' | 'item' | 'label' | 'value'>;

/** A field in which somebody types, as on a phone with a comma for its decimals if need be. */
function draw(before: string, limits: Limits = {}) {
  const value = signal(before);
  const page = document.createElement('main');
  document.body.replaceChildren(page);
  render(<NumberField name="n" item="n" label="Amount" value={value} {...limits} />, page);
  return { value, input: page.querySelector('input')! };
}

test.each([
  ['a third decimal', '1.239', '1.23', { decimals: 2 }],
  ['a second point', '1.2.3', '1.23', { decimals: 2 }],
  ['letters', '1a2', '12.00', { decimals: 2 }],
  ['decimals where there are none', '1.5', '15', {}],
  ['a minus where there is none', '-5', '5', {}],
  ['a minus inside', '5-5', '55', { allowNegative: true }],
  ['more than the most', '101', '10', { max: 100 }],
  ['less than the least', '-6', '0', { allowNegative: true, min: -5 }],
  ['a comma for the decimals', '12,50', '12.50', { decimals: 2 }],
  ['a comma for the thousands', '1,234', '1234.00', { decimals: 2 }],
  ['both', '1,234,567.89', '1234567.89', { decimals: 2, maxLength: 10 }],
  ['nothing but a minus', '-', '0.00', { allowNegative: true, decimals: 2 }],
])('%s: "%s" becomes "%s"', async (_, typed, after, limits) => {
  const { value, input } = draw('7', limits);
  await userEvent.clear(input);
  await userEvent.type(input, typed);
  input.blur();
  expect(value.value).toBe(after);
  await expect.poll(() => input.value).toBe(after);
});

test('a field that was only looked at stays as it was', async () => {
  const changed = vi.fn();
  for (const before of ['', '0.00', '12.5']) {
    const { value, input } = draw(before, { decimals: 2, onChange: changed, onLeave: changed });
    input.focus();
    await expect.poll(() => input.value).toBe(before === '0.00' ? '' : before);
    input.blur();
    expect(value.value).toBe(before);
  }
  expect(changed).not.toHaveBeenCalled();
});

test('who looks something up in another app is still in the field', async () => {
  const left = vi.fn();
  const { value, input } = draw('12.5', { decimals: 2, onLeave: left });
  await userEvent.fill(input, '7');
  input.dispatchEvent(new FocusEvent('blur'));
  input.dispatchEvent(new FocusEvent('focus'));
  expect([value.value, left.mock.calls.length]).toEqual(['7', 0]);
  input.blur();
  expect([value.value, left.mock.calls.length]).toEqual(['7.00', 1]);
});

test('a number pad with a comma works where the app writes points', async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('de-DE');
  const { value, input } = draw('', { decimals: 2 });
  await userEvent.type(input, '12,50');
  expect(value.value).toBe('12.50');
});

test('a text that is no number can be deleted, and too long a number is not cut but kept out', async () => {
  const { value, input } = draw('n/a', { decimals: 2, maxLength: 7 });
  await userEvent.click(input);
  await userEvent.keyboard('{End}5{Backspace}{Backspace}');
  expect(value.value).toBe('n');
  await userEvent.keyboard('{Backspace}12345678');
  expect(value.value).toBe('1234567');
});

test('the cursor stays where the user is typing', async () => {
  const { input } = draw('1234', {});
  input.focus();
  input.setSelectionRange(2, 2);
  await userEvent.keyboard('x9');
  expect(input.value).toBe('12934');
});

test.each([
  ['1,234.567', '1234.57'],
  ['1.234,5', '1234.50'],
  ['12,50', '12.50'],
  ['-1,234,567', '-1234567.00'],
  ['1,234', '1234.00'],
  ['1.234', '1.23'],
  ['0,125', '0.13'],
  ['1234,567', '1234.57'],
  ['about 5', ''],
])('pasting "%s" gives "%s"', (copied, taken) => {
  const { value, input } = draw('', { decimals: 2, allowNegative: true });
  input.focus();
  input.value = copied;
  input.dispatchEvent(new InputEvent('input', { inputType: 'insertFromPaste' }));
  expect(value.value).toBe(taken);
});
