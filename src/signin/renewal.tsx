import { signal } from '@preact/signals';
import { TextField } from '../controls/fields';
import { CancelButton } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import type { SessionKeeper } from '../data/session';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { cover } from '../shell/viewport';
import { SignInRefused } from './authenticate';
import { dropPin, forgetUser } from './forget-user';
import { PinLogin, showPinLimit, takePins } from './pin-login';
import { PinPad } from './pin-pad';
import { provePassword } from './prove-password';
import { saveSettings } from './settings-store';

/** Asks for the PIN over whatever the user was doing. False when the back end wants the password after all. */
async function renewWithPin(): Promise<boolean> {
  const pad = new PinPad();
  const cancel = <CancelButton item="cancelPinLogin" onClick={() => logout()} />;
  cover.value = {
    view: 'pinloginpanel',
    title: text('common.login.msg.SessionExpired'),
    draw: () => (
      <PinLogin pad={pad} greeting={`${text('common.login.msg.SessionExpired')}<br><br>`} left={cancel} />
    ),
  };
  try {
    if (await takePins(pad)) return true;
    await showPinLimit();
    return await logout();
  } catch (failure) {
    if (!(failure instanceof SignInRefused)) throw failure;
    await showMessage({
      title: text('common.login.TarvikOstrel'),
      text: text('common.login.msg.PassUnknown'),
    });
    await dropPin();
    return false;
  } finally {
    cover.value = undefined;
  }
}

/** Who gives up starts anew; a Windows account may be the reason, so its form comes first then. */
async function giveUp(): Promise<never> {
  if (settings.DomainLogin) {
    settings.UserId = undefined;
    settings.DomainLogin = undefined;
    await saveSettings();
  }
  return logout();
}

async function renewWithPassword(): Promise<void> {
  const password = signal('');
  const heading = [text('common.login.msg.SessionExpired'), text('common.login.msg.SessionExpiredWithLogin')];
  do {
    password.value = '';
    const answer = await showMessage({
      title: heading.join('<br>'),
      text: settings.UserId ?? '',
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
    if (answer === 'cancel') await giveUp();
  } while (!(await provePassword(password.value).catch(reportFailure)));
}

export const sessionKeeper: SessionKeeper = {
  async renew() {
    if (!settings.UsePin || !(await renewWithPin())) await renewWithPassword();
  },

  async shutOut() {
    await showMessage({ text: text('common.login.msg.LoginFailed') });
    await forgetUser();
    await logout();
  },
};
