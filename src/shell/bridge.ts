import { BiometricAuth } from '@aparajita/capacitor-biometric-auth';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { Device } from '@capacitor/device';
import type { KeyStore } from './device';

/** The phone's side of the app. Loaded on a device only: a browser never fetches it. */
export const readDevice = () => Device.getInfo();

export const onBackButton = (press: () => void) => App.addListener('backButton', press);

export const exitApp = () => App.exitApp();

/**
 * Hears of the links that open the app. The one that launched it may come as an event, too, and is still told after
 * the page has loaded again: it counts once.
 */
export async function onOpenURL(open: (url: string) => void) {
  const take = (url: string) => {
    sessionStorage.setItem('launchUrl', url);
    open(url);
  };
  await App.addListener('appUrlOpen', ({ url }) => take(url));
  const launch = await App.getLaunchUrl();
  if (launch?.url && launch.url !== sessionStorage.getItem('launchUrl')) take(launch.url);
}

/** The key store only protects anything on a phone with a screen lock; without one there is none. */
export async function openKeyStore(serviceName: string): Promise<KeyStore | null> {
  const { deviceIsSecure } = await BiometricAuth.checkBiometry();
  if (!deviceIsSecure) return null;
  await SecureStorage.setKeyPrefix(`${serviceName}_`);
  return {
    read: key => SecureStorage.getItem(key),
    write: (key, text) => SecureStorage.setItem(key, text),
    remove: key => SecureStorage.removeItem(key),
  };
}
