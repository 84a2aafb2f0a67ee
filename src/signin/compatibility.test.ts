/*
 * Puts gateway, product and services versions through `loginVersionCheck`, and compares its
 * verdict with the boxes that it shows. Without `androidBridge` the app counts as running in a
 * browser, where only product and services matter; with it the gateway is judged first. The bridge
 * and the flag for the notice outlive a test, so they are reset around each.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { messages } from '../shell/message-box';
import { coreSettings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { isGatewayOld, loginVersionCheck } from './compatibility';

const serverUrl = 'https://host.example/crm';

const onDevice = () => {
  window.androidBridge = {};
};

/** Runs the check as a user sees it: what each box says, and whether the app goes on after them. */
async function check(gateway: string, product: string, api = '7.6.0700.0') {
  setServerVersion(gateway);
  // Not awaited here, because an obstacle's box holds the promise back until it is answered below.
  const result = loginVersionCheck({
    SoftwareVersion: product,
    OstrelServicesVersion: api,
    DatabaseVersion: '',
    DisplaySoftwareVersion: '',
  });
  // Answered boxes leave the list, so a copy keeps what was shown.
  const shown = [...messages.value];
  for (const message of shown) message.answer('ok');
  return { mayGoOn: await result, shown };
}

beforeEach(() => {
  coreSettings.serverUrl = serverUrl;
  coreSettings.compatibilityModeMessageShown = false;
});

afterEach(() => {
  coreSettings.serverUrl = undefined;
  delete window.androidBridge;
});

test.each([
  ['7.6.0701.0', '7.6.0700.0', true],
  ['7.6.0800.0', '7.6.0700.0', true],
  ['7.7.0.0', '7.6.0700.0', true],
  ['8.0.0.0', '7.6.0700.0', true],
  ['7.6.0699.0', '7.6.0700.0', false],
  ['7.2.0500.0', '7.6.0700.0', false],
  ['6.2.0', '6.2', false],
  ['7.1.500.5', '7.1.0.0', true],
  ['7.1.500.5', '7.0.0.0', false],
  // No row asks for this product's own services, so those of any row will do.
  ['7.3.0720.0', '7.0.0.796', true],
  ['7.3.0720.0', '7.0.0.795', false],
])('in a browser, product %s with services %s: %s', async (product, api, passes) => {
  const { mayGoOn, shown } = await check('1.1.9.0', product, api);
  expect(mayGoOn).toBe(passes);
  expect(shown.map(({ title, text }) => `${title}: ${text}`)).toEqual(
    passes ? [] : [expect.stringMatching(/^Tarvik CRM: Your app version is incompatible/)],
  );
});

const mismatch = /^Your app version is incompatible/;
const serverTooOld = /^Your company's server version is incompatible.* run Quiva CRM through/;
const appTooOld = /^You must update this app/;

test.each([
  ['1.7.36.9', '7.6.0764.0', undefined],
  ['1.7.37.0', '7.6.0764.0', appTooOld],
  ['1.0.2.0', '7.6.0764.0', serverTooOld],
  ['1.7.4.0', '6.2.0', mismatch],
  ['1.7.27.0', '7.6.0763.0', mismatch],
  ['1.7.16.0', '7.6.0730.0', undefined],
  ['1.6.2.9', '7.4.0710.0', mismatch],
  ['1.4.0.0', '7.4.0.0', mismatch],
  ['1.2.0.0', '7.2.0699.0', mismatch],
])('on a device, gateway %s with product %s: %s', async (gateway, product, reason) => {
  onDevice();
  const { mayGoOn, shown } = await check(gateway, product);
  expect(mayGoOn).toBe(reason === undefined);
  expect(shown.map(({ text }) => text)).toEqual(reason ? [expect.stringMatching(reason)] : []);
  expect(shown[0]?.link).toBe(reason === serverTooOld ? serverUrl : undefined);
});

test('a gateway that lacks functions is worth one notice, which holds nothing up', async () => {
  onDevice();
  const first = await check('1.6.3.0', '7.4.0710.0');
  expect(first.mayGoOn).toBe(true);
  expect(first.shown.map(({ text }) => text)).toEqual([expect.stringMatching(/^Some new functionality/)]);
  expect((await check('1.6.3.0', '7.4.0710.0')).shown).toEqual([]);
  expect(isGatewayOld()).toBe(true);
  setServerVersion('1.7.4.0');
  expect(isGatewayOld()).toBe(false);
});
