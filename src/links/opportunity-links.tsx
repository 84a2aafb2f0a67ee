/*
 * Lets a contact or a client be linked to opportunities and its links be edited. The menu action
 * picks an opportunity through linkOpportunity, while the list shows the linked ones; both lead to
 * editOpportunityLink, which reads the link and the roles and hands them to the form. Services are
 * named after the parent's kind, so a new kind of parent needs services of the same pattern.
 */
import { read } from '../data/back-end';
import { getCodeList } from '../data/code-lists';
import { type Opportunity, opportunityKind } from '../data/kinds/opportunities';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { showVersion1200Features } from '../shell/feature-gates';
import { editRecordLink } from './link-edit';
import type { LinkList } from './link-list';
import { getKeyName, type LinkAction, type LinkParent } from './link-parent';

/** The opportunities that a contact or a client has to do with, and the part that it plays in each. */

const grid = { grid: 'grdOpp', tab: 'opportunities' };

const drawOpportunity = ({ Name }: Opportunity) => <b>{Name}</b>;

async function editOpportunityLink(parent: LinkParent, opportunity: Opportunity): Promise<boolean> {
  const { kind, id, links } = parent;
  const { OpportunityID, Name } = opportunity;
  // For a contact the keys are ContactID and OpportunityID, for a client ClientID and
  // OpportunityID.
  const keys = { [getKeyName(parent)]: id, OpportunityID };
  // Takes the first row only. If the answer has none, found is undefined and goes to the form like
  // that.
  const [found] = await read(links.opportunity.kind, `GetOpportunity${kind}Assoc`, keys);
  const roles = await getCodeList(`Get${kind}Role`);
  return editRecordLink(parent, {
    what: 'opportunity',
    key: { OpportunityID },
    found,
    other: [text('common.systemLabel.Opportunity'), Name ?? ''],
    picked: { kind: 'Opportunity', id: OpportunityID },
    role: 'Role',
    roles,
    more: 'RoleDescription',
    grid,
  });
}

async function linkOpportunity(parent: LinkParent): Promise<boolean> {
  const { kind, id } = parent;
  const opportunity = await pickOne<Opportunity>(`opportunitiesNotOf${kind}`, {
    title: text('common.systemLabel.Opportunities'),
    from: {
      load: (filter, page) => read(opportunityKind, `GetOpportunitiesNotOf${kind}`, { id, filter, page }),
      isTapSpent: true,
    },
    draw: drawOpportunity,
    empty: text('crm.opportunities.list.NoResult'),
    // The link is edited from within the choice, and whether that succeeded is the answer that
    // pickOne gets.
    accept: opportunity => editOpportunityLink(parent, opportunity),
  });
  // Without a chosen opportunity the answer is false, which tells the menu that no links have
  // changed.
  return opportunity !== undefined;
}

export const associateOpportunity: LinkAction = {
  ...grid,
  header: 'AssociateExisting',
  item: 'associateOpportunity',
  text: 'common.systemLabel.Opportunity',
  run: linkOpportunity,
};

/**
 * Without the features of version 1200, open is undefined and the rows can only be read. This is
 * settled when the list is made, not when a row is opened.
 */
export const opportunityLinks = (parent: LinkParent): LinkList<Opportunity> => ({
  ...grid,
  item: 'opportunitiesLink',
  title: text('common.systemLabel.Opportunities'),
  view: `opportunitiesFrom${parent.kind}`,
  load: page => read(opportunityKind, `GetOpportunitiesFrom${parent.kind}`, { id: parent.id, page }),
  draw: drawOpportunity,
  empty: text('crm.commonfields.grids.records.NoLinkedOpportunities'),
  open: showVersion1200Features() ? opportunity => editOpportunityLink(parent, opportunity) : undefined,
});
