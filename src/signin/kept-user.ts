import { text } from '../localization/text';
import { isNative } from '../shell/device';
import { Cancelled } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { SignInRefused } from './authenticate';
import { keyLock, Lock, pinRounds } from './encryption';
import { endSession } from './other-tabs';
import { resetPinCount } from './pin-count';
import { getUserLock, isSignedIn, loadUserSettings, saveSettings, saveUserSettings } from './settings-store';
import { type ConnInfo, userStore } from './user-store';

/**
 * Seals the user's record under a PIN, which opens the app from now on. The key to the settings lies in the record
 * and stays the same, so another PIN takes them from no other tab.
 */
export async function keepUser(
  user: ConnInfo,
  pin: string,
  lock = getUserLock() ?? keyLock(),
): Promise<void> {
  await saveSettings();
  await resetPinCount();
  const steps = [
    () => saveUserSettings(lock),
    () => userStore.save({ ...user, settingsKey: lock.password }, new Lock(pin, pinRounds())),
  ];
  // The record goes last: other tabs notice it at once, and must find the settings that it opens. A phone has no tabs,
  // and can end the app in between. Settings without a record would mean there that its key store doesn't open.
  if (isNative()) steps.reverse();
  for (const step of steps) await step();
  settings.UsePin = true;
}

/** Opens the stored user with a PIN. Rejects with `WrongPassword` when it is another one. */
export async function openUser(pin: string): Promise<void> {
  // Another tab has dropped the PIN while this one asked for it.
  if (!userStore.exists) throw new SignInRefused(text('common.login.msg.LoginFailed'), true);
  const lock = new Lock(pin, pinRounds());
  const user = await userStore.load(lock);
  if (settings.sessionID && !isSignedIn(user.userName, user.databaseDescription)) {
    void endSession();
    throw new Cancelled();
  }
  // The device also remembers whom a form was filled in for in vain. The PIN is that of the record's user.
  settings.UserId = user.userName;
  settings.DatabasePicked = user.databaseDescription;
  settings.useIntegratedSecurity = user.integratedSecurity === 'Y';
  settings.UsePin = true;
  await loadUserSettings(user.settingsKey ? keyLock(user.settingsKey) : lock);
  // Earlier versions sealed the settings under the PIN, which could be found out from a copy of them.
  if (!user.settingsKey) await keepUser(user, pin, keyLock());
}
