import { signal } from '@preact/signals';
import { TextField } from '../controls/fields';
import { mayStartAnew } from '../controls/messages';
import { CancelButton } from '../controls/title-bar';
import { insist, offerNewBuild, reportFailure } from '../data/failures';
import type { SessionKeeper } from '../data/session';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { cover } from '../shell/viewport';
import { SignInRefused } from './authenticate';
import { refreshConfiguration } from './configuration';
import { dropPin } from './forget-user';
import { readLoginConfig } from './login-configuration';
import { PinLogin, showPinLimit, takePins } from './pin-login';
import { PinPad } from './pin-pad';
import { provePassword } from './prove-password';
import { saveSettings, saveUserSettings } from './settings-store';
import { userStore } from './user-store';

/**
 * Tells why the back end won't have the user though the PIN was right. Who is locked out may be let in later, with the
 * same PIN; who has another password by now must type that. Answers whether the PIN can still help.
 */
async function tellRefusal({ message, isUnknown }: SignInRefused): Promise<boolean> {
  // When the PIN has gone in another tab, nobody has refused anything.
  if (userStore.exists) await showMessage({ title: text('common.login.TarvikOstrel'), text: message });
  if (isUnknown) await dropPin();
  return !isUnknown;
}

/** Asks for the PIN over whatever the user was doing. False when the back end wants the password after all. */
async function renewWithPin(): Promise<boolean> {
  const pad = new PinPad();
  const cancel = async () => {
    if (await mayStartAnew()) await logout();
  };
  cover.value = {
    view: 'pinloginpanel',
    title: text('common.login.msg.SessionExpired'),
    draw: () => (
      <PinLogin
        pad={pad}
        greeting={`${text('common.login.msg.SessionExpired')}<br><br>`}
        left={<CancelButton item="cancelPinLogin" onClick={cancel} />}
      />
    ),
  };
  try {
    for (;;) {
      try {
        if (await takePins(pad)) return true;
        await showPinLimit();
        return await logout();
      } catch (failure) {
        if (!(failure instanceof SignInRefused)) throw failure;
        if (!(await tellRefusal(failure))) return false;
      }
    }
  } finally {
    cover.value = undefined;
  }
}

/** The Windows account may be the reason to give up, so the next start begins with its form. */
async function forgetAccount(): Promise<void> {
  if (!settings.DomainLogin) return;
  settings.UserId = undefined;
  settings.DomainLogin = undefined;
  await saveSettings();
}

/** Has the user type a password. Who cancels starts anew, unless that would lose what isn't saved. */
async function askForPassword(title: string, name: string): Promise<string> {
  const password = signal('');
  const answer = await showMessage({
    title,
    text: name,
    content: answer => (
      <fieldset>
        <TextField
          name="password"
          item="txtPassword"
          type="password"
          label={text('common.settings.Password')}
          placeholder="password"
          autocomplete="current-password"
          value={password}
          onEnter={() => answer('ok')}
        />
      </fieldset>
    ),
    buttons: [
      { id: 'ok', text: text('tarvik.common.OK') },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  if (answer === 'ok') return password.value;
  if (await mayStartAnew()) {
    await forgetAccount();
    await logout();
  }
  return askForPassword(title, name);
}

async function renewWithPassword(): Promise<void> {
  const heading = [text('common.login.msg.SessionExpired'), text('common.login.msg.SessionExpiredWithLogin')];
  for (;;) {
    const password = await askForPassword(heading.join('<br>'), settings.UserId ?? '');
    if (await provePassword(password).catch(reportFailure)) return;
  }
}

/**
 * Behind Windows authentication an account goes with every request. It may have another password by now, whatever the
 * user has signed in with. That of a Windows user is asked for when the back end refuses them.
 */
async function renewAccount(): Promise<void> {
  const { DomainLogin: account, AuthInfo } = settings;
  if (!account || AuthInfo?.integrated) return;
  while (!(await insist(readLoginConfig))) {
    const password = await askForPassword(
      text('common.settings.WindowsAuth'),
      `${text('common.login.msg.InvalidCredentials')}<br>${account.domain}\\${account.userName}`,
    );
    settings.DomainLogin = { ...account, password };
  }
  // The PIN brings back what is stored.
  await saveUserSettings();
}

export const sessionKeeper: SessionKeeper = {
  async renew() {
    await renewAccount();
    if (!settings.UsePin || !(await renewWithPin())) await renewWithPassword();
    void refreshConfiguration();
    // Who comes back after hours may have missed an update.
    void offerNewBuild();
  },
};
