/*
 * Sends requests through the fetch of a firm and checks which are accepted, which are refused and
 * what becomes of the records. Each test gets a new firm with the session "s" already open, and
 * the app's settings and server version are set to match it. The helper send posts a body as it
 * is, while call puts the parameters into the envelope first. A request that breaks the contract
 * comes back as Message and is kept in firm.complaints. One that is merely refused for its data
 * comes back in d and leaves no complaint.
 */
import { beforeEach, expect, test } from 'vitest';
import { activityKind } from '../../src/data/kinds/activities.ts';
import { clientKind } from '../../src/data/kinds/clients.ts';
import { contactKind } from '../../src/data/kinds/contacts.ts';
import { opportunityKind } from '../../src/data/kinds/opportunities.ts';
import { readRecord, writeRecord } from '../../src/data/record.ts';
import { settings } from '../../src/shell/settings.ts';
import { setServerVersion } from '../../src/shell/versions.ts';
import { createFirm, type Firm } from '../firm.ts';

let firm: Firm;

beforeEach(() => {
  firm = createFirm();
  // Entered directly, so that no test has to log in. The requests below carry this key as their
  // sessionID.
  firm.sessions.set('s', firm.options.users[0]!);
  // The settings object is shared by all tests in this module, so its values are overwritten in
  // place before each one.
  Object.assign(settings, firm.options.configuration, { VersionInfo: firm.options.versionInfo });
  setServerVersion(firm.options.gatewayVersion);
});

/**
 * Faults arrive in the parsed answer too, so callers look for Message or d and need not catch
 * anything.
 */
async function send(service: string, body: object) {
  const address = `https://host.example/ostrelshared/backend/jsonproxy.php?service=${service}`;
  return (await firm.fetch(address, { method: 'POST', body: JSON.stringify(body) })).json();
}

const ServerUrl = 'https://host.example';
const call = (service: string, parameters: object) => send(service, { Ostrel: { ServerUrl, ...parameters } });

const page = { sessionID: 's', page: 1, pagesize: 25 };
/**
 * A complete set of parameters for GetClients. Tests spread it and spoil one value, so that the
 * fault they see is the one they caused.
 */
const search = { ...page, filter: '', order: 'Name', searchType: 'ALL' };
const byKey = { ...page, order: 'Name' };

// The first column is both the title of the test and the text that Message must contain.
test.each<[fault: string, service: string, parameters: object]>([
  ['"Page" is unknown; did you mean "page"?', 'GetClients', { ...search, Page: 1 }],
  ['"filter" is missing', 'GetOrgs', { sessionID: 's' }],
  ['"SessionID" is unknown; did you mean "sessionID"?', 'GetClientType', { SessionID: 's' }],
  ['"sessionID" is unknown; did you mean "SessionID"?', 'GetCurrencyConfig', { sessionID: 's' }],
  ['"page" is "1", but must be a whole number', 'GetClients', { ...search, page: '1' }],
  ['"searchType" is "ACTIVE"', 'GetClients', { ...search, searchType: 'ACTIVE' }],
  ['"searchType" is "ACTIVEMY"', 'GetOpportunities', { ...search, searchType: 'ACTIVEMY' }],
  ['"ids" is "F1", but must be a list of keys', 'GetClientsByID', { ...byKey, ids: 'F1' }],
  ['"filter": "EndDays" is missing', 'GetCalendar', { ...byKey, filter: { StartDays: 1, search: '' } }],
  ['There is no service "GetEverything"', 'GetEverything', page],
])('%s', async (fault, service, parameters) => {
  const { Message } = await call(service, parameters);
  expect(Message).toContain(fault);
  // The complaint must be the same text as the answer and the only one, so a single bad request is
  // noted once.
  expect(firm.complaints).toEqual([Message]);
});

test('each gateway wants its own envelope, and knows the words of its time', async () => {
  expect(await send('GetClients', search)).toHaveProperty(
    'Message',
    expect.stringContaining('in the envelope'),
  );
  // The envelope alone is not enough, as it must also carry ServerUrl, which call adds and send
  // does not.
  expect(await send('GetClients', { Ostrel: search })).toHaveProperty(
    'Message',
    'GetClients: "ServerUrl" is missing',
  );
  // Changed on the firm in use: the version is looked at with each request, so the same bare body
  // that was refused above is now accepted.
  firm.options.gatewayVersion = '1.0.3.0';
  expect(await send('GetClients', search)).toHaveProperty('d');
  expect(await call('GetClients', search)).toHaveProperty('Message', expect.stringContaining('without'));
  const active = { ...search, searchType: 'ACTIVEALL' };
  expect(await send('GetClients', active)).toHaveProperty('Message', expect.stringContaining('["ALL","MY"]'));
});

/**
 * For each kind: the app's description of it, the service that reads it by key, and the key of a
 * record that a new firm holds.
 */
const kinds = {
  Contacts: [contactKind, 'GetContactsByID', 'F1C1'],
  Clients: [clientKind, 'GetClientsByID', 'F1'],
  Opportunities: [opportunityKind, 'GetOpportunitiesByID', 'P1'],
} as const;

/** What the app would send to save a record just as it is. */
async function write(kind: keyof typeof kinds) {
  const [recordKind, service, key] = kinds[kind];
  // Only one key is asked for, so the record is the first entry of d.
  const { d } = await call(service, { ...byKey, ids: [key] });
  return writeRecord(readRecord(recordKind, d[0]));
}

/**
 * A complete link between the client F1 and an employee. The cases below each spoil one property
 * of a copy.
 */
