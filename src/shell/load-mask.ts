import { signal } from '@preact/signals';

interface Wait {
  message: string;
  /** Absent where the user can only wait. */
  cancel?: { text: string; tap: () => void };
}

/** The waits under way. The mask goes when the last one has ended. */
export const waits = signal<readonly Wait[]>([]);

/** Thrown at whoever waits for work that the user gave up: none of the steps after it may happen. */
export class Cancelled extends Error {}

/**
 * Covers the screen while the work runs, and always goes with it. With a cancel text the user can give the work
 * up: its signal is aborted, and the wait ends at once, whatever still answers later.
 */
export async function showLoadMask<T>(
  message: string,
  work: (signal: AbortSignal) => Promise<T>,
  cancelText?: string,
): Promise<T> {
  const abort = new AbortController();
  const cancelled = new Promise<never>((_, reject) => {
    abort.signal.addEventListener('abort', () => reject(new Cancelled()));
  });
  const wait: Wait = {
    message,
    cancel: cancelText ? { text: cancelText, tap: () => abort.abort() } : undefined,
  };
  waits.value = [...waits.value, wait];
  try {
    return await Promise.race([work(abort.signal), cancelled]);
  } finally {
    waits.value = waits.value.filter(other => other !== wait);
  }
}
