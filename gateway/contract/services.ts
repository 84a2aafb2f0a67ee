/*
 * Describes, as plain data, which parameters the services that read, log in or delete one
 * occurrence of a series accept, so that checkShape can judge a request before it is sent on.
 * Entries are built by paged or whole, which add the session and the page counts, or are written
 * out where a service takes other names. Each string is split into names at white space, with "?"
 * and "@" read as marks. Since checkShape refuses both unknown names and absent ones without "?",
 * a misspelt entry here makes correct requests fail.
 */
import type { Shape } from './shape.ts';

/** What comes with every request, whatever it asks for. */
export const envelope: Shape = {
  texts: 'ServerUrl@1.0.3.1',
  records: { 'DomainLogin?': { texts: 'userName password domain' } },
};

/** A service that reads: one that sends page after page, and one that sends all it has. */
const paged = (texts: string, more: Shape = {}): Shape => ({
  texts: `sessionID ${texts}`,
  counts: 'page pagesize',
  ...more,
});
/**
 * The page counts may be left out here, while paged demands them. As `more` is spread last, a
 * `counts` or `texts` in it would replace the one above rather than add to it; a `texts` would
 * thus drop sessionID. With no arguments the text is "sessionID " and the trailing blank yields no
 * name.
 */
const whole = (texts = '', more: Shape = {}): Shape => ({
  texts: `sessionID ${texts}`,
  counts: 'page? pagesize?',
  ...more,
});

/**
 * The part from "@" on is cut off before a value is compared, so a request says "ACTIVEALL". A
 * gateway at 1.3 is offered just ALL and MY; one at 1.10 has all four, because versions are
 * compared by number and not by letter.
 */
const people = ['ALL', 'MY', 'ACTIVEALL@1.4', 'ACTIVEMY@1.4'];
/**
 * The bar is part of a single word: "ACTIVE|MY" must be sent exactly so, not as two options. ALL
 * and MY also stand in people, so `anyone` holds them twice, which doesn't change what is
 * accepted.
 */
const pursuits = ['ALL', 'MY', 'ACTIVE@1.4', 'ACTIVE|MY@1.4'];
/** An opportunity's contact is sought under the option that the list of opportunities has. */
const anyone = [...people, ...pursuits];
/**
 * Spelled like the areas that customRow gets in records.ts. Activities have the singular
 * "Activity" there, and GetUDFDropDowns adds it in that form; GetUpdateSecurity doesn't take it.
 */
const areas = ['Contacts', 'Clients', 'Opportunities'];

/**
 * GetCalendar takes this as it stands. GetActivities spreads it and then sets `texts` anew, so it
 * has to repeat "search" next to "id"; the two day counts carry over. Those must be whole numbers,
 * below zero too, but not null.
 */
const activityWindow: Shape = { texts: 'search', counts: 'StartDays EndDays' };
/**
 * GetLookup wants these names beside the session, GetLookupHash inside its `hash` record. None has
 * a "?", so each must be there, though null passes as a text.
 */
const lookup = 'lookuptype custcolname custInfoCenterArea filter';

