import { useLayoutEffect, useRef } from 'preact/hooks';
import type { Cards, Screen, Transition } from '../shell/viewport';
import { dropSecondTap, focusMemory, focusScreen } from './in-front';

const duration = 250;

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
    // On its way out it takes no taps.
    element.style.pointerEvents = active ? '' : 'none';
    if (active) {
      element.hidden = false;
      move(element, cards.transition, 'in');
      focusScreen(element);
      dropSecondTap();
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
  }, [active]);

  return (
    <section ref={card} class="card" data-view={screen.view} tabIndex={-1} {...focusMemory}>
      {screen.draw()}
    </section>
  );
}

/** Draws the screens of a stack on top of one another, the active one visible. */
export function CardStack({ cards, inert }: { cards: Cards; inert?: boolean }) {
  return (
    <div class="card-stack" inert={inert}>
      {cards.all.value.map(screen => (
        <Card key={screen} cards={cards} screen={screen} />
      ))}
    </div>
  );
}
