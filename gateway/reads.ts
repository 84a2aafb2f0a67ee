/*
 * Answers the services that read records for a signed-in user. Most of the searching goes through
 * list: a condition made from the query, the tables and the user chooses stored rows, a show
 * function turns them into what is sent, and then the text filter and the paging apply. Services
 * that need another path, such as duplicates, links and activities around today, build their own
 * from the same helpers. Nothing here changes the tables.
 */
import { activitySubjects } from './data/codes.ts';
import type { Row } from './data/rows.ts';
import type { User } from './data/users.ts';
import { has, matches, pageOf, type Query, type Tables } from './tables.ts';
import type { SessionService } from './types.ts';
import {
  keepKnown,
  showActivity,
  showCalendarEntry,
  showClient,
  showContact,
  showEmployee,
  showOpportunity,
  showOpportunityClient,
  showOpportunityContact,
  showOpportunityEmployee,
  showProject,
} from './views.ts';

/**
 * In milliseconds, the unit of the dates that the activity window compares.
 */
const day = 24 * 60 * 60 * 1000;

/** Whether an employee is linked to a record: then it is one of "mine". */
const isLinked = (links: Row[], column: string, key: unknown, employee: string | undefined) =>
  links.some(link => link[column] === key && link.Employee === employee);

/** The rows that a search names: "ACTIVEMY", "ACTIVE|MY", "ALL". */
const isSought = (searchType: string | undefined, isActive: boolean, isMine: () => boolean) =>
  (!searchType?.startsWith('ACTIVE') || isActive) && (!searchType?.endsWith('MY') || isMine());

/**
 * The keys are collected once, when the condition is made, and each row is then a quick look into
 * the set. The links are narrowed by the parent and read by the column: the parent {
 * OpportunityID: id } with the column ContactID tests for the contacts of that opportunity.
 */
const isAmong = (links: Row[], column: string, parent: Partial<Row>) => {
  const keys = new Set(links.filter(has(parent)).map(link => link[column]));
  return (row: Row) => keys.has(row[column]!);
};

/**
 * Receives all tables, so that what is shown of a row can draw on other records.
 */
type Shows = (tables: Tables, row: Row) => Record<string, unknown>;

/** A service that sends rows of one table, of those that its parameters choose. */
const list =
  (
    table: keyof Tables,
    show: Shows,
    choose: (query: Query, tables: Tables, user: User) => (row: Row) => boolean,
    columns = 'Name',
  ): SessionService =>
  (query: Query, { records }, user) => {
    // The choice is made on stored rows, but the filter below reads the shown ones. A name in
    // columns must therefore be a member of what show returns.
    const chosen = records[table].filter(choose(query, records, user)).map(row => show(records, row));
    // Filtering comes before paging, so that page numbers count matching rows only.
    return pageOf(
      chosen.filter(row => matches(row, columns, query.filter)),
      query,
    );
  };

/**
 * For links that are sent just as the table holds them.
 */
const asStored: Shows = (_, row) => row;

const contactsWhere = (choose: Parameters<typeof list>[2]) =>
  list('contacts', showContact, choose, 'FirstName MiddleName LastName Company ContactID');
const clientsWhere = (choose: Parameters<typeof list>[2]) => list('clients', showClient, choose);
const opportunitiesWhere = (choose: Parameters<typeof list>[2]) =>
  list('opportunities', showOpportunity, choose, 'Name Opportunity clName OpportunityID');

const not = (condition: (row: Row) => boolean) => (row: Row) => !condition(row);

/**
 * A contact holds the ID of its client, so a comparison is enough there; its opportunities are
 * found through the link table. In a search type, ACTIVE at the start and MY at the end are
 * separate conditions: ACTIVEMY wants both, ACTIVEALL only the first, ALL neither.
 */
