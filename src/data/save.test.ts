/*
 * Saves and erases records against a simulated firm, lets chosen requests fail on the way, and
 * then looks into the firm's tables to see what really happened. A test hands firm().next a
 * service and a handler for its next request, and later requests get the usual answer again. Tries
 * that belong together go through one saver from startSaving, because a later try has to take into
 * account what an earlier one may have stored. Colleagues are played by writing to the tables
 * directly, which has to happen after the user's record was read if the two are to conflict.
 */
import { expect, test } from 'vitest';
import { loseAnswer } from '../../gateway/firm';
import type { Tables } from '../../gateway/tables';
import { messages } from '../shell/message-box';
import { useFirm } from '../testing';
import { autoNumber, type Row } from './kind';
import { activityContactKind, activityKind } from './kinds/activities';
import { addressKind } from './kinds/addresses';
import { createClient } from './kinds/clients';
import { createContact } from './kinds/contacts';
import { createOpportunity } from './kinds/opportunities';
import { getClientById, getContactById, getOpportunityById, getWholeActivity } from './look-ups';
import { change, changeColumns, isRecordOld, newRecord, readRecord, type Tracked } from './record';
import { erase, save, startSaving } from './save';

const firm = useFirm();

const findActivity = (ActivityID: string) => getWholeActivity(readRecord(activityKind, { ActivityID }));

interface SavedKind {
  table: keyof Tables;
  key: string;
  /** A record that is there. */
  id: string;
  find(id: string): Promise<Tracked | undefined>;
  create(): Tracked;
  /** Something that the user changes, something that a colleague changes meanwhile, and what the user changes then. */
  columns: readonly [own: string, others: string, later: string];
}

/**
 * The names of the kinds are more than labels: the tests build the services from them, as in
 * CreateContacts or UpdateContacts, so they must match what the gateway calls them.
 */
const kinds: Record<string, SavedKind> = {
  Contacts: {
    table: 'contacts',
    key: 'ContactID',
    id: 'F1C1',
    find: getContactById,
    create: createContact,
    columns: ['LastName', 'Phone', 'Title'],
  },
  Clients: {
    table: 'clients',
    key: 'ClientID',
    id: 'F1',
    find: getClientById,
    // The number is left to the back end. The first test checks that this placeholder is gone from
    // the record that a save returns.
    create: () => change(createClient(), { Client: autoNumber }),
    columns: ['Name', 'Memo', 'WebSite'],
  },
  Opportunities: {
    table: 'opportunities',
    key: 'OpportunityID',
    id: 'P1',
    find: getOpportunityById,
    create: () => change(createOpportunity(), { Opportunity: autoNumber }),
    columns: ['Name', 'Description', 'Source'],
  },
  Activities: {
    table: 'activities',
    key: 'ActivityID',
    id: 'A29',
    find: findActivity,
    // The key is fixed here, so a later look-up can find the activity whether or not its save was
    // answered.
    create: () => newRecord(activityKind, { ActivityID: 'N1' }),
    columns: ['Subject', 'Location', 'Priority'],
  },
};

/** What becomes of a first try. Where it fails, the user tries again. */
const outcomes = {
  // Each handler gets the real request as proceed. Whether it calls that decides if the back end
  // has done the work, and what it returns or throws decides what the user's side learns of it.
  answered: (proceed: () => Promise<Response>) => proceed(),
  'answered without the record': async (proceed: () => Promise<Response>) => {
    // The row is stored, but the reply brings no record. The save still has to succeed and to
    // return the record with its key.
    await proceed();
    return Response.json({ d: { success: true, data: [], message: null } });
  },
  // To readReply this is ordinary data, since it has neither Error nor Errors. The refusal shows
  // only in the success flag and the message, and nothing is stored.
  refused: async () => Response.json({ d: { success: false, data: [], message: 'Not now.' } }),
  'lost on the way': async () => {
    // Without a call of proceed nothing is stored. The user's side sees a dead line, just as it
    // does when only the answer is lost.
    throw new Error('The line is dead');
  },
  'lost on the way back': loseAnswer,
  'broken on the way back': async (proceed: () => Promise<Response>) => {
    // The work is done before the failure is reported. Because the reply names an exception,
    // readReply makes it a Refused with this message and not a NoAnswer, so it looks like a
    // refusal although the row is there.
    await proceed();
    return Response.json({ Message: 'Thread was being aborted.', ExceptionType: 'X' }, { status: 500 });
  },
  // As browsers do it when a connection closes.
  'sent twice': async (proceed: () => Promise<Response>) => {
    // The back end does the work twice, and only the second reply gets through.
    await proceed();
    return proceed();
  },
};

