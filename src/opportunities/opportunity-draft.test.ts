/*
 * Tries out how an opportunity is saved, against a simulated firm whose records, sessions and
 * journal the tests read and change directly. A new one takes two steps: CreateOpportunities makes
 * it, and UpdateOpportunities follows, with the links to those it names. With firm().next a test
 * decides how the next call of a service ends, so either step can go wrong. Judged is mainly what
 * stands in the records afterwards: no duplicates, the right links, and a colleague's changes
 * kept.
 */
import { expect, test } from 'vitest';
import { loseAnswer } from '../../gateway/firm';
import type { Row } from '../data/kind';
import { createOpportunity } from '../data/kinds/opportunities';
import type { EmployeeLookup } from '../data/kinds/staff';
import { getOpportunityById } from '../data/look-ups';
import { keepSession } from '../data/session';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { useFirm } from '../testing';
import { OpportunityDraft } from './opportunity-draft';

const firm = useFirm();

/** Who is linked to an opportunity as what: "F1=sysOwner F9=". */
function getLinked(id: unknown) {
  const { opportunityClients, opportunityContacts, opportunityEmployees } = firm().records;
  // Rows keep their stored order, and a role of blanks is trimmed away, so "F7=" means a link that
  // is still there but has no part.
  const write = (rows: Row[], column: string) =>
    rows
      .filter(({ OpportunityID }) => OpportunityID === id)
      .map(row => `${row[column]}=${String(row.Role).trim()}`)
      .join(' ');
  return [
    write(opportunityClients, 'ClientID'),
    write(opportunityContacts, 'ContactID'),
    write(opportunityEmployees, 'Employee'),
  ];
}

/**
 * The cast is enough because pickEmployee reads just these two properties.
 */
const employee = (Employee: string) => ({ Employee, LastFirst: Employee }) as EmployeeLookup;

/**
 * Nothing is passed on to the firm here, so the step is not stored. With its sessions gone,
 * further calls need the renewed one.
 */
const endSession = async () => {
  firm().sessions.clear();
  return Response.json({ Message: 'Invalid Session', ExceptionType: 'ServiceException' }, { status: 500 });
};

/**
 * The firm stores the step before the failure is reported, so the next try meets links that exist
 * already.
 */
const breakDown = async (proceed: () => Promise<Response>) => {
  await proceed();
  return Response.json({ Message: 'Thread was being aborted.', ExceptionType: 'X' }, { status: 500 });
};

test.each([
  ['refused', async () => Response.json({ d: { success: false, data: [], message: 'Not now.' } })],
  ['lost', () => Promise.reject()],
  ['stored before the back end broke down', breakDown],
  ['in a session that is over', endSession],
])('a new one is there once, with all whom it names, though its second step was %s', async (_, outcome) => {
  keepSession({
    async renew() {
      // The new session has to be known on both sides: in the settings that the calls use and at
      // the firm that checks them.
      settings.sessionID = 'renewed';
      firm().sessions.set('renewed', firm().options.users[0]!);
    },
  });
  const draft = new OpportunityDraft(createOpportunity());
  draft.get('Name').value = 'Lighthouse';
  await draft.pickPrimary('ClientID', { ClientID: 'F9', ContactID: '' });
  await draft.pickPrimary('ContactID', { ContactID: 'F9C1' });
  // Who was replaced before the first save has nothing to do with it.
  draft.pickEmployee('Principal', employee('10'));
  // Picking again overwrites the number in the field, so 10 must not turn up among the links.
  draft.pickEmployee('Principal', employee('00101'));
  firm().next('UpdateOpportunities', outcome);
  // The save counts as failed although the first step has made the opportunity. The second try
  // goes through the same draft and has to update that one.
  expect(await draft.save(draft.read())).toMatchObject({ success: false });
  draft.get('Name').value = 'Lighthouse Café';
  expect(await draft.save(draft.read())).toMatchObject({ success: true });
  const added = firm().records.opportunities.filter(({ Name }) => Name?.toString().startsWith('Lighthouse'));
  // The array must match in length too, so a second Lighthouse would fail here.
  expect(added).toMatchObject([{ Name: 'Lighthouse Café', Opportunity: '000041' }]);
  expect(getLinked(added[0]!.OpportunityID)).toEqual(['F9=sysOwner', 'F9C1=sysOwner', '00101=sysPR']);
});

