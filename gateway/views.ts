import { isKnown } from './contract/shape.ts';
import { codeLists } from './data/codes.ts';
import type { Row } from './data/rows.ts';
import { has, type Tables } from './tables.ts';
import type { FirmOptions } from './types.ts';

/**
 * The rows as the services send them: a table's own columns, the names of what they are linked to, and the rows that
 * belong to them.
 */

type Key = Row[string] | undefined;

const nameOf = (table: Row[], column: string, key: Key, name = 'Name') =>
  (key && table.find(row => row[column] === key)?.[name]) || null;

/** Some people have only one name. */
const firstLast = ({ FirstName, LastName }: Row) => [FirstName, LastName].filter(Boolean).join(' ') || null;
const lastFirst = ({ LastName, FirstName }: Row) => [LastName, FirstName].filter(Boolean).join(', ') || null;

const employeeName = ({ employees }: Tables, id: Key) =>
  lastFirst(employees.find(row => row.Employee === id) ?? {});

export const showEmployee = (employee: Row): Row => ({
  ...employee,
  FirstLast: firstLast(employee),
  LastFirst: lastFirst(employee),
});

/** For whom a contact works: a client or a vendor. */
function namesOfFirm({ clients, vendors }: Tables, { ClientID, Vendor }: Row) {
  const VendorName = nameOf(vendors, 'Vendor', Vendor);
  return { Company: nameOf(clients, 'ClientID', ClientID) ?? VendorName, VendorName };
}

export const showContact = (tables: Tables, contact: Row) => ({
  ...contact,
  ...namesOfFirm(tables, contact),
  CLAddressRow: tables.addresses.filter(has({ ClientID: contact.ClientID, Address: contact.CLAddress })),
  EMContactAssocRow: tables.contactEmployees.filter(has({ ContactID: contact.ContactID })),
  OpportunityContactAssocRow: tables.opportunityContacts.filter(has({ ContactID: contact.ContactID })),
  ContactCustomTabFieldsRow: tables.contactCustomFields.filter(has({ ContactID: contact.ContactID })),
});

export const showClient = (
  { addresses, clientCustomFields, clientEmployees, contacts, opportunityClients }: Tables,
  client: Row,
) => {
  const ofClient = has({ ClientID: client.ClientID });
  return {
    ...client,
    CLAddressRow: addresses.filter(ofClient),
    EMClientAssocRow: clientEmployees.filter(ofClient),
    OpportunityClientAssocRow: opportunityClients.filter(ofClient),
    ContactsStore: contacts.filter(ofClient).map(({ ContactID, ClientID }) => ({ ContactID, ClientID })),
    ClientCustomTabFieldsRow: clientCustomFields.filter(ofClient),
  };
};

export function showOpportunityClient({ clients, addresses, opportunities }: Tables, link: Row) {
  const client = clients.find(has({ ClientID: link.ClientID }));
  const address = addresses.find(has({ ClientID: link.ClientID, PrimaryInd: 'Y' }));
  return {
    ...link,
    Name: client?.Name ?? null,
    ClientType: client?.Type ?? null,
    ClientStatus: client?.Status ?? null,
    mainFullAddr: address ? [address.Address1, address.City, address.State].filter(Boolean).join(', ') : null,
    OppName: nameOf(opportunities, 'OpportunityID', link.OpportunityID),
  };
}

export function showOpportunityContact(tables: Tables, link: Row) {
  const contact = tables.contacts.find(has({ ContactID: link.ContactID })) ?? {};
  const { Title, Phone, Address1, City, State, ZIP, ClientID, Type } = contact;
  return {
    Title,
    Phone,
    Address1,
    City,
    State,
    ZIP,
    ClientID,
    Type,
    ...link,
    ctName: lastFirst(contact),
    clName: nameOf(tables.clients, 'ClientID', ClientID),
    Name: nameOf(tables.opportunities, 'OpportunityID', link.OpportunityID),
  };
}

export const showOpportunityEmployee = (tables: Tables, link: Row) => ({
  ...link,
  emName: employeeName(tables, link.Employee),
  Title: nameOf(tables.employees, 'Employee', link.Employee, 'Title'),
  EmployeeEmail: nameOf(tables.employees, 'Employee', link.Employee, 'EMail'),
});

