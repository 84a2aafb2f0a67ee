/*
 * Checks the text that formatWhen makes of start and end, on records read through readRecord. The
 * moments in the data carry no zone, and the texts expected are New York time. The dates used lie
 * before 8 March 2026, when summer time begins there, so five hours holds for them all.
 */
import { expect, test } from 'vitest';
import { activityKind } from '../../data/kinds/activities';
import { readRecord } from '../../data/record';
import { formatWhen } from './when';

/** In New York, five hours later. */
const at = (moment: string) => `2026-03-${moment.replace(' ', 'T')}:00.000`;

// One date or two hangs on the days rounded up: 25 hours make 2, so both dates show. No time at
// all makes 0, which isn't 1 either, so that shows both as well.
test.each([
  ['an hour', '05 15:00', '05 16:00', {}, 'Thu. 3/5/2026 , 10:00 am - 11:00 am'],
  ['an hour over midnight', '06 04:30', '06 05:30', {}, 'Thu. 3/5/2026 , 11:30 pm - 12:30 am'],
  ['25 hours', '05 15:00', '06 16:00', {}, 'Thu. 3/5/2026 10:00 am - Fri. 3/6/2026 11:00 am'],
  ['no time', '05 15:00', '05 15:00', {}, 'Thu. 3/5/2026 10:00 am - Thu. 3/5/2026 10:00 am'],
  [
    'one of the days of a fair',
    '06 05:00',
    '07 04:59',
    { isCalendar: 'Y', origStart: at('05 15:00'), origEnd: at('07 15:00') },
    'Thu. 3/5/2026 10:00 am - Sat. 3/7/2026 10:00 am',
  ],
  [
    'a day of a series',
    '05 15:00',
    '05 15:20',
    { isCalendar: 'Y', RecurrenceInd: 'Y', origStart: at('01 15:00'), origEnd: at('01 15:20') },
    'Thu. 3/5/2026 , 10:00 am - 10:20 am',
  ],
  [
    'a day of a series with the end of its first day',
    '05 15:00',
    '01 15:20',
    { RecurrenceInd: 'Y' },
    'Thu. 3/5/2026 , 10:00 am - 12:00 am',
  ],
])('%s', (_, StartDate, EndDate, more, when) => {
  const activity = { StartDate: at(StartDate!), EndDate: at(EndDate!), ...more };
  expect(formatWhen(readRecord(activityKind, activity))).toBe(when);
});

test('what somebody does some day has no date', () => {
  expect(formatWhen(readRecord(activityKind, {}))).toBe('');
});
