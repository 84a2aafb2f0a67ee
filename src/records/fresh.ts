import { type Signal, untracked, useSignalEffect } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { readOnce, readOne } from '../data/back-end';
import { kindOf, type Tracked } from '../data/record';
import { countUnanswered } from '../data/save';
import { viewport } from '../shell/viewport';

/** Runs whenever the screen that is drawn comes in front: what was done on another one can matter to it. */
export function useReturn(run: () => unknown): void {
  const screen = useRef(viewport.active.peek()).current;
  useSignalEffect(() => {
    if (viewport.active.value === screen) untracked(run);
  });
}

/**
 * Keeps a record on show true: after a save that nobody has answered it is read again as soon as its screen comes in
 * front. The user can go on meanwhile, and hears nothing if nobody answers: then it happens at the next return.
 */
export function useFresh<R extends Tracked>(record: Signal<R>, leaveIfGone: () => void): void {
  const seen = useRef(countUnanswered());
  const refresh = async () => {
    const unanswered = countUnanswered();
    if (unanswered === seen.current) return;
    const before = record.peek();
    const now = await readOne(kindOf(before), before, [], readOnce);
    seen.current = unanswered;
    if (!now) leaveIfGone();
    else if (record.peek() === before) record.value = now as unknown as R;
  };
  useReturn(() => refresh().catch(() => {}));
}
