/*
 * Links employees to a contact or a client, and lists those who are linked. The menu action picks
 * an employee and looks up whether a link exists; a row of the list is such a link already. Both
 * then go through editEmployeeLink, which hands the link, or undefined for a new one, to
 * editRecordLink for the form and the saving. The parent's kind selects the look-up, the service
 * and the names of the views.
 */
import { removeHtmlRoleDescription } from '../controls/markup';
import { read } from '../data/back-end';
import { getCodeList } from '../data/code-lists';
import { type Employee, type EmployeeLookup, employeeKind } from '../data/kinds/staff';
import { findEmployees, getClientAssociatedEmployees, getContactAssociatedEmployees } from '../data/look-ups';
import { readRecord } from '../data/record';
import { pickOne } from '../lists/pick-one';
import { getFullName } from '../localization/names';
import { text } from '../localization/text';
import { showVersion1200Features } from '../shell/feature-gates';
import { editRecordLink } from './link-edit';
import type { LinkList } from './link-list';
import type { LinkAction, LinkParent } from './link-parent';

/** Our own people who know a contact or a client, and how they do. */

const grid = { grid: 'grdEmpl', tab: 'associations' };

const findLinked = { Client: getClientAssociatedEmployees, Contact: getContactAssociatedEmployees };

/**
 * Without `linked` the form starts a new link. `Employee` is the key by which the parent's own row
 * is found and replaced, while `name` is only shown.
 */
async function editEmployeeLink(
  parent: LinkParent,
  Employee: string | null,
  name: string,
  linked: Employee | undefined,
): Promise<boolean> {
  const roles = await getCodeList('GetEmployeeRelationship');
  return editRecordLink(parent, {
    what: 'employee',
    key: { Employee },
    found: linked && readRecord(parent.links.employee.kind, { ...linked }),
    other: [text('common.systemLabel.Employee'), name],
    role: 'Relationship',
    roles,
    more: 'RelationshipDesc',
    grid,
  });
}

async function linkEmployee(parent: LinkParent): Promise<boolean> {
  const employee = await pickOne<EmployeeLookup>(`employeesNotOf${parent.kind}`, {
    title: text('common.systemLabel.Employees'),
    from: { load: (filter, page) => findEmployees(filter, { page }), isTapSpent: true },
    draw: ({ LastFirst }) => <b>{LastFirst}</b>,
    empty: text('crm.commonfields.messages.NoMatchingEmployee'),
    // Picking somebody who is linked already has to open that link: with it, the form changes the
    // existing row and offers removal instead of starting from a new record.
    async accept({ Employee, FirstLast }) {
      // The list has everybody, also those who are linked already.
      const linked = await findLinked[parent.kind](parent.id, Employee);
      return editEmployeeLink(parent, Employee, FirstLast ?? '', linked);
    },
  });
  // Only undefined from pickOne counts as nothing done.
  return employee !== undefined;
}

export const associateEmployee: LinkAction = {
  ...grid,
  header: 'AssociateExisting',
  item: 'associateEmployee',
  text: 'common.systemLabel.Employee',
  run: linkEmployee,
};

/**
 * The version is checked when the list is built, not when a row is tapped. Without `open` the rows
 * can only be read.
 */
export const employeeLinks = (parent: LinkParent): LinkList<Employee> => ({
  ...grid,
  item: 'employeesLink',
  title: text('common.systemLabel.Employees'),
  view: `employeesFrom${parent.kind}`,
  // The service takes the order of names as a number.
  load: page => read(employeeKind, `GetEmployeesFrom${parent.kind}`, { id: parent.id, order: 2, page }),
  // Missing names are dropped before joining, so a last name alone stands without a comma.
  draw: ({ LastName, FirstName, RelationshipDesc }) => (
    <>
      <b>{[LastName, FirstName].filter(Boolean).join(', ')}</b>
      <small>{removeHtmlRoleDescription(RelationshipDesc)}</small>
    </>
  ),
  empty: text('crm.commonfields.grids.records.NoLinkedEmployees'),
  open: showVersion1200Features()
    ? employee => editEmployeeLink(parent, employee.Employee, getFullName(employee), employee)
    : undefined,
});
