import type { Signal } from '@preact/signals';
import { read } from '../data/back-end';
import { getCodeList } from '../data/code-lists';
import type { Contact } from '../data/kinds/contacts';
import { type Opportunity, opportunityKind } from '../data/kinds/opportunities';
import { opportunityContactKind } from '../data/kinds/opportunity-links';
import { getOpportunityContactAssocRecordsById } from '../data/look-ups';
import { newRecord } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { editRecordLink } from '../records/link-edit';
import { type Association, openLinkList } from '../records/link-list';
import { canLink, isGridLocked } from '../records/links';
import { showVersion1200Features } from '../shell/feature-gates';
import { getFullName } from './contact-row';

/** The opportunities that a contact has to do with, and the part that it plays in each. */

const grid = { grid: 'grdOpp', tab: 'opportunities' };

const drawOpportunity = ({ Name }: Opportunity) => <b>{Name}</b>;

async function editOpportunityLink(record: Signal<Contact>, opportunity: Opportunity): Promise<boolean> {
  const { ContactID, OpportunityContactAssoc } = record.value;
  const { OpportunityID, Name } = opportunity;
  const [found] = await getOpportunityContactAssocRecordsById(ContactID, OpportunityID);
  const own = OpportunityContactAssoc.find(link => link.OpportunityID === OpportunityID);
  const roles = await getCodeList('GetContactRole');
  return editRecordLink(record, {
    view: 'opportunityAssociationForm',
    between: [
      [text('common.systemLabel.Contact'), getFullName(record.value)],
      [text('common.systemLabel.Opportunity'), Name ?? ''],
    ],
    list: 'OpportunityContactAssoc',
    link: own ?? found ?? newRecord(opportunityContactKind, { ContactID, OpportunityID, PrimaryInd: 'N' }),
    isNew: !found,
    role: {
      name: 'Role',
      label: 'Role',
      options: roles.map(({ Code, Description }) => ({ value: Code ?? '', text: Description ?? '' })),
    },
    description: { name: 'RoleDescription', label: 'Role Description' },
    isLocked: isGridLocked('Contacts', grid.grid),
  });
}

async function linkOpportunity(record: Signal<Contact>): Promise<boolean> {
  if (!(await checkWorkFlow(record.value))) return false;
  const id = record.value.ContactID;
  const opportunity = await pickOne<Opportunity>('OpportunitiesNotAssociatedContacts', {
    title: text('common.systemLabel.Opportunities'),
    from: {
      // Old gateways can't leave out those that are linked already.
      load: (filter, page) =>
        showVersion1200Features()
          ? read(opportunityKind, 'GetOpportunitiesNotOfContact', { id, filter, page })
          : read(opportunityKind, 'GetOpportunities', { filter, page }),
      isTapSpent: true,
    },
    draw: drawOpportunity,
    empty: text('crm.opportunities.list.NoResult'),
  });
  return opportunity !== undefined && editOpportunityLink(record, opportunity);
}

export const associateOpportunity = (record: Signal<Contact>): Association => ({
  item: 'associateOpportunity',
  text: text('common.systemLabel.Opportunity'),
  isOffered: canLink('Contacts', grid),
  link: () => linkOpportunity(record),
});

export const opportunityLinks = (record: Signal<Contact>) => ({
  ...grid,
  item: 'contactInfoOppurtunity',
  label: text('common.systemLabel.Opportunities'),
  open: () =>
    openLinkList<Opportunity>({
      view: 'contactOpportunityList',
      title: text('common.systemLabel.Opportunities'),
      load: page =>
        read(opportunityKind, 'GetOpportunitiesFromContact', { id: record.value.ContactID, page }),
      draw: drawOpportunity,
      empty: text('crm.commonfields.grids.records.NoLinkedOpportunities'),
      open: opportunity => editOpportunityLink(record, opportunity),
      associate: associateOpportunity(record),
    }),
});
