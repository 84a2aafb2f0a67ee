import { useEffect, useState } from 'preact/hooks';
import { Button } from '../controls/button';
import { Lines } from '../controls/lines';
import { TitleBar } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import { initQuivaServerVersion } from '../data/version-probe';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { coreSettings, getAppTitle, settings } from '../shell/settings';
import { ask } from '../shell/viewport';
import { SignInRefused, signInAgain } from './authenticate';
import { Lock, pinRounds, WrongPassword } from './encryption';
import { forgetUser } from './forget-user';
import { checkVersions } from './login-configuration';
import { testNoPassCode } from './passcode';
import { incrementPinCount, isPinLimitReached, resetPinCount } from './pin-count';
import { Keypad, PinPad } from './pin-pad';
import { loadUserSettings, saveSettings } from './settings-store';
import { isTrackingAskedBySystem } from './terms';
import type { UserStore } from './user-store';

/** Opens the stored user with a PIN. Every try is counted before it is made. */
async function isRightPin(pin: string, store: UserStore): Promise<boolean> {
  await incrementPinCount();
  const lock = new Lock(pin, pinRounds());
  try {
    await store.load(lock);
  } catch (failure) {
    if (failure instanceof WrongPassword) return false;
    // The record is damaged, or this program is: not the user's mistake, so it counts for nothing.
    await resetPinCount();
    throw failure;
  }
  await resetPinCount();
  await loadUserSettings(lock);
  settings.UsePin = true;
  return true;
}

/** A PIN proves the user to the phone only: the back end must let them in again, too. */
async function resumeSession(store: UserStore): Promise<boolean> {
  await initQuivaServerVersion();
  if (!(await testNoPassCode())) return false;
  try {
    await signInAgain();
  } catch (failure) {
    if (!(failure instanceof SignInRefused)) throw failure;
    await showMessage({ title: getAppTitle(), text: failure.message });
    await forgetUser(store);
    await logout();
  }
  if (isTrackingAskedBySystem() && coreSettings.googleAnalytics) {
    coreSettings.googleAnalytics = false;
    await saveSettings();
  }
  await checkVersions();
  return true;
}

/** Takes PINs until one has let the user in, or the last try is used up and the user forgotten. */
async function takePins(pad: PinPad, store: UserStore): Promise<'open' | 'forgotten'> {
  const title = text('common.login.InvalidPin');
  while (!(await isPinLimitReached())) {
    const pin = await pad.read();
    try {
      if (await isRightPin(pin, store)) {
        if (await resumeSession(store)) return 'open';
      } else if (!(await isPinLimitReached())) {
        await showMessage({ title, text: text('common.login.msg.InvalidPin') });
      }
    } catch (failure) {
      await reportFailure(failure);
    }
  }
  await forgetUser(store);
  void showMessage({ title, text: text('common.login.msg.InvalidPin3Times') });
  return 'forgotten';
}

/** Everything on the device goes, the server's address too: somebody else starts as on a new installation. */
async function changeUser(store: UserStore): Promise<void> {
  await forgetUser(store);
  localStorage.clear();
  await logout();
}

async function resetPin(store: UserStore): Promise<boolean> {
  const answer = await showMessage({
    title: 'Reset Pin',
    text: text('common.login.msg.ResetPin'),
    buttons: [
      { id: 'ok', text: text('tarvik.common.OK') },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  if (answer === 'ok') await forgetUser(store);
  return answer === 'ok';
}

function PinLogin({ store, answer }: { store: UserStore; answer: (outcome: 'open' | 'forgotten') => void }) {
  const [pad] = useState(() => new PinPad());
  useEffect(() => {
    void takePins(pad, store).then(answer);
  }, [pad, store, answer]);

  return (
    <>
      <TitleBar
        title=""
        left={
          <Button item="changeUser" onClick={() => changeUser(store)}>
            {text('tarvik.login.ChangeUser')}
          </Button>
        }
        right={
          <Button item="resetPin" onClick={async () => (await resetPin(store)) && answer('forgotten')}>
            {text('tarvik.login.ResetPin')}
          </Button>
        }
      />
      <div class="pin">
        <p data-item="pintext">
          <Lines text={text('common.login.msg.WelcomeUser', settings.EmployeeName || 'User')} />
        </p>
        <Keypad pad={pad} />
      </div>
    </>
  );
}

/** Has the stored user type the PIN. A forgotten user must sign in anew. */
export const unlock = (store: UserStore) =>
  ask<'open' | 'forgotten'>('pinloginpanel', answer => <PinLogin store={store} answer={answer} />);
