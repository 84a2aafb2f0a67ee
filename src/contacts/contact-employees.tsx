import type { Signal } from '@preact/signals';
import { read } from '../data/back-end';
import { getCodeList } from '../data/code-lists';
import { type Contact, contactEmployeeKind } from '../data/kinds/contacts';
import { type Employee, type EmployeeLookup, employeeKind } from '../data/kinds/staff';
import { findEmployees, getContactAssociatedEmployees } from '../data/look-ups';
import { newRecord, readRecord } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { editRecordLink } from '../records/link-edit';
import { type Association, openLinkList } from '../records/link-list';
import { canLink, isGridLocked } from '../records/links';
import { getFullName } from './contact-row';

/** Our own people who know a contact, and how they do. */

const grid = { grid: 'grdEmpl', tab: 'associations' };

const getName = ({ FirstName, LastName }: Employee) => [FirstName, LastName].filter(Boolean).join(' ');

async function editEmployeeLink(
  record: Signal<Contact>,
  Employee: string | null,
  name: string,
  linked: Employee | undefined,
): Promise<boolean> {
  const { ContactID, EMContactAssoc } = record.value;
  const own = EMContactAssoc.find(link => link.Employee === Employee);
  const relationships = await getCodeList('GetEmployeeRelationship');
  return editRecordLink(record, {
    view: 'employeeAssociationForm',
    between: [
      [text('common.systemLabel.Contact'), getFullName(record.value)],
      [text('common.systemLabel.Employee'), name],
    ],
    list: 'EMContactAssoc',
    link:
      own ??
      (linked
        ? readRecord(contactEmployeeKind, { ...linked, ContactID })
        : newRecord(contactEmployeeKind, { Employee, ContactID })),
    isNew: !linked,
    role: {
      name: 'Relationship',
      label: 'Relationship',
      options: relationships.map(({ Code, Description }) => ({ value: Code ?? '', text: Description ?? '' })),
    },
    description: { name: 'RelationshipDesc', label: 'Relationship Description' },
    isLocked: isGridLocked('Contacts', grid.grid),
  });
}

async function linkEmployee(record: Signal<Contact>): Promise<boolean> {
  if (!(await checkWorkFlow(record.value))) return false;
  const employee = await pickOne<EmployeeLookup>('employeesNotAssociatedContacts', {
    title: text('common.systemLabel.Employees'),
    from: { load: (filter, page) => findEmployees(filter, { page }), isTapSpent: true },
    draw: ({ LastFirst }) => <b>{LastFirst}</b>,
    empty: text('crm.commonfields.messages.NoMatchingEmployee'),
  });
  if (!employee) return false;
  // The list has everybody, also those who know the contact already.
  const linked = await getContactAssociatedEmployees(record.value.ContactID, employee.Employee);
  return editEmployeeLink(record, employee.Employee, employee.FirstLast ?? '', linked);
}

export const associateEmployee = (record: Signal<Contact>): Association => ({
  item: 'associateEmployee',
  text: text('common.systemLabel.Employee'),
  isOffered: canLink('Contacts', grid),
  link: () => linkEmployee(record),
});

export const employeeLinks = (record: Signal<Contact>) => ({
  ...grid,
  item: 'contactInfoEmployee',
  label: text('common.systemLabel.Employees'),
  open: () =>
    openLinkList<Employee>({
      view: 'contactEmployeeList',
      title: text('common.systemLabel.Employees'),
      // The service takes the order of names as a number.
      load: page =>
        read(employeeKind, 'GetEmployeesFromContact', { id: record.value.ContactID, order: 2, page }),
      draw: employee => (
        <>
          <b>{[employee.LastName, employee.FirstName].filter(Boolean).join(', ')}</b>
          <small>{employee.RelationshipDesc}</small>
        </>
      ),
      empty: text('crm.commonfields.grids.records.NoLinkedEmployees'),
      open: employee => editEmployeeLink(record, employee.Employee, getName(employee), employee),
      associate: associateEmployee(record),
    }),
});
