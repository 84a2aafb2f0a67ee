import { ChevronField } from '../controls/line-fields';
import { getAccessTabIsHidden } from '../data/rights';
import { getFieldDesign } from '../localization/designer';
import { text } from '../localization/text';
import { showVersion1200Features } from '../shell/feature-gates';

/** What can be linked to a record of a kind, and where the firm says whether users see it. */
export interface LinkRow {
  item: string;
  label: string;
  /** What the back end calls the grid and the tab of these links. */
  grid: string;
  tab: string;
  open: () => void;
}

/** A kind of record that can be linked to another one. */
export interface Association {
  item: string;
  text: string;
  /** Whether the firm lets such links be made. */
  isOffered: boolean;
  link: () => Promise<boolean>;
}

const getGridDesign = (area: string, grid: string) => getFieldDesign(area, { label: grid, control: grid });

export const isGridLocked = (area: string, grid: string) => getGridDesign(area, grid).isLocked;

/** Whether links can be made: not where they are hidden, nor where they are locked, nor on old gateways. */
export function canLink(area: string, { grid, tab }: Pick<LinkRow, 'grid' | 'tab'>): boolean {
  const { isHidden, isLocked } = getGridDesign(area, grid);
  return showVersion1200Features() && !isHidden && !isLocked && !getAccessTabIsHidden(area, tab);
}

/** Lead from a record's details to what is linked to it. */
export const LinkRows = ({ area, rows }: { area: string; rows: readonly LinkRow[] }) => {
  const shown = rows
    .map(row => ({ ...row, ...getGridDesign(area, row.grid) }))
    .filter(({ isHidden, tab }) => !isHidden && !getAccessTabIsHidden(area, tab));
  return shown.length > 0 ? (
    <fieldset class="links">
      {shown.map(({ item, label, caption = label, open }) => (
        <ChevronField key={item} item={item} label={caption} onClick={open} />
      ))}
    </fieldset>
  ) : null;
};

/** Says why there are no links here. */
export const NoLinksNotice = () => (
  <div class="notice" data-item="gridNotificationMessage">
    <p>{text('crm.commonfields.grids.messages.AssociationNotAvailable')}</p>
    <p>{text('crm.commonfields.grids.messages.ToAccessAssociationGrid')}</p>
  </div>
);
