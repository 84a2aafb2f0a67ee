import { useLayoutEffect, useRef } from 'preact/hooks';
import { isSafeLink } from '../shell/link';

/**
 * Notes come as HTML, written by many hands and programs. It is parsed in a document of its own, where nothing loads
 * and nothing runs, and drawn anew from what notes may have: formatted text, lists, tables and links.
 */
const parse = (html: string) => new DOMParser().parseFromString(`<body>${html}`, 'text/html').body;

const texts = 'b i u s strong em strike sub sup span small br a';
const blocks = 'p div ul ol li blockquote pre h1 h2 h3 h4 h5 h6 hr table thead tbody tr td th';
const allowed = new Set(`${texts} ${blocks}`.toUpperCase().split(' '));
const isBlock = new Set(`BR ${blocks.toUpperCase()}`.split(' '));
/** What stands in these is no text of the notes. */
const dropped = new Set([
  '#COMMENT',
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

const keptStyles = [
  'font-weight',
  'font-style',
  'text-decoration',
  'text-align',
  'color',
  'background-color',
];

const isDropped = (node: Node) => dropped.has(node.nodeName.toUpperCase());

/**
 * For notes that are edited and go back: what they were made of. What is drawn says which of them it came from, and so
 * do the copies that the browser makes when the user parts a line.
 */
type Sources = Node[];

function readStyle(element: Element): CSSStyleDeclaration {
  const { style } = document.createElement('span');
  style.cssText = element.getAttribute('style') ?? '';
  return style;
}

/** Only what differs is written, so that a style that stays the same stays as its writer wrote it. */
function copyStyles(from: CSSStyleDeclaration, to: CSSStyleDeclaration): void {
  for (const name of keptStyles) {
    const value = from.getPropertyValue(name);
    if (value !== to.getPropertyValue(name)) to.setProperty(name, value);
  }
}

function drawElement(element: Element, sources?: Sources): HTMLElement | DocumentFragment {
  const isAllowed = allowed.has(element.tagName);
  // Of other elements only what is in them is drawn.
  if (!isAllowed && !sources) return document.createDocumentFragment();
  const drawn = document.createElement(isAllowed ? element.tagName : 'span');
  // An empty element would go with the text beside it.
  if (element.tagName === 'IMG') Object.assign(drawn, { className: 'picture', contentEditable: 'false' });
  copyStyles(readStyle(element), drawn.style);
  const address = element.tagName === 'A' ? (element.getAttribute('href') ?? '') : '';
  if (isSafeLink(address))
    Object.assign(drawn, { href: address, target: '_blank', rel: 'noopener noreferrer' });
  return drawn;
}

function remember(drawn: HTMLElement, source: Node, sources: Sources): HTMLElement {
  drawn.dataset.source = String(sources.push(source) - 1);
  return drawn;
}

/** Makes what the page may show of a node. An editor keeps the place of what isn't shown, with an empty element. */
function draw(node: Node, sources?: Sources): Node {
  if (node.nodeType === Node.TEXT_NODE) return document.createTextNode(node.textContent!);
  if (isDropped(node)) {
    return remember(Object.assign(document.createElement('span'), { hidden: true }), node, sources!);
  }
  const drawn = drawElement(node as Element, sources);
  drawn.append(...drawAll(node, sources));
  return sources ? remember(drawn as HTMLElement, node, sources) : drawn;
}

const drawAll = (parent: Node, sources?: Sources) =>
  [...parent.childNodes]
    .filter(node => sources || node.nodeType === Node.TEXT_NODE || !isDropped(node))
    .map(node => draw(node, sources));

/** Notes with their formatting. */
export function Markup({ html }: { html: string }) {
  const notes = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => notes.current!.replaceChildren(...drawAll(parse(html))), [html]);
  return <div ref={notes} class="markup" />;
}

/**
 * Puts notes into an element in which the user can change them. Answers with a function that reads them back: what the
 * user has left alone is as it was written, even where the page can't show it. Notes without text are none.
 */
export function openMarkup(area: HTMLElement, html: string): () => string {
  const sources: Sources = [];
  area.replaceChildren(...drawAll(parse(html), sources));
  const untouched = area.innerHTML;

  const restore = (node: Node): Node => {
    const source = node instanceof HTMLElement ? sources[Number(node.dataset.source)] : undefined;
    if (source && isDropped(source)) return source.cloneNode(true);
    const restored = (source ?? node).cloneNode() as HTMLElement;
    if (source) copyStyles((node as HTMLElement).style, restored.style);
    for (const child of node.childNodes) restored.appendChild(restore(child));
    return restored;
  };
  return () => {
    if (area.innerHTML === untouched) return html;
    if (!area.textContent?.trim()) return '';
    const notes = parse('');
    notes.append(...Array.from(area.childNodes, restore));
    return notes.innerHTML;
  };
}

function readText(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent ?? '';
  if (isDropped(node)) return '';
  const text = [...node.childNodes].map(readText).join('');
  return isBlock.has(node.nodeName) ? ` ${text} ` : text;
}

/** The plain text of notes and descriptions: "" when there is nothing but markup. */
export function removeHtmlRoleDescription(html: string | null | undefined): string {
  if (!html) return '';
  const text = /[<&]/.test(html) ? readText(parse(html)) : html;
  // Line breaks mean nothing in markup. In plain text they are the writer's.
  return text.replace(html.includes('<') ? /\s+/g : /\u00a0/g, ' ').trim();
}
