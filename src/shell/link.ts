import { leaveUnasked } from './unsaved';

/** What may be opened: pages, files, mails, calls and places. Addresses come from records and servers, so no scripts. */
const schemes = /^(https?|ftp|mailto|tel|geo|maps):/i;

export const isSafeLink = (address: string) => schemes.test(address.trim());

/** A text as links hold it. Back ends cut texts at a length, and no link takes half an emoji. */
export const encodeForLink = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'));

/**
 * Hands an outside address to the browser or the phone, or leads a window there that has been waiting for it. What
 * opens there gets no way back to this page.
 */
export function openLinkInNewWindow(address: string, waiting?: Window | null): void {
  if (!isSafeLink(address)) return;
  if (waiting) {
    waiting.opener = null;
    waiting.location.replace(address.trim());
  } else window.open(address.trim(), '_blank', 'noopener,noreferrer');
}

/** Hands a mail to the phone's or the computer's mail program. It needs no window, and this page stays. */
export function handOver(mail: `mailto:${string}`): void {
  leaveUnasked();
  window.location.assign(mail);
}
