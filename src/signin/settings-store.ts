import installation from '../../installation.json';
import { PartMissing } from '../shell/load-part';
import { TarvikLogger } from '../shell/log';
import { showMessage } from '../shell/message-box';
import {
  appName,
  coreSettings,
  InstallationSettings,
  SignInSettings,
  settings,
  UserSettings,
} from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import { Lock } from './encryption';
import { EncryptedLocalStorage } from './user-store';

/**
 * Seals what the app must know before anybody has typed a PIN. Its password comes with every installation, so it
 * hides nothing from someone who looks for it: no secret may lie under it, and many rounds would only cost time.
 */
export const storeLock = new Lock(installation.defaultStorePassword, 1000);

/** Entries have the names of their fields, except for these. */
const entryNames: Record<string, string> = {
  acceptedTerms: 'accepted_terms',
  googleAnalytics: 'google_analytics',
  serverUrl: 'server_url',
  compatibilityModeMessageShown: 'comp_mode_msg_shown',
  useIntegratedSecurity: 'use_integrated_security',
};

const keyOf = (field: string) => `${appName}_${entryNames[field] ?? field}`;

interface Entry {
  key: string;
  value?: unknown;
}

/** Sets the fields that have an entry; the others keep what they hold. */
function take<Holder extends object>(
  entries: Entry[],
  holder: Holder,
  fields: (keyof Holder & string)[],
): void {
  const values = new Map(entries.map(({ key, value }) => [key, value]));
  for (const field of fields) {
    const value = values.get(keyOf(field));
    if (value !== undefined) Object.assign(holder, { [field]: value });
  }
}

/** A session ends with the run, so its id is left out of the connection text. */
const withoutSession = (value: unknown) =>
  typeof value === 'string' ? value.replace(/<SessionID>.*?<\/SessionID>/s, '') : value;

/** Settings that are sealed together. */
class SettingsList<Kept extends object> {
  readonly store: EncryptedLocalStorage<Entry[]>;
  readonly fields: (keyof Kept & string)[];
  /** What the list is sealed under. Absent until the list could be read, so that none is written over unread. */
  lock: Lock | undefined;

  constructor(
    name: string,
    readonly holder: Kept,
    Settings: new () => Kept,
  ) {
    this.store = new EncryptedLocalStorage(`${appName}_${name}`);
    this.fields = Object.keys(new Settings()) as typeof this.fields;
  }

  /** Sets the fields, and answers with the entries. */
  async load(lock: Lock): Promise<Entry[]> {
    this.lock = undefined;
    const entries = this.store.exists ? await this.store.load(lock) : [];
    take(entries, this.holder, this.fields);
    this.lock = lock;
    return entries;
  }

  async save(): Promise<void> {
    if (!this.lock) return;
    const entries = this.fields.map(field => ({
      key: keyOf(field),
      value: withoutSession(this.holder[field]),
    }));
    await this.store.save(entries, this.lock);
  }
}

const core = new SettingsList('TarvikSecureCoreSettings', coreSettings, InstallationSettings);
const sessionCore = new SettingsList('OstrelSecureCoreSettings', settings, SignInSettings);
/** The only list that holds secrets. Its key lies in the user's record. */
const user = new SettingsList('OstrelSecureMainSettings', settings, UserSettings);

let lastTurn: Promise<void> = Promise.resolve();

/** Loads and saves take turns, so that an older state never lands on top of a newer one. */
function inTurn(work: () => Promise<void>): Promise<void> {
  lastTurn = lastTurn.then(work, work);
  return lastTurn;
}

/** Where early versions kept everything in plain text, as a JSON array of entries. */
const plainStore = 'SettingsStore';
let isPlainStoreRead = false;

export const hasPlainSettings = () => Boolean(deviceStorage.getItem(plainStore));

/** Anything may stand in a plain text: what isn't an entry is left out. */
function readPlainStore(): Entry[] {
  try {
    const entries: unknown = JSON.parse(deviceStorage.getItem(plainStore) || '[]');
    return Array.isArray(entries) ? entries.filter(entry => typeof entry?.key === 'string') : [];
  } catch {
    return [];
  }
}

/** A list that can't be read has no entries. */
function reportUnreadable(failure: unknown): Entry[] {
  if (failure instanceof PartMissing) throw failure;
  TarvikLogger.error('SecureSetting::loadSettings: a list cannot be read');
  void showMessage({ title: 'Error', text: 'PIN provided wont unlock local store' });
  return [];
}

/** Loads what the app knows before anybody has typed a PIN. What is sealed wins over what an early version left. */
export const loadSettings = () =>
  inTurn(async () => {
    const plain = readPlainStore();
    isPlainStoreRead = true;
    if (plain.some(({ key, value }) => key === keyOf('serverUrl') && typeof value === 'string')) {
      take(plain, coreSettings, [...core.fields, 'appDictionary', 'frameworkDictionary']);
    }
    take(plain, settings, [...sessionCore.fields, ...user.fields, 'UsePin']);
    await core.load(storeLock).catch(reportUnreadable);
    // Earlier versions kept the last sign-in in this list, too. The next save leaves it out.
    take(await sessionCore.load(storeLock).catch(reportUnreadable), settings, user.fields);
  });

export const saveSettings = () =>
  inTurn(async () => {
    for (const list of [core, sessionCore]) {
      if (!list.store.exists) list.lock = storeLock;
      await list.save();
    }
    if (isPlainStoreRead) deviceStorage.removeItem(plainStore);
  });

/** Loads the user's own list after a right PIN. */
export const loadUserSettings = (lock: Lock) =>
  inTurn(async () => {
    await user.load(lock).catch(reportUnreadable);
  });

/** Saves the user's own list; a new lock is its lock from then on. Without any nothing is stored. */
export const saveUserSettings = (lock?: Lock) =>
  inTurn(async () => {
    if (lock) user.lock = lock;
    await user.save();
  });

/** Whether the device keeps a user's own list, and with it what signs them in again. */
export const hasUserSettings = () => user.store.exists;

export const getUserLock = () => user.lock;

/** Takes the user's own list off the device. Its values stay for the rest of the run. */
export const removeUserSettings = () =>
  inTurn(async () => {
    user.lock = undefined;
    await user.store.remove();
  });

export function clearUserSettings(): void {
  for (const field of user.fields) Object.assign(settings, { [field]: undefined });
}

/** Takes over what another tab has stored under a key. Who is signed in here is not for others to say. */
export const followSettings = (key: string) =>
  inTurn(async () => {
    for (const list of [core, user]) {
      if (list.store.localKey === key && list.lock) await list.load(list.lock).catch(() => {});
    }
  });

/** Takes over the own list that another tab has sealed anew, and adds what has been set here meanwhile. */
export const joinUserSettings = (lock: Lock) =>
  inTurn(async () => {
    await user.load(lock);
    await user.save();
  });

/** Whether this tab's user is the one with this id in this database. */
export const isSignedIn = (userId?: string, database?: string) =>
  settings.UserId === userId && settings.DatabasePicked === database;

/** Whether this tab's user is still the one that the device knows. */
export async function isUserStored(): Promise<boolean> {
  const stored: Partial<typeof settings> = {};
  take(await sessionCore.store.load(storeLock).catch(() => []), stored, ['UserId', 'DatabasePicked']);
  return isSignedIn(stored.UserId, stored.DatabasePicked);
}
