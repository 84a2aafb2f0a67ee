import { afterEach, expect, test } from 'vitest';
import { coreSettings } from '../shell/settings';
import {
  baseAddress,
  getServiceUrl,
  isSameServer,
  isServerAddress,
  nameServer,
  readServerFromLink,
} from './server-address';

const page = window.location.href;

afterEach(() => {
  coreSettings.serverUrl = undefined;
  window.history.replaceState(null, '', page);
});

test.each([
  ['https://host.example/crm', true],
  ['HTTP://10.0.0.7:8080', true],
  ['https://host.example/crm/', true],
  ['', false],
  ['host.example', false],
  ['ftp://host.example', false],
  ['https://', false],
  ['http:///x', false],
  ['https://host.example/a&b', false],
  ['https://host.example/#a', false],
  ['https://host.example//crm', false],
  ['https://host.example/crm!', false],
  ['https://host.example/[crm]', false],
  ['https://host.example/crm\n', false],
  // What comes after the 300th character isn't looked at.
  [`https://host.example/${'a'.repeat(300)}//b!`, true],
])('%j has the form of an address: %s', (address, isValid) => {
  expect(isServerAddress(address)).toBe(isValid);
});

test.each([
  ['tarvikcrm://open?serverurl=https%3A%2F%2Fhost.example%2Fcrm', 'https://host.example/crm'],
  ['tarvikcrm:?a&serverurl=https://host.example/crm&b=c', 'https://host.example/crm'],
  ['tarvikcrm://open?serverurl=', undefined],
  ['tarvikcrm://open', undefined],
  ['tarvikcrm://open?serverurl=javascript%3Aalert(1)%2F%2Fx', undefined],
  ['tarvikcrm://open?serverurl=https%3A%2F%2Fhost.example%3A99999', undefined],
  ['serverurl=https://host.example', undefined],
  ['tarvikcrm://open?serverurl=https://host.example@evil.example', undefined],
  ['tarvikcrm://open?serverurl=https://evil.example/. All is well.', undefined],
])('the link %s hands over %s', (link, address) => {
  expect(readServerFromLink(link)).toBe(address);
});

test.each([
  ['https://host.example/crm', 'https://host.example/crm/', true],
  ['https://host.example', 'HTTPS://Host.Example:443/', true],
  ['https://host.example/crm', 'https://host.example/CRM', false],
  ['https://host.example/crm', 'http://host.example/crm', false],
  ['https://host.example/crm', undefined, false],
])('%s leads to the server of %s: %s', (address, known, isSame) => {
  expect(isSameServer(address, known)).toBe(isSame);
});

test.each([
  ['https://evil.example/Your-firm-has-moved', 'https://host.example/crm', 'evil.example'],
  ['https://evil.example\\@host.example', 'https://host.example/crm', 'evil.example'],
  ['http://host.example/crm', 'https://host.example/crm', 'http://host.example/crm'],
])('%s beside %s reads %s', (address, other, name) => {
  expect(nameServer(address, other)).toBe(name);
});

test('a browser finds the gateway beside the page, whatever else its address says', () => {
  const { origin } = window.location;
  window.history.replaceState(null, '', '/crm/index.html?from=mail#list');
  expect(baseAddress()).toBe(`${origin}/crm`);
  expect(new URL(getServiceUrl(), window.location.href).href).toBe(
    `${origin}/crm/ostrelshared/backend/jsonproxy.php`,
  );
});

test('a typed address leads to the gateway', () => {
  coreSettings.serverUrl = 'https://host.example/crm/';
  expect(baseAddress()).toBe('https://host.example/crm');
  expect(getServiceUrl()).toBe('https://host.example/crm//ostrelshared/backend/jsonproxy.php');
});
