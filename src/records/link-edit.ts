import { update } from '../data/back-end';
import { change, keyOf, markChanged, newRecord, settle, type Tracked } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { text } from '../localization/text';
import { editLink } from './link-form';
import { getKeyName, type LinkParent } from './link-parent';
import { isGridLocked } from './links';
import { saveAndTell } from './outcome';

/** A row of a list of links. Its columns depend on what is linked. */
type Row = Tracked & Readonly<Record<string, unknown>>;

interface FoundLink {
  /** The parent with this link as the back end has it now, and the list that it stands in. */
  before: Tracked;
  list: string;
  link: Row;
  isNew: boolean;
}

interface LinkDescription extends FoundLink {
  view: string;
  /** The kind and the name of what is linked. */
  other: readonly [kind: string, name: string];
  /** Where the row says what the one is to the other, how that is called, and what it can be. */
  role: {
    name: string;
    label: string;
    codes: readonly { Code: string | null; Description: string | null }[];
  };
  description: { name: string; label: string };
  grid: string;
}

const getLinks = (record: Tracked, list: string) =>
  ((record as unknown as Record<string, unknown>)[list] ?? []) as readonly Row[];

const changeRow = <R extends Tracked>(record: R, values: object): R =>
  change(record, values as Parameters<typeof change<R>>[1]);

/**
 * The link between two records, or a new one. What the parent holds may be old: somebody else may have changed the
 * link since, or removed it.
 */
export function findLink(
  parent: LinkParent,
  what: 'employee' | 'opportunity',
  key: Readonly<Record<string, string | null>>,
  found: Tracked | undefined,
): FoundLink {
  const list = what === 'employee' ? `EM${parent.kind}Assoc` : `Opportunity${parent.kind}Assoc`;
  const [[column, id]] = Object.entries(key) as [[string, string | null]];
  const { kind, values } = parent.links[what];
  // Not every back end names the parent in what it sends.
  const keys = { ...key, [getKeyName(parent)]: parent.id };
  const link = changeRow((found ?? changeRow(newRecord(kind), values)) as Row, keys);
  const record = parent.record.value;
  const others = getLinks(record, list).filter(row => row[column] !== id);
  const before = settle(changeRow(record, { [list]: found ? [...others, link] : others }));
  return { before, list, link, isNew: !found };
}

/** Has the user make, change or remove a link, which is saved with its parent at once. Answers whether it was. */
export function editRecordLink(parent: LinkParent, description: LinkDescription): Promise<boolean> {
  const { before, list, link, isNew, view, other, role, grid } = description;
  const { record, area, kind, name } = parent;
  const textOf = (column: string) => String(link[column] ?? '');
  const others = getLinks(before, list).filter(row => keyOf(row) !== keyOf(link));

  const save = async (links: readonly Tracked[]) => {
    const linked = markChanged(changeRow(before, { [list]: links }));
    const saved = await saveAndTell(() => update(linked), 'tarvik.common.Back');
    if (saved) record.value = saved;
    return saved !== undefined;
  };
  return editLink({
    view,
    between: [[text(`common.systemLabel.${kind}`), name], other],
    role: {
      label: role.label,
      options: role.codes.map(({ Code, Description }) => ({ value: Code ?? '', text: Description ?? '' })),
      value: textOf(role.name),
    },
    description: { label: description.description.label, value: textOf(description.description.name) },
    isNew,
    isLocked: isGridLocked(area, grid),
    save: written =>
      save([
        ...others,
        changeRow(link, {
          [role.name]: written.role,
          [description.description.name]: written.description,
        }),
      ]),
    remove: async () => {
      if (!(await checkWorkFlow(record.value))) return false;
      return save(others);
    },
  });
}
