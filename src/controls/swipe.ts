/** How far a finger must go sideways before it counts as a swipe and not as a tap, in pixels. */
const least = 40;

/** Handlers that notice a swipe towards the left. */
export function onSwipeLeft(swiped: () => void) {
  let start = 0;
  return {
    onPointerDown: (event: PointerEvent) => {
      start = event.clientX;
    },
    onPointerUp: (event: PointerEvent) => {
      if (start - event.clientX > least) swiped();
    },
  };
}
