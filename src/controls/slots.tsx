import type { Signal } from '@preact/signals';
import { ChevronLeft, ChevronRight } from 'lucide-preact';
import { text } from '../localization/text';
import { Button } from './button';

/** One of the parts that a duration or a time is picked in. */
interface Slot {
  name: string;
  title: string;
  values: readonly string[];
}

type Picked = Readonly<Record<string, string>>;

const count = (from: number, to: number, step = 1) =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => from + i * step);

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** How finely firms let their people enter hours, in minutes and in hundredths of an hour. */
const increments = {
  W: [60, 100],
  H: [30, 50],
  Q: [15, 25],
  T: [6, 10],
  F: [5, 5],
  O: [2, 2],
  E: [10, 10],
  N: [1, 1],
} as const;

export type Increment = keyof typeof increments;

/** Some back ends send a number for the increment. */
const codes: Partial<Record<number, Increment>> = {
  0: 'W',
  2: 'O',
  5: 'F',
  10: 'T',
  25: 'Q',
  50: 'H',
  100: 'N',
};

export function getMinutes(increment: Increment | number, isDecimal = false): string[] {
  const code = typeof increment === 'number' ? codes[increment] : increment;
  const [minutes, hundredths] = increments[code ?? 'N'];
  // Five, two and ten minutes are no round part of a hundred.
  const isHour = !isDecimal || ['F', 'O', 'E'].includes(code ?? '');
  return count(0, isHour ? 59 : 99, isDecimal ? hundredths : minutes).map(twoDigits);
}

/** A duration in hours and minutes, with a sign in front where it may be negative. No screen needs it yet. */
export const getHoursSlots = (minutes: readonly string[], hasSign = false): Slot[] => [
  ...(hasSign ? [{ name: 'posneg', title: '+/-', values: ['+', '-'] }] : []),
  { name: 'hours', title: text('tarvik.picker.Hours'), values: count(0, 23).map(String) },
  { name: 'minutes', title: text('tarvik.picker.Minutes'), values: minutes },
];

/** Reads "-2:30", or only "2". */
export function readHours(typed: string): Picked {
  const [hours = '0', minutes = '00'] = typed.trim().replace(/^-\s*/, '').split(':');
  return { posneg: typed.trim().startsWith('-') ? '-' : '+', hours: hours || '0', minutes };
}

export const writeHours = ({ posneg, hours, minutes }: Picked) =>
  `${posneg === '-' ? '- ' : ''}${hours}:${minutes}`;

/** A time on a clock of twelve hours. No screen needs it yet. */
export const getClockSlots = (minutes: readonly string[]): Slot[] => [
  { name: 'hour', title: 'Hour', values: count(1, 12).map(String) },
  { name: 'min', title: 'Minute', values: minutes },
  { name: 'period', title: 'AM/PM', values: ['AM', 'PM'] },
];

interface SlotsProps {
  slots: readonly Slot[];
  value: Signal<Picked>;
  /** For fields in a row, such as the days of a week. */
  previous?: () => void;
  next?: () => void;
}

/** Picks a value part by part, each with the phone's own picker. */
export const Slots = ({ slots, value, previous, next }: SlotsProps) => (
  <div class="slots">
    {previous && (
      <Button item="prevButton" look="icon" label={text('tarvik.picker.Prev')} onClick={previous}>
        <ChevronLeft />
      </Button>
    )}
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
    {next && (
      <Button item="nextButton" look="icon" label={text('tarvik.picker.Next')} onClick={next}>
        <ChevronRight />
      </Button>
    )}
  </div>
);
