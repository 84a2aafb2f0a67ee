import { getFormattedTime, getLocaleNativeShortDateString } from '../localization/dates';
import { type FieldProps, fieldClass, isStillIn } from './fields';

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
  /** How the picked value reads. */
  shown: string;
}

/** Browsers write dates in a notation of their own, so the picker lies unseen over the text that it is tapped for. */
function PickerField(props: PickerFieldProps) {
  const { type, range, name, item, label, value, isRequired, shown, onChange } = props;
  const take = (input: HTMLInputElement) => {
    if (!input.validity.valid) return;
    value.value = input.value;
    onChange?.(value.value);
    // What was picked may not go with the other fields.
    input.value = value.value;
  };
  // Years are typed digit by digit, so what makes no sense yet is looked at once more, and then given up.
  const leave = (input: HTMLInputElement) => {
    if (input.value === value.value) return;
    input.value = completeYear(input.value);
    if (input.value) take(input);
    input.value = value.value;
  };
  return (
    <label class={`${fieldClass(isRequired)} picker`}>
      <span>{label}</span>
      <input
        {...range}
        type={type}
        name={name}
        data-item={item}
        value={value}
        onClick={event => event.currentTarget.showPicker?.()}
        onChange={event => take(event.currentTarget)}
        onBlur={event => isStillIn(event) || leave(event.currentTarget)}
      />
      <output role="none">{shown}</output>
    </label>
  );
}

/** A day, "2026-03-05", with the phone's own picker. Its Clear leaves "". */
export const DateField = ({ range = widest, ...props }: FieldProps<string> & { range?: Range }) => (
  <PickerField
    {...props}
    type="date"
    range={range}
    shown={getLocaleNativeShortDateString(props.value.value)}
  />
);

/** When things begin unless somebody says otherwise. */
const defaultTime = '08:00';

/** A time of the day, "08:00". There always is one. */
export function TimeField({ value, onChange, ...props }: FieldProps<string>) {
  value.value ||= defaultTime;
  return (
    <PickerField
      {...props}
      type="time"
      value={value}
      shown={getFormattedTime(`2000-01-01T${value.value}`)}
      onChange={picked => {
        value.value = picked || defaultTime;
        onChange?.(value.value);
      }}
    />
  );
}
