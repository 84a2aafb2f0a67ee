import { type Activity, activityEmployeeKind } from '../../data/kinds/activities';
import type { EmployeeLookup } from '../../data/kinds/staff';
import { change, getRemoved, newRecord } from '../../data/record';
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

const setOwner = (employee: Employee, isOwner: boolean) =>
  isOwner === isFirst(employee) ? employee : change(employee, { Owner: isOwner ? 'Y' : 'N' });

export const isAttending = ({ EMActivity }: Activity, id: string | null) =>
  EMActivity.some(({ Employee }) => Employee === id);

/** Who was taken out before is the row that the back end still has. */
export function addEmployee(activity: Activity, found: EmployeeLookup): Activity {
  const { Employee: id } = found;
  if (isAttending(activity, id)) return activity;
  const removed = getRemoved(activity, 'EMActivity').find(({ Employee }) => Employee === id);
  const employee = removed ? setOwner(removed, false) : createEmployee(activity, found);
  return change(activity, { EMActivity: [...activity.EMActivity, employee] });
}

export const makeOwner = (activity: Activity, owner: Employee): Activity =>
  change(activity, {
    EMActivity: activity.EMActivity.map(employee => setOwner(employee, employee === owner)),
    Employee: owner.Employee,
    OwnerName: getDisplayName(owner),
  });

/** An activity that is about nothing else must be somebody's. */
export function mayRemoveEmployee(activity: Activity): boolean {
  const { EMActivity, ContactActivity, ClientID, Vendor, OpportunityID, WBS1 } = activity;
  const isAboutSomething = [ClientID, Vendor, OpportunityID, WBS1].some(Boolean);
  return EMActivity.length > 1 || ContactActivity.length > 0 || isAboutSomething;
}

export const removeEmployee = (activity: Activity, employee: Employee): Activity =>
  change(activity, {
    EMActivity: activity.EMActivity.filter(other => other !== employee),
    ...(isFirst(employee) && { Employee: '', OwnerName: '' }),
  });
