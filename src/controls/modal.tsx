import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

/** A dialog over everything else, open while it is drawn. Escape and the phone's back gesture do what `cancel` says. */
export function Modal(props: {
  view: string;
  class: string;
  cancel?: () => void;
  children: ComponentChildren;
}) {
  const dialog = useRef<HTMLDialogElement>(null);
  useLayoutEffect(() => {
    const element = dialog.current!;
    element.showModal();
    return () => element.close();
  }, []);
  return (
    <dialog
      ref={dialog}
      class={props.class}
      data-view={props.view}
      onCancel={event => {
        event.preventDefault();
        props.cancel?.();
      }}
      // Browsers let a dialog be closed by force, with a few presses in a row. What it asks is still to be answered.
      onClose={() => dialog.current?.showModal()}
    >
      {props.children}
    </dialog>
  );
}
