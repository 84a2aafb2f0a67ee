import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFirm, type Firm } from '../../gateway/firm';
import { Cancelled } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { signIn } from '../signin/authenticate';
import { readRows } from './back-end';
import { createContact } from './kinds/contacts';
import { save } from './save';
import { keepSession } from './session';

let firm: Firm;
let renewals: number;
const closed = async () =>
  Response.json({ TRVKOstrelMessage: { ReturnCode: '401', ReturnDesc: 'Unauthorized' } });
const calls = (name: string) => firm.journal.filter(({ service }) => service === name);

beforeEach(async () => {
  firm = createFirm();
  vi.stubGlobal('fetch', firm.fetch);
  setServerVersion('1.7.36.0');
  const signInAgain = () =>
    signIn({ userId: 'demo', password: 'demo', database: 'Sample Database', integrated: false });
  await signInAgain();
  renewals = 0;
  keepSession({
    async renew() {
      renewals++;
      await signInAgain();
    },
  });
  firm.sessions.clear();
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test('whatever meets the expired session waits for one renewal, and is asked once more', async () => {
  const pages = [1, 2, 3].map(page => readRows('GetContacts', { page }));
  const lists = await Promise.all([...pages, readRows('GetCountries')]);
  expect(renewals).toBe(1);
  expect(lists.map(rows => rows.length > 0)).toEqual([true, true, true, true]);
  expect(calls('GetContacts').map(({ body }) => body.page)).toEqual([1, 2, 3, 1, 2, 3]);
  expect(new Set(calls('GetContacts').map(({ body }) => body.sessionID)).size).toBe(2);
});

test.each([
  ['an answer', (proceed: () => Promise<Response>) => proceed()],
  ['a refusal of the Windows account', closed],
])('%s that comes after the renewal costs no second one', async (_, respond) => {
  let answerLate = () => {};
  firm.next('GetStates', async proceed => {
    const answer = await respond(proceed);
    await new Promise<void>(resolve => {
      answerLate = resolve;
    });
    return answer;
  });
  const late = readRows('GetStates');
  await readRows('GetContacts');
  Object.assign(settings, { AuthInfo: { ...settings.AuthInfo, integrated: true } });
  answerLate();
  expect(await late).not.toEqual([]);
  expect(renewals).toBe(1);
});

test('a session that ends again is renewed again', async () => {
  firm.next('GetContacts', proceed => proceed());
  firm.next('GetContacts', () => Response.json({ TRVKOstrelMessage: { ReturnCode: 'ErrInvalidSession' } }));
  expect(await readRows('GetContacts')).not.toEqual([]);
  expect(renewals).toBe(2);
});

test('a save is never sent twice: who saves does it again', async () => {
  await expect(save(createContact())).rejects.toBeInstanceOf(Cancelled);
  expect(renewals).toBe(1);
  expect(calls('CreateContacts')).toHaveLength(1);
});

test('a refused Windows account signs in again, and is told when that has not helped', async () => {
  const saveRefused = () => {
    firm.next('CreateContacts', closed);
    return save(createContact());
  };
  const refusal = { success: false, message: 'Unauthorized' };
  expect(await saveRefused()).toMatchObject(refusal);
  Object.assign(settings, { AuthInfo: { ...settings.AuthInfo, integrated: true } });
  await expect(saveRefused()).rejects.toBeInstanceOf(Cancelled);
  Object.assign(settings, { AuthInfo: { ...settings.AuthInfo, integrated: true } });
  expect(await saveRefused()).toMatchObject(refusal);
  expect(renewals).toBe(1);
});
