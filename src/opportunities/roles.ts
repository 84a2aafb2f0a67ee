import { createGuid } from '../data/keys';
import type { Opportunity } from '../data/kinds/opportunities';
import {
  opportunityClientKind,
  opportunityContactKind,
  opportunityEmployeeKind,
} from '../data/kinds/opportunity-links';
import { change, changeColumns, newRecord, type Tracked } from '../data/record';

/** Some parts in an opportunity only one can play: who gets such a role takes it from somebody else. */

interface OwnerRow extends Tracked {
  readonly Role: string | null;
  readonly PrimaryInd: string | null;
}

const owner = { Role: 'sysOwner', PrimaryInd: 'Y' };
const nobody = { Role: '', PrimaryInd: 'N' };

const isOwner = ({ Role }: { readonly Role?: unknown }) => Role === owner.Role;

/** The first owner among the clients or contacts of an opportunity counts. */
export function isOwnedByOther<Row extends object>(
  rows: readonly Row[],
  isPicked: (row: Row) => boolean,
): boolean {
  const first = rows.find(isOwner);
  return first !== undefined && !isPicked(first);
}

/**
 * The clients or contacts of an opportunity that names one of them as the primary one. The first of all is its owner;
 * where another one is, the user has said who will be. Then the former one stays with the role, but is primary no more, or
 * loses it. Without any owner the back end has rules of its own, so nothing changes.
 */
export function assignPrimary<Row extends OwnerRow>(
  rows: readonly Row[],
  isPicked: (row: Row) => boolean,
  create: (values: Pick<OwnerRow, 'Role' | 'PrimaryInd'>) => Row,
  /** Absent where the user wasn't asked. */
  isNowOwner?: boolean,
): readonly Row[] {
  if (rows.length === 0) return [create(owner)];
  if (!isOwnedByOther(rows, isPicked)) return rows;
  const isLinked = rows.some(isPicked);
  if (isNowOwner === undefined) return isLinked ? rows : [...rows, create(nobody)];
  const changed = rows.map(row => {
    if (isPicked(row))
      return changeColumns(row, isNowOwner ? owner : { ...nobody, Role: isOwner(row) ? owner.Role : '' });
    return isOwner(row) ? changeColumns(row, isNowOwner ? nobody : { PrimaryInd: 'N' }) : row;
  });
  return isLinked ? changed : [...changed, create(isNowOwner ? owner : nobody)];
}

interface TeamRow extends Tracked {
  readonly Employee: string | null;
  readonly Role: string | null;
}

/** How the back end keeps that one of the team has no role. */
const noRole = ' ';

const isFree = ({ Role }: TeamRow, role: string) => !Role?.trim() || Role === role;

/** The team after one of us got a role that only one has. Everybody has a row for each role, and keeps it without. */
export function assignRole<Row extends TeamRow>(
  team: readonly Row[],
  employee: string | null,
  role: string,
  create: (values: Pick<TeamRow, 'Employee' | 'Role'>) => Row,
): readonly Row[] {
  const own = team.filter(({ Employee }) => Employee === employee);
  const last = own.at(-1);
  // Who has got another role since begins a row.
  const taking = last && isFree(last, role) ? own.find(row => isFree(row, role)) : undefined;
  const changed = team.map(row => {
    if (row === taking) return row.Role === role ? row : changeColumns(row, { Role: role });
    return row.Role === role ? changeColumns(row, { Role: noRole }) : row;
  });
  return taking ? changed : [...changed, create({ Employee: employee, Role: role })];
}

/** The roles that only one of the team has, by the field that names who it is. */
const staffRoles = { Principal: 'sysPR', ProjMgr: 'sysPM', Supervisor: 'sysSP' } as const;

export type StaffRole = keyof typeof staffRoles;

/**
 * Whom the user has picked, by the field that names them. Of clients and contacts: whether they shall be the owner, if
 * the user was asked.
 */
export type Picked = { [Name in 'ClientID' | 'ContactID' | StaffRole]?: boolean | undefined };

/** Links those whom the user has picked. Everybody else stays as the back end has them, linked or not. */
export function linkPicked(opportunity: Opportunity, picked: Picked): Opportunity {
  const { OpportunityID, ClientID, ContactID } = opportunity;
  const { OpportunityClientAssoc: clients, OpportunityContactAssoc: contacts } = opportunity;
  let { OpportunityEMAssoc: team } = opportunity;
  for (const [name, role] of Object.entries(staffRoles) as [StaffRole, string][]) {
    const employee = opportunity[name];
    if (!employee || !(name in picked)) continue;
    team = assignRole(team, employee, role, values =>
      newRecord(opportunityEmployeeKind, { ...values, OpportunityID, RecordID: createGuid() }),
    );
  }
  return change(opportunity, {
    OpportunityEMAssoc: team,
    ...(ClientID &&
      'ClientID' in picked && {
        OpportunityClientAssoc: assignPrimary(
          clients,
          row => row.ClientID === ClientID,
          values => newRecord(opportunityClientKind, { ...values, ClientID, OpportunityID }),
          picked.ClientID,
        ),
      }),
    ...(ContactID &&
      'ContactID' in picked && {
        OpportunityContactAssoc: assignPrimary(
          contacts,
          row => row.ContactID === ContactID,
          values => newRecord(opportunityContactKind, { ...values, ContactID, OpportunityID }),
          picked.ContactID,
        ),
      }),
  });
}
