import { MenuButton } from '../controls/menu';
import { mayAdd, userSecurityCheckButtons } from '../data/rights';
import { checkWorkFlow } from '../data/workflow';
import { text } from '../localization/text';
import { showVersion1200Features } from '../shell/feature-gates';
import type { Area } from '../shell/settings';
import { getGridDesign, type LinkAction, type LinkParent } from './link-parent';

/** Old gateways can't link records. */
function isOffered(area: Area, action: LinkAction): boolean {
  const { isHidden, isLocked } = getGridDesign(area, action);
  if (isHidden || isLocked || !showVersion1200Features()) return false;
  return !action.adds || (mayAdd(action.adds) && userSecurityCheckButtons(area, 'edit'));
}

interface LinkMenuProps {
  parent: LinkParent;
  /** Leaves only what adds to the list of these links. */
  grid?: string;
  /** Called when the links have changed. */
  then?: () => void;
}

/** What can be linked to a record: new ones, and those that are there already. */
export function LinkMenu({ parent, grid, then }: LinkMenuProps) {
  const offered = parent.menu.filter(
    action => (!grid || action.grid === grid) && isOffered(parent.area, action),
  );
  const start = async (action: LinkAction) => {
    if ((await checkWorkFlow(parent.record.value)) && (await action.run(parent))) then?.();
  };
  return (
    <MenuButton
      item="btnMenu"
      label={text('common.Menu')}
      groups={(['CreateNew', 'AssociateExisting'] as const).map(header => ({
        header: text(`crm.commonfields.${header}`),
        entries: offered
          .filter(action => action.header === header)
          .map(action => ({
            item: action.item,
            text: text(action.text),
            onClick: () => start(action),
          })),
      }))}
    />
  );
}
