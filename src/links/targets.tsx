import type { ComponentChild } from 'preact';
import { createGuid } from '../data/keys';
import type { Kind, Row } from '../data/kind';
import { clientKind } from '../data/kinds/clients';
import { contactKind } from '../data/kinds/contacts';
import { opportunityKind } from '../data/kinds/opportunities';
import { opportunityContactKind, opportunityEmployeeKind } from '../data/kinds/opportunity-links';
import { employeeKind, employeeLookupKind } from '../data/kinds/staff';
import { readDescription } from '../data/notes';
import type { RecordOf, Tracked } from '../data/record';
import { CodeText, described } from '../fields/choice-field';
import { getFullName } from '../localization/names';
import { getKind } from '../records/known-kinds';
import { isGatewayAtLeast } from '../shell/feature-gates';

/** What a link says of the record that is linked. */
export interface Target {
  /** The columns of the link that name the record. */
  readonly keys: Readonly<Record<string, string | null>>;
  readonly name: string;
}

/** A link, as a row in a list of its parent. Its columns depend on what is linked. */
export type Link = Tracked & Row;

/** A row of a list of such records. Each list of the back end has its own columns. */
export interface TargetRow<R extends Tracked = Tracked> {
  readonly kind: Kind;
  draw(row: R): ComponentChild;
  toTarget(row: R): Target;
}

const define = <K extends Kind>(row: TargetRow<RecordOf<K>> & { kind: K }) => row;

const drawName = ({ Name }: { Name: string | null }) => <b>{Name}</b>;

export const contact = define({
  kind: contactKind,
  draw: row => getKind('Contact').draw(row),
  toTarget: row => ({ keys: { ContactID: row.ContactID }, name: getFullName(row) }),
});

export const client = define({
  kind: clientKind,
  draw: drawName,
  toTarget: ({ ClientID, Name }) => ({ keys: { ClientID }, name: Name ?? '' }),
});

export const opportunity = define({
  kind: opportunityKind,
  draw: drawName,
  toTarget: ({ OpportunityID, Name }) => ({ keys: { OpportunityID }, name: Name ?? '' }),
});

export const opportunityContact = define({
  kind: opportunityContactKind,
  draw: ({ ctName }) => <b>{ctName}</b>,
  toTarget: ({ ContactID, ctName }) => ({ keys: { ContactID }, name: ctName ?? '' }),
});

/** Anyone of ours. */
export const employee = define({
  kind: employeeLookupKind,
  draw: ({ LastFirst }) => <b>{LastFirst}</b>,
  toTarget: ({ Employee, FirstLast }) => ({ keys: { Employee }, name: FirstLast ?? '' }),
});

const getRelationships = described('GetEmployeeRelationship');

export const relatedEmployee = define({
  kind: employeeKind,
  draw: ({ Employee, LastName, FirstName, Relationship, RelationshipDesc }) => (
    <>
      <b>{[LastName, FirstName].filter(Boolean).join(', ') || Employee}</b>
      <small>
        {isGatewayAtLeast('1.2') ? (
          <CodeText code={Relationship ?? ''} load={getRelationships} />
        ) : (
          // Older ones can't tell what the codes stand for.
          readDescription(RelationshipDesc ?? '')
        )}
      </small>
    </>
  ),
  toTarget: row => ({ keys: { Employee: row.Employee }, name: getFullName(row) }),
});

const getTeamRoles = described('GetEmployeeRole');

/** Who has several roles on a team is there several times, each time under another key. */
export const teamMember = define({
  kind: opportunityEmployeeKind,
  draw: ({ Employee, emName, Role }) => (
    <>
      <b>{emName || Employee}</b>
      <small>
        <CodeText code={Role ?? ''} load={getTeamRoles} />
      </small>
    </>
  ),
  toTarget: ({ RecordID, Employee, emName }) => ({
    keys: { RecordID, Employee },
    name: emName || (Employee ?? ''),
  }),
});

export const newTeamMember = define({
  ...employee,
  toTarget: ({ Employee, LastFirst }) => ({
    keys: { RecordID: createGuid(), Employee },
    name: LastFirst ?? '',
  }),
});
