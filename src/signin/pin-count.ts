import { appName } from '../shell/settings';
import { storeLock } from './settings-store';
import { EncryptedLocalStorage } from './user-store';

const maxPinFailure = 3;

/** Always read afresh: whoever ends the app in the middle of a try must not win another one. */
const store = new EncryptedLocalStorage<number>(`${appName}_TarvikSecurePinCounts`);

/** A count that is missing or damaged starts anew, so that it never keeps the user out. */
const getPinCount = () => store.load(storeLock).catch(() => 0);

/** Counts a try. To be called before the PIN is tried; a right one resets the count. */
export const incrementPinCount = async () => store.save((await getPinCount()) + 1, storeLock);

export const resetPinCount = () => store.remove();

/** To be asked after a wrong PIN, and before each try: then it tells that the app was ended in the middle of a wipe. */
export const isPinLimitReached = async () => (await getPinCount()) >= maxPinFailure;
