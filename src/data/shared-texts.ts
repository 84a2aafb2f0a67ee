import { text } from '../localization/text';
import { Cancelled } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import type { Column, Row } from './kind';
import { type Choice, mergeByChoice, mergeTexts } from './merge-texts';
import { parse, readDescription, toPlainLines, writeDescription } from './notes';
import { changeColumns, getBefore, getKnown, kindOf, type Tracked } from './record';

/**
 * Notes are written by several people, who may have them open for hours. So a save doesn't put the user's text in the
 * place of what a colleague has written meanwhile: it brings the two together.
 */

/** How texts are stored. They are brought together as markup in the browser's own notation: each program has another. */
const notations = {
  markup: {
    read: (stored: string) => parse(stored).innerHTML,
    // The browser closes what two texts have left open together.
    write: (markup: string) => parse(markup).innerHTML,
  },
  plain: {
    read: (stored: string) =>
      Object.assign(parse(''), { textContent: readDescription(stored) }).innerHTML.replaceAll('\n', '<br>'),
    write: (markup: string) => writeDescription(parse(markup.replaceAll('<br>', '\n')).textContent!),
  },
} satisfies Record<NonNullable<Column['sharedAs']>, unknown>;

const toLines = (html: string) => toPlainLines(html).split('\n').filter(Boolean);

/** The lines of a text that another one lacks, or all of them if only their order differs. */
function quote(html: string, other: string): string {
  const [lines, others] = [toLines(html), toLines(other)];
  const news = lines.filter(line => !others.includes(line));
  const quoted = news.length > 0 || others.some(line => !lines.includes(line)) ? news : lines;
  return quoted.length > 0 ? `“${quoted.join('<br>')}”` : 'nothing';
}

/** Has the user decide where two texts can't be brought together. All else that either has changed stays. */
export async function chooseText(own: string, now: string, known: readonly string[]): Promise<string> {
  const keep = (choice: Choice) => mergeByChoice(choice, own, now, known);
  const [mine, other] = [keep('own'), keep('other')];
  // Formats alone are no question that could be put in words.
  if (toPlainLines(mine) === toPlainLines(other)) return mine;
  const answer = await showMessage({
    title: 'Somebody else has changed this text, too',
    text: `Where the two differ, it now reads:<br>${quote(other, mine)}<br><br>You have written:<br>${quote(mine, other)}`,
    buttons: [
      { id: 'both', text: 'Keep both' },
      { id: 'own', text: 'Keep mine' },
      { id: 'other', text: 'Keep the other' },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  if (answer === 'cancel') throw new Cancelled();
  return keep(answer as Choice);
}

/**
 * A record whose changes have been put on top of what is stored now, without loss in its notes and those of its rows.
 * `choose` decides where two texts can't be brought together.
 */
export async function joinTexts<R extends Tracked>(record: R, choose: typeof chooseText): Promise<R> {
  const { columns, lists } = kindOf(record);
  const values: Record<string, unknown> = {};
  for (const name in columns) {
    const { sharedAs } = columns[name]!;
    const textOf = (row: object) => String((row as Row)[name] ?? '');
    if (!sharedAs || textOf(record) === textOf(getBefore(record))) continue;
    const { read, write } = notations[sharedAs];
    const [own, now] = [record, getBefore(record)].map(row => read(textOf(row))) as [string, string];
    const known = getKnown(record).map(row => read(textOf(row)));
    const joined = mergeTexts(own, now, known) ?? (await choose(own, now, known));
    // What one of them has written stays as it was written.
    values[name] =
      joined === now ? textOf(getBefore(record)) : joined === own ? textOf(record) : write(joined);
  }
  for (const name in lists) {
    if (lists[name]!.isShown) continue;
    const rows: Tracked[] = [];
    for (const row of (record as Row)[name] as Tracked[]) rows.push(await joinTexts(row, choose));
    values[name] = rows;
  }
  return changeColumns(record, values);
}