test('a new one that the reply leaves out is found by its name, and linked', async () => {
  const draft = new OpportunityDraft(createOpportunity());
  // The blank at the end is deliberate: the search by name has to find the opportunity in spite of
  // it.
  draft.get('Name').value = 'Lighthouse ';
  await draft.pickPrimary('ClientID', { ClientID: 'F9', ContactID: '' });
  firm().next('CreateOpportunities', async proceed => {
    // The opportunity is stored, but the reply carries no data, so its ID has to be found in
    // another way before anybody can be linked.
    await proceed();
    return Response.json({ d: { success: true, data: [], message: 'Sent for approval.' } });
  });
  const { data, ...result } = await draft.save(draft.read());
  expect(result).toMatchObject({ success: true, message: 'Sent for approval.' });
  expect(data.Opportunity).toBe('000041');
  expect(getLinked(data.OpportunityID)).toEqual(['F9=sysOwner', '', '']);
});

test('whom the user has picked for a new one is linked later, too; who was let go since is not', async () => {
  const draft = new OpportunityDraft(createOpportunity());
  draft.get('Name').value = 'Lighthouse';
  await draft.pickPrimary('ClientID', { ClientID: 'F9', ContactID: '' });
  firm().next('UpdateOpportunities', () => Promise.reject());
  // The failed save still returns the ID. Under it the draft leaves its picks in a map that
  // outlives the draft.
  const { OpportunityID } = (await draft.save(draft.read())).data;
  expect(getLinked(OpportunityID)).toEqual(['', '', '']);
  const rename = async (name: string) => {
    // A fresh draft, as when the form is opened again: its constructor takes over the picks left
    // under this ID.
    const later = new OpportunityDraft((await getOpportunityById(OpportunityID))!);
    later.get('Name').value = name;
    await later.save(later.read());
  };
  await rename('Lighthouse Café');
  expect(getLinked(OpportunityID)).toEqual(['F9=sysOwner', '', '']);
  // Stands for a colleague who removes the link. The save before has succeeded and cleared the
  // remembered picks, so the next one must not bring it back.
  firm().records.opportunityClients.pop();
  firm().journal.length = 0;
  await rename('Lighthouse');
  expect(getLinked(OpportunityID)).toEqual(['', '', '']);
  // One read is that of rename, the other belongs to the save. No list of links is asked for,
  // since no picks are left.
  expect(firm().journal.map(({ service }) => service)).toEqual([
    'GetOpportunitiesByID',
    'GetOpportunitiesByID',
    'UpdateOpportunities',
  ]);
});

test('who was picked last takes the part, also from whom a colleague has given it meanwhile', async () => {
  const { opportunityClients, opportunityEmployees } = firm().records;
  const draft = new OpportunityDraft((await getOpportunityById('P2'))!);
  const pick = async (ClientID: string) => {
    // The promise is held back because it waits for the user's answer; awaiting it before the
    // message is answered would never end.
    const isPicked = draft.pickPrimary('ClientID', { ClientID, ContactID: '' });
    await expect.poll(() => messages.value.length).toBe(1);
    messages.value[0]!.answer('yes');
    await isPicked;
  };
  await pick('F8');
  await pick('F9');
  draft.pickEmployee('Principal', employee('12'));
  draft.pickEmployee('Principal', employee('10'));
  // Picking alone changes no links. They are written by the save.
  expect(getLinked('P2')).toEqual(['F1=sysOwner', 'F1C2=sysOwner', '00101=sysPR 00102=sysPM 10=sysOwner']);

  // From here on a colleague is at work: F1 gets another role, F7 becomes owner, 00101 loses the
  // part and 00118 takes it.
  opportunityClients.find(row => row.OpportunityID === 'P2')!.Role = 'ENG';
  const link = { OpportunityID: 'P2', PrimaryInd: 'Y', RoleDescription: null };
  opportunityClients.push({ ...link, ClientID: 'F7', Role: 'sysOwner' });
  opportunityEmployees.find(row => row.OpportunityID === 'P2')!.Role = ' ';
  opportunityEmployees.push({ ...link, RecordID: 'R1', Employee: '00118', Role: 'sysPR' });
  await draft.save(draft.read());
  // F7 and 00118 keep their links but lose the part, while F1 keeps the new role. F8 and 12 were
  // picked first and replaced, so they are not linked. Employee 10 has two rows, since the part is
  // added beside the ownership.
  expect(getLinked('P2')).toEqual([
    'F1=ENG F7= F9=sysOwner',
    'F1C2=sysOwner',
    '00101= 00102=sysPM 10=sysOwner 00118= 10=sysPR',
  ]);
});

