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

const isOwner = ({ Role }: OwnerRow) => Role === owner.Role;

/**
 * The clients or contacts of an opportunity after one of them was picked as the primary one. The first of all is its
 * owner; where another one is, the user says who will be. Then the former one stays with the role, but is primary no
 * more, or loses it. Without any owner the back end has rules of its own, so nothing changes.
 */
export async function pickPrimary<Row extends OwnerRow>(
  rows: readonly Row[],
  isPicked: (row: Row) => boolean,
  create: (values: Pick<OwnerRow, 'Role' | 'PrimaryInd'>) => Row,
  askWhetherOwner: () => Promise<boolean>,
): Promise<readonly Row[]> {
  const former = rows.find(isOwner);
  if (rows.length > 0 && (!former || isPicked(former))) return rows;
  const isNowOwner = rows.length === 0 || (await askWhetherOwner());
  const changed = rows.map(row => {
    if (isPicked(row))
      return changeColumns(row, isNowOwner ? owner : { ...nobody, Role: isOwner(row) ? owner.Role : '' });
    return isOwner(row) ? changeColumns(row, isNowOwner ? nobody : { PrimaryInd: 'N' }) : row;
  });
  return rows.some(isPicked) ? changed : [...changed, create(isNowOwner ? owner : nobody)];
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
export const staffRoles = { Principal: 'sysPR', ProjMgr: 'sysPM', Supervisor: 'sysSP' } as const;

/**
 * Links those whom an opportunity names, as far as its lists lack them. A new one needs that: the back end gives the key
 * by which its links know it. So does one that was left half done, since the phone gave up in between.
 */
export function linkNamed(opportunity: Opportunity): Opportunity {
  const { OpportunityID, ClientID, ContactID } = opportunity;
  const { OpportunityClientAssoc: clients, OpportunityContactAssoc: contacts } = opportunity;
  const { OpportunityEMAssoc: team } = opportunity;
  const partAmong = (rows: readonly OwnerRow[]) => (rows.some(isOwner) ? nobody : owner);
  const addClient = ClientID && !clients.some(row => row.ClientID === ClientID);
  const addContact = ContactID && !contacts.some(row => row.ContactID === ContactID);
  const staff = (Object.keys(staffRoles) as (keyof typeof staffRoles)[]).filter(
    name => opportunity[name] && !team.some(({ Employee }) => Employee === opportunity[name]),
  );
  const client = { ...partAmong(clients), ClientID, OpportunityID };
  const contact = { ...partAmong(contacts), ContactID, OpportunityID };
  return change(opportunity, {
    OpportunityClientAssoc: [...clients, ...(addClient ? [newRecord(opportunityClientKind, client)] : [])],
    OpportunityContactAssoc: [
      ...contacts,
      ...(addContact ? [newRecord(opportunityContactKind, contact)] : []),
    ],
    OpportunityEMAssoc: [
      ...team,
      ...staff.map(name =>
        newRecord(opportunityEmployeeKind, {
          ...{ OpportunityID, RecordID: createGuid() },
          ...{ Employee: opportunity[name], Role: staffRoles[name] },
        }),
      ),
    ],
  });
}
