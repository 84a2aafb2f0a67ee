/*
 * Answers what can be picked in a field, from the firm's tables or from fixed lists. A lookup type
 * selects a function that gives rows of one shape, Key and Desc with sometimes Desc2, so one
 * search, one exclusion and one paging serve them all. Plain code lists skip that path and are
 * sent whole.
 */
import { codeLists, dropDowns, states } from './data/codes.ts';
import { find, type Row } from './data/rows.ts';
import { has, matches, pageOf, type Query, type Tables } from './tables.ts';
import type { Firm, SessionService } from './types.ts';
import { showEmployee } from './views.ts';

/**
 * The type selects the list, and custcolname the column when that type is dropdown. The three
 * "not" IDs name records whose linked employees or vendors are to be left out.
 */
interface LookupQuery {
  lookuptype: string;
  custcolname?: string;
  filter?: string;
  notOppId?: string;
  notClientId?: string;
  notContactId?: string;
}

/** What can be picked for a custom field, as the value to keep and the text to show. */
const lookups: Record<string, (tables: Tables, query: LookupQuery) => Row[]> = {
  // Desc is the name with the first name in front, and lookUp sorts by Desc, so employees come
  // ordered by first name. The filter also looks at Desc2.
  employee: ({ employees }) =>
    employees
      .map(showEmployee)
      .map(row => ({ Key: row.Employee!, Desc: row.FirstLast!, Desc2: row.LastFirst! })),
  vendor: ({ vendors }) => vendors.map(row => ({ Key: row.Vendor!, Desc: row.Name! })),
  account: () => [
    { Key: '401.00', Desc: 'Professional Fees' },
    { Key: '511.00', Desc: 'Consultants' },
    { Key: '621.00', Desc: 'Travel' },
  ],
  mkt: () => [
    { Key: 'M1', Desc: 'Healthcare Open House' },
    { Key: 'M2', Desc: 'Waterfront Symposium' },
  ],
  // The second one sounds like a piece of equipment.
  lead: () => [
    { Key: 'L1', Desc: 'Library Board' },
    { Key: 'L2', Desc: 'E1 Corridor Coalition' },
  ],
  equipment: () => [
    { Key: 'E1', Desc: 'Laser Scanner' },
    { Key: 'E2', Desc: 'Survey Drone' },
  ],
  textlibrary: () => [{ Key: 'T1', Desc: 'Firm Profile' }],
  opportunity: ({ opportunities: rows }) => rows.map(row => ({ Key: row.OpportunityID!, Desc: row.Name! })),
  dropdown: (_, { custcolname }) =>
    (dropDowns[custcolname ?? ''] ?? []).map(row => ({ Key: row.Code!, Desc: row.DataValue! })),
  UDIC_Permits: () => [
    { Key: 'PM1', Desc: 'Demolition', Desc2: 'DM-2024-17' },
    { Key: 'PM2', Desc: 'Crane Over Public Way', Desc2: 'CR-2024-03' },
    { Key: 'PM3', Desc: 'Street Closure', Desc2: '' },
  ],
};

/** Whether a search wants only who isn't linked yet to the records that it names, and this one is. */
function isExcluded(
  { lookuptype, notOppId, notClientId, notContactId }: LookupQuery,
  { Key }: Row,
  tables: Tables,
): boolean {
  // One link is enough to exclude a row. An employee may be linked through an opportunity, a
  // client or a contact, a vendor only through an opportunity.
  const links =
    lookuptype === 'vendor'
      ? tables.opportunityVendors.filter(has({ OpportunityID: notOppId, Vendor: Key }))
      : [
          ...tables.opportunityEmployees.filter(has({ OpportunityID: notOppId, Employee: Key })),
          ...tables.clientEmployees.filter(has({ ClientID: notClientId, Employee: Key })),
          ...tables.contactEmployees.filter(has({ ContactID: notContactId, Employee: Key })),
        ];
  // The type is tested because keys of other lists, such as accounts, are no employee numbers,
  // even where they look alike.
  return /^(employee|vendor)$/.test(lookuptype) && links.length > 0;
}

/**
 * The criteria and the paging come separately because GetLookupHash nests the first in hash.
 * Whatever order is asked for, Desc replaces it.
 */
const lookUp = (sought: LookupQuery, query: Query, { records }: Firm) => {
  const rows = find(lookups, sought.lookuptype)?.(records, sought) ?? [];
  return pageOf(
    rows.filter(row => matches(row, 'Key Desc Desc2', sought.filter) && !isExcluded(sought, row, records)),
    { ...query, order: 'Desc' },
  );
};

/** Services that tell what can be picked, for users who have signed in. */
export const lookUpServices: Record<string, SessionService> = {
  GetLookup: (query: Query & LookupQuery, firm) => lookUp(query, query, firm),
  GetLookupHash: ({ hash, ...query }: Query & { hash: LookupQuery }, firm) => lookUp(hash, query, firm),
  // Sends the rows as they are stored, with Code and DataValue, where the dropdown lookup renames
  // these to Key and Desc.
  GetUDFDropDowns: ({ ColumnName }: { ColumnName: string }) => dropDowns[ColumnName] ?? [],
  GetStates: ({ ISOCountryCode }: { ISOCountryCode: string }) => states.filter(has({ ISOCountryCode })),
  ...Object.fromEntries(Object.entries(codeLists).map(([service, rows]) => [service, () => rows])),
};
