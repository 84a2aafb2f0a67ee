import { isGatewayAtLeast } from '../../shell/feature-gates';
import { oneDay, readMoment, rewriteMoment, toDayText } from '../dates';
import type { Row } from '../kind';

type Text = string | null;

/** What a row says of when an activity takes place. */
interface TimeColumns {
  readonly StartDate?: Text;
  readonly EndDate?: Text;
  readonly origStart?: Text;
  readonly origEnd?: Text;
  readonly InstanceStartDate?: Text;
  readonly isCalendar?: Text;
  readonly RecurrenceInd?: Text;
}

/** The day on which an activity begins where the user is. */
export function getDay({ StartDate }: TimeColumns): string | undefined {
  const start = readMoment(StartDate);
  return start && toDayText(start);
}

/**
 * When an activity begins and ends. The calendar has an entry for each day of it, which says beside its own day when
 * the whole activity is. One day of a series may know only when the series began: then it ends with its day.
 */
export function getBounds(activity: TimeColumns): { start?: Date; end?: Date } {
  const { StartDate, EndDate, origStart, origEnd, isCalendar, RecurrenceInd } = activity;
  const isOneOfMany = RecurrenceInd === 'Y';
  const isWhole = isCalendar === 'Y' && !isOneOfMany && origStart && origEnd;
  const [start, end] = (isWhole ? [origStart, origEnd] : [StartDate, EndDate]).map(readMoment);
  if (!start || !isOneOfMany || (end && end > start && +end - +start <= oneDay)) return { start, end };
  return { start, end: new Date(start.getFullYear(), start.getMonth(), start.getDate() + 1) };
}

/** When a series begins: some back ends say so of each of its days, others send its first day among them. */
function findFirstDay(rows: readonly TimeColumns[]): Pick<TimeColumns, 'origStart' | 'origEnd'> {
  const days = rows.flatMap(({ StartDate, EndDate, origStart, origEnd }) => [
    { origStart: StartDate, origEnd: EndDate },
    { origStart, origEnd },
  ]);
  const getTime = (day: TimeColumns) => readMoment(day.origStart)?.getTime() ?? Number.POSITIVE_INFINITY;
  return days.reduce((first, day) => (getTime(day) < getTime(first) ? day : first));
}

const getBegin = ({ InstanceStartDate, StartDate }: TimeColumns) =>
  readMoment(InstanceStartDate || StartDate)?.getTime() ?? 0;

/** Finds an activity among the rows with its key. The days of a series share theirs, and are told by their begin. */
function findDay(rows: readonly TimeColumns[], before: TimeColumns): TimeColumns | undefined {
  const getDistance = (row: TimeColumns) => Math.abs(getBegin(row) - getBegin(before));
  const [nearest] = [...rows].sort((a, b) => getDistance(a) - getDistance(b));
  // On older gateways no day leaves its series, so it has moved with that.
  const mayBeGone = before.RecurrenceInd === 'Y' && isGatewayAtLeast('1.6');
  if (!nearest || !mayBeGone || getDistance(nearest) === 0) return nearest;
  if (rows.length > 1 || nearest.InstanceStartDate) return undefined;
  // The series itself, which has come in place of its days
  const { StartDate, EndDate, InstanceStartDate } = before;
  return { ...nearest, StartDate, EndDate, InstanceStartDate } as TimeColumns;
}

/** The same with its own begin and end. A day of a series also says when that begins. */
export function chooseDay(rows: readonly Row[], before: TimeColumns): Row | undefined {
  const found = findDay(rows, before);
  if (!found) return undefined;
  const { start, end } = getBounds(found);
  return {
    ...found,
    ...(found.RecurrenceInd === 'Y' && findFirstDay(rows)),
    ...(start && { StartDate: rewriteMoment(found.StartDate ?? null, start) }),
    ...(end && { EndDate: rewriteMoment(found.EndDate ?? null, end) }),
  };
}
