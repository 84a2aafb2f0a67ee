import { diff3Merge } from 'node-diff3';

/** Brings together what two people have made of one text at the same time. */

/** Sentences, and what stands between two tags. In "4.7" and "host.example" none ends. */
const sentences = /(?:[^<\n.!?。]|[.!?](?=[\p{Ll}\p{N}]))*(?:(?:<[^>]*>|[<\n.!?。])\s*)*/gu;
/**
 * The pieces that nothing may be put into: tags, entities, words, numbers and addresses, and what stands between them, such
 * as "👩🏽‍🌾".
 */
const words =
  /<[^>]*>|&#?\w+;|\s+|[\p{L}\p{M}\p{N}]+(?:[.,:/@-][\p{Ll}\p{N}][\p{L}\p{M}\p{N}]*)*|.(?:[\p{M}\p{Emoji_Modifier}]|\u200d.)*/gsu;

const split = (text: string, pieces: RegExp): string[] => text.match(pieces)?.filter(Boolean) ?? [];
const join = (pieces: readonly string[]): string => pieces.join('');

/** A place that both have changed: what the user has made of it, what it was, and what somebody else has made of it. */
type Clash = Record<'a' | 'o' | 'b', string[]>;
/** Says what becomes of such a place, if it can. Some stand amid a sentence. */
type Settle = (clash: Clash, isAmid?: boolean) => string | undefined;

/**
 * How often a piece may come again, be it the blank between words or the empty cell of a table: the time for a comparison
 * grows with the cube of that.
 */
const mostRepeats = 300;

function isRepetitive(pieces: readonly string[]): boolean {
  const sorted = [...pieces].sort();
  return sorted.some((piece, i) => piece === sorted[i + mostRepeats]);
}

/** Whether a sentence goes on with these pieces: a word comes before anything that ends it. */
const goesOn = (pieces: readonly string[] = []) =>
  /^[\p{L}\p{N}]/u.test(pieces.find(piece => /^[\p{L}\p{N}<.!?。]|\n/u.test(piece)) ?? '');

function mergeBy(pieces: RegExp, before: string, own: string, now: string, settle: Settle) {
  const old = split(before, pieces);
  if (isRepetitive(old)) return undefined;
  const parts = diff3Merge(split(own, pieces), old, split(now, pieces));
  const isAmid = (i: number) =>
    pieces === words && goesOn(parts[i - 1]?.ok?.slice().reverse()) && goesOn(parts[i + 1]?.ok);
  let merged = '';
  for (const [i, { ok, conflict }] of parts.entries()) {
    const part = ok ? join(ok) : settle(conflict!, isAmid(i));
    if (part === undefined) return undefined;
    merged += part;
  }
  return merged;
}

const mergeWords = ({ a, o, b }: Clash, settle: Settle) => mergeBy(words, join(o), join(a), join(b), settle);

/** Only sentences that both have changed are compared by their words. If that leads nowhere, `decide` has the last word. */
const merge = (before: string, own: string, now: string, settle: Settle, decide?: Settle) =>
  mergeBy(
    sentences,
    before,
    own,
    now,
    clash => settle(clash) ?? mergeWords(clash, settle) ?? decide?.(clash),
  );

/** One text behind another, on a line of its own where the two would run into each other. */
export const append = (first: string, second: string): string =>
  first + (/[^\s>]$/.test(first) && /^[^\s<.,:;!?)]/.test(second) ? '<br>' : '') + second;

const endsSentence = (text: string) => /^(<(\w|\/(p|div|li)\b)|[\n.!?。])/.test(text);

/**
 * What both have added at one place stands there one behind the other, and what goes on with the sentence before what ends
 * it. Amid a sentence that would make no sense.
 */
const keepBoth: Settle = ({ a, o, b }, isAmid) => {
  if (o.length > 0 || isAmid) return undefined;
  const [own, other] = [join(a), join(b)];
  return endsSentence(other) && !endsSentence(own) ? append(own, other) : append(other, own);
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

/** Whether a text begins or ends with another one. */
const isAtEdge = (part: readonly string[], whole: readonly string[]) =>
  part.length > 0 &&
  [whole.slice(0, part.length), whole.slice(-part.length)].some(edge => join(edge) === join(part));

/** Whether all is there that was sent of a text, whatever somebody else has written beside it. */
const hasArrived = (before: string, sent: string, now: string) =>
  merge(before, sent, now, ({ a, o, b }) => (isAtEdge(a, b) && !isAtEdge(o, b) ? join(b) : undefined)) ===
  now;

/** The words that are new in a text, also those of an address. Short ones tell nothing. */
const getNews = (text: string, before: string) =>
  split(text, /<[^>]*>|&#?\w+;|[\p{L}\p{M}\p{N}]+/gu).filter(
    word => /^[\p{L}\p{N}]{4}/u.test(word) && !before.includes(word),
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
