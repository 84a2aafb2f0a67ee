import { computed, signal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { messages } from './message-box';

/** How a screen takes the place of another: the new one and the old move together, or one moves over the other. */
export type Transition = `${'slide' | 'cover' | 'reveal'}${'Left' | 'Right' | 'Up' | 'Down'}` | 'none';

export interface Screen {
  /** The view type. The root element carries it, so tests and support staff can name the screen. */
  readonly view: string;
  draw(): ComponentChild;
  /** Removed as soon as another screen has taken its place. */
  readonly once?: boolean;
  /** Called whenever the screen comes back in front. */
  onReturn?(): void;
  /** Called when nothing of the screen could be drawn: it has no way back then. */
  onBlank?(): void;
}

/**
 * Screens of which one shows. A screen lives from its first showing until it is removed, hidden or not, with its
 * fields, rows and scroll position.
 */
export class Cards {
  readonly all = signal<readonly Screen[]>([]);
  readonly active = signal<Screen | undefined>(undefined);
  /** How the active screen came. */
  transition: Transition = 'none';

  show(screen: Screen, transition: Transition = 'none'): void {
    this.transition = transition;
    if (!this.all.value.includes(screen)) this.all.value = [...this.all.value, screen];
    else if (this.active.value !== screen) screen.onReturn?.();
    this.active.value = screen;
  }

  remove(screen: Screen): void {
    this.all.value = this.all.value.filter(other => other !== screen);
  }
}

/** The whole page: sign-in, main view, and the screens that open in front of it. */
export const viewport = new Cards();

/** The top-level screens, of which the main view shows one. */
export const home = new Cards();

/** Whether the main view has opened. From then on there is work that the end of the run would lose. */
export const isMainViewOpen = () => viewport.all.value.some(({ view }) => view === 'crmmain');

/** Whether a form or details are open in front of the main view, which nobody sees then. */
export const isMainViewBehind = () => isMainViewOpen() && viewport.active.value?.view !== 'crmmain';

/** A screen that lies over all others, and leaves them as they are. Screen readers say its title. */
export const cover = signal<(Screen & { title: string }) | undefined>(undefined);

/** What the user is asked by now. */
export const inFront = computed(() => messages.value[0] ?? cover.value ?? viewport.active.value);

/** Shows a screen that asks for something, and waits for what the user answers. */
export function ask<Answer = void>(
  view: string,
  draw: (answer: (value: Answer) => void) => ComponentChild,
  transition: Transition = 'none',
): Promise<Answer> {
  return new Promise(resolve => viewport.show({ view, once: true, draw: () => draw(resolve) }, transition));
}

/** Whether the menu beside the main view is open. Title bars open it, taps beside it and on its entries close it. */
export const isMenuOpen = signal(false);
