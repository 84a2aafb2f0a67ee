import { reportFailure } from '../data/failures';
import { text } from '../localization/text';
import { clearRecents } from '../records/recents';
import { Lock, pinRounds } from '../signin/encryption';
import { checkVersions } from '../signin/login-configuration';
import { LoginForm } from '../signin/login-form';
import { resetPinCount } from '../signin/pin-count';
import { setUpPin } from '../signin/pin-setup';
import { connectToServer, readGateway } from '../signin/server-address';
import { saveUserSettings } from '../signin/settings-store';
import { acceptTerms } from '../signin/terms';
import { unlock } from '../signin/unlock';
import type { ConnInfo, UserStore } from '../signin/user-store';
import { setGlobalSettings } from './configuration';
import { isNative } from './device';
import { showMessage } from './message-box';
import { coreSettings, getAppTitle, settings } from './settings';
import { viewport } from './viewport';

/** Lets the user sign in on a phone, which must learn where the server is, with a way back to its address. */
async function logInOnDevice(isFirstRun: boolean): Promise<ConnInfo> {
  await connectToServer('slideRight', !isFirstRun && Boolean(coreSettings.serverUrl));
  for (;;) {
    const answer = await new LoginForm().ask('slideRight');
    if (answer !== 'server') return answer;
    await connectToServer('slideLeft');
  }
}

/** Lets the user sign in in a browser. Its page comes from the server, so the form shows while that is asked. */
async function logInInBrowser(): Promise<ConnInfo> {
  const form = new LoginForm();
  viewport.show(form);
  while (!(await readGateway().catch(reportFailure))) {
    // The user has read why, and tapped OK: try again.
  }
  // Only a phone's form leads back to the server's address.
  return (await form.ask()) as ConnInfo;
}

/** Keeps the user under a PIN, while the back end's configuration arrives. */
async function keepUser(user: ConnInfo, store: UserStore): Promise<void> {
  const configured = setGlobalSettings().catch(reportFailure);
  const lock = new Lock(await setUpPin(), pinRounds());
  await configured;
  await resetPinCount();
  await store.save(user, lock);
  await saveUserSettings(lock);
  settings.UsePin = true;
}

/** The road from the first screen to the main view. */
export async function start(store: UserStore): Promise<void> {
  clearRecents();
  const isFirstRun = !coreSettings.acceptedTerms;
  if (isFirstRun) await acceptTerms();
  if (!isFirstRun && store.exists && (await unlock(store)) === 'open') {
    void setGlobalSettings();
  } else {
    const user = await (isNative() ? logInOnDevice(isFirstRun) : logInInBrowser());
    await checkVersions();
    if (isNative() && coreSettings.NewAppInstalled) {
      void showMessage({ title: getAppTitle(), text: text('common.login.msg.UserPinRequired') });
    }
    await keepUser(user, store);
  }
  // Loaded only now, since the sign-in has no use for it.
  const { createMainView } = await import('./main-view');
  viewport.show(createMainView());
}
