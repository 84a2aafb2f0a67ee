import { expect, test } from 'vitest';
import { opportunityClientKind, opportunityEmployeeKind } from '../data/kinds/opportunity-links';
import { newRecord, readRecord } from '../data/record';
import { assignPrimary, assignRole, isOwnedByOther } from './roles';

/** "A:sysOwner:Y B:ENG:N" */
const readClients = (rows: string) =>
  rows
    .split(' ')
    .filter(Boolean)
    .map(row => {
      const [ClientID, Role, PrimaryInd] = row.split(':');
      return readRecord(opportunityClientKind, { ClientID, Role, PrimaryInd });
    });

test.each([
  ['', 'A', undefined, 'A:sysOwner:Y'],
  ['A:sysOwner:Y', 'A', undefined, 'A:sysOwner:Y'],
  ['A:ENG:N', 'B', undefined, 'A:ENG:N'],
  ['A:sysOwner:Y', 'B', true, 'A::N B:sysOwner:Y'],
  ['A:sysOwner:Y', 'B', false, 'A:sysOwner:N B::N'],
  ['A:sysOwner:Y B:ENG:N', 'B', true, 'A::N B:sysOwner:Y'],
  ['A:sysOwner:Y B:ENG:N', 'B', false, 'A:sysOwner:N B::N'],
  ['A:sysOwner:Y B:sysOwner:N C:ENG:N', 'B', false, 'A:sysOwner:N B:sysOwner:N C:ENG:N'],
  // Somebody else has come first since the user picked.
  ['A:sysOwner:Y', 'B', undefined, 'A:sysOwner:Y B::N'],
  ['A:sysOwner:Y B:ENG:N', 'B', undefined, 'A:sysOwner:Y B:ENG:N'],
])('of "%s" %s is picked, and shall be the owner: %s', (before, picked, answer, after) => {
  const rows = readClients(before);
  const isPicked = ({ ClientID }: (typeof rows)[number]) => ClientID === picked;
  if (answer !== undefined) expect(isOwnedByOther(rows, isPicked)).toBe(true);
  const create = (values: object) => newRecord(opportunityClientKind, { ...values, ClientID: picked });
  const written = assignPrimary(rows, isPicked, create, answer).map(
    ({ ClientID, Role, PrimaryInd }) => `${ClientID}:${Role}:${PrimaryInd}`,
  );
  expect(written.join(' ')).toBe(after);
});

test.each([
  ['', 'B=sysPR'],
  ['A=sysPR', 'A=  B=sysPR'],
  ['B=', 'B=sysPR'],
  ['B=sysPM', 'B=sysPM B=sysPR'],
  ['B=sysPR', 'B=sysPR'],
  ['B= B=sysPR', 'B=sysPR B= '],
  ['B= B=sysPM', 'B= B=sysPM B=sysPR'],
  ['A=sysPM B= C=sysSP', 'A=sysPM B=sysPR C=sysSP'],
])('in the team "%s" B becomes the principal', (before, after) => {
  const team = before
    .split(' ')
    .filter(Boolean)
    .map(row => {
      const [Employee, Role] = row.split('=');
      return readRecord(opportunityEmployeeKind, { Employee, Role });
    });
  const changed = assignRole(team, 'B', 'sysPR', values => newRecord(opportunityEmployeeKind, values));
  expect(changed.map(({ Employee, Role }) => `${Employee}=${Role}`).join(' ')).toBe(after);
});
