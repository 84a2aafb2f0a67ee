import { BiometricAuth } from '@aparajita/capacitor-biometric-auth';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { Device } from '@capacitor/device';
import type { KeyStore } from './device';

/** The phone's side of the app. Loaded on a device only: a browser never fetches it. */
export const readDevice = () => Device.getInfo();

export const onBackButton = (press: () => void) => App.addListener('backButton', press);

export const exitApp = () => App.exitApp();

/** Hears of the links that open the app, the one that launched it included. */
export async function onOpenURL(open: (url: string) => void) {
  await App.addListener('appUrlOpen', ({ url }) => open(url));
  const launch = await App.getLaunchUrl();
  if (launch?.url) open(launch.url);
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
