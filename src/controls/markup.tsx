import { type ComponentChild, h } from 'preact';
import { useMemo } from 'preact/hooks';
import { isSafeLink } from '../shell/link';

/**
 * Notes come as HTML, written by many hands and programs. It is parsed in a document of its own, where nothing loads
 * and nothing runs, and drawn anew from what notes may have: formatted text, lists, tables and links.
 */
const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;

const texts = 'b i u s strong em strike sub sup span small br a';
const blocks = 'p div ul ol li blockquote pre h1 h2 h3 h4 h5 h6 hr table thead tbody tr td th';
const allowed = new Set(`${texts} ${blocks}`.toUpperCase().split(' '));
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

const keptStyles = [
  'font-weight',
  'font-style',
  'text-decoration',
  'text-align',
  'color',
  'background-color',
];

function readStyle(element: Element): string | undefined {
  const written = element.getAttribute('style');
  if (!written) return undefined;
  const { style } = document.createElement('span');
  style.cssText = written;
  return keptStyles
    .filter(name => style.getPropertyValue(name))
    .map(name => `${name}:${style.getPropertyValue(name)}`)
    .join(';');
}

function draw(node: Node): ComponentChild {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent;
  if (!(node instanceof Element) || dropped.has(node.tagName.toUpperCase())) return null;
  const children = [...node.childNodes].map(draw);
  if (!allowed.has(node.tagName)) return children;
  const address = node.tagName === 'A' ? (node.getAttribute('href') ?? '') : '';
  const link = isSafeLink(address) ? { href: address, target: '_blank', rel: 'noopener noreferrer' } : {};
  return h(node.tagName.toLowerCase(), { ...link, style: readStyle(node) }, ...children);
}

/** Notes with their formatting. */
export const Markup = ({ html }: { html: string }) =>
  useMemo(() => <div class="markup">{[...parse(html).childNodes].map(draw)}</div>, [html]);

function readText(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent ?? '';
  if (!(node instanceof Element) || dropped.has(node.tagName.toUpperCase())) return '';
  const text = [...node.childNodes].map(readText).join('');
  return isBlock.has(node.tagName) ? ` ${text} ` : text;
}

/** The plain text of notes and descriptions, for previews: "" when there is nothing but markup. */
export const removeHtmlRoleDescription = (html: string | null | undefined) =>
  html ? readText(parse(html)).replace(/\s+/g, ' ').trim() : '';
