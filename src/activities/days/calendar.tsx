/*
 * Sets up the calendar's day list: what it loads, how far it reaches, and how an entry is drawn
 * with its time and subject.
 */
import { readMoment } from '../../data/dates';
import { type Activity, calendarKind } from '../../data/kinds/activities';
import { formatTime } from '../../localization/dates';
import { text } from '../../localization/text';
import { DayList } from './day-list';
import { readAll } from './read-all';

/**
 * Takes origStart, which on a later day of a longer event is still when the whole event began.
 */
const getTime = ({ AllDayEventInd, origStart }: Activity) =>
  AllDayEventInd === 'Y'
    ? text('crm.calendarandactivity.fields.AllDay')
    : formatTime(readMoment(origStart)).toUpperCase();

/** When, and what. */
const drawEntry = (activity: Activity) => (
  <span class="entry">
    <span>{getTime(activity)}</span> <b>{activity.Subject}</b>
  </span>
);

export const calendar = new DayList({
  view: 'calendarpanel',
  title: 'crm.calendarandactivity.calendar.Calendar',
  area: 'Calendar',
  today: 'calendarToday',
  load: (window, readBy) => readAll(readBy, 'GetCalendar', window, calendarKind),
  reach: { withText: 365, emptied: 30 },
  draw: drawEntry,
});
