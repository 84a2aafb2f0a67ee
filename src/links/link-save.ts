import { readList } from '../data/back-end';
import type { Row } from '../data/kind';
import { changeColumns, isNew, kindOf, markChanged, newRecord, type Tracked, withRead } from '../data/record';
import { startSaving } from '../data/save';
import { saveAndTell } from '../records/outcome';
import type { LinkKind } from './link-kinds';
import type { Parent } from './parent';
import type { Link, Target } from './targets';

const isWith =
  ({ keys }: Target) =>
  (link: Row) =>
    Object.entries(keys).every(([column, key]) => link[column] === key);

/** The link between a parent and a record as the back end has it now, or else a new one. */
export async function readLink(parent: Parent, { list, find }: LinkKind, target: Target): Promise<Link> {
  const kind = kindOf(parent.record.value);
  const found = find
    ? await find(parent.id, Object.values(target.keys)[0]!)
    : (await readList(kind, list, parent.id!)).find(isWith(target));
  const keys = { ...target.keys, [`${parent.kind}ID`]: parent.id };
  return found ? (found as Link) : changeColumns<Link>(newRecord(kind.lists[list]!.kind), keys);
}

/**
 * Saves a link from one screen: with what the user says of it, or without that removes it. The parent goes out with this
 * link alone. Answers whether the link is as it should be; without an answer the user has thought better of it.
 */
export function startLinking(parent: Parent, kind: LinkKind, target: Target) {
  const { record } = parent;
  const { list, mayBe } = kind;
  const check = async (found: Tracked) => {
    const links = (found as Link)[list] as readonly Link[];
    const link = links.find(isWith(target));
    return !link || (await mayBe!(link, links, target.name)) ? found : undefined;
  };
  const saver = startSaving<Tracked>(mayBe && check);
  return async (link: Link, said: Row | undefined): Promise<boolean | undefined> => {
    if (kind.save) return kind.save(parent, target, said !== undefined);
    if (isNew(link) && !said) return true;
    const before = withRead(record.value, list, isNew(link) ? [] : [link]);
    const after = said ? [changeColumns(isNew(link) ? link : markChanged(link), said)] : [];
    const saved = await saveAndTell(
      saver.save(changeColumns(before, { [list]: after })),
      'tarvik.common.Back',
    );
    if (saved) record.value = saved;
    return saved !== undefined;
  };
}
