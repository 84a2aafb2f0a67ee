import { Button } from '../controls/button';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { ask } from '../shell/viewport';
import { SignInRefused } from './authenticate';
import { forgetInstallation, forgetUser } from './forget-user';
import { PinLogin, showPinLimit, takePins } from './pin-login';
import { PinPad } from './pin-pad';

async function changeUser(): Promise<void> {
  await forgetInstallation();
  await logout();
}

async function resetPin(): Promise<boolean> {
  const answer = await showMessage({
    title: 'Reset Pin',
    text: text('common.login.msg.ResetPin'),
    buttons: [
      { id: 'ok', text: text('tarvik.common.OK') },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  if (answer === 'ok') await forgetUser();
  return answer === 'ok';
}

async function enter(pad: PinPad): Promise<'open' | 'forgotten'> {
  try {
    if (await takePins(pad)) return 'open';
  } catch (failure) {
    if (!(failure instanceof SignInRefused)) throw failure;
    await showMessage({ text: failure.message });
    await forgetUser();
    await logout();
  }
  void showPinLimit();
  return 'forgotten';
}

/** Has the stored user type the PIN when the app starts. A forgotten user must sign in anew. */
export function unlock(): Promise<'open' | 'forgotten'> {
  const pad = new PinPad();
  const wayOut = ask<'forgotten'>('pinloginpanel', answer => (
    <PinLogin
      pad={pad}
      left={
        <Button item="changeUser" onClick={changeUser}>
          {text('tarvik.login.ChangeUser')}
        </Button>
      }
      right={
        <Button item="resetPin" onClick={async () => (await resetPin()) && answer('forgotten')}>
          {text('tarvik.login.ResetPin')}
        </Button>
      }
    />
  ));
  return Promise.race([wayOut, enter(pad)]);
}
