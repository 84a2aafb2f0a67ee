/** What may be opened: pages, mails, calls and places. Addresses come from records and servers, so no scripts. */
const schemes = /^(https?|mailto|tel|geo|maps):/i;

/** Hands an outside address to the browser or the phone. What opens there gets no way back to this page. */
export function openLinkInNewWindow(address: string): void {
  if (schemes.test(address)) window.open(address, '_blank', 'noopener,noreferrer');
}
