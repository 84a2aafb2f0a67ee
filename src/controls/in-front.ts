import type { TargetedEvent, TargetedFocusEvent } from 'preact';

/** Whatever comes in front of the user gets the focus, and no tap that was meant for what was there before. */

/** So long after a tap, in milliseconds, a second one can still be meant for the same button. */
const doubleTap = 300;
/** Lies where the finger was, and no further: whoever taps something else means it. */
const catcher = document.createElement('div');
catcher.className = 'second-tap';
// The focus stays where it is.
catcher.onmousedown = event => event.preventDefault();
let freshTap: ReturnType<typeof setTimeout> | undefined;

function forgetTap(): void {
  clearTimeout(freshTap);
  freshTap = undefined;
  catcher.remove();
}

function noteTap({ target, clientX, clientY }: MouseEvent): void {
  if (target === catcher) return;
  forgetTap();
  Object.assign(catcher.style, { left: `${clientX}px`, top: `${clientY}px` });
  freshTap = setTimeout(forgetTap, doubleTap);
}
addEventListener('click', noteTap, { capture: true });

/** Called when something else has come under the finger. */
export function dropSecondTap(): void {
  if (!freshTap) return;
  // What lies beside the dialog that opened last takes no taps.
  const dialogs = document.querySelectorAll('dialog[open]');
  (dialogs[dialogs.length - 1] ?? document.body).append(catcher);
}

/** Safari takes a focus that the program gives for one by the keyboard, and would leave its ring on what was tapped. */
for (const [input, isTap] of [
  ['pointerdown', true],
  ['keydown', false],
] as const) {
  addEventListener(input, () => document.documentElement.classList.toggle('tapped', isTap), {
    capture: true,
  });
}

let screen: HTMLElement | undefined;
const lastFocus = new WeakMap<EventTarget, HTMLElement>();

/** Handlers of a screen that remember what has the focus there. */
export const focusMemory = {
  onFocusIn: ({ currentTarget, target }: TargetedEvent<HTMLElement>) =>
    void lastFocus.set(currentTarget, target as HTMLElement),
  // Who has ended the typing doesn't want the keyboard back.
  onFocusOut: ({ currentTarget, target, relatedTarget }: TargetedFocusEvent<HTMLElement>) => {
    if (!relatedTarget && document.activeElement !== target) lastFocus.delete(currentTarget);
  },
  // Some browsers don't focus a button that is tapped.
  onClickCapture: ({ target }: TargetedEvent<HTMLElement>) =>
    (target as Element).closest('button')?.focus({ preventScroll: true }),
};

/**
 * Gives the screen in front the focus, where it was when the user left. Called again when a dialog has gone, since
 * browsers give nothing the focus that lies under one.
 */
export function focusScreen(next = screen): void {
  screen = next;
  for (const element of [screen && lastFocus.get(screen), screen]) {
    if (!screen?.contains(document.activeElement)) element?.focus({ preventScroll: true });
  }
}
