import type { Signal } from '@preact/signals';
import { type Contact, contactEmployeeKind } from '../data/kinds/contacts';
import { opportunityContactKind } from '../data/kinds/opportunity-links';
import { getFullName } from '../localization/names';
import { associateEmployee } from './employee-links';
import type { LinkParent } from './link-parent';
import { associateOpportunity } from './opportunity-links';

/** A contact as what employees, opportunities, projects and activities are linked to. */
export const asContactParent = (record: Signal<Contact>): LinkParent<Contact> => ({
  record,
  kind: 'Contact',
  area: 'Contacts',
  id: record.value.ContactID,
  name: getFullName(record.value),
  links: {
    employee: { kind: contactEmployeeKind, values: {} },
    opportunity: { kind: opportunityContactKind, values: { PrimaryInd: 'N' } },
  },
  activityGrid: 'grdActivity',
  menu: [associateEmployee, associateOpportunity],
});
