import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { text } from '../localization/text';
import { dropSecondTap, focusScreen } from './in-front';

/**
 * A dialog over everything else, open while it is drawn. Escape and the phone's back gesture do what `cancel` says.
 * The focus is on its first control, unless another element, or the dialog itself, has `autofocus`.
 */
export function Modal(props: {
  view: string;
  class: string;
  /** What screen readers call it. */
  title: string;
  /** Interrupts the user with something to be read. */
  isAlert?: boolean;
  autofocus?: boolean;
  cancel?: () => void;
  /** Whether a tap beside it is enough to cancel. */
  isLight?: boolean;
  children: ComponentChildren;
}) {
  const dialog = useRef<HTMLDialogElement>(null);
  useLayoutEffect(() => {
    const element = dialog.current!;
    element.showModal();
    // Older Safaris don't look for controls deep inside, and no browser for `autofocus` on the dialog itself.
    const find = (selector: string) => element.querySelector<HTMLElement>(selector);
    const first = props.autofocus
      ? element
      : (find('[autofocus]') ?? find('a, button, input, select, textarea'));
    first?.focus();
    // What is to be read begins at its top, though the button below it has the focus. A field has to be in sight.
    if (!find('fieldset')) element.scrollTop = 0;
    dropSecondTap();
    return () => {
      element.close();
      focusScreen();
      dropSecondTap();
    };
  }, []);
  return (
    <dialog
      ref={dialog}
      class={props.class}
      data-view={props.view}
      role={props.isAlert ? 'alertdialog' : undefined}
      aria-label={props.title}
      tabIndex={props.autofocus ? -1 : undefined}
      onCancel={event => {
        event.preventDefault();
        props.cancel?.();
      }}
      // Browsers let a dialog be closed by force, with a few presses in a row. What it asks is still to be answered.
      onClose={() => dialog.current?.showModal()}
    >
      {props.children}
      {props.isLight && (
        <button
          type="button"
          class="beside"
          aria-label={text('tarvik.common.Cancel')}
          onClick={props.cancel}
        />
      )}
    </dialog>
  );
}