/** The parameters of each service; those that save records are told from the records. */
export const services: Readonly<Record<string, Shape>> = {
  GetLoginConfig: { texts: 'dummy?' },
  GetVersionInfo: { texts: 'dummy?' },
  WAADFlags: { texts: 'databaseDesc' },
  Authenticate: {
    texts: 'username password databaseDesc domain uiCulture newPswdHash',
    truths: 'integrated update',
  },
  AuthenticateWAAD: { texts: 'username databaseDesc uiCulture WAADToken nonce@1.7.36' },
  GetCRMConfiguration: { texts: 'sessionID' },
  GetUpdateSecurity: whole('keyValue', { words: { infoCenter: areas } }),

  GetContacts: paged('filter order', { words: { searchType: anyone } }),
  GetContactsByID: paged('order', { keys: 'ids', words: { 'searchType?': people } }),
  GetContactsFromClient: paged('id order filter?'),
  GetContactsFromClientWithFilter: paged('id filter order', { words: { 'searchType?': anyone } }),
  GetContactsNotOfClient: paged('id filter order', { words: { 'searchType?': people } }),
  GetContactsNotOfOpp: paged('id filter order', { words: { searchType: people } }),
  // It spells some of its parameters with capitals.
  GetDuplicateContacts: paged('FirstName LastName Email ClientID Order', { counts: 'page pagesize Page?' }),

  GetClients: paged('filter order', { words: { searchType: people } }),
  GetClientsByID: paged('order', { keys: 'ids' }),
  GetClientsNotOfOpp: paged('id filter order', { words: { searchType: people } }),
  GetCLAddress: whole('ClientID filter?'),

  GetOpportunities: paged('filter order', { words: { searchType: pursuits } }),
  GetOpportunitiesByID: paged('order', { keys: 'ids' }),
  GetOpportunitiesFromClient: paged('id order'),
  GetOpportunitiesFromContact: paged('id order'),
  GetOpportunitiesNotOfClient: paged('id filter order', { words: { searchType: pursuits } }),
  GetOpportunitiesNotOfContact: paged('id filter order', { words: { searchType: pursuits } }),

  GetClientsFromOpportunity: whole('id'),
  GetClientsFromOpportunityPaged: paged('id order'),
  GetContactsFromOpportunity: whole('id'),
  GetContactsFromOpportunityPaged: paged('id order'),
  GetEmployeesFromOpportunity: whole('id filter?', { orders: 'order?' }),
  GetEmployeesFromOpportunityPaged: paged('id filter?', { orders: 'order' }),
  GetVendorsFromOpportunity: whole('id'),
  GetVendorsFromOpportunityPaged: paged('id order'),
  GetOpportunityClientAssoc: whole('ClientID OpportunityID'),
  GetOpportunityContactAssoc: whole('ContactID OpportunityID'),

  GetEmployees: paged('filter order?'),
  GetAllEmployeesWithOrder: paged('filter order'),
  GetEmployeesByIds: paged('', { keys: 'ids' }),
  GetEmployeesFromClient: paged('id', { orders: 'order' }),
  GetEmployeesFromContact: paged('id', { orders: 'order' }),
  GetOrgs: whole('filter'),
  GetProjects: paged('filter?'),
  GetProjectsFromClient: paged('id order'),
  GetProjectsFromContact: paged('id order'),

  GetActivities: paged('order', {
    records: { filter: { ...activityWindow, texts: 'search id', words: { 'SearchType?': ['ALL', 'I'] } } },
  }),
  GetCalendar: paged('order', { records: { filter: activityWindow } }),
  GetActivitiesFromClient: paged('id order'),
  GetActivitiesFromContact: paged('id order'),
  GetActivitiesFromOpportunity: paged('id order'),
  GetActivitiesFromClientByActivityType: paged('id activityType order'),
  GetActivitiesFromContactByActivityType: paged('id activityType order'),
  GetActivitiesFromOpportunityByActivityType: paged('id activityType order'),
  GetActivitySubjects: paged('filter?', {
    words: { milestoneOnly: ['', 'Y', 'N'], 'searchType?': ['ALL'] },
  }),
  DeleteActivityRecurrInstance: whole('', { lists: { data: { texts: 'ActivityID', moments: 'StartDate' } } }),

  GetLookup: paged(lookup),
  GetLookupHash: paged('', {
    records: { hash: { texts: `${lookup} notOppId? notClientId? notContactId?` } },
  }),
  GetUDFDropDowns: whole('ColumnName', { words: { InfoCenter: [...areas, 'Activity'] } }),
  GetStates: whole('ISOCountryCode filter?'),
  GetContactTitles: whole('filter?'),
  GetCountries: whole(),
  GetActivityType: whole(),
  GetClientRelationship: whole(),
  GetClientRole: whole(),
  GetClientType: whole(),
  GetContactRole: whole(),
  GetEmployeeRelationship: whole(),
  GetEmployeeRole: whole(),
  GetOpportunityProbability: whole(),
  GetOpportunitySource: whole(),
  GetOpportunityStage: whole(),
  GetOpportunityStatus: whole(),
  GetOpportunityType: whole(),
  // The one service that spells the session's name with a capital letter.
  GetCurrencyConfig: { texts: 'SessionID', counts: 'pagesize?' },
};
