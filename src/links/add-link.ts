import { read } from '../data/back-end';
import { findEmployees } from '../data/look-ups';
import { isNew, type Tracked } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { getKind, type KnownKind } from '../records/known-kinds';
import { showMessage } from '../shell/message-box';
import { openLink } from './link-form';
import { getLinkKind, type LinkedName, plurals } from './link-kinds';
import { readLink, saveLink } from './link-save';
import type { Parent } from './parent';

/** Both ways to a new link answer whether there may be one now. */

const nothingFound = {
  Contact: 'crm.contacts.list.NoResult',
  Client: 'crm.clients.list.NoResult',
  Opportunity: 'crm.opportunities.list.NoResult',
  Employee: 'crm.commonfields.messages.NoMatchingEmployee',
} as const;

/** Has the user pick a record that is there already. */
export async function associateExisting(parent: Parent, name: LinkedName): Promise<boolean> {
  if (!(await checkWorkFlow(parent.record.value))) return false;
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

/** Has the user add a record, links it, and shows the link, so that its role can be told, or the link undone. */
export async function createNew(parent: Parent, name: Exclude<LinkedName, 'Employee'>): Promise<boolean> {
  if (!(await checkWorkFlow(parent.record.value))) return false;
  const kind = getLinkKind(parent, name);
  const added = await (getKind(name) as KnownKind<Tracked>).add(kind.given?.(parent));
  if (!added) return false;
  const linked = kind.others.toLinked(added);
  if (Object.values(linked.keys).includes(null)) {
    // The back end hasn't told its key. What was given to it from the start still holds.
    if (!kind.given) await showMessage({ text: 'The new record could not be linked.' });
    return true;
  }
  if (kind.asksAgain === 'to link what was added' && !(await checkWorkFlow(parent.record.value))) return true;
  const { link } = await readLink(parent, kind, linked);
  if (!isNew(link) || (await saveLink(parent, kind, linked, {}))) await openLink(parent, name, linked);
  return true;
}
