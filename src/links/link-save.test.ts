/*
 * Saves links against the test firm and looks at both the requests that went out and the records
 * that it stores. saveLink reads a link and saves it at once; what is said of it is a row, or
 * undefined to remove it. The tests go through new, changed and removed links, then through
 * contacts that move between clients, refused saves and changes that others make between reading
 * and saving. The import without names is there for its side effects and has to stay.
 */
import '../app/record-kinds';
import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import type { Row } from '../data/kind';
import { getClientById, getContactById, getOpportunityById } from '../data/look-ups';
import { writeRecord } from '../data/record';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { useFirm } from '../testing';
import { getLinkKind, type LinkedName, type LinkKind } from './link-kinds';
import { readLink, startLinking } from './link-save';
import type { Parent } from './parent';
import type { Target } from './targets';

const firm = useFirm();

const parents = {
  Contact: { area: 'Contacts', find: getContactById },
  Client: { area: 'Clients', find: getClientById },
  Opportunity: { area: 'Opportunities', find: getOpportunityById },
} as const;

async function openParent(kind: Parent['kind'], id: string): Promise<Parent> {
  const { area, find } = parents[kind];
  // The record is read from the firm, since a save sends it along with the link and then puts the
  // saved one into the signal.
  return { kind, area, id, name: '', record: signal((await find(id))!) };
}

/** As the form of a link does it, from its opening on. */
const saveLink = async (parent: Parent, kind: LinkKind, target: Target, said: Row | undefined) =>
  startLinking(parent, kind, target)(await readLink(parent, kind, target), said);

const getSaves = () => firm().journal.filter(({ service }) => service.startsWith('Update'));

/** The rows that the last save sent, by their lists. */
const sentRows = () => {
  const [record] = getSaves().at(-1)!.body.data as Row[];
  // Empty lists are left out, so an expected {} means that no link was sent, and one expected list
  // means that no other had rows.
  const lists = Object.entries(record!).filter(([, rows]) => Array.isArray(rows) && rows.length > 0);
  return Object.fromEntries(lists);
};

const part = { Role: 'DEC', RoleDescription: '<b>Yes</b>' };
const relationship = { Relationship: '02', RelationshipDesc: '' };

// The columns are the parent's kind and id, the linked kind, the list that must go out, the
// target's keys and what is said. An opportunity's employee needs two keys, RecordID and Employee.
test.each<[Parent['kind'], string, LinkedName, string, Row, Row]>([
  ['Contact', 'F7C1', 'Opportunity', 'OpportunityContactAssoc', { OpportunityID: 'P18' }, part],
  ['Contact', 'F7C1', 'Employee', 'EMContactAssoc', { Employee: '12' }, relationship],
  ['Client', 'F7', 'Opportunity', 'OpportunityClientAssoc', { OpportunityID: 'P18' }, part],
  ['Client', 'F7', 'Employee', 'EMClientAssoc', { Employee: '12' }, relationship],
  ['Opportunity', 'P1', 'Contact', 'OpportunityContactAssoc', { ContactID: 'F7C1' }, part],
  ['Opportunity', 'P1', 'Client', 'OpportunityClientAssoc', { ClientID: 'F7' }, part],
  ['Opportunity', 'P1', 'Employee', 'OpportunityEMAssoc', { RecordID: 'R1', Employee: '12' }, part],
])(
  '%s %s + %s: a link alone goes out, new, changed and removed',
  async (kind, id, name, list, keys, said) => {
    const parent = await openParent(kind, id);
    const linkKind = getLinkKind(parent, name);
    const target = { keys: keys as Record<string, string>, name: '' };
    // A sent row must name both ends: for the first case OpportunityID "P18" and ContactID "F7C1".
    const link = { ...keys, [`${kind}ID`]: id };

    expect(await saveLink(parent, linkKind, target, said)).toBe(true);
    // The outer comparison is exact, so just one row of one list may go out; the inner one lets
    // the row have further columns.
    expect(sentRows()).toEqual({ [list]: [expect.objectContaining({ ...link, ...said, transType: 'I' })] });
    // Replaces the first column only: Role or Relationship, depending on the case. The text beside
    // it stays.
    const changed = { ...said, [Object.keys(said)[0]!]: 'nextRole' };
    // Reading again now finds the row that the first save has stored, which makes this an update.
    expect(await saveLink(parent, linkKind, target, changed)).toBe(true);
    expect(sentRows()).toEqual({
      [list]: [expect.objectContaining({ ...link, ...changed, transType: 'U' })],
    });
    expect(await saveLink(parent, linkKind, target, undefined)).toBe(true);
    expect(sentRows()).toEqual({ [list]: [expect.objectContaining({ ...link, transType: 'D' })] });
    // It is gone already, so there is nothing to send.
    const { length } = getSaves();
    expect(await saveLink(parent, linkKind, target, undefined)).toBe(true);
    expect(getSaves()).toHaveLength(length);
  },
);

