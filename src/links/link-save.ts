import { update } from '../data/back-end';
import type { Row } from '../data/kind';
import {
  change,
  getListKind,
  isNew,
  markChanged,
  newRecord,
  readRecord,
  settle,
  type Tracked,
} from '../data/record';
import { saveAndTell } from '../records/outcome';
import type { LinkKind } from './link-kinds';
import type { Link, Linked } from './linked';
import type { Parent } from './parent';

const changeTo = <R extends Tracked>(record: R, values: Row): R =>
  change(record, values as Parameters<typeof change<R>>[1]);

const isWith =
  ({ keys }: Linked) =>
  (link: Row) =>
    Object.entries(keys).every(([column, key]) => link[column] === key);

const getParentKey = ({ kind, id }: Parent) => ({ [`${kind}ID`]: id });

/** What the parent itself holds may be old: somebody else may have changed a link since, or removed it. */
async function readLinks(parent: Parent, { list, find }: LinkKind, { keys }: Linked): Promise<Link[]> {
  const [key = null] = Object.values(keys);
  const found = [await find(parent.id, key)].flat().filter(link => link !== undefined);
  const kind = getListKind(parent.record.value, list);
  // Not every back end names the parent in what it sends.
  return found.map(link => readRecord(kind, { ...link, ...getParentKey(parent) }));
}

const pickLink = (links: readonly Link[], parent: Parent, { list }: LinkKind, linked: Linked): Link =>
  links.find(isWith(linked)) ??
  changeTo(newRecord(getListKind(parent.record.value, list)), { ...linked.keys, ...getParentKey(parent) });

/** The link with a record as the back end has it now, or a new one. */
export const readLink = async (parent: Parent, kind: LinkKind, linked: Linked): Promise<Link> =>
  pickLink(await readLinks(parent, kind, linked), parent, kind, linked);

/**
 * Saves a link with what the user says of it, or without that removes it. The parent goes out with this link alone, and
 * stays as it was if the back end refuses. Answers whether the link is as it should be.
 */
export async function saveLink(
  parent: Parent,
  kind: LinkKind,
  linked: Linked,
  said: Row | undefined,
): Promise<boolean> {
  if (kind.save) return kind.save(parent, linked, said !== undefined);
  const { record } = parent;
  const { list, mayHaveRole } = kind;
  const links = await readLinks(parent, kind, linked);
  const link = pickLink(links, parent, kind, linked);
  if (isNew(link) && !said) return true;
  if (said && mayHaveRole && !(await mayHaveRole(linked, String(said.Role), links))) return false;

  const others = ((record.value as Link)[list] as Link[]).filter(other => !isWith(linked)(other));
  const before = settle(changeTo(record.value, { [list]: isNew(link) ? others : [...others, link] }));
  const saidLink = said && changeTo(isNew(link) ? link : markChanged(link), said);
  const after = changeTo(before, { [list]: saidLink ? [...others, saidLink] : others });
  const saved = await saveAndTell(update(after), 'tarvik.common.Back');
  if (saved) record.value = saved;
  return saved !== undefined;
}