test('old gateways are not asked for links, which they don’t keep', async () => {
  // The version is set on both sides, for the draft that decides by it and for the firm that
  // answers accordingly.
  setServerVersion('1.1.0.0');
  firm().options.gatewayVersion = '1.1.0.0';
  const stored = firm().records.opportunities.find(({ OpportunityID }) => OpportunityID === 'P2')!;
  const draft = new OpportunityDraft((await getOpportunityById('P2'))!);
  draft.pickEmployee('Principal', employee('10'));
  draft.get('Probability').value = '25';
  stored.Revenue = 1000;
  firm().journal.length = 0;
  await draft.save(draft.read());
  expect(firm().journal.map(({ service }) => service)).toEqual([
    'GetOpportunitiesByID',
    'UpdateOpportunities',
  ]);
  // The principal is still stored as a field of the opportunity. The worth uses the revenue that
  // came in after the draft was read: 25 percent of 1000 is 250.
  expect(stored).toMatchObject({ Principal: '10', Probability: 25, WeightedRevenue: 250 });
});

test.each([
  // what the user changes, what a colleague changes meanwhile, and what it is worth then
  [{ Probability: '25' }, { Revenue: 1000 }, 250],
  [{ Revenue: '1000' }, { Probability: 10 }, 100],
  [{ Probability: '10' }, { Revenue: 1000, Probability: 10, WeightedRevenue: 99 }, 99],
  [{ Name: 'Loft' }, { Revenue: 1000, WeightedRevenue: null }, null],
])('who changes %j keeps a colleague’s %j', async (own, theirs, WeightedRevenue) => {
  const stored = firm().records.opportunities.find(({ OpportunityID }) => OpportunityID === 'P2')!;
  const draft = new OpportunityDraft((await getOpportunityById('P2'))!);
  // The form shows what follows from the values that it knows.
  draft.fill({ ...own, WeightedRevenue: '1' });
  // This happens after the draft was read, so the draft still holds the old values.
  Object.assign(stored, theirs);
  firm().next('UpdateOpportunities', () => Promise.reject());
  // The first try is lost and the second has to come to the same result, without taking the old
  // values of the draft for changes by the user.
  await draft.save(draft.read());
  await draft.save(draft.read());
  const [[name, value]] = Object.entries(own) as [[string, string]];
  // In the third case both have chosen 10, so nothing is weighed again and the colleague's 99
  // stays. Numbers are compared as numbers: "25" becomes 25, while "Loft" is no number and stays a
  // text.
  expect(stored).toMatchObject({ ...theirs, [name]: Number(value) || value, WeightedRevenue });
});

test('what a colleague changes between two tries counts, too, though the first one has arrived', async () => {
  const stored = firm().records.opportunities.find(({ OpportunityID }) => OpportunityID === 'P2')!;
  const draft = new OpportunityDraft((await getOpportunityById('P2'))!);
  draft.fill({ Probability: '25' });
  firm().next('UpdateOpportunities', loseAnswer);
  await draft.save(draft.read());
  stored.Revenue = 1000;
  // The probability may be stored already, but the revenue is new. The second try has to weigh
  // again with 1000, or the worth would still rest on the earlier revenue.
  await draft.save(draft.read());
  expect(stored).toMatchObject({ Revenue: 1000, Probability: 25, WeightedRevenue: 250 });
});