/**
 * Four kinds with seven outcomes make 28 pairs, and the filter takes out one, which leaves 27 for
 * each of the two tests that use the list.
 */
const cases = Object.keys(kinds)
  .flatMap(kind =>
    (Object.keys(outcomes) as (keyof typeof outcomes)[]).map(outcome => [kind, outcome] as const),
  )
  // The back end gives these their keys, so nobody can tell that two are one.
  .filter(([kind, outcome]) => kind !== 'Opportunities' || outcome !== 'sent twice');

/**
 * Meant for polling: while no question is there it returns 0 and answers nothing. The count is
 * taken before the answer, so it tells how many questions stood there whatever the answer does to
 * the list.
 */
const answerQuestions = () => {
  const { length } = messages.value;
  messages.value.at(-1)?.answer('yes');
  return length;
};

test.each(cases)(
  '%s: a new one whose first save was %s is there once, as the user wants it',
  async (name, outcome) => {
    const { table, key, create, columns } = kinds[name]!;
    const [own, , later] = columns;
    const rows: Row[] = firm().records[table];
    // The table is the live array of the firm, so everything from this index on has been added by
    // the test.
    const before = rows.length;
    const saver = startSaving<Tracked>();
    // Only the first request to create is tampered with. A second one would go through.
    firm().next(`Create${name}`, outcomes[outcome]);
    const first = changeColumns(create(), { [own]: 'Zephyr' });
    let result = await saver.save(first);
    // Who has its key from here is found by it as soon as something odd comes back.
    const isFound = ['sent twice', 'broken on the way back'].includes(outcome) && name !== 'Opportunities';
    // A contact that was "sent twice" is there at once, while one that was "lost on the way back"
    // needs the second try. An opportunity that was "broken on the way back" needs it too, as it
    // has no key to be found by.
    expect(result.success).toBe(isFound || outcome.startsWith('answered'));
    if (!result.success) {
      // A refusal and a broken reply pass on their own words. Both kinds of loss give the same
      // message, because from here nobody can tell whether the request arrived.
      expect(result.message).toMatch(/Not now|being aborted|may have been saved .* safe/);
      // Not awaited yet: for an opportunity the save stays open until the question below is
      // answered, so waiting here would hang. The change is made to the user's own record, as the
      // failed try brought nothing newer.
      const again = saver.save(changeColumns(first, { [later]: '03' }));
      // The back end gives an opportunity its key: only the user knows whether it is the same.
      if (name === 'Opportunities' && outcome.endsWith('on the way back')) {
        await expect.poll(answerQuestions).toBe(1);
      }
      result = await again;
      expect(result).toMatchObject({ success: true, message: '', data: { [later]: '03' } });
    }
    expect(result.data).toMatchObject({ [own]: 'Zephyr' });
    const added = rows.slice(before);
    expect(added).toHaveLength(1);
    // The key in the result must be that of the stored row, or the next save of this record would
    // miss it.
    expect(added[0]).toMatchObject({ [own]: 'Zephyr', [key]: (result.data as Tracked & Row)[key] });
    expect(Object.values(result.data)).not.toContain(autoNumber);
  },
);

test.each(cases)('%s: a change whose first save was %s undoes nobody else’s', async (name, outcome) => {
  const { table, key, id, find, columns } = kinds[name]!;
  const [own, others, later] = columns;
  // This is the row in the table itself and no copy, so writing to it is what a colleague's save
  // would do.
  const stored = (firm().records[table] as Row[]).find(row => row[key] === id) as Record<string, unknown>;
  // The record has to be read before the colleague's change, so that it still holds the old value
  // of that column. Sending the whole record would then undo the change.
  const first = changeColumns((await find(id))!, { [own]: 'Zephyr' });
  stored[others] = 'By a colleague';
  const saver = startSaving<Tracked>();
  firm().next(`Update${name}`, outcomes[outcome]);
  let { success } = await saver.save(first);
  if (!success) {
    // The first try may have been stored already. The second sends the same record again and must
    // not bring back the old value of a column that the user never touched.
    stored[later] = 'By a colleague, too';
    ({ success } = await saver.save(first));
    expect(stored[later]).toBe('By a colleague, too');
  }
  expect(success).toBe(true);
  expect(stored).toMatchObject({ [own]: 'Zephyr', [others]: 'By a colleague' });
});

