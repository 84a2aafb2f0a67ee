import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { SignInRefused, signIn } from './authenticate';
import { dropPin } from './forget-user';
import { saveUserSettings } from './settings-store';
import type { ConnInfo } from './user-store';

/**
 * Has the back end check the password of the user who is signed in, and opens a new session. A wrong one costs the
 * PIN: the next start asks for the password. Whatever the answer, the app stays as it is.
 */
export async function provePassword(password: string): Promise<ConnInfo | undefined> {
  const { UserId: userId = '', DatabasePicked: database = '', DomainLogin: account, AuthInfo } = settings;
  // The gateway checks a Windows password wherever it comes along, so the typed one takes the place of the known one.
  const integrated = Boolean(AuthInfo?.integrated);
  if (integrated && account) settings.DomainLogin = { ...account, password };
  try {
    const user = await signIn({ userId, password, database, integrated });
    await saveUserSettings();
    return user;
  } catch (failure) {
    settings.DomainLogin = account;
    if (!(failure instanceof SignInRefused)) throw failure;
    const { isUnknown, message } = failure;
    await showMessage({
      text: isUnknown ? text('common.login.msg.PassUnknown') : message,
    });
    if (isUnknown) await dropPin();
    return undefined;
  }
}
