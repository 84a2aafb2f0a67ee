import { read } from '../data/back-end';
import { reportFailure } from '../data/failures';
import type { Row } from '../data/kind';
import { findEmployees } from '../data/look-ups';
import { isNew, type Tracked } from '../data/record';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { getKind, type KnownKind } from '../records/known-kinds';
import { showMessage } from '../shell/message-box';
import { openLink } from './link-form';
import { getLinkKind, type LinkedName, type LinkKind, type OpenedName, plurals } from './link-kinds';
import { readLink, startLinking } from './link-save';
import { mayLinksChange, type Parent } from './parent';
import type { Link, Target } from './targets';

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
  const { kind, service, draw, toTarget } = getLinkKind(parent, name).candidates;
  const load = (filter: string, page: number): Promise<Tracked[]> =>
    service
      ? read(kind, service, { id: parent.id, searchType: 'ALL', filter, page })
      : findEmployees(filter, { page });
  const picked = await pickOne<Tracked>(`${plurals[name].toLowerCase()}NotOf${parent.kind}`, {
    title: text(`common.systemLabel.${plurals[name]}`),
    from: { load, isTapSpent: true },
    draw,
    empty: text(nothingFound[name]),
    accept: row => openLink(parent, name, toTarget(row)),
  });
  return picked !== undefined;
}

/**
 * Links a record that was just added, unless that is so already. Answers whether it is linked now; without an answer the
 * user doesn't want it.
 */
async function linkAdded(parent: Parent, kind: LinkKind, target: Target): Promise<boolean | undefined> {
  // The back end may not have told its key.
  if (Object.values(target.keys).includes(null)) return false;
  try {
    if (kind.asksAgain === 'to link what was added' && !(await mayLinksChange(parent))) return false;
    const link = await readLink(parent, kind, target);
    const isLinked = !isNew(link) || (await startLinking(parent, kind, target)(link, {}));
    if (isLinked !== false) return isLinked;
    // A save that nobody has answered may have linked it all the same.
    return !isNew(await readLink(parent, kind, target));
  } catch (failure) {
    await reportFailure(failure);
    return false;
  }
}

/** Has the user add a record, links it, and shows the link, so that its role can be told, or the link undone. */
export async function createNew(parent: Parent, name: OpenedName): Promise<boolean> {
  if (!(await mayLinksChange(parent))) return false;
  const kind = getLinkKind(parent, name);
  const given: Row = { ...kind.given?.(parent) };
  const added = await (getKind(name) as KnownKind<Tracked>).add(given);
  if (!added) return false;
  const target = kind.candidates.toTarget(added);
  // What was given to a new record from the start holds in any case.
  const isGiven = kind.given && Object.keys(given).every(column => (added as Link)[column] === given[column]);
  // The new record is there, whatever becomes of its link.
  const isLinked = await linkAdded(parent, kind, target);
  if (isLinked) await openLink(parent, name, target).catch(reportFailure);
  // No form is open that would show what is left to do.
  else if (isLinked === false && !isGiven) await showMessage({ text: 'The new record could not be linked.' });
  return true;
}
