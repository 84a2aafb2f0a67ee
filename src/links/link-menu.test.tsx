/*
 * Checks what LinkMenu offers for each kind of parent under different rights, editions, locks and
 * gateways. A case first changes the settings, then getEntries renders the menu, opens it and
 * reads the item names from the document. That order matters, as the menu decides on its entries
 * while it renders. The last test renders the menu for a list of activities, where a plain add
 * button takes its place.
 */
import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import { design } from '../../gateway/data/configuration';
import { createOpportunity } from '../data/kinds/opportunities';
import { type Area, settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { showScreen, useFirm } from '../testing';
import { LinkMenu } from './link-menu';
import type { Parent } from './parent';

useFirm();

/** What the menu of a record offers, in its order. */
async function getEntries(kind: Parent['kind'], list?: { name: string }): Promise<(string | undefined)[]> {
  const area = ({ Contact: 'Contacts', Client: 'Clients', Opportunity: 'Opportunities' } as const)[kind];
  // The record is an opportunity whatever the kind: what is offered depends on kind and area
  // alone.
  const parent = { kind, area, id: '1', name: '', record: signal(createOpportunity()) };
  showScreen(() => <LinkMenu parent={parent} list={list} then={() => {}} />);
  // With a list of activities there may be an add button instead of the menu, and then nothing is
  // clicked.
  document.querySelector<HTMLElement>('[data-item="btnMenu"]')?.click();
  await new Promise(requestAnimationFrame);
  return [...document.querySelectorAll<HTMLElement>('.menu [data-item]')].map(({ dataset }) => dataset.item);
}

// The second column only names the case. For the reader, "R" doesn't allow changing contacts, so
// createOpportunity is missing; createTouchpoint stays as it is for readers, and associating asks
// for no right.
test.each<
  [
    Parent['kind'],
    string,
    { right?: [Area, string]; isCrmOnly?: boolean; isLocked?: boolean; gateway?: string },
    string,
  ]
>([
  [
    'Contact',
    'a reader in the CRM-only edition',
    { right: ['Contacts', 'R'], isCrmOnly: true },
    'createTouchpoint associateEmployee associateOpportunity',
  ],
  [
    'Client',
    'who may only change opportunities',
    { right: ['Opportunities', 'M'] },
    'createContact createActivity associateContact associateEmployee associateOpportunity',
  ],
  [
    'Client',
    'gateway 1.5',
    { gateway: '1.5.0.0' },
    'createContact createOpportunity associateContact associateEmployee associateOpportunity',
  ],
  [
    'Opportunity',
    'the CRM-only edition',
    { isCrmOnly: true },
    'createClient createContact createMilestone createTouchpoint associateClient associateContact associateEmployee',
  ],
  [
    'Opportunity',
    'the CRM-only edition, with activities locked',
    { isCrmOnly: true, isLocked: true },
    'createClient createContact associateClient associateContact associateEmployee',
  ],
  ['Opportunity', 'gateway 1.1', { gateway: '1.1.0.0' }, ''],
])('the menu of a %s for %s', async (kind, _, { right, isCrmOnly, isLocked, gateway }, entries) => {
  if (right) settings.UserSecurity = { ...settings.UserSecurity!, [right[0]]: right[1] };
  settings.IsTarvikCRM = isCrmOnly;
  // Milestones and touchpoints of an opportunity share this grid, so one lock takes both away.
  if (isLocked) settings.UserSettings = [design('Opportunities', 'grdActivity', { Locked: 'Y' })];
  // Creating activities needs 1.6 and any linking 1.2, so 1.5 loses one entry and 1.1 all of them.
  if (gateway) setServerVersion(gateway);
  expect((await getEntries(kind)).join(' ')).toBe(entries);
});

// A contact's list asks only for the right to contacts, so "R" to activities does no harm there. A
// client's list also needs the right to add activities, which "A" gives and "R" doesn't.
test.each([
  ['Contact', 'F', 'R', true],
  ['Contact', 'R', 'F', false],
  ['Client', 'F', 'R', false],
  ['Client', 'F', 'A', true],
] as const)(
  'from the list of a %s activities are added with the right %s to the record and %s to activities: %s',
  async (kind, right, Activities, isOffered) => {
    settings.UserSecurity = { ...settings.UserSecurity!, Contacts: right, Clients: right, Activities };
    settings.IsTarvikCRM = false;
    // Called only to render: the button is no entry of a menu, so the answer is of no use here.
    await getEntries(kind, { name: 'Activity' });
    expect(document.querySelector('[data-item="add"]') !== null).toBe(isOffered);
  },
);
