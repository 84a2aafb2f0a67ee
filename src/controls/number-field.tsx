import { useComputed, useSignal } from '@preact/signals';
import type { TargetedFocusEvent } from 'preact';
import { largestAmount, readNumber, writeAmount, writeTyped } from '../localization/numbers';
import { text } from '../localization/text';
import { type Box, showMessage } from '../shell/message-box';
import { emptyLine, type FieldProps, fieldClass, isGivenUp, isStillIn } from './fields';

/** What is said of an entry that is no number, or none that the field can hold. */
export const refuseNumber = (typed: string, decimals: number, most = largestAmount): Box => ({
  title: text('common.login.TarvikOstrel'),
  text: /^-?[.,]?\d[\d.,]*$/.test(typed)
    ? text('time.common.msg.WrongFormatNumber', [typed, writeAmount(most, decimals)])
    : text('crm.opportunities.fields.errors.InvalidRevenue', typed),
});

/** A stored number as the user reads it. What is none stays as it was written. */
export function showNumber(stored: string, decimals: number): string {
  const number = readNumber(stored);
  return number === undefined ? stored : writeAmount(number, decimals);
}

/** The same to be typed on, without signs that would part the wrong digits then. Typing takes the place of a zero. */
function openNumber(stored: string): string {
  const number = readNumber(stored);
  if (number === 0) return '';
  return number === undefined ? stored : writeTyped(number);
}

type NumberFieldProps = FieldProps<string> & {
  decimals: number;
  canBeNegative?: boolean;
  /** What the record holds after an entry, or what is wrong with it. */
  read: (typed: string) => string | Box;
};

/**
 * A number in the user's own notation. It is read when the user leaves the field, which then shows how it was
 * understood; what can't be understood is said, and goes. One that was only looked at is left as it was.
 */
export function NumberField(props: NumberFieldProps) {
  const { name, item, label, value, isRequired, decimals, canBeNegative, read, onChange } = props;
  /** What stands in the field while the user is in it. */
  const typed = useSignal<string | undefined>(undefined);
  const shown = useComputed(() => typed.value ?? showNumber(value.value, decimals));

  const enter = (input: HTMLInputElement) => {
    if (typed.value !== undefined) return;
    input.value = openNumber(value.value);
    typed.value = input.value;
    // Most come to type a new number. A second tap puts the cursor into the old one.
    input.select();
  };
  const leave = (event: TargetedFocusEvent<Element>) => {
    if (isStillIn(event)) return;
    const entry = typed.value ?? '';
    typed.value = undefined;
    if (entry === openNumber(value.value) || isGivenUp(event)) return;
    const taken = read(entry.trim());
    value.value = typeof taken === 'string' ? taken : '';
    if (typeof taken !== 'string') void showMessage(taken);
    onChange?.(value.value);
  };
  const turnSign = () => {
    const entry = typed.value ?? '';
    typed.value = entry.startsWith('-') ? entry.slice(1) : `-${entry}`;
  };

  return (
    <label class={fieldClass(isRequired)}>
      <span>{label}</span>
      <input
        inputMode="decimal"
        name={name}
        data-item={item}
        autocomplete="off"
        placeholder={emptyLine}
        value={shown}
        onFocus={event => enter(event.currentTarget)}
        onInput={event => (typed.value = event.currentTarget.value)}
        onBlur={leave}
        onKeyDown={event => {
          if (event.key !== 'Enter') return;
          // It would answer what is said then.
          event.preventDefault();
          event.currentTarget.blur();
        }}
      />
      {canBeNegative && (
        // Phones' number pads have no minus. No `Button`: the user stays in the field.
        <input
          type="button"
          class="sign"
          value="±"
          onMouseDown={event => event.preventDefault()}
          onClick={turnSign}
        />
      )}
    </label>
  );
}
