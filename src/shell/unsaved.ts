import { type Inputs, useEffect } from 'preact/hooks';

/** The forms on the screen: whether each holds something that the user hasn't saved. */
const forms = new Set<() => boolean>();

/** Whether the end of the run would lose what the user has typed. */
export const hasUnsaved = () => [...forms].some(hasChanges => hasChanges());

let unaskedUntil = 0;

/**
 * To be called before the page does what browsers take for leaving it: a call or a mail, which leaves it where it is, or
 * a new start, of which the user knows.
 */
export function leaveUnasked(): void {
  unaskedUntil = performance.now() + 1000;
}

function ask(event: BeforeUnloadEvent): void {
  if (performance.now() < unaskedUntil) return;
  // Some fields take what was typed only when they are left.
  (document.activeElement as HTMLElement | null)?.blur();
  if (!hasUnsaved()) return;
  event.preventDefault();
  // Older browsers only look at this.
  event.returnValue = true;
}

/**
 * Has the browser ask before it leaves the page, from when what a form holds differs from what it began with until the
 * form is gone. `inputs` are the drafts that `read` reads: another one begins anew.
 */
export function useUnsaved(read: () => unknown, inputs: Inputs): void {
  useEffect(() => {
    const write = () => JSON.stringify(read());
    const first = write();
    const hasChanges = () => write() !== first;
    forms.add(hasChanges);
    window.addEventListener('beforeunload', ask);
    return () => {
      forms.delete(hasChanges);
      // Some browsers keep no page for the way back that listens to this.
      if (forms.size === 0) window.removeEventListener('beforeunload', ask);
    };
  }, inputs);
}
