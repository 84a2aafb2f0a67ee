/*
 * Puts reads, look-ups, saves and deletions through a simulated firm and checks both directions:
 * what went out, and what callers make of the reply. The firm's journal keeps the requests, its
 * records are the raw rows, and next replaces the coming answer of one named service. A test
 * therefore queues an answer before the call that is to use it it up. Much of it is about telling
 * apart a refusal, an empty result and a reply that settles nothing.
 */
import { expect, test, vi } from 'vitest';
import { blockedClient, warnedClient } from '../../gateway/data/clients';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { useFirm } from '../testing';
import { read, readOnce } from './back-end';
import type { getCodeList as GetCodeList } from './code-lists';
import { NoAnswer } from './http';
import { activityKind, calendarKind } from './kinds/activities';
import { addressKind } from './kinds/addresses';
import { contactKind, createContact } from './kinds/contacts';
import { opportunityKind } from './kinds/opportunities';
import {
  findOwnRecords,
  getClientById,
  getContactById,
  getContactsFromClientById,
  getEmployeeById,
  getLookupValue,
  getOrganizationById,
  getProjectById,
  getWholeActivity,
  hasLeftList,
} from './look-ups';
import { change, newRecord } from './record';
import { SessionOver } from './reply';
import { erase, eraseDay, save } from './save';
import { checkWorkFlow } from './workflow';

/**
 * This is a function to call within a test, not the firm itself. The journal begins empty for each
 * test, which the checks on its length rely on.
 */
const firm = useFirm();

/** What the last request carried. */
const sent = () => firm().journal.at(-1)!.body as Record<string, unknown>;
/**
 * A save sends its records as an array under data. The tests here save one at a time, so the first
 * is the whole of it.
 */
const savedRecord = () => (sent().data as Record<string, unknown>[])[0]!;

test('a read asks with the usual parameters and those of its own', async () => {
  // The sort setting ends up in the request: 2 makes the order 'LastName, FirstName'. Search type
  // and page size are filled in without being passed.
  settings.SortName = 2;
  const contacts = await read(contactKind, 'GetContacts', { filter: 'partners', page: 2 });
  expect(sent()).toEqual({
    sessionID: 's',
    filter: 'partners',
    order: 'LastName, FirstName',
    searchType: 'ALL',
    page: 2,
    pagesize: 25,
    ServerUrl: expect.any(String),
  });
  expect(contacts).toEqual([]);
});

test('an edited client comes back with its new values, and its addresses too', async () => {
  const client = (await getClientById('F7'))!;
  expect(client.claddress.length).toBe(3);
  const [first, second, third] = client.claddress;
  // The new address list stands for the whole list. The first address is edited, the second is
  // passed on unchanged, and the third is left out, which means that it is to be deleted.
  const result = await save(
    change(client, {
      Name: 'Larkspur & Co.',
      claddress: [change(first!, { Address: 'Head office' }), second!],
    }),
  );
  expect(result).toMatchObject({ success: true, message: '', data: { Name: 'Larkspur & Co.' } });
  // Arrays must match in length here, so exactly two addresses travel: the edited one as 'U' and
  // the missing one as 'D'. The unchanged second one isn't sent.
  expect(savedRecord()).toMatchObject({
    transType: 'U',
    claddress: [{ transType: 'U' }, { transType: 'D' }],
  });

  const again = (await getClientById('F7'))!;
  // Both sides are sorted because the order of the addresses doesn't matter here.
  expect(again.claddress.map(({ Address }) => Address).sort()).toEqual(
    ['Head office', second!.Address].sort(),
  );
  expect(again.claddress.map(({ Address }) => Address)).not.toContain(third!.Address);
  // A change makes a new record. The one that was read keeps its old name, even after the save.
  expect(client.Name).not.toBe('Larkspur & Co.');
});

test('a new contact is known at once to whoever made it', async () => {
  const draft = change(createContact(), { FirstName: 'Uma', LastName: 'Quist', ClientID: 'F1' });
  const { data } = await save(draft);
  // The draft had only the ClientID. The company's name was added on the way, so callers should go
  // on with the returned data and not with their draft.
  expect(data).toMatchObject({ LastName: 'Quist', Company: 'Alder & Quay Development' });
  const mine = await read(contactKind, 'GetContacts', { searchType: 'ACTIVEMY', filter: 'quist' });
  expect(mine.map(({ ContactID }) => ContactID)).toEqual([draft.ContactID]);
  // The contact is found among the user's own because a row comes with it that ties it to employee
  // 00101.
  expect(mine[0]!.EMContactAssoc[0]).toMatchObject({ Employee: '00101', ContactID: draft.ContactID });

  expect(await erase(data)).toMatchObject({ success: true });
  expect(await getContactById(draft.ContactID)).toBeUndefined();
});