export function showOpportunity(tables: Tables, opportunity: Row) {
  const ofOpportunity = has({ OpportunityID: opportunity.OpportunityID });
  const { opportunityClients, opportunityContacts, opportunityEmployees, employees } = tables;
  const roles = ['ProjMgr', 'Principal', 'Supervisor'].flatMap(role => [
    [`em${role}`, employeeName(tables, opportunity[role])],
    [`em${role}Email`, nameOf(employees, 'Employee', opportunity[role], 'EMail')],
  ]);
  const contact = tables.contacts.find(has({ ContactID: opportunity.ContactID }));
  return {
    ...opportunity,
    ...Object.fromEntries(roles),
    orgName: nameOf(tables.organizations, 'Org', opportunity.Org, 'OrgName'),
    clName: nameOf(tables.clients, 'ClientID', opportunity.ClientID),
    ctName: lastFirst(contact ?? {}),
    OpportunityClientAssocRow: opportunityClients
      .filter(ofOpportunity)
      .map(link => showOpportunityClient(tables, link)),
    OpportunityContactAssocRow: opportunityContacts
      .filter(ofOpportunity)
      .map(link => showOpportunityContact(tables, link)),
    OpportunityEMAssocRow: opportunityEmployees
      .filter(ofOpportunity)
      .map(link => showOpportunityEmployee(tables, link)),
    OpportunityCustomTabFieldsRow: tables.opportunityCustomFields.filter(ofOpportunity),
  };
}

const showAttendee = ({ employees }: Tables, attendee: Row) => {
  const employee = employees.find(has({ Employee: attendee.Employee }));
  return employee ? { ...showEmployee(employee), Email: employee.EMail, ...attendee } : attendee;
};

function showActivityContact(tables: Tables, attendee: Row) {
  const contact = tables.contacts.find(has({ ContactID: attendee.ContactID }));
  if (!contact) return attendee;
  const { Title, EMail, Phone, CellPhone, ClientID, Type, Vendor } = contact;
  return {
    Title,
    Email: EMail,
    Phone,
    WorkPhone: Phone,
    CellPhone,
    ClientID,
    Type,
    Vendor,
    ...attendee,
    FirstLast: firstLast(contact),
    LastFirst: lastFirst(contact),
    ...namesOfFirm(tables, contact),
  };
}

export function showActivity(tables: Tables, activity: Row) {
  const ofActivity = has({ ActivityID: activity.ActivityID });
  const type = codeLists.GetActivityType!.find(has({ Code: activity.Type }));
  const contact = tables.contacts.find(has({ ContactID: activity.ContactID }));
  const isCalendar = type?.OutlookType === 'Calendar';
  return {
    ...activity,
    origStart: activity.StartDate,
    origEnd: activity.EndDate,
    TypeName: type?.ActivityType ?? null,
    OutlookType: type?.OutlookType ?? null,
    isCalendar: isCalendar ? 'Y' : 'N',
    isTask: isCalendar ? 'N' : 'Y',
    OwnerName: employeeName(tables, activity.Employee),
    ClientName: nameOf(tables.clients, 'ClientID', activity.ClientID),
    ContactName: lastFirst(contact ?? {}),
    ContactTitle: contact?.Title ?? null,
    Phone: contact?.Phone ?? null,
    VendorName: nameOf(tables.vendors, 'Vendor', activity.Vendor),
    OppName: nameOf(tables.opportunities, 'OpportunityID', activity.OpportunityID),
    ProjName: nameOf(tables.projects, 'WBS1', activity.WBS1),
    ActivityAttendeesRow: tables.activityEmployees.filter(ofActivity).map(row => showAttendee(tables, row)),
    ActivityContactsRow: tables.activityContacts
      .filter(ofActivity)
      .map(row => showActivityContact(tables, row)),
    RecurrActivityExceptionRow: tables.activityExceptions.filter(ofActivity),
    ActivityCustomTabFieldsRow: tables.activityCustomFields.filter(ofActivity),
  };
}

/** The calendar leaves some columns out, and spells one with a small letter. */
export function showCalendarEntry(tables: Tables, activity: Row) {
  const { PrivateInd, ContactID, CampaignID, LeadID, Duration, TaskCompletionDate, PIMInd, ...entry } =
    showActivity(tables, activity) as Record<string, unknown>;
  return { ...entry, privateInd: PrivateInd };
}

/** What the gateway tells of a row: older ones don't know one day of a series from the others. */
export const keepKnown = ({ InstanceStartDate, ...row }: Record<string, unknown>, options: FirmOptions) =>
  isKnown('1.6', options) ? { ...row, InstanceStartDate } : row;

export const showProject = ({ clients }: Tables, project: Row) => ({
  ...project,
  clName: nameOf(clients, 'ClientID', project.ClientID),
});