test.each([
  ['Clients', 'Client', '000777'],
  ['Opportunities', 'Opportunity', 'P-777'],
])('%s: a number stays, though a later try leaves it to the back end', async (name, column, number) => {
  const { table, create } = kinds[name]!;
  const record = changeColumns(create(), { Name: 'Zephyr', [column]: number });
  const saver = startSaving<Tracked>();
  // The row is stored with the number, 000777 for the client, but the user's side doesn't learn of
  // it.
  firm().next(`Create${name}`, outcomes['lost on the way back']);
  await saver.save(record);
  // The user is asked once whether it is the same, however many tries it takes.
  firm().next(`Update${name}`, outcomes.refused);
  // Now the user leaves the number to the back end. As the row has one already, a new one would
  // renumber a record that exists.
  const later = changeColumns(record, { [column]: autoNumber, Name: 'Zephyr Hall' });
  const refused = saver.save(later);
  if (name === 'Opportunities') await expect.poll(answerQuestions).toBe(1);
  expect(await refused).toMatchObject({ success: false, message: 'Not now.' });
  // Nobody answers questions any more at this point, so a second question about the same
  // opportunity would leave this waiting until the test fails.
  expect(await saver.save(later)).toMatchObject({ success: true, data: { [column]: number } });
  expect((firm().records[table] as Row[]).at(-1)).toMatchObject({ Name: 'Zephyr Hall', [column]: number });
});

test('a saved opportunity is not taken for the next one of its name, whose request was lost', async () => {
  const { opportunities } = firm().records;
  const before = opportunities.length;
  const create = () => change(createOpportunity(), { Name: 'Zephyr' });
  // This one is saved and answered, so it is known to be a different record from the next, though
  // both have the same name.
  await save(create());
  const saver = startSaving<Tracked>();
  firm().next('CreateOpportunities', outcomes['lost on the way']);
  await saver.save(create());
  // Not awaited, since a question that should not come would keep it open for good.
  void saver.save(create());
  // The first save has made it before + 1. Either a new row or a question makes it before + 2, so
  // the poll ends in both cases, and the next line tells which it was.
  await expect.poll(() => opportunities.length + messages.value.length).toBe(before + 2);
  expect(messages.value).toEqual([]);
});

test('a first try that arrives after the second has been prepared loses nothing', async () => {
  const saver = startSaving<Tracked>();
  // Does nothing until the first request puts its own sending in here. That request looks lost to
  // the user and reaches the back end later.
  let arrive = () => {};
  firm().next('CreateContacts', async proceed => {
    arrive = () => void proceed();
    throw new Error('The line is dead');
  });
  const contact = changeColumns(createContact(), { LastName: 'Zephyr' });
  await saver.save(contact);
  firm().next('CreateContacts', async proceed => {
    // The late first request goes off just ahead of the second, after the second was made up in
    // the belief that there was no such contact yet.
    arrive();
    return proceed();
  });
  expect(await saver.save(changeColumns(contact, { Phone: '1' }))).toMatchObject({ success: true });
  expect(firm().records.contacts.at(-1)).toMatchObject({ LastName: 'Zephyr', Phone: '1' });
});

test('who isn’t answered when an earlier try may have arrived doesn’t hear that nothing was saved', async () => {
  const saver = startSaving<Tracked>();
  const contact = createContact();
  firm().next('CreateContacts', outcomes['lost on the way back']);
  await saver.save(contact);
  // The second try looks first whether the contact is there, and this time the question itself is
  // lost. The try has sent nothing, but the one before it may have arrived, so "Nothing was saved"
  // would be wrong.
  firm().next('GetContactsByID', outcomes['lost on the way']);
  expect((await saver.save(contact)).message).toMatch(/may have been saved/);
});

