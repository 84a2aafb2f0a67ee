import { countDaysBetween, toDayText } from '../../data/dates';

/** When an activity takes place. */
export interface Times {
  readonly start: Date;
  readonly end: Date;
}

const halfHour = 30 * 60_000;
const halfDay = 24 * halfHour;

const move = (time: Date, by: number) => new Date(time.getTime() + by);

/** The day of one moment with the time of another. */
const combine = (day: Date, time: Date) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate(), time.getHours(), time.getMinutes());

/** "10:00" today, or on any other day: only the time counts. */
const readTime = (time: string) => new Date(`2000-01-01T${time}`);

const countDays = (from: Date, to: string) => countDaysBetween(toDayText(from), to);

/** The same time some days later, also where a day in between has 23 hours. */
const addDays = (time: Date, days: number) =>
  combine(new Date(time.getFullYear(), time.getMonth(), time.getDate() + days), time);

/** How long it takes. Other programs have left some that end before they begin. */
const getLength = ({ start, end }: Times) => (end >= start ? +end - +start : halfHour);

/** Nothing is over before it begins. */
const startAt = (start: Date, end: Date, length = halfHour): Times => ({
  start,
  end: end > start ? end : move(start, length),
});

/** On other days it begins and ends at the same times. Where the clocks skip its start, it takes as long as before. */
const moveDays = (times: Times, days: number): Times =>
  startAt(addDays(times.start, days), addDays(times.end, days), getLength(times));

const endAt = (end: Date, start: Date): Times => ({ start: start > end ? move(end, -halfHour) : start, end });

/** What the user can change, as "2026-03-05" or "10:00", and what follows from it: nothing ends before it begins. */
const rules = {
  startDay: (times: Times, typed: string) => moveDays(times, countDays(times.start, typed)),
  startTime(times: Times, typed: string): Times {
    const start = combine(times.start, readTime(typed));
    return { start, end: move(start, getLength(times)) };
  },
  endDay(times: Times, typed: string): Times {
    const days = countDays(times.end, typed);
    const isBefore = countDays(times.start, typed) < 0;
    return isBefore ? moveDays(times, days) : endAt(addDays(times.end, days), times.start);
  },
  endTime({ start, end }: Times, typed: string): Times {
    const time = combine(end, readTime(typed));
    // An evening that ends at 00:30 in place of 23:00 takes longer. It isn't over before it has begun.
    const isPastMidnight = time < start && +end - +time > halfDay;
    return endAt(isPastMidnight ? addDays(time, 1) : time, start);
  },
};

export type TimesPart = keyof typeof rules;

export const changeTimes = (times: Times, part: TimesPart, typed: string): Times => rules[part](times, typed);

/** When a new activity takes place unless somebody says otherwise: with the next half hour, not the one just begun. */
export function createTimes(now = new Date()): Times {
  const minutes = now.getMinutes();
  const start = move(combine(now, now), ((minutes > 30 ? 60 : 30) - minutes) * 60_000);
  return { start, end: move(start, halfHour) };
}

const setTimes = ({ start, end }: Times, from: string, to: string): Times => ({
  start: combine(start, readTime(from)),
  end: combine(end, readTime(to)),
});

export const setAllDay = (times: Times) => setTimes(times, '08:00', '17:00');

/** A task is due on a day, at no time of its own. */
export const setTask = (times: Times) => setTimes(times, '12:00', '12:00');

/** What is no task any more stays on its days, and takes place as it did before, or soon. */
export const unsetTask = ({ start, end }: Times, hours = createTimes()): Times =>
  startAt(combine(start, hours.start), combine(end, hours.end));
