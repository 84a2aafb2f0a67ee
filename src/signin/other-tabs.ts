import { logout } from '../shell/device';
import { showMessage } from '../shell/message-box';
import { appName, settings } from '../shell/settings';
import { cover } from '../shell/viewport';
import { keyLock } from './encryption';
import { dropPin } from './forget-user';
import {
  followSettings,
  getUserLock,
  hasUserSettings,
  isUserStored,
  joinUserSettings,
} from './settings-store';
import { userKey, userStore } from './user-store';

/** Hides the screens of a user whose session is over. */
const curtain = { view: 'signedout', title: 'Signed out', draw: () => null };

/** Ends the session of a user whom the device no longer knows. */
export async function endSession(): Promise<void> {
  if (cover.value === curtain) return;
  cover.value = curtain;
  await showMessage({ text: 'You were signed out in another tab.' });
  await logout();
}

/**
 * The stored user has changed, or only their PIN, or there is none any more. Who has lost nothing but the PIN works on
 * here; `isForgotten` tells that it may have been more than that.
 */
async function followUser(isForgotten: boolean): Promise<void> {
  if (!settings.sessionID) await logout();
  else if ((isForgotten || userStore.exists) && !(await isUserStored())) await endSession();
  else if (userStore.exists) settings.UsePin = true;
  else await dropPin();
}

/**
 * Who signs in anew in one tab seals the settings under a new key. It lies under the PIN, so the other tabs of the same
 * user ask that tab for it: without it they could keep no setting. Answers with the function that asks.
 */
function shareKey(): () => void {
  const tabs = new BroadcastChannel(`${appName}_Key`);
  tabs.onmessage = async ({ data: key }: MessageEvent<string>) => {
    const lock = getUserLock();
    if (lock && !key) tabs.postMessage(lock.password);
    else if (!lock && key && settings.sessionID && (await isUserStored())) {
      await joinUserSettings(keyLock(key)).catch(() => {});
    }
  };
  return () => {
    if (settings.sessionID && !getUserLock() && hasUserSettings()) tabs.postMessage('');
  };
}

/**
 * The tabs of a browser share what is stored. Settings that one of them changes hold in all; a user who is forgotten
 * in one, or gives way to another user, is signed out of all; tabs without a session start anew.
 */
export function followOtherTabs(): void {
  const askForKey = shareKey();
  window.addEventListener('storage', ({ key }) => {
    // Who wants to be forgotten takes everything along.
    if (key === userKey || key === null) void followUser(key === null);
    else void followSettings(key).then(askForKey);
  });
  // A page to which the browser's Back button leads was asleep, and has heard nothing.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (persisted) void followUser(true);
  });
}
