import type { Signal } from '@preact/signals';
import type { InputHTMLAttributes, TargetedEvent, TargetedFocusEvent } from 'preact';
import { begin } from '../shell/load-mask';
import { getTouch } from './touch';

export interface FieldProps<T> {
  name: string;
  /** The item id, by which tests and support staff name the field. */
  item: string;
  label: string;
  value: Signal<T>;
  isRequired?: boolean;
  /** Runs when the user has changed the value, never when the program does. */
  onChange?: (value: T) => void;
}

type TextFieldProps = FieldProps<string> &
  Pick<
    InputHTMLAttributes,
    | 'aria-label'
    | 'placeholder'
    | 'autocomplete'
    | 'autocapitalize'
    | 'autoCorrect'
    | 'spellcheck'
    | 'inputMode'
    | 'maxLength'
    | 'onFocus'
    | 'disabled'
  > & {
    type?: 'text' | 'password' | 'search' | 'tel' | 'email' | 'url';
    /** Runs when the user presses the keyboard's Return. */
    onEnter?: () => void;
    onLeave?: () => void;
  };

/** Ends the typing. Phones let a button be tapped while the user is still in a field, whose own check comes first. */
export const leaveField = () => (document.activeElement as HTMLElement | null)?.blur();

/** Whether only the app was left: the phone takes a field's focus away then, and gives it back. */
export const isStillIn = ({ currentTarget }: TargetedEvent) => document.activeElement === currentTarget;

/**
 * Whether the user leaves a field for Cancel, at the left of the title bar: what was entered doesn't matter any more. On
 * iPhones a button that is tapped gets no focus: the screen around it does.
 */
export const isGivenUp = ({ relatedTarget }: TargetedFocusEvent<Element>) =>
  [relatedTarget as Element | null, getTouch()?.element].some(to =>
    to?.closest('.title-bar > :first-child > button'),
  );

export const fieldClass = (isRequired: boolean | undefined) => (isRequired ? 'field required' : 'field');

/** Without it Safari 15 puts the label of an empty field below its line. */
export const emptyLine = ' ';

/** One line of text, taken as typed unless told otherwise: no capitals, no corrections. */
export function TextField({
  item,
  label,
  value,
  type = 'text',
  isRequired,
  onChange,
  onEnter,
  onLeave,
  ...input
}: TextFieldProps) {
  return (
    <label class={fieldClass(isRequired)}>
      <span>{label}</span>
      <input
        autocapitalize="none"
        // In this spelling it reaches the element as the attribute that phones read.
        autoCorrect="off"
        spellcheck={false}
        placeholder={emptyLine}
        {...input}
        // The element's types allow a different role for each type of input, so a union of types fits none.
        type={type as 'text'}
        data-item={item}
        value={value}
        onInput={event => {
          value.value = event.currentTarget.value;
          onChange?.(value.value);
        }}
        onKeyDown={event => {
          if (event.key === 'Enter' && onEnter) begin(onEnter);
        }}
        onBlur={event => isStillIn(event) || isGivenUp(event) || onLeave?.()}
      />
    </label>
  );
}

export function ToggleField(props: FieldProps<boolean>) {
  const { name, item, label, value, isRequired, onChange } = props;
  return (
    <label class={`${fieldClass(isRequired)} toggle`}>
      <span>{label}</span>
      <input
        type="checkbox"
        role="switch"
        name={name}
        data-item={item}
        checked={value}
        aria-checked={value}
        onChange={event => {
          value.value = event.currentTarget.checked;
          onChange?.(value.value);
        }}
      />
    </label>
  );
}

export interface Option {
  value: string;
  text: string;
}

/** A choice among texts, with the phone's own picker. */
export function SelectField(
  props: FieldProps<string> & { options: readonly Option[]; onClick?: () => void },
) {
  const { name, item, label, value, isRequired, options, onChange, onClick } = props;
  return (
    <label class={`${fieldClass(isRequired)} choice`}>
      <span>{label}</span>
      <select
        name={name}
        data-item={item}
        value={value}
        onClick={onClick}
        onChange={event => {
          value.value = event.currentTarget.value;
          onChange?.(value.value);
        }}
      >
        {options.map(option => (
          <option key={option.value} value={option.value}>
            {option.text}
          </option>
        ))}
      </select>
    </label>
  );
}
