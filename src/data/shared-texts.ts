import { text } from '../localization/text';
import { Cancelled } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import type { Row } from './kind';
import { toPlainLines } from './notes';
import { changeColumns, getBefore, getKnown, kindOf, type Tracked } from './record';

/**
 * Notes are written by several people, who may have them open for hours. So a save doesn't put the user's text in the
 * place of what a colleague has written meanwhile: it brings the two together.
 */

/** Text in the pieces that nothing may be put into: tags, entities and single characters. */
const split = (html: string): string[] => html.match(/<[^>]*>|&#?\w+;|./gsu) ?? [];

/** How much of a text has stayed the same, at its beginning and at its end. */
function compare(before: readonly string[], after: readonly string[]) {
  const most = Math.min(before.length, after.length);
  let start = 0;
  while (start < most && before[start] === after[start]) start++;
  let end = 0;
  while (end < most - start && before.at(-1 - end) === after.at(-1 - end)) end++;
  return { start, end };
}

/** One text behind another, on a line of its own where the two would run into each other. */
const append = (first: string, second: string) =>
  first + (/[^\s>]$/.test(first) && /^[^\s<]/.test(second) ? '<br>' : '') + second;

/**
 * Puts what the user has added to a text into what that has become, at the same place; behind what a colleague has
 * added there. Undefined if the user has changed the text in any other way.
 */
export function addToText(before: string, own: string, now: string): string | undefined {
  const [old, mine, theirs] = [before, own, now].map(split) as [string[], string[], string[]];
  const added = compare(old, mine);
  if (added.start + added.end < old.length) return undefined;
  const others = compare(old, theirs);
  const place = added.start < others.start ? added.start : theirs.length - Math.min(added.end, others.end);
  const [head, addition, tail] = [
    theirs.slice(0, place),
    mine.slice(added.start, mine.length - added.end),
    theirs.slice(place),
  ].map(pieces => pieces.join('')) as [string, string, string];
  const isBehindTheirs = added.start >= others.start && added.end >= others.end;
  return (isBehindTheirs ? append(head, addition) : head + addition) + tail;
}

const quote = (html: string) => `“${toPlainLines(html).replaceAll('\n', '<br>')}”`;

/** Has the user decide between two texts that can't be brought together. */
async function choose(own: string, now: string): Promise<string> {
  const answer = await showMessage({
    title: 'Somebody else has changed this text, too',
    text: `Now it reads:<br>${quote(now)}<br><br>You have written:<br>${quote(own)}`,
    buttons: [
      { id: 'both', text: 'Keep both' },
      { id: 'own', text: 'Keep mine' },
      { id: 'other', text: 'Keep the other' },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  if (answer === 'cancel') throw new Cancelled();
  return answer === 'both' ? append(now, own) : answer === 'own' ? own : now;
}

/** `known` are the texts that the user's own may have begun with: the one that was read, and what was sent since. */
async function joinText(own: string, now: string, known: readonly string[]): Promise<string> {
  const countKept = (text: string) => {
    const { start, end } = compare(split(text), split(now));
    return start + end;
  };
  const before = known.reduce((best, text) => (countKept(text) >= countKept(best) ? text : best));
  if (own === now || before === now) return own;
  return addToText(before, own, now) ?? choose(own, now);
}

/** A record whose changes have been put on top of what is stored now, without loss in its notes and those of its rows. */
export async function joinTexts<R extends Tracked>(record: R): Promise<R> {
  const { columns, lists } = kindOf(record);
  const values: Record<string, unknown> = {};
  for (const name in columns) {
    if (!columns[name]!.isShared) continue;
    const [own, now, ...known] = [record, getBefore(record), ...getKnown(record)].map(row =>
      String((row as Row)[name] ?? ''),
    );
    if (own !== now) values[name] = await joinText(own!, now!, known);
  }
  for (const name in lists) {
    const rows: Tracked[] = [];
    for (const row of (record as Row)[name] as Tracked[]) rows.push(await joinTexts(row));
    if (!lists[name]!.isShown) values[name] = rows;
  }
  return changeColumns(record, values);
}
