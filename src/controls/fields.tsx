import type { Signal } from '@preact/signals';
import { ChevronRight } from 'lucide-preact';
import type { InputHTMLAttributes } from 'preact';

interface FieldProps<T> {
  name: string;
  /** The item id, by which tests and support staff name the field. */
  item: string;
  label: string;
  value: Signal<T>;
  disabled?: boolean;
  /** Runs when the user has changed the value, never when the program does. */
  onChange?: (value: T) => void;
}

type TextFieldProps = FieldProps<string> &
  Pick<InputHTMLAttributes, 'placeholder' | 'autocomplete' | 'inputMode'> & {
    type?: 'text' | 'password' | 'search' | 'tel' | 'email' | 'url';
    /** Runs when the user presses the keyboard's Return. */
    onEnter?: () => void;
  };

/** One line of text. Addresses, names of users and passwords are taken as typed: no capitals, no corrections. */
export function TextField({
  item,
  label,
  value,
  type = 'text',
  onChange,
  onEnter,
  ...input
}: TextFieldProps) {
  return (
    <label class="field">
      <span>{label}</span>
      <input
        {...input}
        // The element's types allow a different role for each type of input, so a union of types fits none.
        type={type as 'text'}
        data-item={item}
        value={value}
        autocapitalize="none"
        // In this spelling it reaches the element as the attribute that phones read.
        autoCorrect="off"
        spellcheck={false}
        onInput={event => {
          value.value = event.currentTarget.value;
          onChange?.(value.value);
        }}
        onKeyDown={event => {
          if (event.key === 'Enter') onEnter?.();
        }}
      />
    </label>
  );
}

export function ToggleField({ name, item, label, value, disabled, onChange }: FieldProps<boolean>) {
  return (
    <label class="field toggle">
      <span>{label}</span>
      <input
        type="checkbox"
        role="switch"
        name={name}
        data-item={item}
        checked={value}
        aria-checked={value}
        disabled={disabled}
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
export function SelectField(props: FieldProps<string> & { options: readonly Option[] }) {
  const { name, item, label, value, disabled, options, onChange } = props;
  return (
    <label class="field select">
      <span>{label}</span>
      <select
        name={name}
        data-item={item}
        value={value}
        disabled={disabled}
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

/** A line that the user can only read. */
export const ReadOnlyField = ({ item, label, value }: { item: string; label: string; value: string }) => (
  <div class="field" data-item={item}>
    <span>{label}</span>
    <output>{value}</output>
  </div>
);

/** A line that leads to another screen. */
export const ChevronField = (props: { item: string; label: string; onClick: () => void }) => (
  <button type="button" class="field chevron" data-item={props.item} onClick={props.onClick}>
    {props.label} <ChevronRight />
  </button>
);
