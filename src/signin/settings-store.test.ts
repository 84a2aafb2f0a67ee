import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { messages } from '../shell/message-box';
import { type AuthInfo, coreSettings, settings } from '../shell/settings';
import { Lock } from './encryption';
import { storeLock } from './settings-store';

const lists = {
  core: 'TarvikOstrelCrm_TarvikSecureCoreSettings',
  session: 'TarvikOstrelCrm_OstrelSecureCoreSettings',
  user: 'TarvikOstrelCrm_OstrelSecureMainSettings',
};
const pin = () => new Lock('1234', 1000);
const authInfo = { username: 'demo', password: 'SECRET' } as AuthInfo;

let runs = 0;
/** Begins a run as a loaded page does: with empty settings, and nothing known of the run before. */
async function restart(): Promise<typeof import('./settings-store')> {
  for (const holder of [coreSettings, settings]) {
    for (const field of Object.keys(holder)) Object.assign(holder, { [field]: undefined });
  }
  messages.value = [];
  runs++;
  return import(/* @vite-ignore */ `./settings-store.ts?run=${runs}`);
}

let store: Awaited<ReturnType<typeof restart>>;
beforeEach(async () => {
  localStorage.clear();
  store = await restart();
});
afterEach(() => {
  vi.restoreAllMocks();
});

test('what was saved is there after a restart, the own list only after the PIN', async () => {
  coreSettings.serverUrl = 'https://firm.example/';
  coreSettings.googleAnalytics = '';
  settings.useIntegratedSecurity = true;
  settings.SortName = 2;
  settings.ConnInfoXML = '<OstrelConnInfo><userName>demo</userName><SessionID>7</SessionID></OstrelConnInfo>';
  await store.saveSettings();
  await store.saveUserSettings(pin());

  store = await restart();
  await store.loadSettings();
  expect(coreSettings).toMatchObject({ serverUrl: 'https://firm.example/', googleAnalytics: '' });
  expect(coreSettings.acceptedTerms).toBeUndefined();
  expect(settings.useIntegratedSecurity).toBe(true);
  expect(settings.SortName).toBeUndefined();

  await store.loadUserSettings(pin());
  expect(settings.SortName).toBe(2);
  expect(settings.ConnInfoXML).toBe('<OstrelConnInfo><userName>demo</userName></OstrelConnInfo>');
});

test('no secret lies in plain text or under the default store password', async () => {
  settings.sessionID = 'SECRET';
  settings.AuthInfo = authInfo;
  settings.ConnInfoXML = 'SECRET';
  settings.DomainLogin = { userName: 'demo', password: 'SECRET', domain: 'FIRM' };
  settings.WAADServerClientSecret = 'SECRET';
  await store.saveSettings();
  await store.saveUserSettings();
  expect(Object.keys(localStorage).sort()).toEqual([lists.session, lists.core].sort());
  for (const sealed of Object.values(localStorage))
    expect(await storeLock.open(sealed)).not.toContain('SECRET');

  await store.saveUserSettings(pin());
  await expect(storeLock.open(localStorage.getItem(lists.user)!)).rejects.toThrow();
  const own = await pin().open(localStorage.getItem(lists.user)!);
  expect(own.match(/SECRET/g)).toHaveLength(4);
});

test('a list that cannot be read keeps its fields and is not written over', async () => {
  await store.saveSettings();
  await store.saveUserSettings(new Lock('9999', 1000));
  localStorage.setItem(lists.core, 'damaged');
  const before = localStorage.getItem(lists.user);

  store = await restart();
  coreSettings.serverUrl = 'https://firm.example/';
  settings.SortName = 2;
  await store.loadSettings();
  await store.loadUserSettings(pin());
  expect(messages.value.map(message => message.text)).toEqual([
    'PIN provided wont unlock local store',
    'PIN provided wont unlock local store',
  ]);
  await store.saveSettings();
  await store.saveUserSettings();
  expect(coreSettings.serverUrl).toBe('https://firm.example/');
  expect(settings.SortName).toBe(2);
  expect(localStorage.getItem(lists.core)).toBe('damaged');
  expect(localStorage.getItem(lists.user)).toBe(before);

  localStorage.clear();
  await store.saveSettings();
  expect(localStorage.getItem(lists.core)).not.toBeNull();
});

test('of overlapping saves the latest state wins, however long the one before takes', async () => {
  let second: Promise<void> | undefined;
  const encrypt = crypto.subtle.encrypt.bind(crypto.subtle);
  vi.spyOn(crypto.subtle, 'encrypt').mockImplementationOnce(async (...data) => {
    settings.SortName = 2;
    second = store.saveUserSettings();
    await new Promise(resolve => setTimeout(resolve, 50));
    return encrypt(...data);
  });
  settings.SortName = 1;
  await store.saveUserSettings(pin());
  await second;
  store = await restart();
  await store.loadUserSettings(pin());
  expect(settings.SortName).toBe(2);
});

const plain = (entries: object) =>
  JSON.stringify(Object.entries(entries).map(([key, value]) => ({ key: `TarvikOstrelCrm_${key}`, value })));

test('plain settings of an early version are taken over once, and leave with the next save', async () => {
  coreSettings.acceptedTerms = true;
  await store.saveSettings();
  const entries = { server_url: 'https://firm.example/', accepted_terms: '', use_integrated_security: true };
  localStorage.setItem('SettingsStore', plain({ ...entries, UserId: 'demo', sessionID: 'old' }));

  store = await restart();
  await store.saveSettings();
  expect(store.hasPlainSettings()).toBe(true);
  await store.loadSettings();
  expect(coreSettings).toMatchObject({ serverUrl: 'https://firm.example/', acceptedTerms: true });
  expect(settings).toMatchObject({ UserId: 'demo', useIntegratedSecurity: true });
  expect(settings.sessionID).toBeUndefined();
  await store.saveSettings();
  expect(store.hasPlainSettings()).toBe(false);
});

test.each(['{', '{}', 'null', '[null, 5, {"value": 1}]', plain({ server_url: 5 })])(
  'a plain store that holds %s changes nothing',
  async content => {
    localStorage.setItem('SettingsStore', content);
    await store.loadSettings();
    expect(coreSettings.serverUrl).toBeUndefined();
    await store.saveSettings();
    expect(store.hasPlainSettings()).toBe(false);
  },
);