test('a new opportunity gets its key from the back end, and its dates come back as they went', async () => {
  const draft = newRecord(opportunityKind, { Name: 'Pier 9', OpenDate: '03/05/2026', Status: 'A' });
  const { data } = await save(draft);
  // The key goes out as null, and the reply brings the real one. The date leaves as month/day/year
  // and returns in ISO form, so 03/05/2026 is the fifth of March.
  expect(savedRecord()).toMatchObject({ transType: 'I', OpportunityID: null, OpenDate: '03/05/2026' });
  expect(data).toMatchObject({ OpportunityID: expect.stringMatching(/./), OpenDate: '2026-03-05T00:00:00' });
});

const throwing = (Message: string) => Response.json({ Message, ExceptionType: 'X' }, { status: 500 });
/**
 * This reply has status 200, as no other is given. The 401 stands only in the JSON between the
 * HTML tags, so the text itself has to be searched for it.
 */
const html401 =
  '<html>{"TRVKOstrelMessage":{"ReturnCode":"401","ReturnDesc":"Unauthorized: Access is denied due to invalid credentials"}}</html>';

// Each row gives a reply and words that the message must contain. Even a rejected fetch becomes a
// result with success false, so save doesn't throw in these cases.
test.each<[string, () => Response | Promise<Response>, string]>([
  ['a refusal', () => Response.json({ d: { success: false, message: 'Locked' } }), 'Locked'],
  ['a refusal without words', () => Response.json({ d: { success: false, message: null } }), 'no reason'],
  ['a reply without a success', () => Response.json({ d: [] }), 'no response'],
  ['an exception', () => throwing('Deadlock'), 'Deadlock'],
  ['an error', () => Response.json({ d: { Error: 'Not now' } }), 'Not now'],
  ['an empty reply', () => new Response(''), 'no response'],
  ['a web page', () => new Response('<html>Welcome to the hotel</html>'), 'no response'],
  ['a closed door', () => new Response(html401), 'Unauthorized'],
  ['silence', () => Promise.reject(new TypeError()), 'no response'],
])('%s is a save that failed, and says so', async (_, answer, words) => {
  const client = (await getClientById('F1'))!;
  const draft = change(client, { Name: 'Other' });
  firm().next('UpdateClients', answer);
  const result = await save(draft);
  expect(result.success).toBe(false);
  // The very same draft comes back, so nothing that the user entered is lost with the failure.
  expect(result.data).toBe(draft);
  expect(result.message).toContain(words);
  // The next save has a result of its own.
  expect(await save(draft)).toMatchObject({ success: true, message: '' });
});

// Rows without a third entry must give an empty list; the others must reject with that text. An
// error counts under the key ERROR here and under Error elsewhere, so both spellings have to be
// understood.
test.each<[string, object, string?]>([
  ['nothing', { d: null }],
  ['an empty list', { d: [] }],
  ['a status alone', { TRVKOstrelMessage: { ReturnCode: '1' } }],
  ['an error', { d: { ERROR: 'Not now' } }, 'Not now'],
  ['a text', { d: 'Out of memory' }, 'Out of memory'],
])('a reply with %s has no records', async (_, reply, refusal) => {
  firm().next('GetContacts', () => Response.json(reply));
  const contacts = read(contactKind, 'GetContacts');
  if (refusal) await expect(contacts).rejects.toThrow(refusal);
  else expect(await contacts).toEqual([]);
});

const message = 'Endpoint request timed out';

// None of these replies tells whether the request was carried out. Status 500 alone doesn't decide
// it: an exception saying 'Deadlock' is a plain failure above, while 'Timeout expired' leaves the
// matter open.
test.each<[string, () => Response]>([
  ['a list of nothing', () => Response.json({ d: [null] })],
  ['an empty record', () => Response.json({ d: {} })],
  ['a bare yes', () => Response.json({ d: true })],
  ['a record of somebody else', () => Response.json({ message })],
  ['an error page in JSON', () => Response.json({ message }, { status: 504 })],
  ['rows with an error status', () => Response.json({ d: [] }, { status: 403 })],
  ['a back end that ran out of time', () => throwing('Timeout expired.  The server is not responding.')],
])('%s is no answer to a read, and leaves a save open', async (_, answer) => {
  const client = (await getClientById('F1'))!;
  firm().next('GetContacts', answer);
  await expect(readOnce('GetContacts', {})).rejects.toBeInstanceOf(NoAnswer);
  // The same reply serves twice. A read rejects with NoAnswer, but a save resolves with
  // isUnanswered, since the change may have been made all the same.
  firm().next('UpdateClients', answer);
  expect(await save(change(client, { Name: 'Other' }))).toMatchObject({ isUnanswered: true });
});

