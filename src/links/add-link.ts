import { read } from '../data/back-end';
import { findEmployees } from '../data/look-ups';
import { isNew, type Tracked } from '../data/record';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { getKind, type KnownKind } from '../records/known-kinds';
import { Cancelled } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { openLink } from './link-form';
import { getLinkKind, type LinkedName, type LinkKind, plurals } from './link-kinds';
import { readLink, saveLink } from './link-save';
import type { Linked } from './linked-rows';
import { mayLinksChange, type Parent } from './parent';

/** Both ways to a new link answer whether there may be one now. */

const nothingFound = {
  Contact: 'crm.contacts.list.NoResult',
  Client: 'crm.clients.list.NoResult',
  Opportunity: 'crm.opportunities.list.NoResult',
  Employee: 'crm.commonfields.messages.NoMatchingEmployee',
} as const;

/** Has the user pick a record that is there already. */
export async function associateExisting(parent: Parent, name: LinkedName): Promise<boolean> {
  if (!(await mayLinksChange(parent))) return false;
  const { kind, service, draw, toLinked } = getLinkKind(parent, name).others;
  const load = (filter: string, page: number): Promise<Tracked[]> =>
    service
      ? read(kind, service, { id: parent.id, searchType: 'ALL', filter, page })
      : findEmployees(filter, { page });
  const picked = await pickOne<Tracked>(`${plurals[name].toLowerCase()}NotOf${parent.kind}`, {
    title: text(`common.systemLabel.${plurals[name]}`),
    from: { load, isTapSpent: true },
    draw,
    empty: text(nothingFound[name]),
    accept: row => openLink(parent, name, toLinked(row)),
  });
  return picked !== undefined;
}

/** Links a record that was just added, unless that is so already. Answers whether it is linked now. */
async function linkAdded(parent: Parent, kind: LinkKind, linked: Linked): Promise<boolean> {
  try {
    if (kind.asksAgain === 'to link what was added' && !(await mayLinksChange(parent))) return false;
    const { link } = await readLink(parent, kind, linked);
    return !isNew(link) || (await saveLink(parent, kind, linked, {}));
  } catch (failure) {
    if (!(failure instanceof Cancelled)) throw failure;
    // The session has ended on the way, or nobody answered. No form is open yet that would show what is left to do.
    await tellUnlinked(kind);
    return false;
  }
}

/** What was given to a record from the start holds in any case. */
const tellUnlinked = async ({ given }: LinkKind) =>
  given || showMessage({ text: 'The new record could not be linked.' });

/** Has the user add a record, links it, and shows the link, so that its role can be told, or the link undone. */
export async function createNew(parent: Parent, name: Exclude<LinkedName, 'Employee'>): Promise<boolean> {
  if (!(await mayLinksChange(parent))) return false;
  const kind = getLinkKind(parent, name);
  const added = await (getKind(name) as KnownKind<Tracked>).add(kind.given?.(parent));
  if (!added) return false;
  const linked = kind.others.toLinked(added);
  // The back end may not have told its key.
  if (Object.values(linked.keys).includes(null)) await tellUnlinked(kind);
  else if (await linkAdded(parent, kind, linked)) await openLink(parent, name, linked);
  return true;
}
