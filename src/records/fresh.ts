import { type Signal, untracked, useSignalEffect } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { readOnce, readOne } from '../data/back-end';
import { kindOf, type Tracked } from '../data/record';
import { countSaves } from '../data/save';
import { viewport } from '../shell/viewport';
import { wait } from '../shell/wait';

/** Runs whenever the screen that is drawn comes in front: what was done on another one can matter to it. */
export function useReturn(run: () => unknown): void {
  const screen = useRef(viewport.active.peek()).current;
  useSignalEffect(() => {
    if (viewport.active.value === screen) untracked(run);
  });
}

/** How many saves there had been when a record was read. */
const ages = new WeakMap<Tracked, number>();

/** Answers with the age of a record. One that is seen for the first time is as old as given, or new. */
export function noteAge(record: Tracked, saves = countSaves()): number {
  if (!ages.has(record)) ages.set(record, saves);
  return ages.get(record)!;
}

/**
 * Keeps a record on show true: when something was saved since it was read, and be it what it names, it is read again as
 * soon as its screen comes in front. The user can go on meanwhile, and hears nothing if nobody answers: then it happens
 * at the next return.
 */
export function useFresh<R extends Tracked>(record: Signal<R>, leaveIfGone: () => void): void {
  // What comes from a form of this screen has just been saved.
  useSignalEffect(() => void noteAge(record.value));
  const refresh = async () => {
    // The form that has gone hands it over first.
    await wait(0);
    const before = record.peek();
    const saves = countSaves();
    if (noteAge(before) === saves) return;
    const now = await readOne(kindOf(before), before, [], readOnce);
    if (!now) return leaveIfGone();
    noteAge(now, saves);
    if (record.peek() === before) record.value = now as unknown as R;
  };
  useReturn(() => refresh().catch(() => {}));
}
