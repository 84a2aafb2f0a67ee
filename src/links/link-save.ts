import { update } from '../data/back-end';
import type { Row } from '../data/kind';
import {
  changeColumns,
  getListKind,
  isNew,
  markChanged,
  newRecord,
  readRecord,
  settle,
} from '../data/record';
import { saveAndTell } from '../records/outcome';
import type { LinkKind } from './link-kinds';
import type { Link, Linked } from './linked-rows';
import { type Parent, refresh } from './parent';

const isWith =
  ({ keys }: Linked) =>
  (link: Row) =>
    Object.entries(keys).every(([column, key]) => link[column] === key);

/**
 * The links of a parent as the back end has them now, and the one with a record, which may be new. What the parent itself
 * holds may be old: somebody else may have changed a link since, or removed it.
 */
export async function readLink(parent: Parent, { list, find }: LinkKind, linked: Linked) {
  const kind = getListKind(parent.record.value, list);
  const parentKey = { [`${parent.kind}ID`]: parent.id };
  const [key = null] = Object.values(linked.keys);
  const found = [await find(parent.id, key)].flat().filter(link => link !== undefined);
  // Not every back end names the parent in what it sends.
  const links: Link[] = found.map(link => readRecord(kind, { ...link, ...parentKey }));
  const link =
    links.find(isWith(linked)) ?? changeColumns<Link>(newRecord(kind), { ...linked.keys, ...parentKey });
  return { link, links };
}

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
  const [{ link, links }] = await Promise.all([readLink(parent, kind, linked), refresh(parent)]);
  if (isNew(link) && !said) return true;
  if (said && mayHaveRole && !(await mayHaveRole(linked, String(said.Role), links))) return false;

  const others = ((record.value as Link)[list] as Link[]).filter(other => !isWith(linked)(other));
  const before = settle(changeColumns(record.value, { [list]: isNew(link) ? others : [...others, link] }));
  const after = said ? [...others, changeColumns(isNew(link) ? link : markChanged(link), said)] : others;
  const saved = await saveAndTell(update(changeColumns(before, { [list]: after })), 'tarvik.common.Back');
  if (saved) record.value = saved;
  return saved !== undefined;
}
