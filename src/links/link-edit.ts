import { update } from '../data/back-end';
import { change, keyOf, newRecord, settle, type Tracked } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { text } from '../localization/text';
import { saveAndTell } from '../records/outcome';
import { editLink, type LinkForm } from './link-form';
import { getGridDesign, getKeyName, type LinkGrid, type LinkParent } from './link-parent';

/** A row of a list of links. Its columns depend on what is linked. */
type Row = Tracked & Readonly<Record<string, unknown>>;

interface LinkDescription extends Pick<LinkForm, 'picked'> {
  what: 'employee' | 'opportunity';
  /** The column that says what is linked, with its key. */
  key: Readonly<Record<string, string | null>>;
  /** The link as the back end has it now, if there is one. */
  found: Tracked | undefined;
  /** The kind and the name of what is linked. */
  other: readonly [kind: string, name: string];
  /** The column that says what the one is to the other. Users call it the same. */
  role: string;
  roles: readonly { Code: string | null; Description: string | null }[];
  /** The column with more about that. */
  more: string;
  grid: LinkGrid;
}

const getLinks = (record: Tracked, list: string) =>
  ((record as unknown as Record<string, unknown>)[list] ?? []) as readonly Row[];

const changeRow = <R extends Tracked>(record: R, values: object): R =>
  change(record, values as Parameters<typeof change<R>>[1]);

/**
 * The link, or a new one, and the parent as the back end has it now. What the parent holds may be old: somebody else
 * may have changed the link since, or removed it.
 */
function findLink(parent: LinkParent, { what, key, found }: LinkDescription) {
  const list = what === 'employee' ? `EM${parent.kind}Assoc` : `Opportunity${parent.kind}Assoc`;
  const [[column, id]] = Object.entries(key) as [[string, string | null]];
  const { kind, values } = parent.links[what];
  // Not every back end names the parent in what it sends.
  const keys = { ...key, [getKeyName(parent)]: parent.id };
  const link = changeRow((found ?? changeRow(newRecord(kind), values)) as Row, keys);
  const record = parent.record.value;
  const others = getLinks(record, list).filter(row => row[column] !== id);
  const before = settle(changeRow(record, { [list]: found ? [...others, link] : others }));
  return { before, list, link };
}

/** Has the user make, change or remove a link, which is saved with its parent at once. Answers whether it was. */
export function editRecordLink(parent: LinkParent, description: LinkDescription): Promise<boolean> {
  const { what, found, other, picked, role, roles, more, grid } = description;
  const { record, area, kind, name } = parent;
  const { before, list, link } = findLink(parent, description);
  const textOf = (column: string) => String(link[column] ?? '');
  const others = getLinks(before, list).filter(row => keyOf(row) !== keyOf(link));

  const save = async (links: readonly Tracked[]) => {
    const linked = changeRow(before, { [list]: links });
    const saved = await saveAndTell(update(linked), 'tarvik.common.Back');
    if (saved) record.value = saved;
    return saved !== undefined;
  };
  return editLink({
    view: `${what}LinkOf${kind}`,
    between: [[text(`common.systemLabel.${kind}`), name], other],
    picked,
    role: {
      label: role,
      options: roles.map(({ Code, Description }) => ({ value: Code ?? '', text: Description ?? '' })),
      value: textOf(role),
    },
    description: { label: `${role} Description`, value: textOf(more) },
    isNew: !found,
    isLocked: getGridDesign(area, grid).isLocked,
    save: written =>
      save([...others, changeRow(link, { [role]: written.role, [more]: written.description })]),
    remove: async () => {
      if (!(await checkWorkFlow(record.value))) return false;
      return save(others);
    },
  });
}
