/*
 * Checks what wrapParameters puts around a request's parameters, depending on the gateway's
 * version and on the settings for the login and the server address.
 */
import { afterEach, expect, test } from 'vitest';
import { coreSettings, settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { wrapParameters } from './request';

// Both settings are shared by the tests: the login of the last case would otherwise turn up in the
// envelope that the next test compares exactly.
afterEach(() => {
  coreSettings.serverUrl = undefined;
  settings.DomainLogin = undefined;
});

const page = window.location.href;
const DomainLogin = { userName: 'ines', password: 'secret', domain: 'FIRM' };

test.each([
  ['1.0.3.0', undefined, { page: 1 }],
  ['1.0.3.1', undefined, { Ostrel: { page: 1, ServerUrl: page } }],
  ['1.0.2.0', DomainLogin, { Ostrel: { page: 1, DomainLogin } }],
  ['1.7.36.0', DomainLogin, { Ostrel: { page: 1, DomainLogin, ServerUrl: page } }],
])('a gateway of version %s gets its envelope', (version, domainLogin, body) => {
  setServerVersion(version);
  settings.DomainLogin = domainLogin;
  const parameters = { page: 1 };
  expect(wrapParameters(parameters)).toEqual(body);
  // Callers keep their parameters, and no password may stay in them.
  expect(parameters).toEqual({ page: 1 });
});

test('the server that the user gave goes along', () => {
  setServerVersion('1.7.36.0');
  coreSettings.serverUrl = 'https://firm.example.com';
  expect(wrapParameters({})).toEqual({ Ostrel: { ServerUrl: 'https://firm.example.com' } });
});
