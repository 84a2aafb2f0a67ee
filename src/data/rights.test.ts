/*
 * Checks how a user's right to an area, the server's word on one record and the tab settings
 * become a yes or a no. Rights and tabs are written straight into the shared settings, while the
 * server's word comes as the raw text of a reply.
 */
import { afterEach, expect, test } from 'vitest';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { useFirm } from '../testing';
import { NoAnswer } from './http';
import { isTabHidden, may, mayEdit, refuseWithoutAccess } from './rights';

const firm = useFirm();

afterEach(() => {
  messages.value = [];
});

// The letter is looked up untrimmed: " R" is not blank and has no entry among the limits, so it
// leaves everything, unlike "R".
test.each([
  ['F', 'see add edit delete'],
  ['A', 'see add edit'],
  ['M', 'see edit'],
  ['R', 'see'],
  [' ', ''],
  [undefined, ''],
  [' R', 'see add edit delete'],
])('who has the right %j may %j', (letter, allowed) => {
  settings.UserSecurity = { Clients: letter };
  const actions = ['see', 'add', 'edit', 'delete'] as const;
  expect(actions.filter(action => may(action, 'Clients')).join(' ')).toBe(allowed);
});

// The last two replies have no member d or are no JSON at all. There readReply throws NoAnswer,
// which must reach the caller instead of passing for a no.
test.each([
  ['{"d":true}', true],
  ['{"d":"True"}', true],
  ['{"d":false}', false],
  ['{"d":"false"}', false],
  ['{"d":""}', false],
  ['{"d":null}', false],
  ['{"message":"Too many requests"}', undefined],
  ['<!doctype html>', undefined],
])('whether a record may be changed: %s means %s', async (reply, answer) => {
  firm().next('GetUpdateSecurity', () => new Response(reply));
  const asked = mayEdit('Contacts', '1', send => send());
  if (answer === undefined) await expect(asked).rejects.toBeInstanceOf(NoAnswer);
  else expect(await asked).toBe(answer);
});

test('without any right the user is told, and stays', () => {
  settings.UserSecurity = { Clients: 'R', Contacts: ' ' };
  // The call stands before the count in the list, so the count includes whatever the call has
  // shown.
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
