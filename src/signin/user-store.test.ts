import { beforeEach, expect, test, vi } from 'vitest';
import type { KeyStore } from '../shell/device';
import { coreSettings } from '../shell/settings';
import { Lock, WrongPassword } from './encryption';
import { type ConnInfo, openUserStore } from './user-store';

const phone = vi.hoisted(() => ({ isNative: true, keyStore: null as KeyStore | null }));
vi.mock('../shell/device', () => ({
  isNative: () => phone.isNative,
  openKeyStore: async () => phone.keyStore,
}));

const record: ConnInfo = {
  databaseDescription: 'Sample Database',
  userName: 'demo',
  encPassword: 'digest',
  integratedSecurity: 'N',
};
const pin = () => new Lock('1234', 1000);

let kept: Map<string, string>;
beforeEach(() => {
  localStorage.clear();
  kept = new Map();
  phone.isNative = true;
  phone.keyStore = {
    read: async key => kept.get(key) ?? null,
    write: async (key, text) => void kept.set(key, text),
    remove: async key => void kept.delete(key),
  };
});

async function saveAndReopen() {
  await (await openUserStore()).save(record, pin());
  return openUserStore();
}

test('a phone keeps the record in its key store, sealed', async () => {
  const store = await saveAndReopen();
  expect(localStorage.length).toBe(0);
  expect([...kept.values()].join()).not.toContain('demo');
  expect(await store.load(pin())).toEqual(record);
  await expect(store.load(new Lock('4321', 1000))).rejects.toBeInstanceOf(WrongPassword);
  await store.remove();
  expect(store.exists).toBe(false);
  expect((await openUserStore()).exists).toBe(false);
});

test.each([
  ['a phone without a key store', true, () => (phone.keyStore = null)],
  [
    'a phone whose key store takes nothing',
    true,
    () => (phone.keyStore!.write = () => Promise.reject(Error())),
  ],
  ['a browser', false, () => (phone.isNative = false)],
])('%s keeps the record in local storage', async (_, isPhone, prepare) => {
  coreSettings.DeviceHasPasscode = undefined;
  prepare();
  const store = await saveAndReopen();
  expect(coreSettings.DeviceHasPasscode).toBe(isPhone ? false : undefined);
  expect(localStorage.getItem('userInfoLocalKey')).not.toContain('demo');
  expect(await store.load(pin())).toEqual(record);
});

test('what was kept while the key store could not be used moves there, in place of an older record', async () => {
  await saveAndReopen();
  const { keyStore } = phone;
  phone.keyStore = null;
  const newer = { ...record, userName: 'mreyes' };
  await (await openUserStore()).save(newer, pin());
  phone.keyStore = keyStore;
  expect(await (await openUserStore()).load(pin())).toEqual(newer);
  expect(await (await openUserStore()).load(pin())).toEqual(newer);
  expect(localStorage.length).toBe(0);
});

test('what the key store does not take stays where it was, and opens from there', async () => {
  const { keyStore } = phone;
  phone.keyStore = null;
  await saveAndReopen();
  phone.keyStore = keyStore!;
  phone.keyStore.write = async key => {
    if (key === 'userInfoLocalKey') throw new Error('full');
  };
  expect(await (await openUserStore()).load(pin())).toEqual(record);
});

test('a record that the key store did not take is not reported as saved', async () => {
  const store = await openUserStore();
  phone.keyStore!.write = () => Promise.reject(new Error('full'));
  await expect(store.save(record, pin())).rejects.toThrow('full');
  expect(store.exists).toBe(false);
});
