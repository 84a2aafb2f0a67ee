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

/** What was added to a text, if nothing else has happened to it, and how much of the text is before and behind that. */
function findAddition(before: string, after: string) {
  const [old, now] = [split(before), split(after)];
  const { start, end } = compare(old, now);
  const text = now.slice(start, now.length - end).join('');
  return start + end === old.length ? { start, end, text } : undefined;
}

/** One text behind another, on a line of its own where the two would run into each other. */
const append = (first: string, second: string) =>
  first + (/[^\s>]$/.test(first) && /^[^\s<]/.test(second) ? '<br>' : '') + second;

/**
 * Puts what the user has added to a text into what that has become, at the same place; behind what a colleague has
 * added there. Undefined if the user has changed the text in any other way.
 */
export function addToText(before: string, own: string, now: string): string | undefined {
  const added = findAddition(before, own);
  if (!added) return undefined;
  const theirs = split(now);
  const { start, end } = compare(split(before), theirs);
  const place = added.start < start ? added.start : theirs.length - Math.min(added.end, end);
  const [head, tail] = [theirs.slice(0, place), theirs.slice(place)].map(pieces => pieces.join(''));
  const isBehindTheirs = added.start >= start && added.end >= end;
  return (isBehindTheirs ? append(head!, added.text) : head + added.text) + tail;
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

/**
 * Joins the user's text with what is there now. It began with the one that was read, or with one that was sent since
 * without an answer, if that has arrived.
 */
async function joinText(own: string, now: string, [read = '', ...sent]: readonly string[]): Promise<string> {
  const hasArrived = (before: string, text: string) => {
    const added = findAddition(before, text);
    // What is shorter now would be found in the text as it was, too.
    return added ? now.includes(added.text) : !findAddition(before, now) && now.includes(text);
  };
  const before = sent.reduce((last, text) => (hasArrived(last, text) ? text : last), read);
  if (before === own) return now;
  return before === now ? own : (addToText(before, own, now) ?? choose(own, now));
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
    if (lists[name]!.isShown) continue;
    const rows: Tracked[] = [];
    for (const row of (record as Row)[name] as Tracked[]) rows.push(await joinTexts(row));
    values[name] = rows;
  }
  return changeColumns(record, values);
}
