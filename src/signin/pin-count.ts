import { appName } from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import { WrongPassword } from './encryption';
import { storeLock } from './settings-store';
import { EncryptedLocalStorage } from './user-store';

const maxPinFailure = 3;

/** Always read afresh: whoever ends the app in the middle of a try must not win another one. */
const store = new EncryptedLocalStorage<number>(`${appName}_TarvikSecurePinCounts`);

/** A count that is missing or damaged starts anew, so that it never keeps the user out. */
const getPinCount = () => store.load(storeLock).catch(() => 0);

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
    await store.save(count + 1, storeLock);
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

export const resetPinCount = () => store.remove();

/** To be asked after a wrong PIN, and before each try: then it tells that the app was ended in the middle of a wipe. */
export const isPinLimitReached = () => inTurn(async () => (await getPinCount()) >= maxPinFailure);