test('a save after the end of the session has no result: nobody looked at it', async () => {
  const client = (await getClientById('F1'))!;
  // The blanks around the words are part of the test: the message must be recognised despite them.
  // The save then rejects, instead of returning a result with success false.
  firm().next('UpdateClients', () => Response.json({ d: { message: ' Invalid Session ' } }));
  await expect(save(client)).rejects.toBeInstanceOf(SessionOver);
});

test('a warning comes with the success', async () => {
  const client = (await getClientById(warnedClient))!;
  // A message alone is no sign of failure; only success decides.
  expect(await save(client)).toMatchObject({ success: true, message: expect.stringMatching(/./) });
});

test('the rules of the firm are asked before links change', async () => {
  expect(await checkWorkFlow((await getClientById('F1'))!)).toBe(true);
  // The question to the firm's rules is itself a request that carries the client as an update.
  expect(savedRecord().transType).toBe('U');

  // This is not awaited yet, because the promise settles only after the message box is answered.
  // Awaiting it here would block the test for good.
  const check = checkWorkFlow((await getClientById(blockedClient))!);
  await expect.poll(() => messages.value.length).toBe(1);
  expect(messages.value[0]).toMatchObject({ title: 'Error:', buttons: [{ text: 'Back' }] });
  messages.value[0]!.answer('errorUpdateClientCancel');
  expect(await check).toBe(false);
});

test('one day of a series is found among the others, by its begin', async () => {
  const calendar = await read(calendarKind, 'GetCalendar');
  const days = calendar.filter(({ RecurrenceInd }) => RecurrenceInd === 'Y');
  expect(days).toHaveLength(3);
  // The days of a series share one ActivityID, so the key alone would not tell them apart. The
  // start date has to pick the right one.
  for (const day of days) expect((await getWholeActivity(day))!.StartDate).toBe(day.StartDate);
  // Some back ends send the series itself, with the times of its first day.
  const [series] = firm().records.activities.filter(({ ActivityID }) => ActivityID === days[1]!.ActivityID);
  // Without an InstanceStartDate the row can't say which day it is. The result must then take both
  // dates from the day that was asked for.
  firm().next('GetActivities', () => Response.json({ d: [{ ...series, InstanceStartDate: null }] }));
  const { StartDate, InstanceStartDate } = days[1]!;
  expect(await getWholeActivity(days[1]!)).toMatchObject({ StartDate, InstanceStartDate });
  await eraseDay(days[1]!);
  expect(await getWholeActivity(days[1]!)).toBeUndefined();
});

test('a look-up takes the very key, not one that begins with it', async () => {
  // The filter '1' may also bring rows such as employee '10', so the result has to be compared
  // with the whole key.
  expect(await getEmployeeById('1')).toMatchObject({ Employee: '1' });
  expect(sent()).toMatchObject({ filter: '1', order: 'FirstLast' });
  // The server's version decides which service is asked: with this one it is GetEmployees.
  setServerVersion('1.6.0.0');
  expect(await getEmployeeById('10')).toMatchObject({ Employee: '10' });
  expect(firm().journal.at(-1)!.service).toBe('GetEmployees');

  expect(await getContactsFromClientById('F1', 'F1C2')).toMatchObject({ ContactID: 'F1C2' });
  // The contact exists, as the line before shows, but it belongs to client F1. Under F2 it must
  // not be found.
  expect(await getContactsFromClientById('F2', 'F1C2')).toBeUndefined();
  expect(await getOrganizationById('BOS')).toBeUndefined();
  expect(await getLookupValue('account', '511.00')).toMatchObject({ Desc: 'Consultants' });
  const permit = { DataType: 'UDIC_Permit', Name: 'custPermit', InfoCenterArea: 'Clients', Label: '' };
  // The field's description is translated for the request: DataType becomes lookuptype, Name
  // becomes custcolname and InfoCenterArea becomes custInfoCenterArea.
  await findOwnRecords(permit, 'x');
  expect(sent().hash).toEqual({
    lookuptype: 'UDIC_Permit',
    custcolname: 'custPermit',
    custInfoCenterArea: 'Clients',
    filter: 'x',
  });
});

