import { TarvikLogger } from './log';
import { leaveUnasked } from './unsaved';
import { isAtLeast } from './versions';
import { wait } from './wait';

/** Texts under keys, protected by the phone itself. */
export interface KeyStore {
  read(key: string): Promise<string | null>;
  write(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
}

declare global {
  interface Window {
    androidBridge?: unknown;
    webkit?: { messageHandlers?: { bridge?: unknown } };
  }
}

/** What the phone has told about itself. In a browser, and until a phone has answered, nothing. */
const phone = { ready: false, osVersion: '', isVirtual: false };

/** On a device is whoever has a phone bridge, whatever the page's address looks like. */
export const isNativeAndroid = () => window.androidBridge !== undefined;
export const isNativeIos = () => window.webkit?.messageHandlers?.bridge !== undefined;
export const isNative = () => isNativeAndroid() || isNativeIos();
/** A real phone, not an emulator. */
export const isNativeNotVirtual = () => isNative() && !phone.isVirtual;

/** An iPad presents itself as a desktop Mac, but a Mac has no touch screen. */
export const isIpadOS = () => navigator.maxTouchPoints > 2 && navigator.platform.includes('MacIntel');
/** It calls itself an iPhone and an Android phone, too. */
export const isWindowsPhone = () => /Windows Phone/i.test(navigator.userAgent);
export const isIos = () =>
  isNativeIos() || isIpadOS() || (/iPhone|iPad|iPod/.test(navigator.userAgent) && !isWindowsPhone());

/** The version of the phone's system, "" in a browser. */
export const getOsVersion = () => phone.osVersion;

/** From this version on an iPhone asks for consent to tracking itself, and the app tracks nobody there. */
export const isTrackingAskedBySystem = () => isNativeIos() && isAtLeast(phone.osVersion, '14.5');

/** On a phone the app's files lie on the phone itself, so this one can't fail to come. */
const bridge = () => import('./bridge');

/** A phone that hasn't introduced itself by then is taken as it is. */
const longestSilence = 2000;

/**
 * Gets to know the phone. Only its silence counts, not the time that a busy one takes to load the bridge: without an
 * answer there is no key store, and so no user.
 */
export async function initDevice(): Promise<void> {
  if (!isNative()) return;
  try {
    const { readDevice } = await bridge();
    const answer = readDevice().then(({ osVersion, isVirtual }) => {
      Object.assign(phone, { ready: true, osVersion, isVirtual });
    });
    await Promise.race([answer, wait(longestSilence)]);
  } catch {
    TarvikLogger.error('TarvikDeviceSpecific::deviceSpecificInit: the phone does not tell what it is');
  }
}

/** The hardware back button, which only Android phones have; the app decides what a press does. */
export async function onBackButton(press: () => void): Promise<void> {
  if (isNativeAndroid()) await (await bridge()).onBackButton(press);
}

/** Links with the app's own scheme that open the app. */
export async function onOpenURL(open: (url: string) => void): Promise<void> {
  if (isNative()) await (await bridge()).onOpenURL(open);
}

/** Opens a page in a browser inside the app, and tells where it leads. What comes back closes it. */
export function openPages(url: string, arrive: (page: string) => void, closed: () => void): () => void {
  const opened = bridge().then(phone => phone.openPages(url, arrive, closed));
  opened.catch(closed);
  return () => void bridge().then(phone => phone.closePages());
}

/** The phone's key store, or null where there is none that can be used. */
export async function openKeyStore(serviceName: string): Promise<KeyStore | null> {
  if (!isNative() || !phone.ready) return null;
  try {
    return await (await bridge()).openKeyStore(serviceName);
  } catch {
    TarvikLogger.error('SecureKeyChain: the key store cannot be opened');
    return null;
  }
}

/**
 * Ends the run: the page loads again from its own address, which drops the session and everything in memory. With
 * `leaveApp` an Android phone closes the app; iOS has no such thing. Nothing after it runs any more.
 */
export async function logout(leaveApp = false): Promise<never> {
  if (leaveApp && isNativeAndroid()) await (await bridge()).exitApp();
  leaveUnasked();
  window.location.reload();
  return new Promise(() => {});
}
