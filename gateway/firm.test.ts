/*
 * Calls a firm through its fetch, as an app would, and looks inside it only to compare answers
 * with its records, options and sessions. A new firm for each test keeps a changed digest, an open
 * session or a queued answer from reaching the next one. Signing in and searching build on call,
 * which wraps the parameters as jsonproxy.php takes them; the connection text and the HEAD request
 * go to fetch directly.
 */
import { sha1 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { beforeEach, expect, test } from 'vitest';
import { createFirm, type Firm } from './firm.ts';

/**
 * The doubled slash is accepted because readCall looks for the backend folder anywhere in the path
 * and allows repeated slashes within it.
 */
const gateway = 'https://host.example/crm//ostrelshared/backend';
let firm: Firm;

beforeEach(() => {
  firm = createFirm();
});

async function call(service: string, parameters: object) {
  const answer = await firm.fetch(`${gateway}/jsonproxy.php?service=${service}`, {
    method: 'POST',
    body: JSON.stringify({ Ostrel: { ServerUrl: gateway, ...parameters } }),
  });
  return { status: answer.status, ...(await answer.json()) };
}

/**
 * The id is put in capitals before the password, so demo with demo hashes the text DEMOdemo. The
 * password keeps its case, and Demo gives another digest.
 */
const current = (id: string, password: string) =>
  bytesToHex(sha256(utf8ToBytes(id.toUpperCase() + password)));

const signIn = async (username: string, password: string, upgrade = {}) =>
  (
    await call('Authenticate', {
      username,
      password,
      databaseDesc: 'Sample Database',
      integrated: false,
      domain: '',
      uiCulture: 'en-US',
      update: false,
      newPswdHash: '',
      ...upgrade,
    })
  ).d;

const refused = { ERROR: 'Invalid login attempt', ErrCode: 'ErrLoginWithMessage' };

test.each([
  ['demo', current('demo', 'demo'), { Token: expect.stringMatching(/^\w{32}$/) }],
  ['demo', current('demo', 'Demo'), refused],
  ['demo', 'demo', refused],
  ['demo', '', refused],
  ['nobody', current('nobody', 'demo'), refused],
  ['expired', current('expired', 'demo'), { LoginMessage: 'expired' }],
])('%s signs in with %j', async (id, password, reply) => {
  expect(await signIn(id, password)).toEqual(reply);
});

test('a password with an older digest is accepted once with that, and with the new one from then on', async () => {
  const newPswdHash = current('veteran', 'demo');
  // The older digest is SHA-1 of the password alone, without the id.
  const older = bytesToHex(sha1(utf8ToBytes('demo')));
  const upgrade = { update: true, newPswdHash };
  // These five sign-ins share one firm and must keep their order. The new digest is refused until
  // the older one arrives together with update and newPswdHash. After that third sign-in the same
  // request is refused, and the first one succeeds.
  expect(await signIn('veteran', newPswdHash)).toEqual(refused);
  expect(await signIn('veteran', older, { update: true })).toEqual(refused);
  expect(await signIn('veteran', older, upgrade)).toHaveProperty('Token');
  expect(await signIn('veteran', older, upgrade)).toEqual(refused);
  expect(await signIn('veteran', newPswdHash)).toHaveProperty('Token');
});

test('the oldest gateways take the connection text', async () => {
  const ask = async (password: string) => {
    const xml = `<OstrelConnInfo><userName>demo</userName><encPassword>${password}</encPassword></OstrelConnInfo>`;
    // Without an Ostrel member the whole body is the call, and its first key names the service.
    const body = JSON.stringify({ GetCurrentUserInfo: { ConnInfoXML: xml } });
    return (await firm.fetch(`${gateway}/xml2json.php`, { method: 'POST', body })).json();
  };
  expect(await ask('')).toMatchObject({ TRVKOstrelMessage: { ReturnCode: 'ErrLoginVal' } });
  const { ROW } = await ask(current('demo', 'demo'));
  expect(firm.sessions.get(ROW['@attributes'].SessionID)?.id).toBe('demo');
});

const query = { filter: '', searchType: 'ALL', order: 'LastName, FirstName', page: 1, pagesize: 25 };

async function findContacts(parameters: object) {
  const { Token: sessionID } = await signIn('demo', current('demo', 'demo'));
  return (await call('GetContacts', { sessionID, ...query, ...parameters })).d as Record<string, string>[];
}

test.each([{ sessionID: '' }, { sessionID: 'guessed' }])('%j opens nothing', async session => {
  const invalid = { status: 500, Message: 'Invalid Session', ExceptionType: expect.any(String) };
  expect(await call('GetContacts', { ...query, ...session })).toEqual(invalid);
});

test('pages follow each other without a gap, and the last one is not full', async () => {
  const pages = [await findContacts({}), await findContacts({ page: 2 }), await findContacts({ page: 3 })];
  expect(pages.map(page => page.length)).toEqual([25, 25, firm.records.contacts.length - 50]);
  const names = pages.flat().map(contact => contact.LastName!);
  // The copy matters: sort works in place, so sorting names itself would compare the array with
  // itself.
  expect(names).toEqual([...names].sort(new Intl.Collator('en').compare));
  // Equal last names could hide a contact that two pages repeat; the set of IDs would then be
  // smaller than the table.
  expect(new Set(pages.flat().map(contact => contact.ContactID)).size).toBe(firm.records.contacts.length);
  expect(await findContacts({ page: 4 })).toEqual([]);
});

test.each([
  [{ filter: "o'dw" }, ["O'Dwyer"]],
  [{ filter: 'brannoc adler' }, ['Adler']],
  [{ filter: 'brannoc', searchType: 'ACTIVEALL' }, ['Adeyemi', 'Adler', 'Dahl', 'Santangelo']],
  [{ filter: 'harbor', searchType: 'MY' }, []],
  [{ filter: 'pike', searchType: 'ACTIVEMY' }, []],
  [{ filter: 'pike novák' }, ['Novák']],
])('%j finds %j', async (search, names) => {
  expect((await findContacts(search)).map(contact => contact.LastName)).toEqual(names);
});

test('the next answers can be others, late or none', async () => {
  const ask = () => call('GetVersionInfo', {});
  // Queued answers are used up in this order, one for each call. The second holds the real answer
  // back by a timer, the third rejects as a lost connection does, and the fourth call finds the
  // queue empty.
  firm.next('GetVersionInfo', () => Response.json({ d: { Error: 'Not now' } }));
  firm.next('GetVersionInfo', proceed => new Promise(resolve => setTimeout(() => resolve(proceed()))));
  firm.next('GetVersionInfo', () => Promise.reject(new TypeError('Failed to fetch')));
  expect((await ask()).d).toEqual({ Error: 'Not now' });
  expect((await ask()).d).toEqual(firm.options.versionInfo);
  await expect(ask()).rejects.toThrow('Failed to fetch');
  expect((await ask()).d).toEqual(firm.options.versionInfo);
});

test('whoever gives a request up waits no longer', async () => {
  const abort = new AbortController();
  // This answer never settles, so only the abort can end the request.
  firm.next('HEAD', () => new Promise(() => {}));
  const answer = firm.fetch('https://host.example/crm', { method: 'HEAD', signal: abort.signal });
  abort.abort();
  await expect(answer).rejects.toThrow(DOMException);
});
