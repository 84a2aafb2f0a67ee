import type { ComponentChild } from 'preact';
import { Cancelled } from './load-mask';
import { type Screen, type Transition, viewport } from './viewport';

/** The way back from each way in: what slid to the left slides to the right, what came over the screen goes from it. */
const waysBack = {
  slideLeft: 'slideRight',
  slideUp: 'slideDown',
  coverUp: 'revealDown',
  none: 'none',
} as const satisfies Partial<Record<Transition, Transition>>;

/**
 * Opens a screen in front of the one at hand, and leads back there with what the user answers. Further screens can be
 * visited from it, so each way back leads to where the way in began.
 */
export async function visit<Answer = void>(
  view: string,
  draw: (answer: (value: Answer) => void) => ComponentChild,
  transition: keyof typeof waysBack = 'slideLeft',
): Promise<Answer> {
  const before = viewport.active.value!;
  let isLeft = false;
  try {
    return await new Promise<Answer>((resolve, reject) => {
      const screen: Screen = {
        view,
        get once() {
          return isLeft;
        },
        draw: () => draw(resolve),
        onBlank: () => reject(new Cancelled()),
      };
      viewport.show(screen, transition);
    });
  } finally {
    isLeft = true;
    viewport.show(before, waysBack[transition]);
  }
}