const contacts: Record<string, SessionService> = {
  GetContacts: contactsWhere(
    ({ searchType }, { contactEmployees }, { employee }) =>
      contact =>
        isSought(searchType, contact.ContactStatus === 'A', () =>
          isLinked(contactEmployees, 'ContactID', contact.ContactID, employee?.id),
        ),
  ),
  GetContactsByID: contactsWhere(
    ({ ids }) =>
      ({ ContactID }) =>
        Boolean(ids?.includes(String(ContactID))),
  ),
  GetContactsFromClient: contactsWhere(({ id }) => has({ ClientID: id })),
  GetContactsFromClientWithFilter: contactsWhere(({ id }) => has({ ClientID: id })),
  GetContactsNotOfClient: contactsWhere(({ id }) => not(has({ ClientID: id }))),
  GetContactsNotOfOpp: contactsWhere(({ id }, { opportunityContacts }) =>
    not(isAmong(opportunityContacts, 'ContactID', { OpportunityID: id })),
  ),

  /** A contact is similar when two of the values are its own. */
  GetDuplicateContacts(query: Query & Record<string, string>, { records }) {
    // A value that was not given never counts as the same, or two blank fields would make every
    // contact without them similar. Case is ignored.
    const same = (value: unknown, sought: unknown) =>
      Boolean(sought) && String(value ?? '').toLowerCase() === String(sought).toLowerCase();
    // With the first and last name alike, no address given and another client, the count is 2 and
    // the contact is similar. With only the last name alike it is 1, and the contact is left out.
    const similar = records.contacts.filter(
      contact =>
        [
          same(contact.FirstName, query.FirstName),
          same(contact.LastName, query.LastName),
          same(contact.EMail, query.Email),
          same(contact.ClientID, query.ClientID),
        ].filter(Boolean).length >= 2,
    );
    // This service takes its order as "Order", while pageOf is given it as "order".
    return pageOf(
      similar.map(contact => showContact(records, contact)),
      { ...query, order: query.Order },
    );
  },
};

const clients: Record<string, SessionService> = {
  GetClients: clientsWhere(
    ({ searchType }, { clientEmployees }, { employee }) =>
      client =>
        isSought(searchType, client.Status === 'A', () =>
          isLinked(clientEmployees, 'ClientID', client.ClientID, employee?.id),
        ),
  ),
  GetClientsByID: clientsWhere(
    ({ ids }) =>
      ({ ClientID }) =>
        Boolean(ids?.includes(String(ClientID))),
  ),
  GetClientsNotOfOpp: clientsWhere(({ id }, { opportunityClients }) =>
    not(isAmong(opportunityClients, 'ClientID', { OpportunityID: id })),
  ),
  GetCLAddress: ({ ClientID }: { ClientID: string }, { records }) =>
    records.addresses.filter(has({ ClientID })),
};

/**
 * Someone is on the team through one of the three roles on the opportunity itself or through a
 * link in opportunityEmployees.
 */
const isOnTeam = (
  { opportunityEmployees }: Tables,
  { ProjMgr, Principal, Supervisor, OpportunityID }: Row,
  id?: string,
) =>
  [ProjMgr, Principal, Supervisor].includes(id ?? '') ||
  isLinked(opportunityEmployees, 'OpportunityID', OpportunityID, id);

/**
 * Clients and contacts are tied to opportunities through link tables, so both directions, "From"
 * and "NotOf", test the same set of keys, once as it is and once reversed.
 */
const opportunities: Record<string, SessionService> = {
  GetOpportunities: opportunitiesWhere(
    ({ searchType }, tables, { employee }) =>
      opportunity =>
        isSought(searchType, opportunity.Status === 'A', () => isOnTeam(tables, opportunity, employee?.id)),
  ),
  GetOpportunitiesByID: opportunitiesWhere(
    ({ ids }) =>
      ({ OpportunityID }) =>
        Boolean(ids?.includes(String(OpportunityID))),
  ),
  GetOpportunitiesFromClient: opportunitiesWhere(({ id }, { opportunityClients }) =>
    isAmong(opportunityClients, 'OpportunityID', { ClientID: id }),
  ),
  GetOpportunitiesFromContact: opportunitiesWhere(({ id }, { opportunityContacts }) =>
    isAmong(opportunityContacts, 'OpportunityID', { ContactID: id }),
  ),
  GetOpportunitiesNotOfClient: opportunitiesWhere(({ id }, { opportunityClients }) =>
    not(isAmong(opportunityClients, 'OpportunityID', { ClientID: id })),
  ),
  GetOpportunitiesNotOfContact: opportunitiesWhere(({ id }, { opportunityContacts }) =>
    not(isAmong(opportunityContacts, 'OpportunityID', { ContactID: id })),
  ),
};

