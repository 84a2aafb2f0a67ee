import { type Signal, untracked, useSignalEffect } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { readOne, readSoon, readUnseen } from '../data/back-end';
import { getReadingTime, hasChangedSince, noteChange } from '../data/freshness';
import { isRecordOld, kindOf, type Tracked } from '../data/record';
import { awakening } from '../shell/awakening';
import { viewport } from '../shell/viewport';
import { wait } from '../shell/wait';

/** Runs whenever the user comes back to the screen that is drawn: from another one, or after the phone has slept. */
export function useReturn(run: () => unknown): void {
  const screen = useRef(viewport.active.peek()).current;
  useSignalEffect(() => {
    void awakening.value;
    if (viewport.active.value === screen) untracked(run);
  });
}

/**
 * Keeps a record on show true: one that is old is read again whenever the user comes to its screen. They can go on
 * meanwhile, and hear nothing if nobody answers: then it happens at the next return. So does the way back from a record
 * that is gone, if they are on another screen by then: what they do there isn't taken from them.
 */
export function useFresh<R extends Tracked>(record: Signal<R>, leaveIfGone: () => void): void {
  const refresh = async () => {
    const screen = viewport.active.peek();
    // The form that has gone hands it over first.
    await wait(0);
    const before = record.peek();
    if (!isRecordOld(before)) return;
    const begun = getReadingTime();
    const now = await readOne(kindOf(before), before, [], readUnseen);
    // What the user has saved meanwhile isn't in it, and the way back from there reads again.
    if (record.peek() !== before || hasChangedSince(begun)) return;
    if (now) record.value = now as unknown as R;
    else if (viewport.active.peek() === screen) {
      noteChange();
      leaveIfGone();
    }
  };
  useReturn(() => refresh().catch(() => {}));
}

/** Has a record on show be as it is now, if that is quickly told: the user is about to change it. */
export async function renew<R extends Tracked>(record: Signal<R>): Promise<R> {
  record.value = (await readSoon(record.value)) ?? record.value;
  return record.value;
}
