import { getAccessTabIsHidden } from '../data/rights';
import { getFieldDesign } from '../localization/designer';
import { showVersion1200Features } from '../shell/feature-gates';

/** What the back end calls the links between two kinds of records: by these names the firm hides or locks them. */
export interface LinkGrid {
  readonly grid: string;
  readonly tab: string;
}

export const getGridDesign = (area: string, { grid }: LinkGrid) =>
  getFieldDesign(area, { label: grid, control: grid });

/** Whether links can be made: not where they are hidden, nor where they are locked, nor on old gateways. */
export function canLink(area: string, links: LinkGrid): boolean {
  const { isHidden, isLocked } = getGridDesign(area, links);
  return showVersion1200Features() && !isHidden && !isLocked && !getAccessTabIsHidden(area, links.tab);
}