const link = { transType: 'I', Employee: '00126', ClientID: 'F1', Relationship: '', RelationshipDesc: '' };

// The values are laid over a record that is otherwise sent unchanged. A property set to undefined
// is dropped by JSON.stringify, so that case reaches the gateway without any transType.
test.each<[fault: string, action: 'Create' | 'Update', kind: keyof typeof kinds, values: object]>([
  ['"Company" is unknown', 'Update', 'Contacts', { Company: 'Alder' }],
  ['"Revenue" is "12.5", but must be a number', 'Update', 'Opportunities', { Revenue: '12.5' }],
  ['"OpenDate" is "2026-03-05"', 'Update', 'Opportunities', { OpenDate: '2026-03-05' }],
  ['"OpenDate" is ""', 'Update', 'Opportunities', { OpenDate: '' }],
  [
    '"EMClientAssoc": "transType" is missing',
    'Update',
    'Clients',
    { EMClientAssoc: [{ ...link, transType: undefined }] },
  ],
  [
    'the ClientID "F2" in place of "F1"',
    'Update',
    'Clients',
    { EMClientAssoc: [{ ...link, ClientID: 'F2' }] },
  ],
  ['the ClientID "" in place of "F1"', 'Update', 'Clients', { EMClientAssoc: [{ ...link, ClientID: '' }] }],
])('%s', async (fault, action, kind, values) => {
  const sent = { ...(await write(kind)), ...values };
  // A deep copy is needed, since comparing the records with themselves would pass even if the
  // refused call had changed them.
  const before = structuredClone(firm.records);
  expect((await call(action + kind, { sessionID: 's', data: [sent] })).Message).toContain(fault);
  expect(firm.records).toEqual(before);
});

test('a record that is there already is refused, and nobody is to blame', async () => {
  const before = structuredClone(firm.records);
  const { d } = await call('CreateClients', { sessionID: 's', data: [await write('Clients')] });
  // The request itself keeps the contract and only meets a key that exists, so the refusal stands
  // in d and the list of complaints stays empty.
  expect(d).toMatchObject({ success: false, message: 'There is a record with the ClientID "F1" already' });
  expect([firm.records, firm.complaints]).toEqual([before, []]);
});

test('what comes with a record counts only if that has changed', async () => {
  const client = { ...(await write('Clients')), EMClientAssoc: [link] };
  const isLinked = () =>
    firm.records.clientEmployees.some(row => row.ClientID === 'F1' && row.Employee === '00126');
  // Both rounds use the same firm, and their order matters. With an empty transType the call
  // succeeds but the link is ignored, and "U" then creates it. The other way round the link would
  // already be there when its absence is checked.
  for (const transType of ['', 'U']) {
    expect(await call('UpdateClients', { sessionID: 's', data: [{ ...client, transType }] })).toHaveProperty(
      'd',
    );
    expect(isLinked()).toBe(transType === 'U');
  }
});

test('an occurrence that becomes an activity of its own leaves its series, whose other days stay', async () => {
  // Reads the rows anew at each call, so the same function shows the series before and after the
  // save.
  const starts = () =>
    firm.records.activities.filter(row => row.ActivityID === 'A100').map(row => row.InstanceStartDate);
  const [first, ...others] = starts();
  // Names the series and the day that the new activity N1 replaces, here the first start date of
  // A100.
  const exception = { transType: 'I', ActivityID: 'A100', StartDate: first, CreateUser: null, ModDate: null };
  const activity = writeRecord(
    readRecord(activityKind, { ActivityID: 'N1', RecurrID: 'A100', StartDate: first }),
  );
  const save = (RecurrActivityException: object[]) =>
    call('CreateActivities', { sessionID: 's', data: [{ ...activity, RecurrActivityException }] });

  expect(await save([exception])).toHaveProperty('d.success', true);
  expect(starts()).toEqual(others);
  const gone = { ActivityID: 'A100', StartDate: first };
  // The save has already taken this day out of the series, so deleting the same occurrence finds
  // nothing.
  expect((await call('DeleteActivityRecurrInstance', { sessionID: 's', data: [gone] })).Message).toContain(
    'no occurrence',
  );
});

test('who is linked already can be left out of a look-up', async () => {
  const hash = { lookuptype: 'employee', custcolname: '', custInfoCenterArea: '', filter: '' };
  const find = async (more: object) => {
    // The page must be large enough for everybody. With a short page, a person left out would be
    // replaced by the next in line, and the comparison below would fail.
    const { d } = await call('GetLookupHash', { ...page, pagesize: 500, hash: { ...hash, ...more } });
    return d.map(({ Key }: { Key: string }) => Key) as string[];
  };
  // With all three keys empty nobody is left out, which gives the list that the others are
  // compared with.
  const everybody = await find({ notOppId: '', notClientId: '', notContactId: '' });
  const { opportunityEmployees, clientEmployees, contactEmployees } = firm.records;
  for (const [more, links, column] of [
    [{ notOppId: 'P1' }, opportunityEmployees, 'OpportunityID'],
    [{ notClientId: 'F1' }, clientEmployees, 'ClientID'],
    [{ notContactId: 'F1C1' }, contactEmployees, 'ContactID'],
  ] as const) {
    // Each of these objects has a single property, and its value is the key whose links are looked
    // up.
    const [key] = Object.values(more);
    const linked = links.filter(row => row[column] === key).map(row => row.Employee as string);
    // If nobody were linked, the expected list would equal everybody, and the test would pass even
    // if the key had no effect.
    expect(linked.length).toBeGreaterThan(0);
    expect(await find(more)).toEqual(everybody.filter(id => !linked.includes(id)));
  }
});
