/** When an activity takes place. */
export interface Times {
  readonly start: Date;
  readonly end: Date;
}

const halfHour = 30 * 60_000;

const move = (time: Date, by: number) => new Date(time.getTime() + by);

/** The day of one moment with the time of another. */
const combine = (day: Date, time: Date) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate(), time.getHours(), time.getMinutes());

/** "10:00" today, or on any other day: only the time counts. */
const readTime = (time: string) => new Date(`2000-01-01T${time}`);

const startAt = (start: Date, end: Date): Times => ({
  start,
  end: start > end ? move(start, halfHour) : end,
});

function endAt(end: Date, start: Date): Times {
  if (start <= end) return { start, end };
  const sameDay = combine(end, start);
  return { start: sameDay > end ? move(end, -halfHour) : sameDay, end };
}

/** What the user can change, as "2026-03-05" or "10:00", and what follows from it: nothing ends before it begins. */
const rules = {
  startDay({ start, end }: Times, typed: string): Times {
    const day = new Date(`${typed}T00:00`);
    return startAt(combine(day, start), combine(day, end));
  },
  startTime({ start, end }: Times, typed: string): Times {
    const begin = combine(start, readTime(typed));
    return { start: begin, end: move(begin, Math.abs(end.getTime() - start.getTime())) };
  },
  endDay: ({ start, end }: Times, typed: string) => endAt(combine(new Date(`${typed}T00:00`), end), start),
  endTime: ({ start, end }: Times, typed: string) => endAt(combine(end, readTime(typed)), start),
};

export type TimesPart = keyof typeof rules;

export const changeTimes = (times: Times, part: TimesPart, typed: string): Times => rules[part](times, typed);

/** The next half hour, which is never the one that has just begun. */
function getNextHalfHour(now: Date): Date {
  const minutes = now.getMinutes();
  return move(combine(now, now), ((minutes > 30 ? 60 : 30) - minutes) * 60_000);
}

/** When a new activity takes place unless somebody says otherwise. */
export function createTimes(now = new Date()): Times {
  const start = getNextHalfHour(now);
  return { start, end: move(start, halfHour) };
}

const setTimes = ({ start, end }: Times, from: string, to: string): Times => ({
  start: combine(start, readTime(from)),
  end: combine(end, readTime(to)),
});

export const setAllDay = (times: Times) => setTimes(times, '08:00', '17:00');

/** A task is due on a day, at no time of its own. */
export const setTask = (times: Times) => setTimes(times, '12:00', '12:00');

/** What is no task any more takes place soon, on its own days. */
export function unsetTask({ start, end }: Times, now = new Date()): Times {
  const begin = getNextHalfHour(combine(start, now));
  return startAt(begin, combine(end, move(begin, halfHour)));
}
