import type { Signal } from '@preact/signals';
import type { Kind } from '../data/kind';
import type { Tracked } from '../data/record';

/**
 * A record to which others are linked. Services and lists of the back end are named after its kind: a contact has
 * "GetEmployeesFromContact" and "EMContactAssoc".
 */
export interface LinkParent<R extends Tracked = Tracked> {
  readonly record: Signal<R>;
  readonly kind: 'Contact' | 'Client';
  readonly area: 'Contacts' | 'Clients';
  readonly id: string | null;
  readonly name: string;
  /** How a link is kept: its kind, and what every new one says. */
  readonly links: Readonly<Record<'employee' | 'opportunity', { kind: Kind; values: object }>>;
  readonly activityGrid: string;
}

/** The column that holds the parent's key. */
export const getKeyName = ({ kind }: Pick<LinkParent, 'kind'>) => `${kind}ID` as const;
