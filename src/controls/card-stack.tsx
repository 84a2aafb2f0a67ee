import { useLayoutEffect, useRef } from 'preact/hooks';
import type { Cards, Screen, Transition } from '../shell/viewport';

const duration = 250;
/** So long after a tap a second one can still be meant for the same button. */
const doubleTap = 300;

/** Where a screen stands before it comes, or after it has gone, as seen from the side that it moves towards. */
const offsets: Record<string, { x: number; y: number }> = {
  Left: { x: 100, y: 0 },
  Right: { x: -100, y: 0 },
  Up: { x: 0, y: 100 },
  Down: { x: 0, y: -100 },
};

function move(card: HTMLElement, transition: Transition, way: 'in' | 'out'): Animation | undefined {
  const [, kind, direction] = /^([a-z]+)([A-Z].*)$/.exec(transition) ?? [];
  const offset = offsets[direction ?? ''];
  // Of a cover only the new screen moves, of a reveal only the old one.
  const stands = kind === (way === 'in' ? 'reveal' : 'cover');
  if (!offset || stands || matchMedia('(prefers-reduced-motion: reduce)').matches) return undefined;
  const sign = way === 'in' ? 1 : -1;
  const away = { transform: `translate(${offset.x * sign}%, ${offset.y * sign}%)`, zIndex: 1 };
  const here = { transform: 'none', zIndex: 1 };
  const frames = way === 'in' ? [away, here] : [here, away];
  return card.animate(frames, { duration, easing: 'ease-out' });
}

function Card({ cards, screen }: { cards: Cards; screen: Screen }) {
  const card = useRef<HTMLElement>(null);
  const shown = useRef(false);
  const active = cards.active.value === screen;

  useLayoutEffect(() => {
    const element = card.current!;
    for (const animation of element.getAnimations()) animation.cancel();
    // On its way out it takes no taps, and on its way in none that were meant for the screen before.
    element.style.pointerEvents = 'none';
    const takeTaps = () => (element.style.pointerEvents = '');
    const timer = active ? setTimeout(takeTaps, cards.transition === 'none' ? 0 : doubleTap) : undefined;
    if (active) {
      element.hidden = false;
      move(element, cards.transition, 'in');
      if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
    } else {
      const leave = () => {
        element.hidden = true;
        if (screen.once) cards.remove(screen);
      };
      const leaving = shown.current && move(element, cards.transition, 'out');
      if (leaving) leaving.onfinish = leave;
      else leave();
    }
    shown.current = active;
    if (active && !element.firstChild) screen.onBlank?.();
    return () => clearTimeout(timer);
  }, [active]);

  return (
    <section ref={card} class="card" data-view={screen.view} tabIndex={-1}>
      {screen.draw()}
    </section>
  );
}

/** Draws the screens of a stack on top of one another, the active one visible. */
export function CardStack({ cards }: { cards: Cards }) {
  return (
    <div class="card-stack">
      {cards.all.value.map(screen => (
        <Card key={screen} cards={cards} screen={screen} />
      ))}
    </div>
  );
}
