import { useSignal } from '@preact/signals';
import { DateField, TimeField } from '../../controls/date-field';
import { readMoment, rewriteMoment, toDayText } from '../../data/dates';
import type { Draft } from '../../fields/draft';
import { type Editing, type Field, propsOf } from '../../fields/field';
import { formatDate, formatTime } from '../../localization/dates';
import { changeTimes, type Times, type TimesPart } from './times';

const columns = { start: 'StartDate', end: 'EndDate' } as const;

const getMoment = (draft: Draft, side: keyof Times) => readMoment(draft.get(columns[side]).value);

/** Tasks may have no day yet. Whatever the user gives them first brings the rest along. */
export function readTimes(draft: Draft): Times {
  const [start, end] = [getMoment(draft, 'start'), getMoment(draft, 'end')];
  const some = start ?? end ?? new Date(new Date().setHours(8, 0, 0, 0));
  return { start: start ?? some, end: end ?? some };
}

function writeTimes(draft: Draft, times: Times, sides: readonly (keyof Times)[] = ['start', 'end']): void {
  for (const side of sides) {
    const column = draft.get(columns[side]);
    column.value = rewriteMoment(column.value, times[side]);
  }
}

/** Some settings decide about the hours of an activity. One without a day gets none by them. */
export function changeHours(draft: Draft, rule: (times: Times) => Times): void {
  if (getMoment(draft, 'start') ?? getMoment(draft, 'end')) writeTimes(draft, rule(readTimes(draft)));
}

const toTimeText = (moment: Date) => moment.toTimeString().slice(0, 5);

/** The years in which activities take place. */
const getRange = () => ({ min: '1980-01-01', max: `${new Date().getFullYear() + 1}-12-31` });

const isDay = (part: TimesPart) => part.endsWith('Day');

const sideOf = (part: TimesPart) => (part.startsWith('start') ? 'start' : 'end');

const readPart = (draft: Draft, part: TimesPart) => getMoment(draft, sideOf(part));

/** What the user changes takes the others along. Only an activity that has no end goes on without one. */
function changePart(draft: Draft, part: TimesPart, typed: string): void {
  const isOpen = sideOf(part) === 'start' && getMoment(draft, 'start') && !getMoment(draft, 'end');
  writeTimes(draft, changeTimes(readTimes(draft), part, typed), isOpen ? ['start'] : undefined);
}

function MomentField({ draft, field, part }: Editing & { part: TimesPart }) {
  const read = () => {
    const moment = readPart(draft, part);
    return moment ? (isDay(part) ? toDayText : toTimeText)(moment) : '';
  };
  const shown = useSignal('');
  shown.value = read();
  const change = (typed: string) => {
    if (typed && typed !== read()) changePart(draft, part, typed);
    // An activity can't lose its day or its time, though the phone's picker offers that.
    shown.value = read();
  };
  const props = { ...propsOf(field), value: shown, onChange: change };
  return isDay(part) ? <DateField {...props} range={getRange()} /> : <TimeField {...props} />;
}

/** The day or the time of the start or the end. */
export const momentField = (
  part: TimesPart,
  { isShown, ...field }: Pick<Field, 'name' | 'label' | 'element'> & { isShown?: (draft: Draft) => boolean },
): Field => ({
  ...field,
  showDraft: draft => (isDay(part) ? formatDate : formatTime)(readPart(draft, part)),
  edit: editing => (isShown?.(editing.draft) === false ? null : <MomentField {...editing} part={part} />),
  needsNothing: draft => readPart(draft, part) !== undefined,
});
