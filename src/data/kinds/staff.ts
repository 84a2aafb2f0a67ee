import { defineKind, derived, type Row, shownTexts } from '../kind';
import type { RecordOf } from '../record';

const firstOf =
  (...columns: string[]) =>
  (row: Row) =>
    (columns.map(name => row[name]).find(Boolean) ?? null) as string | null;

/** An employee as linked to a contact, a client or an opportunity. The back end's table has more, which nobody shows. */
export const employeeKind = defineKind({
  columns: shownTexts(
    'Employee',
    'FirstName',
    'LastName',
    'Title',
    'Org',
    'EMail',
    'WorkPhone',
    'MobilePhone',
    'Relationship',
    'RelationshipDesc',
  ),
});

/** An employee to pick: older back ends send rows of employees, newer ones rows of a look-up. */
export const employeeLookupKind = defineKind({
  columns: {
    Employee: derived(firstOf('Key', 'Employee')),
    FirstLast: derived(firstOf('Desc', 'FirstLast')),
    LastFirst: derived(firstOf('Desc2', 'LastFirst')),
    ...shownTexts('EMail', 'OrgName', 'Title', 'WorkPhone'),
  },
});

/** A unit of the firm, with the names and codes of its levels. */
export const organizationKind = defineKind({
  columns: {
    // Two of the columns begin with a small letter.
    ...shownTexts('Label1', 'label2', 'label3', 'Label4', 'Label5'),
    ...shownTexts('Code1', 'Code2', 'Code3', 'Code4', 'Code5'),
    ...shownTexts('Org', 'OrgName', 'Status'),
  },
});

export const projectKind = defineKind({
  columns: {
    ...shownTexts('WBS1', 'WBS2', 'WBS3', 'Name', 'ClientID', 'PRClientID', 'ContactID', 'clName'),
    ...shownTexts('ClientInd', 'VendorInd', 'PrimaryInd', 'Role', 'RoleDescription', 'prStatus'),
    ...shownTexts('ProjectCurrencyCode', 'CostAmt'),
  },
});

/** A row of any list of the back end that has no kind of its own: the value to keep, and what to show for it. */
export const lookupKind = defineKind({ columns: shownTexts('Key', 'Desc', 'Desc2') });

export type Employee = RecordOf<typeof employeeKind>;
export type EmployeeLookup = RecordOf<typeof employeeLookupKind>;
export type Organization = RecordOf<typeof organizationKind>;
export type Project = RecordOf<typeof projectKind>;
export type Lookup = RecordOf<typeof lookupKind>;
