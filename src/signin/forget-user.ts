import { settings } from '../shell/settings';
import { resetPinCount } from './pin-count';
import { forgetUserSettings, saveSettings } from './settings-store';
import type { UserStore } from './user-store';

/**
 * Forgets who signed in, and everything with which they could be signed in again. The count of wrong PINs goes
 * last: a wipe that was interrupted is due again at the next PIN.
 */
export async function forgetUser(store: UserStore): Promise<void> {
  settings.sessionID = '';
  settings.UserId = undefined;
  settings.DatabasePicked = undefined;
  settings.databases = undefined;
  settings.useIntegratedSecurity = false;
  settings.UsePin = false;
  await forgetUserSettings();
  await saveSettings();
  await store.remove();
  await resetPinCount();
}