test.each(['broken on the way back', 'sent twice'] as const)(
  'what is typed after a new record was %s, and the back end then broke down, is saved',
  async outcome => {
    const saver = startSaving<Tracked>();
    const contact = changeColumns(createContact(), { LastName: 'Zephyr', Title: 'Owner' });
    firm().next('CreateContacts', outcomes[outcome]);
    // The odd reply to the creation leads to a look-up by key within the same save. That breaks
    // down as well, so the first try ends without knowing that the row exists.
    firm().next('GetContactsByID', outcomes['broken on the way back']);
    expect(await saver.save(contact)).toMatchObject({ success: false });
    // The emptied title is a change like any other: "Owner" is stored by now, and a retry that
    // left empty fields out would keep it.
    const later = changeColumns(contact, { LastName: 'Zephyr-Kim', Title: '' });
    expect(await saver.save(later)).toMatchObject({ success: true });
    expect(firm().records.contacts.at(-1)).toMatchObject({ LastName: 'Zephyr-Kim', Title: '' });
  },
);

const getServices = () => firm().journal.map(({ service }) => service);

test('a change takes two rounds to the gateway', async () => {
  const client = (await getClientById('F1'))!;
  // Reading the client is in the journal too. Emptying it leaves just what the save itself asks
  // for.
  firm().journal.length = 0;
  await save(change(client, { Name: 'Other' }));
  // The look-up comes first because it shows what others have changed since the record was read.
  expect(getServices()).toEqual(['GetClientsByID', 'UpdateClients']);
});

test('who saves what somebody else has deleted is told, as is who isn’t answered before', async () => {
  const client = (await getClientById('F1'))!;
  const edited = change(client, { Name: 'Other' });
  // Here the look-up before the very first try is lost. No change has been sent, so the message
  // can promise that nothing was saved.
  firm().next('GetClientsByID', outcomes['lost on the way']);
  expect((await save(edited)).message).toMatch(/no response .* Nothing was saved/);
  // This plays the colleague. The edited record still has the state from before the deletion.
  await erase(client);
  expect(await save(edited)).toMatchObject({ success: false, message: 'No Data Found' });
  expect(getServices()).not.toContain('UpdateClients');
});

// In both cases the row is gone though the user hears of a failure. The record must count as old
// all the same, or a view would go on showing it.
test.each(['lost on the way back', 'broken on the way back'] as const)(
  'a record whose deletion was %s is old, so whoever shows it finds out that it is gone',
  async outcome => {
    const client = (await getClientById('F1'))!;
    firm().next('DestroyClients', outcomes[outcome]);
    expect(await erase(client)).toMatchObject({ success: false });
    expect(isRecordOld(client)).toBe(true);
  },
);

test('fields that go together come from one of the two who have changed them', async () => {
  const stored = firm().records.opportunities.find(({ OpportunityID }) => OpportunityID === 'P1')!;
  // Kept before the colleague's dates overwrite it, because the last check expects this value
  // back.
  const { CloseDate } = stored;
  const opportunity = (await getOpportunityById('P1'))!;
  const theirs = { OpenDate: '2027-01-01T00:00:00', CloseDate: '2027-02-01T00:00:00', Source: '01' };
  Object.assign(stored, theirs);
  await save(change(opportunity, { Name: 'Other' }));
  expect(stored).toMatchObject({ Name: 'Other', ...theirs });
  // The record is still the one from the beginning, with the old dates. The user changes only the
  // opening date, but the closing date goes with it, so both come from the user, while the
  // colleague's Source stays.
  await save(change(opportunity, { OpenDate: '04/01/2026' }));
  expect(stored).toMatchObject({ ...theirs, OpenDate: '2026-04-01T00:00:00', CloseDate });
});

test.each(['lost on the way back', 'broken on the way back'] as const)(
  'what the user puts back after a save was %s is theirs until somebody else changes it',
  async outcome => {
    const stored = firm().records.contacts.find(({ ContactID }) => ContactID === 'F1C1')!;
    const contact = (await getContactById('F1C1'))!;
    const { FirstName, LastName } = contact;
    const saver = startSaving<typeof contact>();
    firm().next('UpdateContacts', outcomes[outcome]);
    await saver.save(change(contact, { FirstName: 'Zoe', LastName: 'Zephyr' }));
    expect(stored).toMatchObject({ FirstName: 'Zoe', LastName: 'Zephyr' });
    stored.LastName = 'By a colleague';
    // Both names are again what the user first read, so compared with that nothing has changed.
    // The saver has to know what its earlier try sent: "Zoe" is the user's own and is taken back,
    // while the last name has been changed by somebody else since.
    await saver.save(change(contact, { FirstName, LastName }));
    expect(stored).toMatchObject({ FirstName, LastName: 'By a colleague' });
  },
);

