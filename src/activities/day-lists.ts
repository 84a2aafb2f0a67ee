/*
 * Builds the calendar and task screens from their day lists.
 */
import { calendar } from './calendar';
import { createDayScreen } from './day-screen';
import { tasks } from './tasks';

export const calendarScreen = createDayScreen(calendar);
export const taskScreen = createDayScreen(tasks);
