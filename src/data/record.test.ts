/*
 * Follows a record from a back end row to a save and back. Rows become records through readRecord
 * or newRecord, change makes drafts, writeRecord shows what would be sent, and settle takes in the
 * reply. The kinds are the program's own, so a column changed there can fail a test here. Settings
 * and versions are shared between the tests and must be set before the call that depends on them.
 */
import { beforeEach, expect, test } from 'vitest';
import { settings } from '../shell/settings';
import { activityKind, calendarKind } from './kinds/activities';
import { addressKind } from './kinds/addresses';
import { clientKind, createClient } from './kinds/clients';
import { contactEmployeeKind, contactKind, createContact } from './kinds/contacts';
import { opportunityKind } from './kinds/opportunities';
import { employeeKind, employeeLookupKind } from './kinds/staff';
import {
  change,
  changeColumns,
  keyOf,
  markChanged,
  newRecord,
  readRecord,
  settle,
  writeRecord,
} from './record';

beforeEach(() => {
  Object.assign(settings, { Employee: '00101', UserId: 'DEMO' });
});

/**
 * Gives a record with new row keys at each call. Rows put back into it must come from the same
 * call, because change tells rows apart by key.
 */
const acme = () =>
  readRecord(clientKind, {
    ClientID: 'K1',
    Name: 'Acme',
    Memo: null,
    ClientInd: null,
    CLAddressRow: [
      { CLAddressID: 'A1', ClientID: 'K1', Address: 'Main', Phone: '555-0100' },
      { CLAddressID: 'A2', ClientID: 'K1', Address: 'Yard' },
      { CLAddressID: 'A3', ClientID: 'K1', Address: 'Depot' },
      { CLAddressID: 'A4', ClientID: 'K1', Address: 'Old' },
    ],
  });

test('a save carries every field, and of the child rows only what happened to them', () => {
  const client = acme();
  const [main, yard, depot, old] = client.claddress;
  const renamed = change(main!, { Address: 'Head office' });
  const added = newRecord(addressKind, { ClientID: 'K1', Address: 'Quay' });
  let draft = change(client, { claddress: [added, renamed, yard!, depot!] });
  // Rows join the removed ones in the order in which they go: Old with the first change, Depot
  // with this one, hence the order of the deletions below. The renamed row has kept the key of
  // main, so it isn't taken for a removal.
  draft = change(draft, { claddress: [added, renamed, yard!] });

  const written = writeRecord(draft);
  expect(written).toMatchObject({ ClientID: 'K1', Name: 'Acme', Memo: null, WebSite: null, transType: 'U' });
  // What a row leaves out has its usual value; what it says is nothing stays nothing.
  expect(written).toMatchObject({ VendorInd: 'N', ClientInd: null });
  expect(written).toMatchObject({ EMClientAssoc: [], Contacts: [] });
  const rows = written.claddress as Record<string, unknown>[];
  expect(rows.map(row => [row.transType, row.Address])).toEqual([
    ['I', 'Quay'],
    ['U', 'Head office'],
    ['D', 'Old'],
    ['D', 'Depot'],
  ]);
  expect(rows[1]).toMatchObject({ _originalValues: { Address: 'Main' }, Phone: '555-0100' });
  // The record on show is as it was.
  expect(client.claddress).toEqual([main, yard, depot, old]);
});

test('a value for a column that the kind lacks is not lost in silence', () => {
  expect(() => changeColumns(acme(), { Nickname: 'Ace' })).toThrow('no column "Nickname"');
});

test('a row that was never saved, or that comes back, is not removed', () => {
  const client = acme();
  const added = newRecord(addressKind, { Address: 'Quay' });
  // The four saved rows now count as removed. The added one doesn't, as there is nothing stored to
  // delete. Putting the four back clears the removals, because change drops those whose key is in
  // the list again.
  const emptied = change(change(client, { claddress: [added] }), { claddress: [] });
  const restored = change(emptied, { claddress: client.claddress });
  expect(writeRecord(restored).claddress).toEqual([]);
});

test('a value that is set back is no change', () => {
  const draft = change(acme(), { Name: 'Acme Ltd.' });
  expect(writeRecord(draft).transType).toBe('U');
  // The mark comes from comparing the fields with the record as it was read, however often change
  // was called. What markChanged sets wins over that comparison.
  expect(writeRecord(change(draft, { Name: 'Acme' })).transType).toBe('');
  expect(writeRecord(markChanged(acme())).transType).toBe('U');
});

test('what is accepted has nothing left to save, and keeps its place in a list', () => {
  const client = acme();
  const draft = change(client, {
    Name: 'Acme Ltd.',
    claddress: [newRecord(addressKind, { Address: 'Quay' }), ...client.claddress.slice(1)],
  });
  // An empty CLAddressRow is taken as rows left out, so the draft's four addresses stay and are
  // settled one by one. The removal of A1 is forgotten. ClientID becomes K2 because the reply is
  // laid over the record's own values.
  const saved = settle(draft, { ClientID: 'K2', ModUser: 'DEMO', CLAddressRow: [] });
  expect(saved).toMatchObject({ ClientID: 'K2', Name: 'Acme Ltd.', ModUser: 'DEMO' });
  expect(keyOf(saved)).toBe(keyOf(client));
  expect(writeRecord(saved)).toMatchObject({ transType: '', claddress: [] });
  const [quay] = saved.claddress;
  const [renamed] = settle(saved, { CLAddressRow: [{ CLAddressID: 'A9', Address: 'Quay 2' }] }).claddress;
  expect(quay!._originalValues).toEqual({ Address: 'Quay' });
  expect(renamed).toMatchObject({ CLAddressID: 'A9', _originalValues: { Address: 'Quay 2' } });
});

