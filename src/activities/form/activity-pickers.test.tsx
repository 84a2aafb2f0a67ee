/*
 * Checks which fields the way in fixes, and what the pickers ask for and leave in a draft. The
 * pickers run in a real page against the firm that useFirm provides. Most tests start a picker
 * without awaiting it, make the choice on the page, and only then await it. Awaiting it at once
 * would wait for a choice that nobody makes.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { activityKind } from '../../data/kinds/activities';
import { clientKind } from '../../data/kinds/clients';
import { contactKind } from '../../data/kinds/contacts';
import { opportunityKind } from '../../data/kinds/opportunities';
import { readRecord, type ValuesOf } from '../../data/record';
import type { About } from '../../records/about';
import { introduceKinds } from '../../records/known-kinds';
import { setServerVersion } from '../../shell/versions';
import { showScreen, useFirm } from '../../testing';
import { ActivityDraft } from './activity-draft';
import { mayPick, pickContact, pickProject, pickSubject } from './activity-pickers';

const firm = useFirm();

const from = { sort: 'Activity' } as const;
const contact = (Type: string): About => ({
  ...from,
  kind: 'Contact',
  record: readRecord(contactKind, { Type }),
});
const client: About = { ...from, kind: 'Client', record: readRecord(clientKind, { ClientID: 'F1' }) };
const opportunity: About = {
  ...from,
  kind: 'Opportunity',
  record: readRecord(opportunityKind, { ClientID: 'F2' }),
};

// The last two columns are what is fixed when adding and when editing. They differ only for a
// vendor's contact, whose client is still open while adding.
test.each([
  ['nowhere', undefined, [], []],
  ['a client’s contact', contact('C'), ['ClientName', 'ContactName'], ['ClientName', 'ContactName']],
  [
    'a vendor’s contact',
    contact('V'),
    ['VendorName', 'ContactName'],
    ['ClientName', 'VendorName', 'ContactName'],
  ],
  ['a client', client, ['ClientName'], ['ClientName']],
  ['an opportunity', opportunity, ['OppName'], ['OppName']],
])('from %s some fields follow', (_, about, adding, editing) => {
  // The expected names follow this order, not that of getFixed, because the list is filtered.
  // Subject and ProjName are here to show that no way in fixes them.
  const fields = ['Subject', 'ClientName', 'VendorName', 'ContactName', 'OppName', 'ProjName'];
  const getFixed = (isNew: boolean) => fields.filter(field => !mayPick(field, about, isNew));
  expect([getFixed(true), getFixed(false)]).toEqual([adding, editing]);
});

const draftOf = (values: Partial<ValuesOf<typeof activityKind>>) => {
  // The picker needs a screen to open on, if only an empty one.
  showScreen(() => null);
  return new ActivityDraft(readRecord(activityKind, values));
};

test('a subject is listed or the user’s own, and never nothing', async () => {
  const other = page.getByLabelText('Other');
  let draft = draftOf({ Subject: 'Walk the site' });
  let picked = pickSubject(draft);
  // The present subject is one of the firm's, so it is not offered as the user's own text. 'Site
  // visit' below isn't in the list, and so it stands there ready to be changed.
  await expect.element(other).toHaveValue('');
  await other.fill('Site visit');
  await userEvent.keyboard('{Enter}');
  await picked;
  expect(draft.get('Subject').value).toBe('Site visit');

  draft = draftOf({ Subject: 'Site visit' });
  picked = pickSubject(draft);
  await expect.element(other).toHaveValue('Site visit');
  // Enter on an empty text gives no row, so the list stays open, and the click that follows can
  // still choose.
  await other.fill('');
  await userEvent.keyboard('{Enter}');
  await page.getByText('Review the fee').click();
  await picked;
  expect(draft.get('Subject').value).toBe('Review the fee');
});

test('a subject can be written though the list of them is refused', async () => {
  // Only the next request for subjects is refused. The user closes the message first, and then
  // gets a list with nothing in it but the text of their own.
  firm().next('GetActivitySubjects', () => Response.json({ Message: 'Not now.' }, { status: 500 }));
  const draft = draftOf({});
  const picked = pickSubject(draft);
  await page.getByText('OK').click();
  await page.getByLabelText('Other').fill('Site visit');
  await userEvent.keyboard('{Enter}');
  await picked;
  expect(draft.get('Subject').value).toBe('Site visit');
});

// The draft's own client goes before that of the way in: F3 is asked for, not F1. Without one the
// opportunity's F2 serves. Gateway 1.1 and an activity begun nowhere both search all contacts, the
// latter even on 1.7 and with a client in the draft.
test.each([
  ['1.2.0.0', {}, opportunity, 'GetContactsFromClientWithFilter F2'],
  ['1.2.0.0', { ClientID: 'F3' }, client, 'GetContactsFromClientWithFilter F3'],
  ['1.1.0.0', { ClientID: 'F3' }, client, 'GetContacts '],
  ['1.7.0.0', { ClientID: 'F3' }, undefined, 'GetContacts '],
] as const)(
  'with gateway %s contacts are sought among those of %o',
  async (version, values, about, asked) => {
    setServerVersion(version);
    // The list draws its rows as the kind Contact does, so that kind has to be known. The cast
    // allows for leaving out the others.
    introduceKinds({ Contact: { draw: () => null } } as unknown as Parameters<typeof introduceKinds>[0]);
    // Nobody picks anything here, so the promise never matters. Only the first request does.
    void pickContact(draftOf(values), about);
    await expect.poll(() => firm().journal.length).toBe(1);
    const { service, body } = firm().journal[0]!;
    // GetContacts is sent without an id, hence the blank at the end of its expected text.
    expect(`${service} ${(body as { id?: string }).id ?? ''}`).toBe(asked);
  },
);

test('another project has other phases', async () => {
  const draft = draftOf({ WBS1: '2020-0015.00', WBS2: '01', WBS3: '02' });
  const picked = pickProject(draft);
  await page.getByRole('listitem').first().click();
  await picked;
  expect(draft.get('WBS1').value).not.toBe('2020-0015.00');
  // Cleared phases hold one blank, not an empty text.
  expect(draft.read()).toMatchObject({ WBS2: ' ', WBS3: ' ' });
});
