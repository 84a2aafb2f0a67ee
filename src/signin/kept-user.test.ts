/*
 * Plays through the life of a user kept under a PIN: keeping, unlocking, running out of tries,
 * forgetting, and moving over what earlier versions stored. Each test starts with the user 'demo'
 * kept under '1234'. The tests work on the real `localStorage` entries and the shared `settings`,
 * so what one step leaves in either is what the next one finds. `unlock` stands in for a page
 * load, with the limit checked both before and after the try.
 */
import { beforeEach, expect, test } from 'vitest';
import { Cancelled } from '../shell/load-mask';
import { messages } from '../shell/message-box';
import { type AuthInfo, coreSettings, settings } from '../shell/settings';
import { Lock } from './encryption';
import { forgetUser } from './forget-user';
import { keepUser, openUser } from './kept-user';
import { isPinLimitReached, tryPin } from './pin-count';
import { clearUserSettings, loadSettings, saveSettings, saveUserSettings, storeLock } from './settings-store';
import { type ConnInfo, EncryptedLocalStorage, userStore } from './user-store';

const user: ConnInfo = {
  databaseDescription: 'Sample Database',
  userName: 'demo',
  encPassword: '',
  integratedSecurity: 'N',
};
const countKey = 'TarvikOstrelCrm_TarvikSecurePinCounts';
const authInfo = { username: 'demo', password: 'SECRET' } as AuthInfo;

beforeEach(async () => {
  // Clearing the storage alone would leave the former test's settings and session in memory.
  await forgetUser();
  localStorage.clear();
  Object.assign(settings, { UserId: 'demo', DatabasePicked: 'Sample Database', AuthInfo: authInfo });
  await keepUser(user, '1234');
});

/** Tries a PIN as a page does that has just been loaded. */
async function unlock(pin: string): Promise<'open' | 'again' | 'forgotten'> {
  // Without this `AuthInfo` would still be in memory, and a test could not tell whether the PIN
  // had brought it back.
  clearUserSettings();
  if (!(await isPinLimitReached())) {
    if (await tryPin(() => openUser(pin))) return 'open';
    // Asked again because this very try may have been the last one allowed.
    if (!(await isPinLimitReached())) return 'again';
  }
  await forgetUser();
  return 'forgotten';
}

test('the third wrong PIN in a row forgets the user, whatever happens between them', async () => {
  const outcomes = [];
  // '1' and '2' make two wrong ones, '1234' sets the count back, and '3', '4' and '5' make three
  // in a row.
  for (const pin of ['1', '2', '1234', '3', '4', '5']) outcomes.push(await unlock(pin));
  expect(outcomes).toEqual(['again', 'again', 'open', 'again', 'again', 'forgotten']);
  expect(userStore.exists).toBe(false);
  expect(await isPinLimitReached()).toBe(false);
});

test('ending the app before the answer to a wrong PIN wins no further try', async () => {
  // Leaves the count as it stands when the third wrong PIN is counted but the user not yet
  // forgotten. Even the right PIN comes too late then.
  await new EncryptedLocalStorage(countKey).save(3, storeLock);
  expect(await unlock('1234')).toBe('forgotten');
});

test('taking the count of wrong PINs away wins no new tries', async () => {
  for (const pin of ['1', '2']) await unlock(pin);
  localStorage.removeItem(countKey);
  expect(await unlock('1234')).toBe('forgotten');
});

test('a user whom an earlier version has kept without a count keeps the PIN', async () => {
  localStorage.removeItem(countKey);
  // With this mark unset, a missing count is taken for that of an earlier version and not for one
  // that was removed.
  coreSettings.hasPinCount = undefined;
  await saveSettings();
  expect(await unlock('1')).toBe('again');
  expect(await unlock('1234')).toBe('open');
  // The tries above have started a count, so its absence now uses up the tries, as in the test
  // before.
  localStorage.removeItem(countKey);
  expect(await unlock('1234')).toBe('forgotten');
});

test('tries that two tabs make at the same time count one by one', async () => {
  // All four start before any has ended. The right PIN comes last and fails too, because three
  // wrong ones have reached the limit by then.
  const tries = ['1', '2', '3', '1234'].map(pin => tryPin(() => openUser(pin)));
  expect(await Promise.all(tries)).toEqual([false, false, false, false]);
  expect(await isPinLimitReached()).toBe(true);
});

test('the PIN opens the settings of its own user, whoever was typed into a form since', async () => {
  // `openUser` must take the name from the sealed record and overwrite this one.
  settings.UserId = 'somebody';
  await saveSettings();
  expect(await unlock('1234')).toBe('open');
  expect(settings).toMatchObject({ UserId: 'demo', UsePin: true, AuthInfo: authInfo });
});

test('a tab in which somebody else is signed in takes no PIN of the stored user', async () => {
  // Only with a session does `openUser` compare the record's user with the one signed in. It gives
  // up before loading settings, so `AuthInfo` stays undefined.
  Object.assign(settings, { sessionID: 'session', UserId: 'somebody' });
  await expect(unlock('1234')).rejects.toThrow(Cancelled);
  expect(settings).toMatchObject({ UserId: 'somebody', AuthInfo: undefined });
  expect(messages.value[0]?.text).toContain('signed out');
});

test('nothing is left with which the user could be signed in again', async () => {
  await forgetUser();
  // A late save must not bring the sealed settings back once the user is forgotten.
  await saveUserSettings();
  await loadSettings();
  expect(settings).toMatchObject({ sessionID: '', UsePin: false, useIntegratedSecurity: false });
  for (const field of ['UserId', 'DatabasePicked', 'AuthInfo'] as const)
    expect(settings[field]).toBeUndefined();
  expect(Object.keys(localStorage)).not.toContain('TarvikOstrelCrm_OstrelSecureMainSettings');
  expect(userStore.exists).toBe(false);
});

const entries = [{ key: 'TarvikOstrelCrm_AuthInfo', value: authInfo }];

test.each([
  ['under the PIN', 'TarvikOstrelCrm_OstrelSecureMainSettings', new Lock('1234', 1000)],
  ['in a core list', 'TarvikOstrelCrm_OstrelSecureCoreSettings', storeLock],
])('a sign-in that an earlier version kept %s moves under a key of its own', async (_, place, lock) => {
  localStorage.clear();
  coreSettings.hasPinCount = undefined;
  // This record has no `settingsKey`, so `openUser` tries the PIN's own lock on the settings and
  // then has `keepUser` seal them under a new key.
  await userStore.save(user, new Lock('1234', 1000));
  await new EncryptedLocalStorage(place).save(entries, lock);
  clearUserSettings();
  await loadSettings();
  expect(await tryPin(() => openUser('1234'))).toBe(true);
  expect(settings.AuthInfo).toEqual(authInfo);

  const sealed = localStorage.getItem('TarvikOstrelCrm_OstrelSecureMainSettings')!;
  // The PIN now opens only the record, and the key to the settings lies in there.
  await expect(new Lock('1234', 1000).open(sealed)).rejects.toThrow();
  expect(
    await storeLock.open(localStorage.getItem('TarvikOstrelCrm_OstrelSecureCoreSettings')!),
  ).not.toContain('SECRET');
  // The second time the record does hold a `settingsKey`, so this takes the other way through
  // `openUser`.
  expect(await unlock('1234')).toBe('open');
  expect(settings.AuthInfo).toEqual(authInfo);
});
