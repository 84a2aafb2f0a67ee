import { read } from '../data/back-end';
import { type Client, clientKind } from '../data/kinds/clients';
import { type Contact, contactKind } from '../data/kinds/contacts';
import {
  type EmployeeLookup,
  type Lookup,
  lookupKind,
  type Organization,
  type Project,
  projectKind,
} from '../data/kinds/staff';
import {
  findEmployees,
  findOrganizations,
  findOwnRecords,
  getClientById,
  getContactById,
  getEmployeeOfField,
  getLookupValue,
  getOrganizationById,
  getProjectById,
} from '../data/look-ups';
import type { Parameters } from '../data/parameters';
import { formatContactName, getDisplayName } from '../localization/names';
import { inFirmsWords, type TextKey, text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import type { CustomColumn } from '../shell/settings';

/** What can be picked for a field: the key that the record keeps, and how it reads. */
export interface Item {
  readonly key: string | null;
  readonly text: string | null;
  /** What the list shows where that differs from the field, and a second line. */
  readonly row?: string | null;
  readonly detail?: string | null;
}

/** A list of the back end that a field of a record can point into. */
interface LookUpType<Row = Item> {
  load: (sought: string, page: number, column: CustomColumn) => Promise<Row[]>;
  /** Absent where the key reads well enough. */
  find?: (key: string, column: CustomColumn) => Promise<Row | undefined>;
  /** Said when nothing was found. */
  empty: TextKey | ((sought: string, column: CustomColumn) => string);
  /** False where everything comes at once. */
  isPaged?: false;
  /** Gateways before version 1.2 don't have the service. */
  isNewer?: true;
}

const lookUp = <Row>(toItem: (row: Row) => Item, { load, find, ...more }: LookUpType<Row>): LookUpType => ({
  ...more,
  load: async (...query) => (await load(...query)).map(toItem),
  find:
    find &&
    (async (...query) => {
      const row = await find(...query);
      return row && toItem(row);
    }),
});

const toItem = ({ Key, Desc }: Lookup): Item => ({ key: Key, text: Desc });

/** One of the many lists that the same service sends. */
const ofType = (lookuptype: string) =>
  lookUp(toItem, {
    load: (filter, page) => read(lookupKind, 'GetLookup', { lookuptype, filter, page }),
    find: key => getLookupValue(lookuptype, key),
    empty: 'crm.customfields.lookups.NoLeads',
    isNewer: true,
  });

/** There are too many employees to begin with all of them, so somebody has to be sought. */
export const seekEmployees = async (filter: string, more: Parameters) =>
  filter ? findEmployees(filter, more) : [];

export const tellNoEmployees = (sought: string) =>
  text(sought ? 'crm.opportunities.list.NoEmployees' : 'crm.customfields.messages.TapSearchMessage');

/** What the firm calls the records of a kind that it has defined itself. */
function getPlural({ DataType, Label }: CustomColumn): string {
  const placeholder = `[${DataType}_Plural]`;
  const plural = inFirmsWords(placeholder);
  return plural && plural !== placeholder ? plural : Label;
}

const ofOwnKind = lookUp(
  ({ Key, Desc, Desc2 }: Lookup) => ({ key: Key, text: [Desc2, Desc].filter(Boolean).join(': ') }),
  {
    load: (filter, page, column) => findOwnRecords(column, filter, { page }),
    find: async (key, column) => (await findOwnRecords(column, key)).find(({ Key }) => Key === key),
    empty: (_, column) => text('crm.customfields.lookups.NoUDICs', getPlural(column)),
  },
);

/** By the types that the back end gives to columns. */
const lookUps = new Map<string, LookUpType>([
  [
    'client',
    lookUp(({ ClientID, Name }: Client) => ({ key: ClientID, text: Name }), {
      load: (filter, page) => read(clientKind, 'GetClients', { filter, page }),
      find: getClientById,
      empty: 'crm.clients.list.NoResult',
    }),
  ],
  [
    'contact',
    lookUp(
      (contact: Contact) => ({
        key: contact.ContactID,
        text: [contact.LastName, contact.FirstName].filter(Boolean).join(', '),
        row: formatContactName(contact),
      }),
      {
        load: (filter, page) => read(contactKind, 'GetContacts', { filter, page }),
        find: getContactById,
        empty: 'crm.contacts.list.NoResult',
      },
    ),
  ],
  [
    'org',
    lookUp(({ Org, OrgName }: Organization) => ({ key: Org, text: OrgName }), {
      load: findOrganizations,
      find: getOrganizationById,
      empty: 'crm.opportunities.list.NoOrganization',
      isPaged: false,
    }),
  ],
  [
    'employee',
    {
      ...lookUp(
        ({ Employee, FirstLast, LastFirst }: EmployeeLookup) => ({
          key: Employee,
          text: FirstLast,
          row: LastFirst,
        }),
        {
          load: filter => seekEmployees(filter, { pagesize: 500 }),
          empty: tellNoEmployees,
          isPaged: false,
        },
      ),
      find: async key => {
        const employee = await getEmployeeOfField(key);
        return employee && { key, text: getDisplayName(employee) };
      },
    },
  ],
  [
    'wbs1',
    lookUp(({ WBS1, Name }: Project) => ({ key: WBS1, text: Name, detail: WBS1 }), {
      load: (filter, page) => read(projectKind, 'GetProjects', { filter, page }),
      find: getProjectById,
      empty: 'crm.contacts.list.NoResult',
      isNewer: true,
    }),
  ],
  [
    'lookup',
    lookUp(toItem, {
      load: (filter, page, { Name, InfoCenterArea }) => {
        const list = { lookuptype: 'dropdown', custcolname: Name, custInfoCenterArea: InfoCenterArea };
        return read(lookupKind, 'GetLookup', { ...list, filter, page });
      },
      empty: 'crm.customfields.lookups.NoLeads',
      isNewer: true,
    }),
  ],
  ...['vendor', 'mkt', 'textlibrary', 'lead', 'equipment', 'account', 'opportunity'].map(
    (type): [string, LookUpType] => [type, ofType(type)],
  ),
]);

const isOwnKind = (type: string) => type.includes('UDIC');

export const getLookUp = (type: string) => (isOwnKind(type) ? ofOwnKind : lookUps.get(type));

/** Whether the gateway has what a field of the type needs. */
export const isOffered = (type: string) => !getLookUp(type)?.isNewer || isGatewayAtLeast('1.2');

/** What the list is called that a field opens. */
export const getListTitle = (column: CustomColumn, caption: string) =>
  isOwnKind(column.DataType) ? getPlural(column) : caption;
