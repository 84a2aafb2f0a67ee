import { PartMissing } from '../shell/load-part';
import { appName, coreSettings } from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import { WrongPassword } from './encryption';
import { saveSettings, storeLock } from './settings-store';
import { EncryptedLocalStorage, userStore } from './user-store';

const maxPinFailure = 3;

/** Always read afresh: whoever ends the app in the middle of a try must not win another one. */
const store = new EncryptedLocalStorage<number>(`${appName}_TarvikSecurePinCounts`);

/**
 * Where a user is kept, a count that is missing or damaged is as bad as one that is used up: else taking it away would
 * win new tries. Earlier versions had none before the first wrong PIN.
 */
const getPinCount = () =>
  store.load(storeLock).catch((failure): number => {
    if (failure instanceof PartMissing) throw failure;
    return coreSettings.hasPinCount && userStore.exists ? maxPinFailure : 0;
  });

async function setPinCount(count: number): Promise<void> {
  await store.save(count, storeLock);
  if (coreSettings.hasPinCount) return;
  // From now on it can be missed. Without this note, too, the app starts as a new one, which keeps no user.
  coreSettings.hasPinCount = true;
  await saveSettings();
}

/**
 * Tries take turns, whichever tab makes them. Only pages served over plain http can't tell each other; those that may
 * store nothing have nothing in common.
 */
const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks && deviceStorage.isAllowed ? navigator.locks.request(`${appName}_PIN`, work) : work();

/**
 * Has a PIN tried, and tells whether it was the right one. A try is counted before it is made, and a right one resets
 * the count. When another tab has used up the last try meanwhile, there is none.
 */
export const tryPin = (open: () => Promise<void>): Promise<boolean> =>
  inTurn(async () => {
    const count = await getPinCount();
    if (count >= maxPinFailure) return false;
    await setPinCount(count + 1);
    try {
      await open();
    } catch (failure) {
      if (failure instanceof WrongPassword) return false;
      // The record is damaged, or this program is: not the user's mistake, so it counts for nothing.
      await resetPinCount();
      throw failure;
    }
    await resetPinCount();
    return true;
  });

/** There is a count from before a user is kept until after they are forgotten. */
export const resetPinCount = () => setPinCount(0);
export const removePinCount = () => store.remove();

/** To be asked after a wrong PIN, and before each try: then it tells that the app was ended in the middle of a wipe. */
export const isPinLimitReached = () => inTurn(async () => (await getPinCount()) >= maxPinFailure);