// From 7.3.0702.0 on, the contact goes out as a row in the client's save. One build earlier no
// list has rows, yet the stored contact must end up the same.
test.each([
  [
    '7.3.0702.0',
    (ClientID: string) => ({ Contacts: [{ ContactID: 'C4', ClientID, Type: 'C', transType: 'U' }] }),
  ],
  ['7.3.0701.0', () => ({})],
])('back end %s hears of a contact’s client in its own way', async (SoftwareVersion, getLists) => {
  const versionInfo = { ...settings.VersionInfo!, SoftwareVersion };
  // The firm and the settings get the same version, so that both sides of a save agree on it.
  firm().options.versionInfo = settings.VersionInfo = versionInfo;
  const parent = await openParent('Client', 'F7');
  const target = { keys: { ContactID: 'C4' }, name: '' };
  const contact = firm().records.contacts.find(({ ContactID }) => ContactID === 'C4')!;
  // Makes sure that the "C" expected below comes from the save and wasn't there before.
  expect(contact.Type).toBe('V');
  // First links the contact, then unlinks it. An empty row still means a link, just with nothing
  // said of it; only undefined removes one.
  for (const ClientID of ['F7', '']) {
    await saveLink(parent, getLinkKind(parent, 'Contact'), target, ClientID ? {} : undefined);
    expect(sentRows()).toEqual(getLists(ClientID));
    expect([contact.ClientID || '', contact.Type]).toEqual([ClientID, 'C']);
  }
});

test('a contact that somebody else moves meanwhile stays with its new client', async () => {
  const parent = await openParent('Client', 'F7');
  const target = { keys: { ContactID: 'F7C1' }, name: '' };
  const contact = firm().records.contacts.find(({ ContactID }) => ContactID === 'F7C1')!;
  // Moves the contact after the link has been read but before the save is handled, so the removal
  // works with an outdated client.
  firm().next('UpdateClients', proceed => {
    contact.ClientID = 'F3';
    return proceed();
  });
  // True although the contact has a client: it is no longer linked to F7, and that was all that
  // was asked.
  expect(await saveLink(parent, getLinkKind(parent, 'Contact'), target, undefined)).toBe(true);
  expect(contact.ClientID).toBe('F3');
});

test('links and their parent keep what nobody has changed here, also after a refused save', async () => {
  const parent = await openParent('Opportunity', 'P1');
  const linkKind = getLinkKind(parent, 'Client');
  const target = { keys: { ClientID: 'F1' }, name: '' };
  const before = parent.record.value;
  firm().next('UpdateOpportunities', () =>
    Response.json({ d: { success: false, data: [], message: 'Not now.' } }),
  );
  // Not awaited yet: the save ends only after its message has been answered below, so waiting here
  // would block the test.
  const refused = saveLink(parent, linkKind, target, undefined);
  await expect.poll(() => messages.value[0]?.text).toBe('Not now.');
  messages.value[0]!.answer('ok');
  expect(await refused).toBe(false);
  // A refused save mustn't leave the parent without the link, or the next save would start from a
  // wrong state.
  expect(writeRecord(parent.record.value)).toEqual(writeRecord(before));

  // Somebody else changes the parent meanwhile.
  const stored = firm().records.opportunities.find(({ OpportunityID }) => OpportunityID === 'P1')!;
  // Changed only in the store: the open parent still has the old name, which the next save mustn't
  // write back.
  stored.Name = 'Quay Tower, Roof and Lobby';
  await saveLink(parent, linkKind, target, { Role: 'USER' });
  // Only Role was said. The other columns come from the link as it was read, so an update keeps
  // them.
  expect(sentRows()).toMatchObject({
    OpportunityClientAssoc: [{ PrimaryInd: 'Y', Address: '<Default>', Role: 'USER', transType: 'U' }],
  });
  expect(stored.Name).toBe('Quay Tower, Roof and Lobby');
});

test('what two people say of one link stays plain text', async () => {
  const stored = firm().records.opportunityContacts.find(
    ({ OpportunityID, ContactID }) => OpportunityID === 'P1' && ContactID === 'F1C2',
  )!;
  stored.RoleDescription = null;
  const parent = await openParent('Opportunity', 'P1');
  const kind = getLinkKind(parent, 'Contact');
  const target = { keys: { ContactID: 'F1C2' }, name: '' };
  // Read while the description is still null, so the text stored next is unknown to this link and
  // the save has to bring two texts together.
  const link = await readLink(parent, kind, target);
  stored.RoleDescription = 'Ben <ben@host.example>';
  await startLinking(parent, kind, target)(link, { RoleDescription: 'Ann <ann@host.example>\nR&D' });
  // The stored text comes first, then the new one on a line of its own. Angle brackets and "&"
  // stay as typed instead of being escaped.
  expect(stored.RoleDescription).toBe('Ben <ben@host.example>\nAnn <ann@host.example>\nR&D');
});