test('new contacts have a key and aren’t marked as new; new clients have both', () => {
  const link = { transType: 'I', Employee: '00101' };
  const contact = createContact();
  expect(contact.ContactID).toMatch(/^DEMO\d+$/);
  expect(writeRecord(contact)).toMatchObject({
    transType: 'U',
    Source: 'VoduzaDAZ',
    EMContactAssoc: [{ ...link, ContactID: '' }],
  });
  expect(writeRecord(createClient())).toMatchObject({
    transType: 'I',
    ClientID: expect.stringMatching(/^DEMO\d+$/),
    EMClientAssoc: [{ ...link, ClientID: '' }],
  });
});

test('names and dates that the back end works out are never sent', () => {
  const contact = readRecord(contactKind, { ContactID: 'C1', Company: 'Acme', VendorName: 'Bolt' });
  expect(contact).toMatchObject({ ContactID: 'C1', Company: 'Acme' });
  expect(writeRecord(contact)).not.toHaveProperty('Company');
  const row = { ActivityID: 'A1', RecurrenceInd: 'Y', OwnerName: 'Ines' };
  const sent = writeRecord(readRecord(activityKind, row));
  expect(sent).toMatchObject({ ActivityID: 'A1', WBS2: ' ', WBS3: ' ', EMActivity: [], ContactActivity: [] });
  for (const name of ['RecurrenceInd', 'OwnerName', 'StartDateSorted']) expect(sent).not.toHaveProperty(name);
});

test('an address or a calendar entry that is saved alone carries no marks', () => {
  // Within a client the same kind of row does get a transType. Saved alone it goes through
  // writeFields, which gives columns only.
  expect(writeRecord(readRecord(addressKind, { Address: 'Main' }))).not.toHaveProperty('transType');
  const entry = writeRecord(readRecord(calendarKind, { ActivityID: 'A1', Subject: 'Site visit' }));
  expect(entry).toMatchObject({ Subject: 'Site visit' });
  expect(entry).not.toHaveProperty('transType');
  expect(entry).not.toHaveProperty('EMActivity');
});

test.each([
  ['6.2.0', '1.5.0.0', false],
  ['7.4.0706.0', '1.6.0.0', true],
])('with back end %s and gateway %s newer columns are sent: %s', async (SoftwareVersion, gateway, isSent) => {
  const { setServerVersion } = await import('../shell/versions');
  setServerVersion(gateway);
  settings.VersionInfo = { SoftwareVersion } as typeof settings.VersionInfo;
  // A column's isSent may be a function, asked at each write, so the versions just set already
  // count. The test looks for the key, since a column missing from acme's row would still be sent
  // with its initial value.
  expect('Hubzone' in writeRecord(acme())).toBe(isSent);
  expect('ZQID' in writeRecord(readRecord(opportunityKind, { ZQID: 'Z' }))).toBe(isSent);
});

test('numbers come as numbers or texts, and an empty one is none', () => {
  const read = (row: object) => readRecord(opportunityKind, { ...row });
  expect(read({ Revenue: '1234567.891', Probability: '50' })).toMatchObject({
    Revenue: 1234567.891,
    Probability: 50,
  });
  // Number('') and Number(null) are both 0, so convert has to deal with them first, or an unknown
  // revenue would be read as zero.
  expect(read({ Revenue: '', Probability: null })).toMatchObject({ Revenue: null, Probability: null });
});

test('the entries of a day sort: what lasts all day first, then by the clock', () => {
  const sorted = (StartDate: string | null, AllDayEventInd = 'N') =>
    readRecord(activityKind, { StartDate, AllDayEventInd }).StartDateSorted;
  const order = [
    sorted(null),
    sorted('2026-03-05T00:00:00', 'Y'),
    // East of Greenwich a day has begun by then.
    sorted('2026-03-04T23:30:00'),
    sorted('2026-03-05T00:00:00'),
    sorted('2026-03-05T09:30:00'),
  ];
  // sort works in place: without the copy the list would be compared with itself.
  expect([...order].sort()).toEqual(order);
  // Equal values would pass the check above in either order, so this one makes sure that an
  // all-day entry and one at midnight don't tie.
  expect(new Set(order).size).toBe(5);
});

test('employees are picked from rows of two forms', () => {
  const lookup = { Key: 'E7', Desc: 'Ines Halvorsen', Desc2: 'Halvorsen, Ines' };
  const employee = { Employee: 'E7', FirstLast: 'Ines Halvorsen', LastFirst: 'Halvorsen, Ines' };
  expect(readRecord(employeeLookupKind, lookup)).toMatchObject(employee);
  // The second form has the record's own field names. settle reads a record's fields again, so
  // this form has to give the same result.
  expect(readRecord(employeeLookupKind, employee)).toMatchObject(employee);
  // Whatever the table holds, what nobody shows is left behind.
  expect(readRecord(employeeKind, { Employee: 'E7', SSN: '000', PayRate: 1 })).not.toHaveProperty('SSN');
});

test('rows with the same fields stay apart', () => {
  const row = { Employee: 'E7', ContactID: 'C1' };
  expect(keyOf(readRecord(contactEmployeeKind, row))).not.toBe(keyOf(readRecord(contactEmployeeKind, row)));
});