test('the same holds for what a new record began with', async () => {
  const added = change(createContact(), { LastName: 'Zephyr', Phone: '1', Title: 'Owner' });
  const adding = startSaving<typeof added>();
  firm().next('CreateContacts', outcomes['lost on the way back']);
  await adding.save(added);
  // The colleague touches the phone only. When the user then empties phone and title, the phone
  // stays "2", and the title, still as the lost try left it, is emptied.
  Object.assign(firm().records.contacts.at(-1)!, { Phone: '2' });
  await adding.save(change(added, { Phone: '', Title: '' }));
  expect(firm().records.contacts.at(-1)).toMatchObject({ LastName: 'Zephyr', Phone: '2', Title: '' });
});

test('rows that others have added, changed or taken out stay so', async () => {
  const { addresses } = firm().records;
  const [model] = addresses.filter(({ ClientID }) => ClientID === 'F1');
  // The copies are marked as not primary, so the client keeps the one main address it has.
  const add = (name: string) =>
    addresses.push({ ...model!, Address: name, CLAddressID: name, PrimaryInd: 'N' });
  const find = (name: string) => addresses.find(row => row.ClientID === 'F1' && row.Address === name);
  // These three are there when the client is read, so the user's list knows them. Yard comes later
  // and is missing from it.
  for (const name of ['Pier', 'Depot', 'Barn']) add(name);
  const client = (await getClientById('F1'))!;

  find('Pier')!.Phone = '555-0100';
  addresses.splice(addresses.indexOf(find('Barn')!), 1);
  add('Yard');
  // Barn is still in this list although it has left the table. The save must not take it for an
  // address that the user adds, nor take the missing Yard for one that the user removes.
  const claddress = client.claddress
    .filter(({ Address }) => Address !== 'Depot')
    .map(row => (row.Address === 'Pier' ? change(row, { City: 'Salem' }) : row));
  const { data } = await save(change(client, { claddress }));
  expect(find('Pier')).toMatchObject({ Phone: '555-0100', City: 'Salem' });
  const names = data.claddress.map(({ Address }) => Address);
  expect(['Pier', 'Depot', 'Barn', 'Yard'].filter(name => names.includes(name))).toEqual(['Pier', 'Yard']);
  expect([find('Depot'), find('Barn')]).toEqual([undefined, undefined]);
});

test('contacts stay at an address that gets another name', async () => {
  const client = (await getClientById('F7'))!;
  const [first, ...others] = client.claddress;
  const renamed = change(first!, { Address: 'Campus' });
  // Only the client is saved. The contact has to follow the new name without a save of its own.
  await save(change(client, { claddress: [renamed, ...others] }));
  expect((await getContactById('F7C1'))!.claddress).toMatchObject([{ Address: 'Campus' }]);
});

test('a client has one main address, and what the user has changed of one comes back with it', async () => {
  const { addresses } = firm().records;
  const find = (name: string) => addresses.find(row => row.ClientID === 'F7' && row.Address === name);
  const client = (await getClientById('F7'))!;
  // A colleague puts another one in the place of the main one, and takes out the one that the user is changing.
  addresses.push({ ...find('<Default>')!, Address: 'Yard', CLAddressID: 'Yard' });
  // The old main address goes only now, because Yard was copied from it.
  for (const name of ['<Default>', 'Research Park']) addresses.splice(addresses.indexOf(find(name)!), 1);
  const changes: Record<string, object> = {
    '<Default>': { PrimaryInd: 'N' },
    'Research Park': { City: 'Salem' },
    'Accounts Payable': { PrimaryInd: 'Y' },
  };
  const claddress = client.claddress.map(row => change(row, changes[row.Address!]!));
  await save(change(client, { claddress }));
  const sent = (firm().journal.at(-1)!.body.data as Record<string, Row[]>[])[0]!;
  // Research Park is gone from the table, but the user has changed its city, so it is inserted
  // again. The old main address lost only its mark and stays away. Yard, which the user has never
  // seen, is updated because it has to give up being the main one.
  expect(sent.claddress!.map(({ Address, transType }) => `${Address} ${transType}`)).toEqual([
    'Research Park I',
    'Accounts Payable U',
    'Yard U',
  ]);
  const main = addresses.filter(row => row.ClientID === 'F7' && row.PrimaryInd === 'Y');
  expect(main.map(({ Address }) => Address)).toEqual(['Accounts Payable']);
});

