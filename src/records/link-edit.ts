import { update } from '../data/back-end';
import { change, keyOf, markChanged, newRecord, type Tracked } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { text } from '../localization/text';
import { editLink } from './link-form';
import { getKeyName, type LinkParent } from './link-parent';
import { isGridLocked } from './links';
import { saveAndTell } from './outcome';

/** A row of a list of links. Its columns depend on what is linked. */
type Row = Tracked & Readonly<Record<string, unknown>>;

interface FoundLink {
  /** The parent's list that it stands in. */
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
 * The link between two records, or a new one. The parent's own row comes first: not every back end sends the links with
 * their record, and two rows for one link would be one too many.
 */
export function findLink(
  parent: LinkParent,
  what: 'employee' | 'opportunity',
  key: Readonly<Record<string, string | null>>,
  found: Tracked | undefined,
): FoundLink {
  const list = what === 'employee' ? `EM${parent.kind}Assoc` : `Opportunity${parent.kind}Assoc`;
  const [[column, id]] = Object.entries(key) as [[string, string | null]];
  const own = getLinks(parent.record.value, list).find(row => row[column] === id);
  const { kind, values } = parent.links[what];
  const link = own ?? found ?? changeRow(newRecord(kind), values);
  // Not every back end names the parent in what it sends.
  return { list, link: changeRow(link as Row, { ...key, [getKeyName(parent)]: parent.id }), isNew: !found };
}

/** Has the user make, change or remove a link, which is saved with its parent at once. Answers whether it was. */
export function editRecordLink(parent: LinkParent, description: LinkDescription): Promise<boolean> {
  const { list, link, isNew, view, other, role, grid } = description;
  const { record, area, kind, name } = parent;
  const textOf = (column: string) => String(link[column] ?? '');
  const others = getLinks(record.value, list).filter(row => keyOf(row) !== keyOf(link));

  const save = async (links: readonly Tracked[], before: Tracked = record.value) => {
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
      // Only what was in the list can go from it.
      return save(others, changeRow(record.value, { [list]: [...others, link] }));
    },
  });
}
