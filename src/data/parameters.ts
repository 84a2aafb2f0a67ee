import { settings } from '../shell/settings';

export type Parameters = Readonly<Record<string, unknown>>;

const isLastFirst = () => settings.SortName === 2;

const contactOrder = () => ({ order: isLastFirst() ? 'LastName, FirstName' : 'FirstName, LastName' });
export const employeeOrder = () => ({ order: isLastFirst() ? 'LastFirst' : 'FirstLast' });
const byName = { order: 'Name' };
const latestFirst = { order: 'StartDate desc' };
const lookup = { lookuptype: '', custcolname: '', custInfoCenterArea: '', filter: '' };
/** The same among those to whom records can be linked. */
export const linkLookup = { ...lookup, notOppId: '', notClientId: '', notContactId: '' };
/** One page with everything that is linked to one record, or that a search for a key can find. */
export const all = { page: 1, pagesize: 500 };

/** Where the window of an activity list begins and ends, in days from today. */
export const activityWindow = { StartDays: -1, EndDays: 7, search: '' };

const asks = <const Method extends string>(template: () => Parameters, ...methods: Method[]) =>
  Object.fromEntries(methods.map(method => [method, template])) as Record<Method, () => Parameters>;

/** What each read service of the back end is asked with, unless the caller says otherwise. */
const templates = {
  ...asks(() => ({ filter: '', ...byName, searchType: 'ALL', page: 1 }), 'GetClients'),
  ...asks(
    () => ({ filter: '', ...contactOrder(), searchType: 'ALL', page: 1 }),
    'GetContacts',
    'GetContactsAll',
  ),
  ...asks(() => ({ searchType: 'ALL', filter: '', ...byName, page: 1 }), 'GetOpportunities'),
  ...asks(
    () => ({ ids: '', ...byName, page: 1 }),
    'GetClientsByID',
    'GetContactsByID',
    'GetOpportunitiesByID',
  ),
  ...asks(() => ({ ids: '', page: 1 }), 'GetEmployeesByIds'),

  // What is linked to a record, and what isn't yet.
  ...asks(
    () => ({ id: '', ...byName, page: 1 }),
    'GetActivitiesFromOpportunity',
    'GetClientsFromOpportunityPaged',
    'GetOpportunitiesFromClient',
    'GetOpportunitiesFromContact',
    'GetProjectsFromClient',
    'GetProjectsFromContact',
    'GetVendorsFromOpportunityPaged',
  ),
  ...asks(
    () => ({ id: '', ...contactOrder(), page: 1 }),
    'GetContactsFromClient',
    'GetContactsFromOpportunityPaged',
    'GetEmployeesFromOpportunityPaged',
  ),
  // These take the order of names as a number.
  ...asks(() => ({ id: '', order: 2, page: 1 }), 'GetEmployeesFromClient', 'GetEmployeesFromContact'),
  ...asks(() => ({ id: '', ...latestFirst, page: 1 }), 'GetActivitiesFromClient', 'GetActivitiesFromContact'),
  ...asks(
    () => ({ id: '', activityType: '', ...byName, page: 1 }),
    'GetActivitiesFromClientByActivityType',
    'GetActivitiesFromContactByActivityType',
    'GetActivitiesFromOpportunityByActivityType',
  ),
  ...asks(
    () => ({ id: '', searchType: 'ALL', ...byName, filter: '', page: 1 }),
    'GetClientsNotOfOpp',
    'GetContactsNotOfOpp',
    'GetOpportunitiesNotOfClient',
    'GetOpportunitiesNotOfContact',
  ),
  ...asks(
    () => ({ id: '', filter: '', ...contactOrder(), page: 1 }),
    'GetContactsFromClientWithFilter',
    'GetContactsNotOfClient',
  ),
  ...asks(() => ({ id: '', filter: '', page: 1 }), 'GetEmployeesNotOfClient', 'GetEmployeesNotOfContact'),
  ...asks(
    () => ({ id: '' }),
    'GetClientsFromOpportunity',
    'GetContactsFromOpportunity',
    'GetEmployeesFromOpportunity',
    'GetVendorsFromOpportunity',
  ),
  ...asks(() => ({ filter: '', infoCenter: '', id: '', ...byName, page: 1 }), 'GetOpportunitiesLinks'),
  ...asks(() => ({ ContactID: '', OpportunityID: '' }), 'GetOpportunityContactAssoc'),
  ...asks(() => ({ ClientID: '', OpportunityID: '' }), 'GetOpportunityClientAssoc'),
  ...asks(() => ({ ClientID: '' }), 'GetCLAddress'),

  ...asks(() => ({ filter: { ...activityWindow, id: '' }, ...latestFirst, page: 1 }), 'GetActivities'),
  ...asks(() => ({ filter: { ...activityWindow }, ...latestFirst, page: 1 }), 'GetCalendar'),
  ...asks(() => ({ filter: '', page: 1 }), 'GetEmployees'),
  ...asks(
    () => ({ filter: '', ...employeeOrder(), page: 1 }),
    'GetAllEmployeesWithOrder',
    'GetEmployeesWithOrder',
  ),
  ...asks(() => ({ page: 1 }), 'GetProjects'),
  ...asks(() => ({ filter: '' }), 'GetOrgs'),
  // The one service that spells the order with a capital letter.
  ...asks(
    () => ({ FirstName: '', LastName: '', Email: '', ClientID: '', Order: contactOrder().order, page: 1 }),
    'GetDuplicateContacts',
  ),
  ...asks(() => ({ infoCenter: '', keyValue: '' }), 'GetUpdateSecurity'),
  ...asks(() => ({ data: '' }), 'DeleteActivityRecurrInstance'),

  ...asks(() => ({ ...lookup, page: 1 }), 'GetLookup'),
  ...asks(() => ({ hash: linkLookup, page: 1 }), 'GetLookupHash'),
  ...asks(() => ({ lookups: {} }), 'GetLookupDisplayValues'),
  ...asks(() => ({ InfoCenter: '', ColumnName: '' }), 'GetUDFDropDowns'),

  ...asks(() => ({ milestoneOnly: '', page: 1 }), 'GetActivitySubjects'),
  ...asks(() => ({ ISOCountryCode: 'US' }), 'GetStates'),
  ...asks(
    () => ({}),
    'GetActivityType',
    'GetClientRelationship',
    'GetClientRole',
    'GetClientType',
    'GetContactRole',
    'GetContactTitles',
    'GetCountries',
    'GetEmployeeRelationship',
    'GetEmployeeRole',
    'GetOpportunityProbability',
    'GetOpportunitySource',
    'GetOpportunityStage',
    'GetOpportunityStatus',
    'GetOpportunityType',
  ),
};

/** The read services that the back end offers. */
export type Method = keyof typeof templates | 'GetCurrencyConfig';

/** The parameters of a read service, with the caller's own among them. The page size always comes last. */
export function getParameters(method: Method, own: Parameters = {}): Parameters {
  const { sessionID, pageSize } = settings;
  // The one service that spells the session's name with a capital letter.
  if (method === 'GetCurrencyConfig') return { SessionID: sessionID, pagesize: pageSize };
  return { sessionID, ...templates[method](), pagesize: pageSize, ...own };
}
