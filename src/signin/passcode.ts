import { text } from '../localization/text';
import { isNativeIos, isNativeNotVirtual, logout, openKeyStore } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { appName, coreSettings } from '../shell/settings';
import { deviceStorage } from '../shell/storage';

/** Set once the user has read that a screen lock would be better. */
const warningShown = 'OstrelCrmPasscodeWarning';

/** Whether a screen lock was missing when the app last looked, although none is demanded. */
export const hasPasscodeWarning = () => deviceStorage.getItem(warningShown) !== null;
export const rememberPasscodeWarning = () => deviceStorage.setItem(warningShown, '1');

/**
 * Whether this device may be used: the gateway can demand a screen lock. Until the gateway has said so, it may.
 * Resolves false after the user has read why not; an Android phone has closed the app by then.
 */
export async function isDeviceAllowed(): Promise<boolean> {
  if (!isNativeNotVirtual() || coreSettings.PasscodeRequired === undefined) return true;
  // The user may have set one since the app looked.
  coreSettings.DeviceHasPasscode ||= (await openKeyStore(appName)) !== null;
  if (coreSettings.DeviceHasPasscode) {
    deviceStorage.removeItem(warningShown);
    return true;
  }
  if (coreSettings.PasscodeRequired) {
    await showMessage({ text: text('common.login.enableLockScreen') });
    if (!isNativeIos()) await logout(true);
    return false;
  }
  if (!hasPasscodeWarning()) {
    rememberPasscodeWarning();
    void showMessage({ text: text('common.login.warnLockScreen') });
  }
  return true;
}
