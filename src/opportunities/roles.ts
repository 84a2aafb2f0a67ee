import { changeColumns, type Tracked } from '../data/record';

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
