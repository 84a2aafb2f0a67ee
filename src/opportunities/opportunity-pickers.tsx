import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import type { EmployeeLookup, Organization } from '../data/kinds/staff';
import { findOrganizations } from '../data/look-ups';
import type { Editing, Field } from '../fields/field';
import { seekEmployees, tellNoEmployees } from '../fields/look-up-types';
import { drawPicked } from '../fields/picked';
import { pickOne } from '../lists/pick-one';
import { type TextKey, text } from '../localization/text';
import { getKind } from '../records/known-kinds';
import { pickClient } from '../records/pick-client';
import { isGatewayAtLeast } from '../shell/feature-gates';
import type { OpportunityDraft } from './opportunity-draft';
import { getContactSearch } from './opportunity-search';
import type { StaffRole } from './roles';

/** The organization, the client, the contact and the people whom an opportunity names. */

interface OpportunityEditing extends Editing {
  draft: OpportunityDraft;
}

async function editClient(draft: OpportunityDraft): Promise<void> {
  const client = await pickClient();
  if (!client) return;
  const { ClientID, Name } = client;
  await draft.pickPrimary('ClientID', { ClientID, clName: Name, ContactID: '', ctName: '' });
}

/** The people of the opportunity's client, or everybody as long as it has none. */
function loadContacts(draft: OpportunityDraft, filter: string, page: number): Promise<Contact[]> {
  const id = draft.get('ClientID').value;
  const sought = { filter, page, searchType: getContactSearch() };
  return id && isGatewayAtLeast('1.2')
    ? read(contactKind, 'GetContactsFromClientWithFilter', { id, ...sought })
    : read(contactKind, 'GetContacts', sought);
}

async function editContact(draft: OpportunityDraft): Promise<void> {
  const client = draft.get('clName').value;
  const { draw } = getKind('Contact');
  const contact = await pickOne<Contact>('opportunityContactsList', {
    title: text('crm.opportunities.fields.SelectContact'),
    from: { load: (filter, page) => loadContacts(draft, filter, page) },
    draw: row => draw({ ...row, Company: row.Company || client }),
    empty: text('crm.contacts.list.NoResult'),
  });
  if (!contact) return;
  const { ContactID, FirstName, MiddleName, LastName, ClientID, Company } = contact;
  const ctName = [FirstName, MiddleName, LastName].filter(Boolean).join(' ');
  // Who works for a client brings it; a consultant's company is none.
  const isBringing = isGatewayAtLeast('1.2') && ClientID && !draft.get('ClientID').value;
  const brought = isBringing && { ClientID, clName: Company };
  await draft.pickPrimary('ContactID', { ContactID, ctName, ...brought });
}

async function editOrganization({ draft, field }: OpportunityEditing): Promise<void> {
  const organization = await pickOne<Organization>('opportunityOrganizationList', {
    title: `${text('common.Select')} ${field.caption}`,
    from: { load: findOrganizations, isPaged: false },
    draw: ({ OrgName }) => <b>{OrgName}</b>,
    empty: text('crm.opportunities.list.NoOrganization'),
  });
  if (organization) draft.fill({ Org: organization.Org, orgName: organization.OrgName });
}

const picked = (
  name: string,
  label: TextKey,
  element: string,
  pick: (editing: OpportunityEditing) => Promise<void>,
): Field => ({
  name,
  label,
  element: { label: `lbl${element}`, control: `srch${element}` },
  edit: (editing: OpportunityEditing) => drawPicked(editing, () => pick(editing)),
});

export const clientFields: readonly Field[] = [
  picked('orgName', 'common.systemLabel.Organization', 'Organization', editOrganization),
  picked('clName', 'crm.opportunities.fields.PrimaryClient', 'Client', ({ draft }) => editClient(draft)),
  {
    ...picked('ctName', 'crm.opportunities.fields.PrimaryContact', 'Contact', ({ draft }) =>
      editContact(draft),
    ),
    // Old gateways only know contacts by their client.
    isFixed: draft => !isGatewayAtLeast('1.2') && !draft.get('ClientID').value,
  },
];

/** One of us in a role that only one can have. */
const staffField = (role: StaffRole, label: TextKey, title: TextKey): Field =>
  picked(`em${role}`, label, role, async ({ draft }) => {
    const employee = await pickOne<EmployeeLookup>(`opportunity${role}List`, {
      title: text(title),
      from: { load: (filter, page) => seekEmployees(filter, { page }) },
      draw: ({ LastFirst }) => <b>{LastFirst}</b>,
      empty: tellNoEmployees,
    });
    if (employee) draft.pickEmployee(role, employee);
  });

export const staffFields: readonly Field[] = [
  staffField('Principal', 'common.systemLabel.Principal', 'crm.opportunities.fields.SelectPrincipal'),
  staffField('ProjMgr', 'common.systemLabel.ProjectManager', 'crm.opportunities.fields.SelectProjectManager'),
  staffField('Supervisor', 'common.systemLabel.Supervisor', 'crm.opportunities.fields.SelectSupervisor'),
];
