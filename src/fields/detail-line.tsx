import type { ComponentChildren } from 'preact';
import { cut } from '../localization/text';

/** Mail addresses are cut so that a line holds them; what they lead to is the whole address. */
const longestMail = 25;

/** Mail programs read "?" as the beginning of further recipients and texts, so the address is encoded. */
export const getMailLink = (address: string) =>
  `mailto:${encodeURIComponent(address.trim()).replaceAll('%40', '@')}`;

/** The number as it is dialled: its digits, and the "+" before a country's code. An extension is left to the user. */
export const getPhoneLink = (number: string) =>
  `tel:${/\+?\d[^a-z#;,]*/i.exec(number)?.[0].replace(/[^+\d]/g, '') ?? ''}`;

interface Line {
  value: string | null | undefined;
}

/** A line that calls a number, with one tap. Without a number there is no line. */
export const PhoneLine = ({ value }: Line) => (value ? <a href={getPhoneLink(value)}>{value}</a> : null);

export const EmailLine = ({ value }: Line) =>
  value ? <a href={getMailLink(value)}>{cut(value, longestMail)}</a> : null;

/** A line that opens a page beside the app, if there is one. */
export const PageLink = ({ to, children }: { to: string; children: ComponentChildren }) =>
  to ? (
    <a href={to} target="_blank" rel="noopener noreferrer">
      {children}
    </a>
  ) : (
    children
  );
