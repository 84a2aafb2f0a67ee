import { Plus } from 'lucide-preact';
import { Button } from '../controls/button';
import { MenuButton } from '../controls/menu';
import { getReadingTime, hasChangedSince } from '../data/freshness';
import { may } from '../data/rights';
import { type TextKey, text } from '../localization/text';
import type { ActivitySort } from '../records/about';
import { getKind } from '../records/known-kinds';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { type Area, settings } from '../shell/settings';
import { associateExisting, createNew } from './add-link';
import { type LinkedName, linkKinds, type OpenedName, plurals } from './link-kinds';
import { type Grid, getAbout, getGridDesign, type Parent } from './parent';

const headers = ['CreateNew', 'AssociateExisting'] as const;

/** A way to link something to a record. Links that the firm has hidden or locked can't be made. */
interface Entry extends Grid {
  readonly header: (typeof headers)[number];
  readonly name: LinkedName | ActivitySort;
  readonly text: TextKey;
  /** The area in which it adds a record. The user must have the right to do so, and to change the parent. */
  readonly adds?: Area;
  readonly isForReaders?: true;
  /** Whether the gateway and the edition have such records. */
  isKnown?(): boolean;
  /** Answers whether there may be a new link. */
  run(parent: Parent): Promise<boolean>;
  /** Whoever has added it from the parent's details sees it in its list then. */
  readonly endsInList?: true;
}

const create = (name: OpenedName, grid: Grid = {}): Entry => ({
  header: 'CreateNew',
  name,
  text: `common.systemLabel.${name}`,
  adds: plurals[name],
  run: parent => createNew(parent, name),
  ...grid,
});

const associate = (name: LinkedName): Entry => ({
  header: 'AssociateExisting',
  name,
  text: `common.systemLabel.${name}`,
  run: parent => associateExisting(parent, name),
});

/** The CRM-only edition has two types of activities, each with a name and a tab of its own. */
const createActivity = (name: ActivitySort, grid: Grid): Entry => ({
  header: 'CreateNew',
  name,
  text: `crm.commonfields.${name}`,
  ...grid,
  adds: 'Activities',
  isKnown: () => isGatewayAtLeast('1.6') && Boolean(settings.IsTarvikCRM) === (name !== 'Activity'),
  run: async parent => {
    const begun = getReadingTime();
    await getKind('Activity').add(getAbout(parent, name));
    return hasChangedSince(begun);
  },
  endsInList: true,
});
const activity = createActivity('Activity', { tab: 'activities', grid: 'grdActivity' });
const touchpoint = createActivity('Touchpoint', { tab: 'touchpoints' });
const milestone = createActivity('Milestone', { tab: 'milestones', grid: 'grdActivity' });

const menus: Readonly<Record<Parent['kind'], readonly Entry[]>> = {
  Contact: [
    activity,
    { ...touchpoint, isForReaders: true },
    create('Opportunity'),
    associate('Employee'),
    associate('Opportunity'),
  ],
  Client: [
    create('Contact'),
    create('Opportunity'),
    activity,
    touchpoint,
    associate('Contact'),
    associate('Employee'),
    associate('Opportunity'),
  ],
  Opportunity: [
    create('Client', { tab: 'clients' }),
    create('Contact'),
    activity,
    milestone,
    // Contacts and clients can have them locked in the full edition only.
    { ...touchpoint, grid: 'grdActivity' },
    associate('Client'),
    associate('Contact'),
    associate('Employee'),
  ],
};

function isOffered(parent: Parent, entry: Entry, grid: Grid, isInList: boolean): boolean {
  const { adds, isForReaders, isKnown, endsInList } = entry;
  const { isHidden, isLocked } = getGridDesign(parent, grid);
  // Old gateways can't link records.
  if (isHidden || isLocked || !isGatewayAtLeast('1.2') || isKnown?.() === false) return false;
  const mayChangeParent = may('edit', parent.area);
  // The list of a contact's activities asks for the right to contacts alone.
  if (isInList && endsInList && parent.kind === 'Contact') return mayChangeParent;
  return !adds || (may('add', adds) && (isForReaders || mayChangeParent));
}

interface LinkMenuProps {
  parent: Parent;
  /** Leaves only what adds to this list. It's open already, whatever tab the details ask for. */
  list?: Grid & { name: string };
  /** Called when there may be a new link. */
  then: (entry: Entry) => unknown;
}

/** What can be linked to a record: new ones, and those that are there already. */
export function LinkMenu({ parent, list, then }: LinkMenuProps) {
  const offered = menus[parent.kind].filter(entry => {
    const grid = { ...linkKinds[parent.kind][entry.name as LinkedName], ...entry };
    return list
      ? entry.name === list.name && isOffered(parent, entry, { ...grid, tab: list.tab }, true)
      : isOffered(parent, entry, grid, false);
  });
  const start = async (entry: Entry) => {
    if (await entry.run(parent)) await then(entry);
  };
  // Activities are only added, so their lists need no menu.
  if (list && offered[0]?.endsInList) {
    return (
      <Button item="add" look="icon" label={text('common.Add')} onClick={() => start(offered[0]!)}>
        <Plus />
      </Button>
    );
  }
  return (
    <MenuButton
      item="btnMenu"
      label={text('common.Menu')}
      groups={headers.map(header => ({
        header: text(`crm.commonfields.${header}`),
        entries: offered
          .filter(entry => entry.header === header)
          .map(entry => ({
            item: `${header === 'CreateNew' ? 'create' : 'associate'}${entry.name}`,
            text: text(entry.text),
            onClick: () => start(entry),
          })),
      }))}
    />
  );
}