test('without a key nothing is asked', async () => {
  expect([await getContactById(''), await getProjectById(null)]).toEqual([undefined, undefined]);
  // An empty or null key ends the look-up before any request is made.
  expect(firm().journal).toEqual([]);
});

test('one occurrence goes, the others of its series stay', async () => {
  const isOccurrence = ({ RecurrenceInd }: { RecurrenceInd?: unknown }) => RecurrenceInd === 'Y';
  const [first, ...others] = firm()
    .records.activities.filter(isOccurrence)
    .map(({ ActivityID }) => ActivityID);
  // Makes sure that the occurrences really share one key. Otherwise deleting by the key alone
  // would pass this test too.
  expect(others).toEqual(Array(others.length).fill(first));
  const find = () =>
    read(activityKind, 'GetActivities', { filter: { StartDays: -1, EndDays: 7, search: '', id: first } });
  const series = await find();
  firm().next('DeleteActivityRecurrInstance', () =>
    Response.json({ d: { success: false, message: 'Locked' } }),
  );
  // A refusal with success false is passed on with its message.
  expect(await eraseDay(series[1]!)).toMatchObject({ success: false, message: 'Locked' });
  // Whatever else comes back, it has gone.
  firm().next('DeleteActivityRecurrInstance', async proceed => {
    // The real deletion runs first, and only its reply is swapped for one without a success. For a
    // deleted day that counts as done, whereas a save with such a reply fails.
    await proceed();
    return Response.json({ d: { ActivityID: first } });
  });
  expect(await eraseDay(series[1]!)).toMatchObject({ success: true });
  const starts = series.map(({ InstanceStartDate }) => InstanceStartDate);
  // Just the start of the second occurrence may be missing; all the others must still be there.
  expect((await find()).map(({ InstanceStartDate }) => InstanceStartDate).sort()).toEqual(
    starts.filter(start => start !== starts[1]).sort(),
  );
});

test('an address can be saved by itself', async () => {
  const address = newRecord(addressKind, { ClientID: 'F2', Address: 'Yard', CLAddressID: 'A99' });
  // The address goes out as a record of its own, not within its client, and is then found among
  // the addresses of F2.
  expect((await save(address)).success).toBe(true);
  expect((await read(addressKind, 'GetCLAddress', { ClientID: 'F2' })).map(row => row.Address)).toContain(
    'Yard',
  );
});

test('a drop-down keeps a value that has left its list', () => {
  const choices = [{ Code: '1', DataValue: 'Brick' }];
  // Values are compared with DataValue and not with Code. An empty value, as in the last check,
  // never counts as one that has left.
  expect(hasLeftList('Timber', choices)).toBe(true);
  expect(hasLeftList('Brick', choices)).toBe(false);
  expect(hasLeftList('', choices)).toBe(false);
});

test('a list of choices is asked for once, but again after a failure or when it came empty', async () => {
  // Lists already fetched are remembered within the module, so it is loaded anew to begin with
  // none. That is why the import at the top takes only the type.
  vi.resetModules();
  const { getCodeList }: { getCodeList: typeof GetCodeList } = await import('./code-lists');
  // The reset gives the new modules a settings object of their own. A session set on the one
  // imported above would not reach them.
  const fresh = await import('../shell/settings');
  fresh.settings.sessionID = 's';
  firm().next('GetEmployeeRole', () => Response.json({ d: { Error: 'Not now' } }));
  await expect(getCodeList('GetEmployeeRole')).rejects.toThrow('Not now');
  firm().next('GetEmployeeRole', () => Response.json({ d: null }));
  // The one entry is the blank choice, which is put in front even when the back end sends nothing.
  expect(await getCodeList('GetEmployeeRole')).toHaveLength(1);
  const [none, ...roles] = await getCodeList('GetEmployeeRole');
  expect(none).toMatchObject({ Code: ' ', Description: '' });
  expect(roles.length).toBeGreaterThan(2);
  expect(await getCodeList('GetEmployeeRole')).toEqual([none, ...roles]);
  // Four calls made three requests: one failed, one came back empty and one brought the roles. The
  // fourth was answered from memory.
  expect(firm().journal.length).toBe(3);

  const provinces = await getCodeList('GetStates', 'CA');
  expect(provinces.map(({ Description }) => Description)).toContain('Ontario');
  // The list for 'CA' was fetched just before, yet this call must not get it. What is remembered
  // has to depend on the argument as well as on the service.
  expect((await getCodeList('GetStates')).map(({ Description }) => Description)).toContain('Ohio');
});
