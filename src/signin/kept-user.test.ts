import { beforeEach, expect, test } from 'vitest';
import { settings } from '../shell/settings';
import { Lock, WrongPassword } from './encryption';
import { forgetUser } from './forget-user';
import { incrementPinCount, isPinLimitReached, resetPinCount } from './pin-count';
import {
  hasUserLock,
  loadSettings,
  loadUserSettings,
  saveSettings,
  saveUserSettings,
} from './settings-store';
import { openUserStore } from './user-store';

beforeEach(async () => {
  localStorage.clear();
  const lock = new Lock('1234', 1000);
  settings.sessionID = 'session';
  settings.UserId = 'demo';
  settings.DatabasePicked = 'Sample Database';
  settings.ConnInfoXML = '<OstrelConnInfo></OstrelConnInfo>';
  const user = {
    databaseDescription: '',
    userName: 'demo',
    encPassword: '',
    integratedSecurity: 'N',
  } as const;
  await (await openUserStore()).save(user, lock);
  await saveSettings();
  await saveUserSettings(lock);
});

/** Tries a PIN as a page does that has just been loaded. */
async function tryPin(pin: string): Promise<'open' | 'again' | 'forgotten'> {
  const store = await openUserStore();
  if (!(await isPinLimitReached())) {
    await incrementPinCount();
    const failure = await store.load(new Lock(pin, 1000)).then(resetPinCount, error => error);
    if (!failure) return 'open';
    expect(failure).toBeInstanceOf(WrongPassword);
    if (!(await isPinLimitReached())) return 'again';
  }
  await forgetUser();
  return 'forgotten';
}

test('the third wrong PIN in a row forgets the user, whatever happens between them', async () => {
  const outcomes = [];
  for (const pin of ['1', '2', '1234', '3', '4', '5']) outcomes.push(await tryPin(pin));
  expect(outcomes).toEqual(['again', 'again', 'open', 'again', 'again', 'forgotten']);
  expect((await openUserStore()).exists).toBe(false);
  expect(await isPinLimitReached()).toBe(false);
});

test('ending the app before the answer to a wrong PIN wins no further try', async () => {
  for (let i = 0; i < 3; i++) await incrementPinCount();
  expect(await tryPin('1234')).toBe('forgotten');
});

test('nothing is left with which the user could be signed in again', async () => {
  await forgetUser();
  const check = () => {
    expect(settings).toMatchObject({ sessionID: '', UsePin: false, useIntegratedSecurity: false });
    for (const field of ['UserId', 'DatabasePicked', 'ConnInfoXML'] as const)
      expect(settings[field]).toBeUndefined();
    expect(hasUserLock()).toBe(false);
  };
  check();
  await saveUserSettings();
  await loadSettings();
  check();
  await loadUserSettings(new Lock('1234', 1000));
  expect(settings.ConnInfoXML).toBeUndefined();
});