/** The links of a kind to an opportunity: older gateways have only the service without pages. */
const linksOfOpportunity = (
  service: string,
  table: keyof Tables,
  show: Shows,
): Record<string, SessionService> => ({
  // Sends every link of the opportunity and ignores filter, order and page; the paged twin below
  // goes through list and heeds the filter.
  [service]: ({ id }: Query, { records }) =>
    records[table].filter(has({ OpportunityID: id })).map(link => show(records, link)),
  [`${service}Paged`]: list(table, show, ({ id }) => has({ OpportunityID: id })),
});

/** The links between two records; where one key is empty, all links of the other. */
const linksBetween =
  (table: keyof Tables, show: Shows): SessionService =>
  (keys: Record<string, string | number | null>, { records }) => {
    // The parameters also carry members such as sessionID, which are no columns to compare, so
    // only the three known names pass. With an OpportunityID and an empty ClientID, only the
    // opportunity remains as a condition.
    const given = Object.entries(keys).filter(
      ([name, key]) => /^(Client|Contact|Opportunity)ID$/.test(name) && key,
    );
    // Without any key the answer is empty, instead of a search with no condition.
    return given.length === 0
      ? []
      : records[table].filter(has(Object.fromEntries(given))).map(link => show(records, link));
  };

/**
 * Each of the four spreads adds two services, the plain one and the one whose name ends in Paged.
 */
const links: Record<string, SessionService> = {
  ...linksOfOpportunity('GetClientsFromOpportunity', 'opportunityClients', showOpportunityClient),
  ...linksOfOpportunity('GetContactsFromOpportunity', 'opportunityContacts', showOpportunityContact),
  ...linksOfOpportunity('GetEmployeesFromOpportunity', 'opportunityEmployees', showOpportunityEmployee),
  ...linksOfOpportunity('GetVendorsFromOpportunity', 'opportunityVendors', asStored),
  GetOpportunityClientAssoc: linksBetween('opportunityClients', showOpportunityClient),
  GetOpportunityContactAssoc: linksBetween('opportunityContacts', showOpportunityContact),
};

/**
 * showEmployee needs the row alone, so it is wrapped to fit the shape that list expects.
 */
const employeesWhere = (choose: Parameters<typeof list>[2]) =>
  list('employees', (_, row) => showEmployee(row), choose, 'Employee FirstLast');

/** The employees who know a record, with what they are to it. */
const employeesOf =
  (table: 'contactEmployees' | 'clientEmployees', column: string): SessionService =>
  (query: Query, { records }) =>
    pageOf(
      records[table]
        .filter(has({ [column]: query.id }))
        .map(({ Employee, Relationship, RelationshipDesc }) => ({
          ...records.employees.find(has({ Employee })),
          Employee,
          Relationship,
          RelationshipDesc,
        })),
      query,
    );

/**
 * The employees of a client or a contact start from the link rows. A link whose employee is not in
 * the table still gives a row, with the number and the relationship.
 */
const staff: Record<string, SessionService> = {
  GetEmployees: employeesWhere(() => () => true),
  GetAllEmployeesWithOrder: employeesWhere(() => () => true),
  GetEmployeesByIds: employeesWhere(
    ({ ids }) =>
      ({ Employee }) =>
        Boolean(ids?.includes(String(Employee))),
  ),
  GetEmployeesFromClient: employeesOf('clientEmployees', 'ClientID'),
  GetEmployeesFromContact: employeesOf('contactEmployees', 'ContactID'),
  GetOrgs: ({ filter }: Query, { records }) =>
    records.organizations.filter(row => matches(row, 'Org OrgName', filter)),
  GetProjects: list('projects', showProject, () => () => true, 'WBS1 Name'),
  GetProjectsFromClient: list('projects', showProject, ({ id }) => has({ ClientID: id })),
  GetProjectsFromContact: list('projects', showProject, ({ id }) => has({ ContactID: id })),
};

/**
 * Days are counted from today, negative ones lying in the past. An id makes them irrelevant.
 */
interface Window {
  StartDays: number;
  EndDays: number;
  search?: string;
  id?: string;
  SearchType?: string;
}

