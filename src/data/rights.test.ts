import { afterEach, expect, test } from 'vitest';
import { messages } from '../shell/message-box';
import { type Area, settings } from '../shell/settings';
import { hasRight, isTabHidden, refuseWithoutAccess } from './rights';

afterEach(() => {
  messages.value = [];
});

const actions = ['add', 'edit', 'delete', 'tabs'] as const;

/** What becomes of four buttons that their screens show, and of four that they hide. */
const shownOf = (area: Area, level: string | undefined) => {
  settings.UserSecurity = { [area]: level };
  return [true, false].map(isShown => actions.filter(action => hasRight(area, action, isShown)).join(' '));
};

const all = 'add edit delete tabs';

test.each<[Area, string | undefined, string, string]>([
  ['Clients', 'F', all, ''],
  ['Clients', 'A', 'add edit tabs', 'add edit tabs'],
  ['Opportunities', 'M', 'edit tabs', 'edit tabs'],
  ['Contacts', 'R', 'tabs', 'tabs'],
  ['Contacts', ' ', '', ''],
  ['Contacts', undefined, '', ''],
  ['Clients', ' ', 'add edit delete', ''],
  ['Clients', ' R', all, ''],
  ['Calendar', 'R', all, ''],
  ['Activities', '', 'add edit delete', ''],
])('%s with %j leave %j, and bring out %j', (area, level, shown, hidden) => {
  expect(shownOf(area, level)).toEqual([shown, hidden]);
});

test('without any right the user is told, and stays', () => {
  settings.UserSecurity = { Clients: 'R', Contacts: ' ' };
  expect([refuseWithoutAccess('Clients'), messages.value.length]).toEqual([false, 0]);
  expect(refuseWithoutAccess('Contacts')).toBe(true);
  expect(messages.value[0]?.text).toBe('Sorry, you do not have access to this record');
});

test('the last word of the back end on a tab counts', () => {
  const tab = (Visible: string) => ({ InfoCenterArea: 'Clients', TabID: 'projects', Visible });
  settings.TabSettings = [tab('N'), tab('Y')];
  expect(isTabHidden('Clients', 'projects')).toBe(false);
  settings.TabSettings = [tab('Y'), tab('N')];
  expect(isTabHidden('Clients', 'projects')).toBe(true);
  expect(isTabHidden('Contacts', 'projects')).toBe(false);
});
