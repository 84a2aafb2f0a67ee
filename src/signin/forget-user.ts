import { settings } from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import { removePinCount } from './pin-count';
import { clearUserSettings, removeUserSettings, saveSettings } from './settings-store';
import { userStore } from './user-store';

/**
 * Takes everything off the device that lies under the PIN. Who is signed in works on; the next start asks for the
 * password. The settings go first: a user without them is forgotten at the next start, should this one end too early. The
 * count of wrong PINs goes last, since it must hold until then.
 */
export async function dropPin(): Promise<void> {
  settings.UsePin = false;
  await removeUserSettings();
  await userStore.remove();
  await removePinCount();
}

/** Forgets who signed in, and everything with which they could be signed in again. */
export async function forgetUser(): Promise<void> {
  settings.sessionID = '';
  settings.UserId = undefined;
  settings.DatabasePicked = undefined;
  settings.databases = undefined;
  settings.useIntegratedSecurity = false;
  clearUserSettings();
  await saveSettings();
  await dropPin();
}

/** Everything on the device goes, the server's address too: whoever comes next starts as on a new installation. */
export async function forgetInstallation(): Promise<void> {
  await forgetUser();
  deviceStorage.clear();
}
