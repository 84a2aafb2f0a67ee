import type { Signal } from '@preact/signals';
import { type Client, clientEmployeeKind } from '../data/kinds/clients';
import { opportunityClientKind } from '../data/kinds/opportunity-links';
import { contactActions } from './client-contacts';
import { associateEmployee } from './employee-links';
import type { LinkParent } from './link-parent';
import { associateOpportunity } from './opportunity-links';

/** A client as what contacts, employees, opportunities, projects and activities are linked to. */
export const asClientParent = (record: Signal<Client>): LinkParent<Client> => ({
  record,
  kind: 'Client',
  area: 'Clients',
  id: record.value.ClientID,
  name: record.value.Name ?? '',
  links: {
    employee: { kind: clientEmployeeKind, values: {} },
    opportunity: {
      kind: opportunityClientKind,
      values: { PrimaryInd: 'N', ClientInd: 'Y', VendorInd: 'N' },
    },
  },
  activityGrid: 'OstrelActivitiesGrid',
  menu: [...contactActions, associateEmployee, associateOpportunity],
});
