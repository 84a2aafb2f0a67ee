import type { Signal } from '@preact/signals';

/** One of the parts that a value is picked in. */
interface Slot {
  name: string;
  title: string;
  values: readonly string[];
}

interface SlotsProps {
  slots: readonly Slot[];
  value: Signal<Readonly<Partial<Record<string, string>>>>;
}

/** Picks a value part by part, each with the phone's own picker. */
export const Slots = ({ slots, value }: SlotsProps) => (
  <div class="slots">
    {slots.map(({ name, title, values }) => (
      <label key={name}>
        <span>{title}</span>
        <select
          name={name}
          value={value.value[name]}
          onChange={event => (value.value = { ...value.value, [name]: event.currentTarget.value })}
        >
          {values.map(option => (
            <option key={option}>{option}</option>
          ))}
        </select>
      </label>
    ))}
  </div>
);
