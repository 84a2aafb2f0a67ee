import { useLayoutEffect, useRef } from 'preact/hooks';
import { blocks, childrenOf, inert, isDropped, nameOf, parse, texts } from '../data/notes';
import { isSafeLink } from '../shell/link';

/** Notes are drawn anew from what they may have: formatted text, lists, tables and links. */
const allowed = new Set(`${texts} ${blocks}`.toUpperCase().split(' '));

const copyOf = (node: Node, isDeep: boolean): Node => Node.prototype.cloneNode.call(node, isDeep);
const attributeOf = (element: Element, name: string): string =>
  Element.prototype.getAttribute.call(element, name) ?? '';

const keptStyles = [
  'font-weight',
  'font-style',
  'text-decoration',
  'text-align',
  'color',
  'background-color',
];

/**
 * For notes that are edited and go back: what they were made of. What is drawn says which of them it came from, and so
 * do the copies that the browser makes when the user parts a line.
 */
type Sources = Node[];

function readStyle(element: Element): CSSStyleDeclaration {
  const { style } = document.createElement('span');
  style.cssText = attributeOf(element, 'style');
  return style;
}

/** Only what differs is written, so that a style that stays the same stays as its writer wrote it. */
function copyStyles(
  from: CSSStyleDeclaration,
  to: CSSStyleDeclaration,
  except: readonly string[] = [],
): void {
  for (const name of keptStyles) {
    const value = from.getPropertyValue(name);
    if (value !== to.getPropertyValue(name) && !except.includes(value)) to.setProperty(name, value);
  }
}

function drawElement(element: Element, sources?: Sources): HTMLElement | DocumentFragment {
  const name = nameOf(element);
  const isAllowed = allowed.has(name);
  // Of other elements only what is in them is drawn.
  if (!isAllowed && !sources) return document.createDocumentFragment();
  const drawn = document.createElement(isAllowed ? name : 'span');
  // An empty element would go with the text beside it.
  if (name === 'IMG') Object.assign(drawn, { className: 'picture', contentEditable: 'false' });
  copyStyles(readStyle(element), drawn.style);
  const address = name === 'A' ? attributeOf(element, 'href') : '';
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
  if (node instanceof Text) return document.createTextNode(node.data);
  if (isDropped(node)) {
    return remember(Object.assign(document.createElement('span'), { hidden: true }), node, sources!);
  }
  const drawn = drawElement(node as Element, sources);
  drawn.append(...drawAll(node, sources));
  return sources ? remember(drawn as HTMLElement, node, sources) : drawn;
}

const drawAll = (parent: Node, sources?: Sources) =>
  childrenOf(parent)
    .filter(node => sources || !isDropped(node))
    .map(node => draw(node, sources));

/** Notes with their formatting. */
export function Markup({ html }: { html: string }) {
  const notes = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => notes.current!.replaceChildren(...drawAll(parse(html))), [html]);
  return <div ref={notes} class="markup" />;
}

/** Whether notes that are edited hold anything. A picture counts, though only its place is shown. */
export const isWritten = (area: HTMLElement) =>
  Boolean(area.textContent?.trim() || area.querySelector('.picture'));

/**
 * Puts notes into an element in which the user can change them. Answers with a function that reads them back: what the
 * user has left alone is as it was written, even where the page can't show it.
 */
export function openMarkup(area: HTMLElement, html: string): () => string {
  const sources: Sources = [];
  area.replaceChildren(...drawAll(parse(html), sources));
  const untouched = area.innerHTML;
  const page = getComputedStyle(area);

  const findSource = ({ dataset, tagName }: HTMLElement) => {
    const source = sources[Number(dataset.source)];
    // Who takes a format away leaves another element in its place.
    const isReplaced = source instanceof Element && allowed.has(nameOf(source)) && nameOf(source) !== tagName;
    return isReplaced ? undefined : source;
  };
  const restore = (node: Node): Node => {
    if (!(node instanceof HTMLElement)) return inert.importNode(node);
    const source = findSource(node);
    if (source && isDropped(source)) return copyOf(source, true);
    // While it is empty its members are its own.
    const restored = (source ? copyOf(source, false) : inert.importNode(node)) as HTMLElement;
    if (!source) for (const name of ['style', 'data-source']) restored.removeAttribute(name);
    // Browsers that join two lines write down how both looked, also in the colours that only the page gave them.
    copyStyles(node.style, restored.style, [page.color, page.backgroundColor]);
    restored.append(...Array.from(node.childNodes, restore));
    return restored;
  };
  return () => {
    if (area.innerHTML === untouched) return html;
    if (!isWritten(area)) return '';
    const notes = parse('');
    notes.append(...Array.from(area.childNodes, restore));
    return notes.innerHTML;
  };
}
