import type { LucideIcon } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { ReadOnlyField } from '../controls/line-fields';
import { encodeForLink } from '../shell/link';
import { leaveUnasked } from '../shell/unsaved';

/** Mail programs read "?" as the beginning of further recipients and texts, and "," as the end of a recipient. */
export const encodeAddress = (address: string) => encodeForLink(address.trim()).replaceAll('%40', '@');

export const getMailLink = (address: string) => `mailto:${encodeAddress(address)}`;

/** The number as it is dialled: its digits, and the "+" before a country's code. An extension is left to the user. */
export function getPhoneLink(number: string): string {
  const dialled = /\+?\d[^a-z#;,]*/i.exec(number)?.[0].replace(/[^+\d]/g, '');
  return dialled ? `tel:${dialled}` : '';
}

export interface ExitLineProps {
  item: string;
  label: string;
  /** A call, a mail, a page or a place on the map. Where there is none, the line is only there to be read. */
  to: string;
  icon: LucideIcon;
  children: ComponentChildren;
}

/** A line that leads out of the app, wherever it is tapped: nobody aims well with a bag in the other hand. */
export const ExitLine = ({ item, label, to, icon: Icon, children }: ExitLineProps) =>
  to ? (
    <a
      class="field"
      data-item={item}
      href={to}
      // Pages open beside the app; a call or a mail needs no window.
      target={/^(tel|mailto):/.test(to) ? undefined : '_blank'}
      rel="noopener noreferrer"
      onClick={leaveUnasked}
    >
      <span>{label}</span>
      <output role="none">{children}</output>
      <Icon />
    </a>
  ) : (
    ReadOnlyField({ item, label, children })
  );
