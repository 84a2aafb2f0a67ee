import { formatDate } from '../localization/dates';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { readForSave } from './back-end';
import { oneDay, readMoment } from './dates';
import type { Kind, Row } from './kind';

/** Some new records get their key from the back end. One whose key nobody has heard is found by its name. */

/** Keys that are nobody's question any more: the back end has told whose they are, or the user has. */
const claimed = new Set<unknown>();

export const claim = (key: unknown) => claimed.add(key);

/** Finds what may have become of records that were sent at a time, the latest first. */
export async function findByName(
  { lookUp }: Kind,
  sent: readonly object[],
  since = Date.now(),
): Promise<Row[]> {
  const { key, name } = lookUp!;
  const nameOf = (record: object) => String((record as Row)[name!.column] ?? '').trim();
  const names = new Set(sent.map(nameOf));
  const found = await Promise.all([...names].map(sought => readForSave(...name!.ask(sought))));
  const rows = new Map(found.flat().map(row => [row[key], row]));
  // Back ends count in their own time zone.
  const getAge = ({ CreateDate }: Row) =>
    since - (readMoment(CreateDate as string | null)?.getTime() ?? since);
  return [...rows.values()]
    .filter(row => names.has(nameOf(row)) && !claimed.has(row[key]) && getAge(row) < oneDay)
    .sort((a, b) => getAge(a) - getAge(b));
}

/** Has the user tell whether a record of the same name is one that was sent without an answer. */
export async function claimByName(
  kind: Kind,
  sent: readonly object[],
  since?: number,
): Promise<Row | undefined> {
  const { key, name } = kind.lookUp!;
  for (const row of await findByName(kind, sent, since)) {
    claim(row[key]);
    const day = formatDate(row.CreateDate as string | null);
    const answer = await showMessage({
      title: '',
      text: `“${row[name!.column]}” is there now${day && `, created ${day}`}. Is that the one that you were saving?`,
      buttons: [
        { id: 'yes', text: text('common.Yes') },
        { id: 'no', text: text('common.No') },
      ],
    });
    if (answer === 'yes') return row;
  }
  return undefined;
}
