import type { Row } from './data/contacts.ts';
import type { SessionService } from './firm.ts';

interface Query {
  filter?: string;
  searchType?: string;
  ids?: string[];
  /** Column names, as in "LastName, FirstName". */
  order: string;
  page: number;
  pagesize: number;
}

const { compare } = new Intl.Collator('en');

/** One page of the rows in the order that the app asks for. */
function pageOf(rows: Row[], { order, page, pagesize }: Query): Row[] {
  const columns = order.split(', ');
  const textOf = (row: Row, column: string) => String(row[column] ?? '');
  return [...rows]
    .sort((a, b) => columns.reduce((sum, name) => sum || compare(textOf(a, name), textOf(b, name)), 0))
    .slice((page - 1) * pagesize, page * pagesize);
}

/** Whether the columns hold every word of the text. */
function matches(row: Row, columns: string[], text: string): boolean {
  const values = columns
    .map(column => row[column] ?? '')
    .join(' ')
    .toLowerCase();
  return text
    .toLowerCase()
    .split(/\s+/)
    .every(word => values.includes(word));
}

/** Services of the back end for users who have signed in. */
export const sessionServices: Record<string, SessionService> = {
  GetCRMConfiguration: (_, { options }, { employee }) => ({
    ...options.configuration,
    VersionInfo: options.versionInfo,
    Employee: employee?.id,
    EmployeeName: employee?.name,
  }),

  GetContacts(query: Query, { records }, { employee }) {
    const { filter = '', searchType = 'ALL' } = query;
    const isMine = (contact: Row) =>
      (contact.EMContactAssocRow as Row[]).some(link => link.Employee === employee?.id);
    const found = records.contacts.filter(
      contact =>
        (!searchType.startsWith('ACTIVE') || contact.ContactStatus === 'A') &&
        (!searchType.endsWith('MY') || isMine(contact)) &&
        matches(contact, ['FirstName', 'MiddleName', 'LastName', 'Company'], filter),
    );
    return pageOf(found, query);
  },

  GetContactsByID: (query: Query, { records }) =>
    pageOf(
      records.contacts.filter(contact => query.ids?.includes(String(contact.ContactID))),
      query,
    ),
};
