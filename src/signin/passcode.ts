import { text } from '../localization/text';
import { isNativeIos, isNativeNotVirtual, logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { coreSettings, getAppTitle } from '../shell/settings';

/** Set once the user has read that a screen lock would be better. */
const warningShown = 'OstrelCrmPasscodeWarning';

/** Whether a screen lock was missing when the app last looked, although none is demanded. */
export const hasPasscodeWarning = () => localStorage.getItem(warningShown) !== null;

const say = (message: string) => showMessage({ title: getAppTitle(), text: message });

/**
 * Whether this device may be used: the gateway can demand a screen lock. Until the gateway has said so, it may.
 * Resolves false after the user has read why not; an Android phone has closed the app by then.
 */
export async function testNoPassCode(): Promise<boolean> {
  if (!isNativeNotVirtual() || coreSettings.PasscodeRequired === undefined) return true;
  if (coreSettings.DeviceHasPasscode !== false) {
    localStorage.removeItem(warningShown);
    return true;
  }
  if (coreSettings.PasscodeRequired) {
    await say(text('common.login.enableLockScreen'));
    if (!isNativeIos()) await logout(true);
    return false;
  }
  if (!hasPasscodeWarning()) {
    localStorage.setItem(warningShown, '1');
    void say(text('common.login.warnLockScreen'));
  }
  return true;
}
