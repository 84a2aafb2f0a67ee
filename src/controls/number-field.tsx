import type { TargetedEvent } from 'preact';
import { useRef } from 'preact/hooks';
import { getDecimalSeperator, readPad, readTyped, writeTyped } from '../localization/numbers';
import { type FieldProps, fieldClass, isStillIn } from './fields';

interface Limits {
  decimals?: number;
  /** Entries beyond these don't get into the field at all. */
  min?: number;
  max?: number;
  allowNegative?: boolean;
}

/** It mostly parts thousands. Were it kept out, "12,50" would become 1250. */
const getOtherSeparator = () => (getDecimalSeperator() === ',' ? '.' : ',');

/** Whether a text can be on its way to a number that the field takes: "-", "1." and "1,2" are. */
function isAccepted(typed: string, { decimals = 0, min = -Infinity, max = Infinity, allowNegative }: Limits) {
  const sign = allowNegative && min < 0 ? '-?' : '';
  const fraction = decimals > 0 ? `([${getDecimalSeperator()}]\\d{0,${decimals}})?` : '';
  if (!new RegExp(`^${sign}[\\d${getOtherSeparator()}]*${fraction}$`).test(typed)) return false;
  // A first digit may be too low for what it becomes.
  const value = readTyped(typed) ?? 0;
  return !(value > 0 && value > max) && !(value < 0 && value < min);
}

type NumberFieldProps = FieldProps<string> &
  Limits & {
    /** Of the number: a copied one may have more signs than are taken. */
    maxLength?: number;
    /** Runs when the user leaves the field after a change. */
    onLeave?: () => void;
  };

/**
 * A number in the user's own notation. What can't be a number doesn't get in. When the user leaves the field, it shows
 * how the number was understood. One that was only looked at is left as it was; one that was emptied holds zero.
 */
export function NumberField(props: NumberFieldProps) {
  const {
    name,
    item,
    label,
    value,
    isRequired,
    decimals = 0,
    maxLength = Infinity,
    onChange,
    onLeave,
  } = props;
  const isInside = useRef(false);
  /** What the field held when the user came, while nothing has been typed. */
  const untouched = useRef<string | null>(null);

  const set = (typed: string) => {
    value.value = typed;
    onChange?.(typed);
  };

  const take = (input: HTMLInputElement, isPasted: boolean) => {
    // It may have more decimals than there is room for.
    const pasted = isPasted ? readTyped(input.value) : undefined;
    const typed = pasted === undefined ? readPad(input.value) : writeTyped(pasted, decimals);
    const { length } = value.value;
    // What the back end holds may be too long, or no number at all. It can still be deleted sign by sign.
    const isDeleting = typed.length < length && !isAccepted(value.value, props);
    const size = typed.replaceAll(getOtherSeparator(), '').length;
    if (isDeleting || (isAccepted(typed, props) && size <= Math.max(maxLength, length))) {
      untouched.current = null;
      set(typed);
    }
    const accepted = value.value;
    if (input.value === accepted) return;
    const place = Math.max(0, input.selectionStart! - (input.value.length - accepted.length));
    input.value = accepted;
    input.setSelectionRange(place, place);
  };

  const enter = () => {
    if (isInside.current) return;
    isInside.current = true;
    untouched.current = value.value;
    // Typing takes the place of a zero.
    if (readTyped(untouched.current) === 0) value.value = '';
  };

  const leave = (event: TargetedEvent) => {
    if (isStillIn(event)) return;
    isInside.current = false;
    if (untouched.current !== null) {
      value.value = untouched.current;
      return;
    }
    set(writeTyped(readTyped(value.value) ?? 0, decimals));
    onLeave?.();
  };

  return (
    <label class={fieldClass(isRequired)}>
      <span>{label}</span>
      <input
        // Phones' number pads have no minus.
        inputMode={props.allowNegative ? 'text' : 'decimal'}
        name={name}
        data-item={item}
        autocomplete="off"
        value={value}
        onFocus={enter}
        onInput={event => take(event.currentTarget, event.inputType === 'insertFromPaste')}
        onBlur={leave}
        onKeyDown={event => {
          if (event.key === 'Enter') event.currentTarget.blur();
        }}
      />
    </label>
  );
}
