/**
 * A field is left between the finger's touch and the tap that becomes of it. What the finger touches tells why the
 * user leaves: to look at the list, or to tap a row or button that is already there.
 */
interface Touch {
  readonly element: Element;
  /** A mouse leaves the field as soon as it is pressed, and what it presses must stay under it. */
  isHeld?: boolean;
  /** It has ended the typing, and that was all it was for. */
  isSpent?: boolean;
}

let touch: Touch | undefined;

addEventListener(
  'pointerdown',
  ({ target, button }) => (touch = { element: target as Element, isHeld: button === 0 }),
  { capture: true },
);
addEventListener(
  'pointerup',
  () => {
    if (touch) touch.isHeld = false;
  },
  { capture: true },
);
// It has become a scroll.
addEventListener('pointercancel', () => (touch = undefined), { capture: true });
// Whoever types leaves by the keyboard, unless another touch comes.
addEventListener('keydown', () => (touch = undefined), { capture: true });

/** The touch under way, or the last one if it has become a tap. */
export const getTouch = () => touch;
