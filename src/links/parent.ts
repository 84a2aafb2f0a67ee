import type { Signal } from '@preact/signals';
import type { Tracked } from '../data/record';
import { isTabHidden } from '../data/rights';
import { checkWorkFlow } from '../data/workflow';
import { getFieldDesign } from '../localization/designer';
import type { About, ActivitySort } from '../records/about';

/** A record to which others are linked. Services, lists and columns of the back end are named after its kind. */
export interface Parent<R extends Tracked = Tracked> {
  readonly record: Signal<R>;
  readonly kind: 'Contact' | 'Client' | 'Opportunity';
  readonly area: 'Contacts' | 'Clients' | 'Opportunities';
  readonly id: string | null;
  readonly name: string;
}

/** For the activities that are opened or started from its screens. */
export const getAbout = ({ kind, record }: Parent, sort: ActivitySort) =>
  ({ kind, record: record.value, sort }) as About;

/** By what names the firm hides or locks a list of links. */
export interface Grid {
  readonly grid?: string;
  readonly tab?: string;
}

/** How the firm wants to see a list of links. On a hidden tab it is hidden, too. */
export function getGridDesign({ area }: Parent, { grid = '', tab = '' }: Grid) {
  const design = getFieldDesign(area, { label: grid, control: grid });
  return { ...design, isHidden: design.isHidden || isTabHidden(area, tab) };
}

/** Whether the back end's rules let the links of a parent change. If not, the user has been told why. */
export const mayLinksChange = ({ record }: Parent): Promise<boolean> => checkWorkFlow(record.value);
