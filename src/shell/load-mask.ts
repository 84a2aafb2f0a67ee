import { computed, signal } from '@preact/signals';
import { messages } from './message-box';
import { cover, inFront } from './viewport';

/** When the user may give a wait up. Never where nobody could tell then what has been done. */
export type WayOut = 'at once' | 'after a while' | 'never';

export interface Wait {
  message: string;
  wayOut: WayOut;
  giveUp?: () => void;
  /** Whether it keeps the user from what is in front of them now. */
  isInTheWay: () => boolean;
}

/** The waits under way. */
const waits = signal<readonly Wait[]>([]);

/**
 * The one that the user sees. What they have been told to wait for stays, whatever else the app waits for meanwhile. Of
 * waits without words, one that can be given up comes first.
 */
export const shownWait = computed(() => {
  const inTheWay = waits.value.filter(wait => wait.isInTheWay());
  return inTheWay.find(({ message }) => message) ?? inTheWay.find(wait => wait.giveUp) ?? inTheWay[0];
});

/** Ends all that the user waits for and may give up: a screen can need several things at once. */
export function giveUpWaits(): void {
  for (const wait of waits.value.filter(({ isInTheWay }) => isInTheWay())) wait.giveUp?.();
}

async function hold<T>(wait: Wait, work: Promise<T>): Promise<T> {
  waits.value = [...waits.value, wait];
  try {
    return await work;
  } finally {
    waits.value = waits.value.filter(other => other !== wait);
  }
}

/** What the busy mask says; null where there is none, since the user has something to do meanwhile. */
export type MaskText = string | null;

/** Thrown at whoever waits for work that the user gave up: none of the steps after it may happen. */
export class Cancelled extends Error {}

/**
 * Covers the screen while the work runs, and always goes with it. When the user gives the work up, its signal is aborted,
 * and the wait ends at once, whatever still answers later.
 */
export function showLoadMask<T>(
  message: MaskText,
  work: (signal: AbortSignal) => Promise<T>,
  wayOut: WayOut = 'after a while',
): Promise<T> {
  const abort = new AbortController();
  if (message === null) return work(abort.signal);
  const cancelled = new Promise<never>((_, reject) => {
    abort.signal.addEventListener('abort', () => reject(new Cancelled()));
  });
  const coverBefore = cover.value;
  const wait: Wait = {
    message,
    wayOut,
    giveUp: wayOut === 'never' ? undefined : () => abort.abort(),
    // A message can always be answered, and a cover that came later asks for what the work may be waiting for.
    isInTheWay: () => messages.value.length === 0 && (!cover.value || cover.value === coverBefore),
  };
  return hold(wait, Promise.race([work(abort.signal), cancelled]));
}

/**
 * Does what a tap or Return asks for, unless the user has to wait. Until it has ended, or asks the user something
 * itself, it is a wait of its own: so nothing starts twice.
 */
export function begin(work: () => unknown): void {
  if (shownWait.value) return;
  const before = inFront.value;
  const result = work();
  if (result instanceof Promise) {
    void hold({ message: '', wayOut: 'never', isInTheWay: () => inFront.value === before }, result);
  }
}
