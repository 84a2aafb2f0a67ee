import { isNative, type KeyStore, openKeyStore } from '../shell/device';
import { TarvikLogger } from '../shell/log';
import { appName, coreSettings } from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import type { Lock } from './encryption';

/** The connection of the signed-in user. While it is stored, the app asks for the PIN instead of the password. */
export interface ConnInfo {
  databaseDescription: string;
  userName: string;
  /** The password's digest. */
  encPassword: string;
  integratedSecurity: 'Y' | 'N';
  /** Opens the user's settings. Records that an earlier version stored have none. */
  settingsKey?: string;
}

/** One record, sealed. Where the sealed text lies is all that its two kinds differ in. */
abstract class SealedStore<T> {
  protected abstract readonly encryptedText: string | null;
  protected abstract write(sealed: string): Promise<void>;
  abstract remove(): Promise<void>;

  get exists(): boolean {
    return Boolean(this.encryptedText);
  }

  async save(record: T, lock: Lock): Promise<void> {
    await this.write(await lock.seal(JSON.stringify(record)));
  }

  /** Takes the record out of another store, in place of its own. */
  async takeFrom(other: SealedStore<T>): Promise<void> {
    if (other.encryptedText) await this.write(other.encryptedText);
    await other.remove();
  }

  /** Rejects with `WrongPassword` when the record was saved under another one. */
  async load(lock: Lock): Promise<T> {
    return JSON.parse(await lock.open(this.encryptedText ?? ''));
  }
}

type UserStore = SealedStore<ConnInfo>;

export class EncryptedLocalStorage<T> extends SealedStore<T> {
  constructor(readonly localKey: string) {
    super();
  }

  protected get encryptedText() {
    return deviceStorage.getItem(this.localKey);
  }

  protected async write(sealed: string) {
    deviceStorage.setItem(this.localKey, sealed);
  }

  async remove() {
    deviceStorage.removeItem(this.localKey);
  }
}

class SecureKeyChain<T> extends SealedStore<T> {
  constructor(
    private readonly keyStore: KeyStore,
    private readonly localKey: string,
    protected encryptedText: string | null,
  ) {
    super();
  }

  protected async write(sealed: string) {
    await this.keyStore.write(this.localKey, sealed);
    this.encryptedText = sealed;
  }

  /** Nobody is known here from now on, whatever becomes of the deletion. The next start deletes what is left. */
  async remove() {
    this.encryptedText = null;
    this.keyStore.remove(this.localKey).catch(() => {
      TarvikLogger.error('SecureKeyChain: the record cannot be removed');
    });
  }
}

export const userKey = 'userInfoLocalKey';

/** Null where the phone has no key store, or one that takes nothing. */
async function openSecureKeyChain(local: UserStore): Promise<UserStore | null> {
  const keyStore = await openKeyStore(appName);
  if (!keyStore) return null;
  try {
    await keyStore.write('dummykey', 'xqsxtpxesz');
    const stored = await keyStore.read(userKey).catch(() => null);
    const keyChain = new SecureKeyChain<ConnInfo>(keyStore, userKey, stored);
    // A record lies there only since the key store couldn't be used, so it is the newer one.
    await keyChain.takeFrom(local);
    return keyChain;
  } catch {
    return null;
  }
}

/** Where the record of this device's user lies: the safest place that there is, known from the launch on. */
export let userStore: UserStore = new EncryptedLocalStorage<ConnInfo>(userKey);

export async function openUserStore(): Promise<UserStore> {
  const local = new EncryptedLocalStorage<ConnInfo>(userKey);
  const keyChain = isNative() ? await openSecureKeyChain(local) : null;
  if (isNative()) coreSettings.DeviceHasPasscode = keyChain !== null;
  userStore = keyChain ?? local;
  return userStore;
}
