import { BiometricAuth } from '@aparajita/capacitor-biometric-auth';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { Device } from '@capacitor/device';
import { DefaultWebViewOptions, InAppBrowser } from '@capacitor/inappbrowser';
import { deviceStorage, tabStorage } from './storage';
import { wait } from './wait';

/** The phone's side of the app. Loaded on a device only: a browser never fetches it. */
export const readDevice = () => Device.getInfo();

export const onBackButton = (press: () => void) => App.addListener('backButton', press);

export const exitApp = () => App.exitApp();

/** The last link is remembered beyond the run, and in the run beyond a change of user. */
const memories = [deviceStorage, tabStorage];

/**
 * Hears of the links that open the app. The one that launched it counts once, though phones tell it again: as an event,
 * after the page has loaded anew, and when the app comes back from the list of those used last.
 */
export async function onOpenURL(open: (url: string) => void) {
  const launch = App.getLaunchUrl();
  let isLaunching = true;
  const take = async (url: string) => {
    const isToldAgain = isLaunching && memories.some(memory => memory.getItem('launchUrl') === url);
    // Another link may come before the phone has said which one launched the app.
    if (isToldAgain && (await launch)?.url === url) return;
    for (const memory of memories) memory.setItem('launchUrl', url);
    open(url);
  };
  await App.addListener('appUrlOpen', ({ url }) => void take(url));
  const url = (await launch)?.url;
  if (url) await take(url);
  isLaunching = false;
}

/**
 * Opens a page in a browser inside the app, and tells the address of every page that it leads to. The browser keeps
 * its cookies, so that a directory knows the user again.
 */
export async function openPages(url: string, arrive: (page: string) => void, closed: () => void) {
  await InAppBrowser.removeAllListeners();
  await InAppBrowser.addListener('browserPageNavigationCompleted', page => arrive(page.url ?? ''));
  await InAppBrowser.addListener('browserClosed', closed);
  const options = { ...DefaultWebViewOptions, clearCache: false, clearSessionCache: false };
  await InAppBrowser.openInWebView({ url, options });
}

export const closePages = () => InAppBrowser.close();

/** A key store that says nothing for so long is out of order. */
const longestSilence = 5000;

const inTime = <T>(answer: Promise<T>) =>
  Promise.race([
    answer,
    wait(longestSilence).then(() => {
      throw new Error('The key store does not answer');
    }),
  ]);

/** The key store only protects anything on a phone with a screen lock; without one there is none. */
export async function openKeyStore(serviceName: string) {
  const { deviceIsSecure } = await inTime(BiometricAuth.checkBiometry());
  if (!deviceIsSecure) return null;
  await SecureStorage.setKeyPrefix(`${serviceName}_`);
  return {
    read: (key: string) => inTime(SecureStorage.getItem(key)),
    write: (key: string, text: string) => inTime(SecureStorage.setItem(key, text)),
    remove: (key: string) => inTime(SecureStorage.removeItem(key)),
  };
}
