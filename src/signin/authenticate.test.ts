/*
 * Signs in against a simulated firm whose fetch replaces the global one, then looks at the session
 * in `settings` and at the requests that the firm has journalled. `signIn` leaves the session and
 * its accepted parameters in `settings`, and `signInAgain` sends those once more, so tests of the
 * second call the first beforehand. Both share `settings` and the server version, which are set
 * anew before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFirm, type Firm } from '../../gateway/firm';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { SignInRefused, signIn, signInAgain } from './authenticate';

let firm: Firm;
beforeEach(() => {
  firm = createFirm();
  vi.stubGlobal('fetch', firm.fetch);
  setServerVersion('1.7.36.0');
  Object.assign(settings, { sessionID: '', AuthInfo: undefined, ConnInfoXML: undefined });
});
afterEach(() => {
  // The http row puts an own `subtle` on `crypto`, which hides the inherited one. Deleting it
  // brings the browser's back, and does nothing after the other tests.
  Reflect.deleteProperty(crypto, 'subtle');
  vi.unstubAllGlobals();
});

const credentials = { userId: 'demo', password: 'demo', database: 'Sample Database', integrated: false };
const attempts = () => firm.journal.map(({ body }) => body);

test('what the back end accepted opens the next session, too', async () => {
  await signIn(credentials);
  const first = settings.sessionID;
  expect(firm.sessions.has(first)).toBe(true);
  await signInAgain();
  expect(settings.sessionID).not.toBe(first);
  expect(firm.sessions.has(settings.sessionID)).toBe(true);
});

test.each([
  ['https', () => {}],
  ['http', () => Object.defineProperty(crypto, 'subtle', { value: undefined, configurable: true })],
])('over %s an account with an old digest is upgraded, and then opens with the new one', async (_, open) => {
  open();
  await signIn({ ...credentials, userId: 'veteran' });
  // The first attempt sends the SHA-256 digest of "VETERANdemo". The second sends the SHA-1 digest
  // of "demo" and hands over the first as `newPswdHash`: 32 bytes make 64 digits, where SHA-1
  // would make 40.
  expect(attempts()).toMatchObject([
    { update: false, newPswdHash: '' },
    { update: true, newPswdHash: expect.stringMatching(/^[0-9a-f]{64}$/) },
  ]);
  await signInAgain();
  // Two attempts came from `signIn`. `signInAgain` never retries, so the third request has to
  // carry the new digest already.
  expect(attempts()).toHaveLength(3);
});

test.each([
  ['a wrong password', { password: 'guess' }, 'user name or password you entered is unknown'],
  ['an expired password', { userId: 'expired' }, 'Your password has expired'],
])('%s is refused with its reason', async (_, wrong, reason) => {
  const refusal = signIn({ ...credentials, ...wrong });
  await expect(refusal).rejects.toBeInstanceOf(SignInRefused);
  await expect(refusal).rejects.toThrow(reason);
  expect(settings.sessionID).toBe('');
});

test('an empty password is sent as nothing, not as its digest', async () => {
  await signIn({ ...credentials, password: '' }).catch(() => {});
  expect(attempts()[0]).toMatchObject({ password: '' });
});

test.each([
  ['breaks down', () => Response.json({ TRVKOstrelMessage: { ReturnCode: '500' } })],
  ['throws', () => Response.json({ ExceptionType: 'E', Message: 'No database' }, { status: 500 })],
  ['is cut off', () => Promise.reject(new TypeError())],
  ['sends nothing', () => Response.json({ d: null })],
  ['neither lets the user in nor says why not', () => Response.json({ d: {} })],
])('a server that %s has refused nobody', async (_, answer) => {
  // Without an earlier sign-in there is no `AuthInfo`, and `signInAgain` would refuse by itself
  // without asking the firm.
  await signIn(credentials);
  firm.next('Authenticate', answer);
  const failure = await signInAgain().catch((error: unknown) => error);
  // Had the sign-in succeeded, `failure` would be undefined, which the next line alone would let
  // pass.
  expect(failure).toBeInstanceOf(Error);
  expect(failure).not.toBeInstanceOf(SignInRefused);
});

test('an old gateway is asked through its older service, then and later', async () => {
  firm.options.gatewayVersion = '1.0.3.0';
  // Below 1.1 `send` takes the XML service, and the second sign-in repeats the `ConnInfoXML` that
  // the first has stored.
  setServerVersion('1.0.3.0');
  await signIn(credentials);
  await signInAgain();
  expect(firm.journal.map(({ service }) => service)).toEqual(['GetCurrentUserInfo', 'GetCurrentUserInfo']);
});
