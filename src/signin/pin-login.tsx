import type { ComponentChildren } from 'preact';
import { TextLines } from '../controls/text-lines';
import { TitleBar } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import { NoAnswer } from '../data/http';
import { learnServerVersion } from '../data/version-probe';
import { text } from '../localization/text';
import { isTrackingAskedBySystem } from '../shell/device';
import { showLoadMask } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { coreSettings, settings } from '../shell/settings';
import { SignInRefused, signInAgain } from './authenticate';
import { forgetUser } from './forget-user';
import { openUser } from './kept-user';
import { checkVersions, getVersionInfo } from './login-configuration';
import { isDeviceAllowed } from './passcode';
import { isPinLimitReached, tryPin } from './pin-count';
import { Keypad, type PinPad } from './pin-pad';
import { saveSettings } from './settings-store';

/** A PIN proves the user to the phone only: the back end must let them in again, too. */
async function startSession(): Promise<boolean> {
  // A newer gateway refuses what an old one is asked, and a refusal would cost the user their PIN.
  if (!(await learnServerVersion())) throw new NoAnswer();
  if (!(await isDeviceAllowed())) return false;
  // The back end tells its versions meanwhile. When it fails to, `checkVersions` asks again.
  await showLoadMask('', () => Promise.all([signInAgain(), getVersionInfo().catch(() => {})]));
  if (isTrackingAskedBySystem() && coreSettings.googleAnalytics) {
    coreSettings.googleAnalytics = false;
    await saveSettings();
  }
  await checkVersions();
  return true;
}

/**
 * Takes PINs until one has opened a session. False when the last try is used up, and the user forgotten. Rejects with
 * `SignInRefused` when the PIN is right, but the back end won't have the user.
 */
export async function takePins(pad: PinPad): Promise<boolean> {
  const title = text('common.login.InvalidPin');
  for (;;) {
    // Who is quick types before the tries are counted.
    const typed = pad.read();
    if (await isPinLimitReached()) break;
    const pin = await typed;
    try {
      if (await tryPin(() => openUser(pin))) {
        if (await startSession()) return true;
      } else if (!(await isPinLimitReached())) {
        await showMessage({ title, text: text('common.login.msg.InvalidPin') });
      }
    } catch (failure) {
      if (failure instanceof SignInRefused) throw failure;
      await reportFailure(failure);
    }
  }
  await forgetUser();
  return false;
}

export const showPinLimit = () =>
  showMessage({ title: text('common.login.InvalidPin'), text: text('common.login.msg.InvalidPin3Times') });

/** The keypad below a welcome, and the ways out that the occasion offers. */
export function PinLogin(props: {
  pad: PinPad;
  greeting?: string;
  left: ComponentChildren;
  right?: ComponentChildren;
}) {
  const welcome = text('common.login.msg.WelcomeUser', settings.EmployeeName || 'User');
  return (
    <>
      <TitleBar title="" left={props.left} right={props.right} />
      <div class="pin">
        <p data-item="pintext">
          <TextLines text={`${props.greeting ?? ''}${welcome}`} />
        </p>
        <Keypad pad={props.pad} />
      </div>
    </>
  );
}
