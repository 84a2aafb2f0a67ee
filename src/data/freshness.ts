/**
 * Whether what was read is still true. The user's own saves change it, and colleagues never rest. So lists and
 * records know when they were read, and what is old by then is read again.
 */

/** So long, in milliseconds, what was read passes for what is there now. */
const shelfLife = 60_000;

let lastChange = 0;
let latest = 0;
let putBack = 0;

/** The time by a clock that only goes forward, though that of the device may be put back. */
function getTime(): number {
  const now = Date.now() + putBack;
  putBack += Math.max(0, latest - now);
  latest = Math.max(latest, now);
  return latest;
}

/** The time by which readings and changes are told apart: later than the last change, also within one millisecond. */
export const getReadingTime = () => Math.max(getTime(), lastChange + 1);

/** What is on show may not be true any more: the user has saved something, or may have, or it turned out to be gone. */
export function noteChange(): void {
  lastChange = getReadingTime();
}

/** Whether that has happened since something was read. */
export const hasChangedSince = (time: number) => time <= lastChange;

export const isOld = (readAt: number) => hasChangedSince(readAt) || getTime() - readAt > shelfLife;
