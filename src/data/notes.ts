/**
 * Notes come as HTML, written by many hands and programs. It is parsed in a document of its own, where nothing loads
 * and nothing runs.
 */
export const inert = document.implementation.createHTMLDocument();
export const parse = (html: string) => Object.assign(inert.createElement('div'), { innerHTML: html });

/**
 * A form has each of its fields for a member, under the name that the markup gives it: `form.childNodes` may be an
 * input. So what was parsed is read by these alone, which ask the prototypes.
 */
export const nameOf = (node: Node): string => Reflect.get(Node.prototype, 'nodeName', node).toUpperCase();
export const childrenOf = (node: Node): Node[] => [...Reflect.get(Node.prototype, 'childNodes', node)];

export const texts = 'b i u s strong em strike sub sup span small br a';
export const blocks = 'p div ul ol li blockquote pre h1 h2 h3 h4 h5 h6 hr table thead tbody tr td th';
const isBlock = new Set(`BR ${blocks.toUpperCase()}`.split(' '));
/** What stands in these is no text of the notes. */
const dropped = new Set([
  'SCRIPT',
  'STYLE',
  'TITLE',
  'TEMPLATE',
  'IFRAME',
  'OBJECT',
  'SVG',
  'MATH',
  'NOSCRIPT',
]);

/** What is neither an element nor text was written for other programs: comments, and "<?php ... ?>". */
export const isDropped = (node: Node) =>
  node instanceof Element ? dropped.has(nameOf(node)) : !(node instanceof Text);

/** The text of a node. What stands in a block of its own has lines of its own. */
function readText(node: Node): string {
  if (node instanceof Text) return node.data;
  if (isDropped(node)) return '';
  const text = childrenOf(node).map(readText).join('');
  return isBlock.has(nameOf(node)) ? `\n${text}\n` : text;
}

/** The plain text of notes in lines, as their reader sees them: "" when there is nothing but markup. */
export const toPlainLines = (html: string): string =>
  readText(parse(html.includes('<') ? html.replace(/\s+/g, ' ') : html))
    .split('\n')
    .map(line => line.replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .join('\n');

/** The same in one line, where there is no room for more. */
export const toPlainLine = (html: string | null | undefined): string =>
  toPlainLines(html ?? '').replaceAll('\n', ' ');

/** What markup has and plain text doesn't: "a < b" and "Ann <ann@host.example>" hold no tag. */
const tag = new RegExp(
  String.raw`</?(${`${texts} ${blocks} font img`.replaceAll(' ', '|')})(\s+[\w:-]+=[^<>]*|\s*/?)>`,
  'i',
);

/** What a description says. Here it is written as plain text; other programs store markup in the same place. */
export function readDescription(stored: string): string {
  if (tag.test(stored)) return toPlainLines(stored);
  // Other systems end their lines in two characters, and text fields in one.
  return stored
    .replace(/\r\n?/g, '\n')
    .replace(/&#?\w+;/g, entity => parse(entity).textContent!.replace('\u00a0', ' '));
}

/** A description as it is stored: just as it was typed, unless that would read as markup. */
export const writeDescription = (typed: string): string =>
  readDescription(typed) === typed ? typed : typed.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
