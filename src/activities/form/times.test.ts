/*
 * Checks how a typed day or time, a switch of type or the present moment leads to a start and an
 * end. Short texts are turned into local dates and back, so that a case reads as before, change
 * and after. The row that expects 03:30 passes only in a time zone whose clocks skip an hour at
 * 2:00 on March 8, 2026.
 */
import { expect, test } from 'vitest';
import { changeTimes, createTimes, setAllDay, setTask, type Times, type TimesPart, unsetTask } from './times';

/** "3-05 10:00 – 3-05 11:00", of one year. */
function read(text: string): Times {
  const [start, end] = text.split(' – ').map(moment => {
    // "3-05 10:00" becomes 3, 5, 10 and 0. The month loses one below because Date counts months
    // from 0.
    const [month, day, hours, minutes] = moment.split(/[-: ]/).map(Number);
    return new Date(2026, month! - 1, day, hours, minutes);
  });
  return { start: start!, end: end! };
}

/**
 * Days, hours and minutes get two digits but the month doesn't, so an expected text has to say
 * "3-05", not "03-05".
 */
const two = (value: number) => String(value).padStart(2, '0');
const write = ({ start, end }: Times) =>
  [start, end]
    .map(
      date =>
        `${date.getMonth() + 1}-${two(date.getDate())} ${two(date.getHours())}:${two(date.getMinutes())}`,
    )
    .join(' – ');

// Two rows for endTime show where midnight counts. From 22:00 – 23:00, an end at 00:30 would lie
// 22.5 hours back, more than half a day, so it means the next day. From 10:00 – 11:00, an end at
// 00:15 lies only 10.75 hours back, so it stays on its day and pulls the start to 23:45 the
// evening before.
test.each<[before: string, part: TimesPart, typed: string, after: string]>([
  // Another day keeps the times and how many days it takes, whatever the lengths of the months.
  ['3-10 10:00 – 3-10 11:00', 'startDay', '2026-03-12', '3-12 10:00 – 3-12 11:00'],
  ['1-31 10:00 – 1-31 11:00', 'startDay', '2026-04-15', '4-15 10:00 – 4-15 11:00'],
  ['3-10 23:30 – 3-11 00:30', 'startDay', '2026-03-12', '3-12 23:30 – 3-13 00:30'],
  ['1-30 09:00 – 2-01 17:00', 'startDay', '2026-02-27', '2-27 09:00 – 3-01 17:00'],
  // On March 8 the clocks skip the hour from 2:00 to 3:00, on November 1 they repeat the one before 2:00.
  ['3-05 09:00 – 3-07 17:00', 'startDay', '2026-03-07', '3-07 09:00 – 3-09 17:00'],
  ['10-30 22:00 – 10-31 06:00', 'startDay', '2026-10-31', '10-31 22:00 – 11-01 06:00'],
  ['3-07 02:30 – 3-07 03:00', 'startDay', '2026-03-08', '3-08 03:30 – 3-08 04:00'],
  // Another start keeps how long it takes, over midnight, too.
  ['3-10 10:00 – 3-10 11:15', 'startTime', '10:30', '3-10 10:30 – 3-10 11:45'],
  ['3-10 22:00 – 3-10 23:00', 'startTime', '23:30', '3-10 23:30 – 3-11 00:30'],
  ['3-10 10:00 – 3-12 11:00', 'startTime', '09:00', '3-10 09:00 – 3-12 10:00'],
  ['3-10 23:45 – 3-10 00:15', 'startTime', '23:00', '3-10 23:00 – 3-10 23:30'],
  // Another end is how long it takes, unless it comes before the start.
  ['3-10 10:00 – 3-10 11:00', 'endDay', '2026-03-12', '3-10 10:00 – 3-12 11:00'],
  ['3-10 10:00 – 3-12 11:00', 'endDay', '2026-03-10', '3-10 10:00 – 3-10 11:00'],
  ['3-10 10:00 – 3-10 11:00', 'endDay', '2026-03-08', '3-08 10:00 – 3-08 11:00'],
  ['3-10 10:00 – 3-12 11:00', 'endDay', '2026-03-09', '3-07 10:00 – 3-09 11:00'],
  ['3-10 14:00 – 3-11 09:00', 'endDay', '2026-03-10', '3-10 08:30 – 3-10 09:00'],
  ['3-10 10:00 – 3-10 11:00', 'endTime', '09:00', '3-10 08:30 – 3-10 09:00'],
  ['3-10 10:00 – 3-10 11:00', 'endTime', '00:15', '3-09 23:45 – 3-10 00:15'],
  ['3-10 22:00 – 3-10 23:00', 'endTime', '00:30', '3-10 22:00 – 3-11 00:30'],
])('%s, %s %s: %s', (before, part, typed, after) => {
  expect(write(changeTimes(read(before), part, typed))).toBe(after);
});

// A half hour that is just striking still counts: 14:30 adds nothing, while 14:31 adds 29 minutes
// and gives 15:00.
test.each([
  ['10:00', '3-10 10:30 – 3-10 11:00'],
  ['14:30', '3-10 14:30 – 3-10 15:00'],
  ['14:31', '3-10 15:00 – 3-10 15:30'],
  ['23:45', '3-11 00:00 – 3-11 00:30'],
])('what is added at %s takes place at %s', (now, times) => {
  expect(write(createTimes(new Date(`2026-03-10T${now}:40.500`)))).toBe(times);
});

test('the times follow the type and the switch for the whole day, and the days stay', () => {
  const times = read('3-10 10:00 – 3-12 11:00');
  expect(write(setAllDay(times))).toBe('3-10 08:00 – 3-12 17:00');
  const task = setTask(times);
  expect(write(task)).toBe('3-10 12:00 – 3-12 12:00');
  // The task gives the days and the earlier times give the hours, so 10:00 and 11:00 come back on
  // the 10th and the 12th.
  expect(write(unsetTask(task, times))).toBe(write(times));
  const soon = createTimes(new Date(2026, 0, 1, 23, 20));
  // Only the hours of 23:30 – 00:00 are taken over. On one day that end would come before the
  // start, so it moves to half an hour after it, into the 11th.
  expect(write(unsetTask(read('3-10 12:00 – 3-10 12:00'), soon))).toBe('3-10 23:30 – 3-11 00:00');
});
