/*
 * Tests the lists from getLinkLists against the back end that useFirm provides. One test loads
 * each list of an opportunity and compares the services in the journal, by server version and
 * edition. The other draws a contact's activity and looks at the date on the screen.
 */
import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import type { Activity } from '../data/kinds/activities';
import { getContactById, getOpportunityById } from '../data/look-ups';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { showScreen, useFirm } from '../testing';
import { getLinkLists } from './link-lists';

const firm = useFirm();

// Services are written in short: GetContactsFromOpportunityPaged becomes "Contacts…Paged". Their
// order is that of the lists, so a list that moves fails the test too.
test.each([
  ['1.7.36.0', false, 'Vendors…Paged Contacts…Paged Activities… Clients…Paged Employees…Paged'],
  ['1.1.0.0', false, 'Vendors… Contacts… Activities… Clients… Employees…'],
  [
    '1.5.0.0',
    true,
    'Contacts…Paged Activities…ByActivityType Activities…ByActivityType Clients…Paged Employees…Paged',
  ],
])(
  'gateway %s is asked what is linked to an opportunity, CRM-only: %s',
  async (version, isCrmOnly, services) => {
    const opportunity = (await getOpportunityById('P1'))!;
    setServerVersion(version);
    settings.IsTarvikCRM = isCrmOnly;
    const record = signal(opportunity);
    const lists = getLinkLists({ record, kind: 'Opportunity', area: 'Opportunities', id: 'P1', name: '' });
    // Emptied after the opportunity was read and the lists were built, so that only what the loads
    // ask is compared.
    firm().journal.length = 0;
    for (const list of lists) {
      await list.load(1);
      // What comes at once has no second page.
      expect(Boolean(list.isWhole)).toBe(version === '1.1.0.0' && list.name !== 'Activity');
    }
    const asked = firm().journal.map(({ service }) =>
      service.replace('Get', '').replace('FromOpportunity', '…'),
    );
    expect(asked.join(' ')).toBe(services);
  },
);

// Half past four on the 24th is expected as the 23rd: five hours behind, for example, it is still
// 23:30 of the day before. Showing the stored date as it stands would give the 24th.
test('what a contact did late in the evening stands at that day, as in its details', async () => {
  settings.IsTarvikCRM = false;
  const record = signal((await getContactById('F1C1'))!);
  const lists = getLinkLists({ record, kind: 'Contact', area: 'Contacts', id: 'F1C1', name: '' });
  const list = lists.find(({ name }) => name === 'Activity')!;
  // Changed before the list is loaded, as the row has to come with this date.
  firm().records.activities.find(({ ActivityID }) => ActivityID === 'A1')!.StartDate =
    '2026-12-24T04:30:00.000';
  const activity = (await list.load(1)).find(row => (row as Activity).ActivityID === 'A1');
  showScreen(() => list.draw(activity));
  await expect.poll(() => document.body.textContent).toContain('12/23/2026');
});