/** Activities of some days around today, or one of them whenever it is. */
const activitiesAround =
  (show: Shows): SessionService =>
  (query: { filter: Window } & Omit<Query, 'filter'>, { records, options }) => {
    // In these services filter is an object with the window and the search text, not the text
    // itself.
    const { StartDays, EndDays, search, id, SearchType } = query.filter;
    // setUTCHours returns the time as a number, so this is midnight UTC in milliseconds.
    const today = new Date().setUTCHours(0, 0, 0, 0);
    const isInWindow = ({ StartDate }: Row) => {
      // The Z makes the stored time count as UTC, like today above; without it the window would
      // shift with the time zone of the machine. A date that can't be parsed gives NaN, fails both
      // comparisons and is left out.
      const start = Date.parse(`${StartDate}Z`);
      // The last day counts in full, hence the 1. With StartDays 0 and EndDays 0 the window is
      // today from midnight up to the next midnight; with -1 and 1 it spans three days.
      return start >= today + StartDays * day && start < today + (EndDays + 1) * day;
    };
    // An id replaces the window but not the next condition: with the type I, a completed activity
    // is left out even when it is asked for by its ID. The search text comes last, since it reads
    // the shown row.
    const found = records.activities
      .filter(activity => (id ? activity.ActivityID === id : isInWindow(activity)))
      .filter(activity => SearchType !== 'I' || activity.CompletionInd !== 'Y')
      .map(activity => keepKnown(show(records, activity), options))
      .filter(activity => matches(activity, 'Subject ClientName ContactName', search));
    // The window object must not reach pageOf as a filter, and the search is already done.
    return pageOf(found, { ...query, filter: '' });
  };

/** What a record's list shows of its activities. */
const showActivityRow: Shows = (_, { ActivityID, StartDate, Subject, Notes }) => ({
  ActivityID,
  StartDate,
  Subject,
  Notes,
});

const activitiesOf = (parent: 'Client' | 'Contact' | 'Opportunity'): Record<string, SessionService> => {
  // The parent gives the column, as Client gives ClientID, and the extra condition is merged into
  // the same comparison, so both must hold.
  const where = (choose: (query: Query) => Partial<Row>) =>
    list(
      'activities',
      showActivityRow,
      query => has({ [`${parent}ID`]: query.id, ...choose(query) }),
      'Subject',
    );
  // The names are built from the parent, so they must keep matching the services that are called.
  return {
    [`GetActivitiesFrom${parent}`]: where(() => ({})),
    [`GetActivitiesFrom${parent}ByActivityType`]: where(({ activityType }) => ({ Type: activityType })),
  };
};

/**
 * The list and the calendar find the same activities and differ only in what they show of each.
 */
const activities: Record<string, SessionService> = {
  GetActivities: activitiesAround(showActivity),
  GetCalendar: activitiesAround(showCalendarEntry),
  ...activitiesOf('Client'),
  ...activitiesOf('Contact'),
  ...activitiesOf('Opportunity'),
  // An empty milestoneOnly leaves the subjects unrestricted; otherwise the row's Milestone must
  // equal it exactly.
  GetActivitySubjects: ({ milestoneOnly, ...query }: Query & { milestoneOnly: string }) =>
    pageOf(
      activitySubjects.filter(
        row => (!milestoneOnly || row.Milestone === milestoneOnly) && matches(row, 'Subject', query.filter),
      ),
      query,
    ),
};

/** Services that read records, for users who have signed in. */
export const readServices: Record<string, SessionService> = {
  ...contacts,
  ...clients,
  ...opportunities,
  ...links,
  ...staff,
  ...activities,

  // The user's letters are merged over the firm's one area at a time. A user with a letter for
  // Contacts alone keeps the firm's for Clients and Opportunities. Without an employee both
  // employee members are undefined and vanish from the JSON.
  GetCRMConfiguration: (_, { options }, { employee, security }) => ({
    ...options.configuration,
    UserSecurity: { ...options.configuration.UserSecurity, ...security },
    VersionInfo: options.versionInfo,
    Employee: employee?.id,
    EmployeeName: employee?.name,
  }),

  // Merges the letters as the configuration does, so both services agree. M or A for Contacts
  // gives true, R or a blank gives false, and so does an area without a letter. The cast only
  // satisfies the type checker; any name may arrive.
  GetUpdateSecurity: ({ infoCenter }: { infoCenter: string }, { options }, { security }) =>
    /[FAM]/.test({ ...options.configuration.UserSecurity, ...security }[infoCenter as 'Contacts'] ?? ''),
};
