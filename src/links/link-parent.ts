import type { Signal } from '@preact/signals';
import type { Kind } from '../data/kind';
import type { Tracked } from '../data/record';
import { getAccessTabIsHidden } from '../data/rights';
import { getFieldDesign } from '../localization/designer';
import type { TextKey } from '../localization/text';
import type { Area } from '../shell/settings';

/** What the back end calls the links between two kinds of records: by these names the firm hides or locks them. */
export interface LinkGrid {
  readonly grid: string;
  readonly tab: string;
}

/** How the firm wants to see links. On a hidden tab they are hidden, too. */
export function getGridDesign(area: string, { grid, tab }: LinkGrid) {
  const design = getFieldDesign(area, { label: grid, control: grid });
  return { ...design, isHidden: design.isHidden || getAccessTabIsHidden(area, tab) };
}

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
  readonly menu: readonly LinkAction<R>[];
}

/** An entry of a record's menu, and of the menu of the list that it adds to. */
export interface LinkAction<R extends Tracked = Tracked> extends LinkGrid {
  readonly header: 'CreateNew' | 'AssociateExisting';
  readonly item: string;
  readonly text: TextKey;
  /** The area of the record that it adds, if it does. */
  readonly adds?: Area;
  /** Answers whether the links have changed. */
  run(parent: LinkParent<R>): Promise<boolean>;
}

/** The column that holds the parent's key. */
export const getKeyName = ({ kind }: Pick<LinkParent, 'kind'>) => `${kind}ID` as const;
