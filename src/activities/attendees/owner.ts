/*
 * Adds and removes employees of an activity and passes its ownership on. Who owns it is kept
 * twice, as a flag on the employee's row and as the number and name on the activity, so whatever
 * changes one must change the other in the same step. Rows are told apart by identity when they
 * are removed or made owner, so they must come from the very activity that is passed in.
 */
import { type Activity, activityEmployeeKind } from '../../data/kinds/activities';
import type { EmployeeLookup } from '../../data/kinds/staff';
import { change, newRecord } from '../../data/record';
import { getDisplayName } from '../../localization/names';
import { type Employee, isFirst } from './attendees';

/** Our own people at an activity, of whom one owns it. Each function gives the activity as it is then. */

function createEmployee({ ActivityID }: Activity, found: EmployeeLookup): Employee {
  const { Employee, FirstLast, LastFirst, EMail, OrgName, Title, WorkPhone } = found;
  return newRecord(activityEmployeeKind, {
    ActivityID,
    Employee,
    Owner: 'N',
    Name: getDisplayName(found),
    FirstLast,
    LastFirst,
    Email: EMail,
    OrgName,
    Title,
    WorkPhone,
  });
}

/**
 * Gives back the row itself if its flag is right already, so passing ownership on touches just the
 * old and the new owner.
 */
const setOwner = (employee: Employee, isOwner: boolean) =>
  isOwner === isFirst(employee) ? employee : change(employee, { Owner: isOwner ? 'Y' : 'N' });

export const isAttending = ({ EMActivity }: Activity, id: string | null) =>
  EMActivity.some(({ Employee }) => Employee === id);

export const addEmployee = (activity: Activity, found: EmployeeLookup): Activity =>
  isAttending(activity, found.Employee)
    ? activity
    : change(activity, { EMActivity: [...activity.EMActivity, createEmployee(activity, found)] });

export const makeOwner = (activity: Activity, owner: Employee): Activity =>
  change(activity, {
    EMActivity: activity.EMActivity.map(employee => setOwner(employee, employee === owner)),
    Employee: owner.Employee,
    OwnerName: getDisplayName(owner),
  });

/** An activity that is about nothing else must be somebody's. */
export function mayRemoveEmployee(activity: Activity): boolean {
  // A lone employee without contacts may go only if one of these four fields is filled.
  const { EMActivity, ContactActivity, ClientID, Vendor, OpportunityID, WBS1 } = activity;
  const isAboutSomething = [ClientID, Vendor, OpportunityID, WBS1].some(Boolean);
  return EMActivity.length > 1 || ContactActivity.length > 0 || isAboutSomething;
}

export const removeEmployee = (activity: Activity, employee: Employee): Activity =>
  change(activity, {
    EMActivity: activity.EMActivity.filter(other => other !== employee),
    ...(isFirst(employee) && { Employee: '', OwnerName: '' }),
  });
