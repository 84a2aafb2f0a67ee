import { createActivities } from './data/activities.ts';
import { addresses, clients } from './data/clients.ts';
import { buildCustomRow } from './data/custom-fields.ts';
import {
  opportunities,
  opportunityClients,
  opportunityContacts,
  opportunityEmployees,
  opportunityVendors,
} from './data/opportunities.ts';
import { contacts } from './data/people.ts';
import { projects } from './data/projects.ts';
import type { Row } from './data/rows.ts';
import { clientEmployees, contactEmployees, employees, organizations, vendors } from './data/staff.ts';

const fixedTables = {
  addresses,
  clientCustomFields: clients.map(({ ClientID }) => buildCustomRow('ClientID', ClientID!)),
  clientEmployees,
  clients,
  contactCustomFields: contacts.map(({ ContactID }) => buildCustomRow('ContactID', ContactID!)),
  contactEmployees,
  contacts,
  employees,
  opportunities,
  opportunityClients,
  opportunityContacts,
  opportunityCustomFields: opportunities.map(({ OpportunityID }) =>
    buildCustomRow('OpportunityID', OpportunityID!),
  ),
  opportunityEmployees,
  opportunityVendors,
  organizations,
  projects,
  vendors,
};

/** The back end's tables. Rows name each other by their keys, as in any database. */
export function createTables() {
  const timed = createActivities(new Date());
  const activityCustomFields = timed.activities.map(({ ActivityID }) =>
    buildCustomRow('ActivityID', ActivityID!),
  );
  return { ...structuredClone(fixedTables), ...timed, activityCustomFields };
}

export type Tables = ReturnType<typeof createTables>;

/** Whether a row has all the values named. */
export const has = (values: Partial<Row>) => (row: Row) =>
  Object.entries(values).every(([column, value]) => row[column] === value);

/** How the app asks for a list. */
export interface Query {
  filter?: string | null;
  searchType?: string;
  ids?: string[];
  id?: string;
  activityType?: string;
  /** Columns, as in "LastName, FirstName", "StartDate desc" or "StartDate_D|Subject"; the number 2 is the first. */
  order?: string | number;
  page?: number;
  pagesize?: number;
}

type Reply = Record<string, unknown>;

const { compare } = new Intl.Collator('en');

/** One page of the rows in the order that the app asks for. */
export function pageOf<R extends Reply>(rows: R[], { order = '', page = 1, pagesize = 25 }: Query): R[] {
  const columns = (typeof order === 'number' ? 'LastName, FirstName' : order)
    .split(/,\s*|\|/)
    .map(column => ({
      name: column.replace(/ desc$|_D$/, ''),
      sign: /( desc|_D)$/.test(column) ? -1 : 1,
    }));
  const textOf = (row: R, name: string) => String(row[name] ?? '');
  return [...rows]
    .sort((a, b) =>
      columns.reduce((sum, { name, sign }) => sum || sign * compare(textOf(a, name), textOf(b, name)), 0),
    )
    .slice((page - 1) * pagesize, page * pagesize);
}

/** Whether the columns hold every word of a text. */
export function matches(row: Reply, columns: string, text: string | null | undefined): boolean {
  const values = columns
    .split(' ')
    .map(column => row[column] ?? '')
    .join(' ')
    .toLowerCase();
  return (text ?? '')
    .toLowerCase()
    .split(/\s+/)
    .every(word => values.includes(word));
}
