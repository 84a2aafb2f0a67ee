import { reportFailure } from '../data/failures';
import { askGatewayEarly } from '../data/version-probe';
import { text } from '../localization/text';
import { clearRecents } from '../records/recents';
import { isNative } from '../shell/device';
import { showLoadMask } from '../shell/load-mask';
import { loadPart } from '../shell/load-part';
import { showMessage } from '../shell/message-box';
import { coreSettings, settings } from '../shell/settings';
import { viewport } from '../shell/viewport';
import { loadConfiguration } from '../signin/configuration';
import { dropPin } from '../signin/forget-user';
import { keepUser } from '../signin/kept-user';
import { checkVersions, readGateway } from '../signin/login-configuration';
import { LoginForm } from '../signin/login-form';
import { setUpPin } from '../signin/pin-setup';
import { hasUserSettings } from '../signin/settings-store';
import { acceptTerms } from '../signin/terms';
import { unlock } from '../signin/unlock';
import { type ConnInfo, userStore } from '../signin/user-store';

/** Few gateways have a door of their own, so its form is loaded where there is one. */
const passDoor = async () => (await loadPart(() => import('../signin/domain-form'))).logInToDomain();

/** Lets the user sign in, past the gateway's own door if there is one. */
async function logIn(first = new LoginForm()): Promise<ConnInfo | 'server'> {
  for (let form = first; ; form = new LoginForm()) {
    if (!settings.databases && (await passDoor()) === 'server') return 'server';
    const answer = await form.ask('slideRight');
    if (answer !== 'back') return answer;
    if (!settings.DomainLogin) return 'server';
    // Who comes with another Windows account may be somebody else.
    settings.databases = undefined;
    settings.UserId = undefined;
  }
}

/** Lets the user sign in on a phone, which must learn where the server is, with a way back to its address. */
async function logInOnDevice(isFirstRun: boolean): Promise<ConnInfo> {
  const { connectToServer } = await loadPart(() => import('../signin/server-address'));
  await connectToServer('slideRight', !isFirstRun && Boolean(coreSettings.serverUrl));
  for (;;) {
    const answer = await logIn();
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
  // Only a phone's forms lead back to the server's address.
  return (await logIn(form)) as ConnInfo;
}

const fetchMainView = () => import('./main-view');

/** The sign-in has no use for the main view, so it comes while a PIN is typed. If not, it is asked for again then. */
const fetchMainViewEarly = () => void fetchMainView().catch(() => {});

/** Opens the app for the user whom the device knows. Meanwhile comes what is needed right after the PIN. */
function openWithPin(): Promise<'open' | 'forgotten'> {
  void askGatewayEarly();
  fetchMainViewEarly();
  return unlock();
}

/** Has the user's PIN open the next start. Who has signed in works on, also when the device doesn't take that. */
async function keepSignedIn(user: ConnInfo, pin: string): Promise<void> {
  try {
    await showLoadMask('', () => keepUser(user, pin));
  } catch {
    await dropPin();
    await showMessage({
      text: 'Your PIN could not be stored. You can work on, but have to sign in again after you close the app.',
    });
  }
}

/** The road from the first screen to the main view. */
export async function start(): Promise<void> {
  clearRecents();
  const isFirstRun = !coreSettings.acceptedTerms;
  // Whoever the device still knows belongs to an installation that is gone, or was about to be forgotten.
  if (userStore.exists && (isFirstRun || !hasUserSettings())) await dropPin();
  if (isFirstRun) await acceptTerms();
  if (userStore.exists && (await openWithPin()) === 'open') {
    void loadConfiguration();
  } else {
    if (isNative() && !isFirstRun && hasUserSettings()) {
      void showMessage({
        text: 'The key store of your phone does not open, so the app cannot ask for your PIN. Sign in with your password, or try again later.',
      });
    }
    const user = await (isNative() ? logInOnDevice(isFirstRun) : logInInBrowser());
    await checkVersions();
    if (isNative() && coreSettings.NewAppInstalled) {
      void showMessage({ text: text('common.login.msg.UserPinRequired') });
    }
    fetchMainViewEarly();
    // The back end's configuration arrives while the user thinks of a PIN.
    const [pin] = await Promise.all([setUpPin(), loadConfiguration()]);
    await keepSignedIn(user, pin);
  }
  const { createMainView } = await loadPart(fetchMainView);
  viewport.show(createMainView());
}
