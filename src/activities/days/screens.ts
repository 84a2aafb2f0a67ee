import { getCodeList } from '../../data/code-lists';
import { reportFailure } from '../../data/failures';
import { may } from '../../data/rights';
import { home } from '../../shell/viewport';
import { addActivity } from '../form/edit-activity';
import { calendar } from './calendar';
import type { DayList } from './day-list';
import { createDayScreen } from './day-screen';
import { tasks } from './tasks';

/** A new activity is shown in the calendar or among the tasks, whichever its type belongs to, and opens there. */
async function add(from: DayList): Promise<void> {
  const activity = await addActivity();
  if (!activity) return void from.refresh();
  const types = await getCodeList('GetActivityType');
  const { OutlookType } = types.find(({ Code }) => Code === activity.Type) ?? {};
  const isCalendar = OutlookType === 'Calendar' && may('see', 'Calendar');
  const list = isCalendar ? calendar : tasks;
  const shown = list.add(activity);
  home.show(isCalendar ? calendarScreen : taskScreen);
  // It is there, whatever becomes of the list.
  await shown.catch(reportFailure);
  await list.open(activity);
}

export const calendarScreen = createDayScreen(calendar, add);
export const taskScreen = createDayScreen(tasks, add);
