import { Building2, CalendarDays, ListChecks, type LucideIcon, Settings, Target, Users } from 'lucide-preact';
import { calendar } from '../activities/days/calendar';
import { calendarScreen, taskScreen } from '../activities/days/screens';
import { tasks } from '../activities/days/tasks';
import { clientList } from '../clients/client-list';
import { contactList } from '../contacts/contact-list';
import { may } from '../data/rights';
import type { TextKey } from '../localization/text';
import { opportunityList } from '../opportunities/opportunity-list';
import { settingsScreen } from '../settings/settings-screen';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { type Area, settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';

/** One of the app's top-level screens, with the menu entry that leads to it. */
export interface MainCard {
  readonly screen: Screen;
  readonly item: string;
  readonly text: TextKey;
  readonly icon: LucideIcon;
  /** The rights that it needs. */
  readonly area?: Area;
  /** Has it begin anew when the user comes through the menu. */
  readonly reset?: () => void;
}

/** In the order of the menu, which is also the order in which the first card is chosen; a rule parts the groups. */
export const mainCardGroups: readonly (readonly MainCard[])[] = [
  [
    {
      screen: contactList,
      item: 'menuItemContacts',
      text: 'common.systemLabel.Contacts',
      icon: Users,
      area: 'Contacts',
    },
    {
      screen: clientList,
      item: 'menuItemClients',
      text: 'common.systemLabel.Clients',
      icon: Building2,
      area: 'Clients',
    },
    {
      screen: opportunityList,
      item: 'menuItemOpportunities',
      text: 'common.systemLabel.Opportunities',
      icon: Target,
      area: 'Opportunities',
    },
  ],
  [
    {
      screen: calendarScreen,
      item: 'menuItemCalendar',
      text: 'crm.calendarandactivity.calendar.Calendar',
      icon: CalendarDays,
      area: 'Calendar',
      reset: calendar.reset,
    },
    {
      screen: taskScreen,
      item: 'menuItemTaskAndOtherActivities',
      text: 'crm.calendarandactivity.tasksActivities.TasksAndOtherActivities',
      icon: ListChecks,
      area: 'Activities',
      reset: tasks.reset,
    },
  ],
  [
    {
      screen: settingsScreen,
      item: 'menuItemSettings',
      text: 'common.settings.Settings',
      icon: Settings,
    },
  ],
];

export const mainCards = mainCardGroups.flat();

/** Whether the user's rights, the gateway and the edition let a card be seen. */
export function isOffered({ area }: MainCard): boolean {
  if (area === undefined) return true;
  const isCalendar = area === 'Calendar' || area === 'Activities';
  return may('see', area) && !(isCalendar && (settings.IsTarvikCRM || !isGatewayAtLeast('1.2')));
}
