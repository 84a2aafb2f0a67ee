import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Cancelled, giveUpWaits, shownWait } from '../shell/load-mask';
import { coreSettings } from '../shell/settings';
import { getServerVersion, setServerVersion, unknownServerVersion } from '../shell/versions';
import { askGatewayEarly, learnServerVersion } from './version-probe';

const webPage = '<!doctype html><title>Welcome to our network</title>';

/** Lets the gateway answer with a text or a status at each of its files; a file without one isn't there. */
function serve(newer: string | number = 404, older: string | number = 404) {
  const gateway = vi.fn(async (address: string, _request: RequestInit) => {
    const reply = address.endsWith('/commonwrapper.php') ? newer : older;
    return typeof reply === 'string' ? new Response(reply) : new Response('{}', { status: reply });
  });
  vi.stubGlobal('fetch', gateway);
  return gateway;
}

beforeEach(() => {
  coreSettings.serverUrl = 'https://host.example/crm/';
  coreSettings.PasscodeRequired = undefined;
  setServerVersion(unknownServerVersion);
});

afterEach(() => {
  coreSettings.serverUrl = undefined;
  vi.unstubAllGlobals();
});

test.each([
  ['its record', ['{"version":"1.7.36.0","rqrdpsscd":1}'], '1.7.36.0', true, 1],
  ['a flag in a text', ['{"version":"1.7.36.0","rqrdpsscd":"1"}'], '1.7.36.0', true, 1],
  ['a version with a dot at its end', ['{"version":"1.7.36.","rqrdpsscd":0}'], '1.7.36.', false, 1],
  ['the bare version', ['1.4.0.0\n'], '1.4.0.0', false, 1],
  ['a record without a version', ['{"rqrdpsscd":0}'], '1.0.1.0', false, 1],
  ['that it does not know the question', ['UnexpetedRequestKey', '1.4.0.0'], '1.0.2.0', undefined, 1],
  ['only at the older file', [undefined, '1.0.3.0'], '1.0.3.0', false, 2],
  ['nowhere', [], '1.0.2.0', undefined, 2],
])('a gateway that answers %s', async (_, replies, version, isPasscodeRequired, requests) => {
  const gateway = serve(...replies);
  expect(await learnServerVersion()).toBe(true);
  expect(getServerVersion()).toBe(version);
  expect(coreSettings.PasscodeRequired).toBe(isPasscodeRequired);
  expect(gateway).toHaveBeenCalledTimes(requests);
});

test.each<[string, ...Parameters<typeof serve>]>([
  ['web pages', webPage, webPage],
  ['an error', 504],
  ['a record of somebody else', '{"message":"Too many requests"}'],
  ['a version that is none', '{"version":"latest"}'],
  ['files that have gone', 404, 404],
  ['a question that it knew before', 'UnexpetedRequestKey'],
])('a version that is known stays, whoever answers with %s', async (_, ...replies) => {
  setServerVersion('1.7.36.0');
  serve(...replies);
  expect(await learnServerVersion()).toBe(false);
  expect(getServerVersion()).toBe('1.7.36.0');
});

test('asks as the gateway expects it', async () => {
  const gateway = serve('1.4.0.0');
  await learnServerVersion();
  const [address, request] = gateway.mock.lastCall!;
  expect(address).toBe('https://host.example/crm/ostrelshared/backend/commonwrapper.php');
  expect(request).toMatchObject({
    method: 'POST',
    body: '{"requestKey":"severVersion","sharedLocation":"ostrelshared"}',
  });
});

test('Cancel ends the probe and what its caller had in mind, and a late answer changes nothing', async () => {
  let answer = (_: Response) => {};
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)));
  const probe = learnServerVersion('at once');
  giveUpWaits();
  await expect(probe).rejects.toBeInstanceOf(Cancelled);
  answer(new Response('1.4.0.0'));
  await new Promise(resolve => setTimeout(resolve));
  expect(getServerVersion()).toBe(unknownServerVersion);
  expect(shownWait.value).toBeUndefined();
});

test('what the gateway has told early is taken once, and from no other gateway', async () => {
  const gateway = serve('1.7.36.0');
  await askGatewayEarly();
  coreSettings.serverUrl = 'https://other.example';
  await learnServerVersion();
  expect(gateway).toHaveBeenCalledTimes(2);
  await askGatewayEarly();
  await learnServerVersion();
  expect(gateway).toHaveBeenCalledTimes(3);
  expect(getServerVersion()).toBe('1.7.36.0');
  await learnServerVersion();
  expect(gateway).toHaveBeenCalledTimes(4);
});
