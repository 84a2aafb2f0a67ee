import { useComputed, useSignal } from '@preact/signals';
import type { TargetedFocusEvent } from 'preact';
import { formatDate, formatTime } from '../localization/dates';
import { isIos } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { type FieldProps, fieldClass, isGivenUp, isStillIn } from './fields';

/** The first day that a field takes, and the last one. */
interface Range {
  min: string;
  max: string;
}

/** Dates that people have to do with. */
const widest: Range = { min: '1900-01-01', max: '2099-12-31' };

/** A year of which only two digits were typed is read as phones do it: it lies at most 20 years ahead. */
function completeYear(day: string): string {
  const latest = new Date().getFullYear() + 20;
  return day.replace(/^00\d\d/, year => String(latest - ((latest - Number(year)) % 100)));
}

interface PickerFieldProps extends FieldProps<string> {
  type: 'date' | 'time';
  range?: Range;
  /** How a value reads. */
  write: (value: string) => string;
}

/** Browsers write dates in a notation of their own, so the picker lies unseen over the text that it is tapped for. */
function PickerField(props: PickerFieldProps) {
  const { type, range, name, item, label, value, isRequired, write, onChange } = props;
  /** What an iPhone's picker stands at. It tells each stop on the way, and today as soon as it opens. */
  const stop = useSignal<string | undefined>(undefined);
  const held = useComputed(() => stop.value ?? value.value);
  const shown = useComputed(() => write(held.value));

  const take = (input: HTMLInputElement) => {
    if (!input.validity.valid) return;
    value.value = input.value;
    onChange?.(value.value);
    // What was picked may not go with the other fields.
    input.value = value.value;
  };
  const change = (input: HTMLInputElement) => {
    if (isIos()) stop.value = input.value;
    else take(input);
  };
  const leave = (event: TargetedFocusEvent<HTMLInputElement>) => {
    if (isStillIn(event)) return;
    const input = event.currentTarget;
    // Years are typed digit by digit, so what makes no sense yet is looked at once more, and then given up.
    if (input.value) input.value = completeYear(input.value);
    if (input.value !== value.value && !isGivenUp(event)) {
      const { rangeUnderflow, rangeOverflow } = input.validity;
      // Pickers of iPhones offer days that the field doesn't take.
      if (rangeUnderflow || rangeOverflow) {
        void showMessage({ text: `Pick a day from ${write(input.min)} to ${write(input.max)}.` });
      } else take(input);
    }
    stop.value = undefined;
    input.value = value.value;
  };
  return (
    <label class={`${fieldClass(isRequired)} choice picker`}>
      <span>{label}</span>
      <input
        {...range}
        type={type}
        name={name}
        data-item={item}
        value={held}
        onClick={event => event.currentTarget.showPicker?.()}
        onChange={event => change(event.currentTarget)}
        onBlur={leave}
      />
      <output role="none">{shown}</output>
    </label>
  );
}

/** A day, "2026-03-05", with the phone's own picker. Its Clear leaves "". */
export const DateField = ({ range = widest, ...props }: FieldProps<string> & { range?: Range }) => (
  <PickerField {...props} type="date" range={range} write={formatDate} />
);

/** A time of the day, "08:00". */
export const TimeField = (props: FieldProps<string>) => (
  <PickerField {...props} type="time" write={time => time && formatTime(`2000-01-01T${time}`)} />
);
