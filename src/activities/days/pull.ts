import { type Signal, useSignal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { begin } from '../../shell/load-mask';

/** How far beyond the top of a list a finger must pull it, in pixels. */
const least = 48;

/** Does something when the user pulls a list down beyond its top and lets go. Says whether letting go would do it. */
export function usePull(list: RefObject<HTMLElement | null>, act: () => unknown): Signal<boolean> {
  const isFar = useSignal(false);
  useEffect(() => {
    const box = list.current!;
    const listening = new AbortController();
    // Passive, so that the browser scrolls without asking them.
    const options = { passive: true, signal: listening.signal };
    /** Where the finger is when the list has come to its top. */
    let top = 0;
    const start = ({ touches }: TouchEvent) => {
      top = touches[0]!.clientY + box.scrollTop;
    };
    const move = ({ touches }: TouchEvent) => {
      isFar.value = box.scrollTop <= 0 && touches[0]!.clientY - top > least;
    };
    const end = ({ type }: TouchEvent) => {
      if (isFar.value && type === 'touchend') begin(act);
      isFar.value = false;
    };
    box.addEventListener('touchstart', start, options);
    box.addEventListener('touchmove', move, options);
    box.addEventListener('touchend', end, options);
    box.addEventListener('touchcancel', end, options);
    return () => listening.abort();
  }, [list, act, isFar]);
  return isFar;
}
