import { byDisplayName } from '../localization/names';
import { hasEmployeeLookup, isGatewayAtLeast } from '../shell/feature-gates';
import type { CustomColumn } from '../shell/settings';
import { read, readOne, readRows } from './back-end';
import type { Kind } from './kind';
import { type Activity, activityKind } from './kinds/activities';
import { clientKind } from './kinds/clients';
import { contactKind } from './kinds/contacts';
import { opportunityKind } from './kinds/opportunities';
import {
  type EmployeeLookup,
  employeeLookupKind,
  type Lookup,
  lookupKind,
  type Organization,
  organizationKind,
  projectKind,
} from './kinds/staff';
import { all, employeeOrder, linkLookup, type Method, type Parameters } from './parameters';
import type { RecordOf } from './record';

/**
 * Records by their keys: most screens hold no more of a linked record. Services search by text, and a key may be the
 * beginning of another one, so only the row with the very key counts.
 */
async function find<K extends Kind, Name extends keyof RecordOf<K>>(
  kind: K,
  keyField: Name,
  key: string | null,
  method: Method,
  parameters: Parameters,
): Promise<RecordOf<K> | undefined> {
  if (!key) return undefined;
  const records = await read(kind, method, parameters);
  return records.find(record => (record[keyField] as unknown) === key);
}

export const getContactById = (ContactID: string | null) => readOne(contactKind, { ContactID });

export const getClientById = (ClientID: string | null) => readOne(clientKind, { ClientID });

export const getOpportunityById = (OpportunityID: string | null) =>
  readOne(opportunityKind, { OpportunityID });

/** An activity with all that it holds: lists and the calendar leave some of it out. */
export const getWholeActivity = (row: Activity) => readOne(activityKind, row);

/** The service has no search by code: it sends all organizations. */
export const getOrganizationById = (code: string | null) =>
  find(organizationKind, 'Org', code, 'GetOrgs', all);

/** Organizations to pick from: those that are active still. */
export const findOrganizations = async (filter: string): Promise<Organization[]> =>
  (await read(organizationKind, 'GetOrgs', { filter })).filter(({ Status }) => Status === 'A');

export const getProjectById = (number: string | null) =>
  find(projectKind, 'WBS1', number, 'GetProjects', { filter: number, ...all });

const getEmployeesMethod = () => (isGatewayAtLeast('1.7') ? 'GetAllEmployeesWithOrder' : 'GetEmployees');

export const getEmployeeById = (id: string | null) =>
  find(employeeLookupKind, 'Employee', id, getEmployeesMethod(), { filter: id, ...employeeOrder(), ...all });

/** The same for a field of the firm's own, whose keys another service knows. */
export const getEmployeeOfField = (id: string | null) =>
  find(employeeLookupKind, 'Employee', id, 'GetEmployeesByIds', { ids: [id] });

/** A search among those to whom records can be linked. */
const findAmong = (lookuptype: 'employee' | 'vendor', filter: string) => ({
  hash: { ...linkLookup, lookuptype, filter },
});

/** Employees to pick from, by a part of their names. Newer back ends keep them among the look-ups. */
export const findEmployees = (filter: string, more: Parameters): Promise<EmployeeLookup[]> =>
  hasEmployeeLookup()
    ? read(employeeLookupKind, 'GetLookupHash', { ...findAmong('employee', filter), ...more })
    : read(employeeLookupKind, 'GetEmployees', { filter, ...more });

/** The same in the order of names that the user prefers. Older gateways send them in none. */
export async function findEmployeesInOrder(filter: string, page: number): Promise<EmployeeLookup[]> {
  const method = getEmployeesMethod();
  const found = await read(employeeLookupKind, method, { filter, ...employeeOrder(), page });
  return method === 'GetEmployees' ? found.sort(byDisplayName) : found;
}

export const findVendors = (filter: string, page: number): Promise<Lookup[]> =>
  read(lookupKind, 'GetLookupHash', { ...findAmong('vendor', filter), page });

/** A contact, if it is one of the client's. */
export const getContactsFromClientById = (clientId: string | null, id: string | null) =>
  find(contactKind, 'ContactID', id, 'GetContactsFromClient', { id: clientId, filter: id, ...all });

/** What to show for the key that a custom field holds. */
export const getLookupValue = (lookuptype: string, key: string | null) =>
  find(lookupKind, 'Key', key, 'GetLookup', { lookuptype, filter: key, ...all });

/** Records of a kind that the firm has defined itself, for a field that leads to them. */
export const findOwnRecords = (
  { DataType, Name, InfoCenterArea }: CustomColumn,
  filter: string,
  more: Parameters = all,
) => {
  const hash = { lookuptype: DataType, custcolname: Name, custInfoCenterArea: InfoCenterArea, filter };
  return read(lookupKind, 'GetLookupHash', { hash, ...more });
};

export interface DropDownRow {
  readonly Code: string;
  readonly DataValue: string;
}

/** The choices of a custom field that is a drop-down list. */
export const getDropDownRows = (ColumnName: string, InfoCenter: string) =>
  readRows<DropDownRow>('GetUDFDropDowns', { InfoCenter, ColumnName });

/** Whether a value that a record holds has left the list of choices since. No screen needs it yet. */
export const hasLeftList = (value: string | null, choices: readonly DropDownRow[]) =>
  Boolean(value) && choices.length > 0 && choices.every(({ DataValue }) => DataValue !== value);