test('what is added to a new record whose answer was lost belongs to that', async () => {
  const address = (Address: string) => newRecord(addressKind, { Address });
  const saver = startSaving<Tracked>();
  firm().next('CreateClients', outcomes['lost on the way back']);
  const client = createClient();
  await saver.save(client);
  // The address is added to the client as it was before the lost answer, and names no client
  // itself. It must end up with the key that the client got on this side.
  await saver.save(change(client, { claddress: [address('Yard')] }));
  expect(firm().records.addresses.at(-1)).toMatchObject({ Address: 'Yard', ClientID: client.ClientID });
});

test('an activity that was left after a lost answer keeps everybody who attends', async () => {
  const guest = (ContactID: string) =>
    newRecord(activityContactKind, { ActivityID: 'N1', ContactID, PrimaryInd: 'N' });
  const getInvited = () =>
    firm()
      .records.activityContacts.filter(({ ActivityID }) => ActivityID === 'N1')
      .map(({ ContactID }) => ContactID);
  firm().next('CreateActivities', outcomes['lost on the way back']);
  await save(newRecord(activityKind, { ActivityID: 'N1', ContactActivity: [guest('F1C1'), guest('F1C2')] }));
  const activity = (await findActivity('N1'))!;
  // Only the subject changes, so the list of those who attend must come through with both guests,
  // each once.
  await save(change(activity, { Subject: 'Later' }));
  expect(getInvited()).toEqual(['F1C1', 'F1C2']);

  // Whom a try has invited that nobody answered can still be left out.
  const saver = startSaving<typeof activity>();
  firm().next('UpdateActivities', outcomes['lost on the way back']);
  await saver.save(change(activity, { ContactActivity: [...activity.ContactActivity, guest('F1C3')] }));
  // The loaded activity has F1C1 and F1C2, and the lost try added F1C3. This one keeps F1C1 and
  // adds F1C4, so F1C2 goes, and F1C3 goes too: it came from the user's own try and is no
  // colleague's addition.
  await saver.save(change(activity, { ContactActivity: [activity.ContactActivity[0]!, guest('F1C4')] }));
  expect(getInvited()).toEqual(['F1C1', 'F1C4']);
});

test('an activity has one primary contact of its client and one of its vendor, whoever else chooses them', async () => {
  const { activityContacts, contacts } = firm().records;
  const vendor = contacts.find(({ Type }) => Type === 'V')!.ContactID!;
  const getPrimary = () =>
    activityContacts
      .filter(({ ActivityID, PrimaryInd }) => ActivityID === 'A29' && PrimaryInd === 'Y')
      .map(({ ContactID }) => ContactID);
  const activity = (await findActivity('A29'))!;
  expect(getPrimary()).toEqual(['F1C1']);
  // With F1C1 the table now has three primary contacts: two of the client and one of the vendor.
  for (const ContactID of ['F1C3', vendor]) {
    activityContacts.push({ ActivityID: 'A29', ContactID, PrimaryInd: 'Y' });
  }
  // This marks only the rows that the user has loaded. The two that the colleague added are not
  // among them, so it is up to the save to take the mark from F1C3.
  const choose = (id: string) =>
    activity.ContactActivity.map(row => change(row, { PrimaryInd: row.ContactID === id ? 'Y' : 'N' }));
  await save(change(activity, { ContactActivity: choose('F1C2') }));
  // The user's choice replaces F1C1 and F1C3, the client's two. The vendor's contact keeps its
  // mark, since the user has chosen nobody in its place.
  expect(getPrimary()).toEqual(['F1C2', vendor]);
});
