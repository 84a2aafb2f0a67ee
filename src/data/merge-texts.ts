import { diff3Merge } from 'node-diff3';

/** Brings together what two people have made of one text at the same time. */

/** Sentences, and what stands between two tags. In "4.7" and "host.example" none ends. */
const sentences = /(?:[^<\n.!?。]|[.!?](?=[\p{Ll}\p{N}]))*(?:(?:<[^>]*>|[<\n.!?。])\s*)*/gu;
/** What ends a line. Formats within it don't. */
const lineEnd = /<(?!\/?(?:a|b|em|font|i|s|span|strong|u)\b)[^>]*>|\n/;
/** What ends a sentence. */
const ends = new RegExp(`${lineEnd.source}|[.!?。](?![\\p{Ll}\\p{N}])`, 'u');

/** The pieces that nothing may be put into. */
const words = new RegExp(
  [
    // A blank before a tag isn't one between words.
    /[^\S\n]*<[^>]*>|&#?\w+;|\s+/u,
    // Numbers with all their groups, such as "10:30", "555 0101" and "24, 2026"
    /\p{N}+(?:(?:[.,:/'’–-]|[,)]?(?: |&nbsp;))\p{N}+)*/u,
    // Words and addresses
    /[\p{L}\p{M}\p{N}]+(?:(?:&amp;|[.?](?=[\p{Ll}\p{N}])|[,:/@_'’=#%+–-])+[\p{L}\p{M}\p{N}]+)*/u,
    // Signs, such as "👩🏽‍🌾"
    /.(?:[\p{M}\p{Emoji_Modifier}]|\u200d.)*/su,
  ]
    .map(({ source }) => source)
    .join('|'),
  'gsu',
);

const split = (text: string, pieces: RegExp): string[] => text.match(pieces)?.filter(Boolean) ?? [];
const join = (pieces: readonly string[]): string => pieces.join('');
const getWords = (text: string) => split(text, words).filter(piece => /^[\p{L}\p{N}]/u.test(piece));

/** A place that both have changed: what the user has made of it, what it was, and what somebody else has made of it. */
type Clash = Record<'a' | 'o' | 'b', string[]>;
/** The text before such a place, and the one after it. */
type Around = readonly [string, string];
/** Says what becomes of such a place, if it can. */
type Settle = (clash: Clash, around: Around) => string | undefined;

/**
 * How often a piece may come again, be it the blank between words or the empty cell of a table: the time for a comparison
 * grows with the cube of that.
 */
const mostRepeats = 300;

function isRepetitive(pieces: readonly string[]): boolean {
  const sorted = [...pieces].sort();
  return sorted.some((piece, i) => piece === sorted[i + mostRepeats]);
}

function mergeBy(
  pieces: RegExp,
  before: string,
  own: string,
  now: string,
  settle: Settle,
  [start, end]: Around = ['', ''],
) {
  const old = split(before, pieces);
  if (isRepetitive(old)) return undefined;
  const parts = diff3Merge(split(own, pieces), old, split(now, pieces));
  const textOf = (i: number) => parts[i]?.ok?.join('');
  let merged = '';
  for (const [i, { ok, conflict }] of parts.entries()) {
    const part = ok ? join(ok) : settle(conflict!, [textOf(i - 1) ?? start, textOf(i + 1) ?? end]);
    if (part === undefined) return undefined;
    merged += part;
  }
  return merged;
}

/** The numbers of a text, each with a word beside it: "24 December", "12 Main", "10 pm". */
const getAmounts = (text: string) =>
  text.split(ends).flatMap(sentence => {
    const all = getWords(sentence);
    const pairs = all.slice(1).map((word, i) => `${all[i]} ${word}`);
    return pairs.filter(pair => /\p{N}/u.test(pair));
  });

function mergeWords({ a, o, b }: Clash, settle: Settle, around: Around): string | undefined {
  const [own, before, now] = [join(a), join(o), join(b)];
  const merged = mergeBy(words, before, own, now, settle, around);
  if (merged === undefined) return undefined;
  // Of "28 December" and "24 January" nobody means the 28th of January.
  const known = new Set([own, now].flatMap(getAmounts));
  const isMixed = [merged, before].every(text => getAmounts(text).some(amount => !known.has(amount)));
  return isMixed ? undefined : merged;
}

/** Only sentences that both have changed are compared by their words. If that leads nowhere, `decide` has the last word. */
const merge = (before: string, own: string, now: string, settle: Settle, decide?: Settle) =>
  mergeBy(
    sentences,
    before,
    own,
    now,
    (clash, around) => settle(clash, around) ?? mergeWords(clash, settle, around) ?? decide?.(clash, around),
  );

/** One text behind another, on a line of its own where the two would run into each other. One full stop is enough. */
export function append(first: string, second: string): string {
  const rest = /[.!?。]$/.test(first) ? second.replace(/^[.!?。](?=\s)/, '') : second;
  return first + (/[^\s>]$/.test(first) && /^[^\s<.,:;!?)]/.test(rest) ? '<br>' : '') + rest;
}

/** Whether each word stays in its sentence where one text stands behind another, amid what is around them. */
function fits(first: string, second: string, [before, after]: Around): boolean {
  const hasWords = (text = '') => getWords(text).length > 0;
  const parts = first.split(ends);
  const isBegun = hasWords(before.split(ends).at(-1));
  const isUnfinished = hasWords(parts.at(-1));
  const goesOn = hasWords(second.split(ends)[0]) && !append(first, second).startsWith('<br>', first.length);
  const isTornOff = parts.length > 1 && goesOn && (isBegun || isUnfinished);
  return !isTornOff && !(isUnfinished && hasWords(after.split(ends)[0]));
}

/** Whether a text begins or ends with another one. */
const isAtEdge = (part: readonly string[], whole: readonly string[]) =>
  part.length > 0 &&
  [whole.slice(0, part.length), whole.slice(-part.length)].some(edge => join(edge) === join(part));

/** What both have added at one place stands there one behind the other, where that makes sense. */
const keepBoth: Settle = ({ a, o, b }, around) => {
  if (o.length > 0) return undefined;
  const [own, other] = [join(a), join(b)];
  // Both have written the same, and one of them more.
  if (isAtEdge(a, b)) return other;
  if (isAtEdge(b, a)) return own;
  // What goes on with a line comes before what begins another one.
  const beginsLine = (text: string) => text.trimStart().search(lineEnd) === 0;
  const [first, second] = beginsLine(other) && !beginsLine(own) ? [own, other] : [other, own];
  if (fits(first, second, around)) return append(first, second);
  return fits(second, first, around) ? append(second, first) : undefined;
};

/** Which of two versions stays, where only the user can say what is right. */
export type Choice = 'own' | 'other' | 'both';

/** Lines and paragraphs of text, and the tags that follow them. */
const textAndEnd = /^((?:[^<]|<br>|<\/p><p[^>]*>|<\/div><div[^>]*>)*?)((?:<[^>]*>\s*)*)$/;

const settleBy =
  (choice: Choice): Settle =>
  ({ a, b }) => {
    const [own, other] = [join(a), join(b)];
    if (choice !== 'both') return choice === 'own' ? own : other;
    // What only one of them has taken out stays.
    if (!own || !other) return own + other;
    // Both fit into one paragraph, or the like, if the same follows them.
    const [, text, end] = textAndEnd.exec(other) ?? [];
    return text !== undefined && textAndEnd.exec(own)?.[2] === end ? append(text, own) : undefined;
  };

/** Whether all is there that was sent of a text, whatever somebody else has written beside it. */
const hasArrived = (before: string, sent: string, now: string) =>
  merge(before, sent, now, ({ a, o, b }) => (isAtEdge(a, b) && !isAtEdge(o, b) ? join(b) : undefined)) ===
  now;

/** The words that are new in a text, also those of an address. Short ones tell nothing. */
const getNews = (text: string, before: string) =>
  split(text, /<[^>]*>|&#?\w+;|[\p{L}\p{M}\p{N}]+/gu).filter(
    word => /^(?:\p{N}|\p{L}{4})/u.test(word) && !before.includes(word),
  );

/**
 * Does to a text what the user has done to it while somebody else was changing it, too. The user's began with the one that
 * was read, or with one that was sent since without an answer, if that has arrived. Undefined if only the user can say
 * what is right, and hasn't yet.
 */
export function mergeTexts(
  own: string,
  now: string,
  [read = '', ...sent]: readonly string[],
  choice?: Choice,
) {
  const before = sent.reduce((last, text) => (hasArrived(last, text, now) ? text : last), read);
  if (own === before || own === now) return now;
  if (before === now) return own;
  // What has arrived may have been changed since. Merged in again, it would be there twice.
  if (sent.length > 0) {
    const theirs = new Set(getNews(now, before));
    if (getNews(own, before).some(word => theirs.has(word))) return undefined;
  }
  return merge(before, own, now, keepBoth, choice && settleBy(choice));
}

/** The same by what the user has chosen: for the sentences in question, or else for the whole texts. */
export const mergeByChoice = (choice: Choice, own: string, now: string, known: readonly string[]): string =>
  mergeTexts(own, now, known, choice) ?? { own, other: now, both: append(now, own) }[choice];
