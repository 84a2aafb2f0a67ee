import type { ComponentChildren } from 'preact';
import { begin } from '../shell/load-mask';

interface ButtonProps {
  /** The item id, by which tests and support staff name the button. */
  item: string;
  /**
   * `action` is the one thing a screen suggests; `decline` does what can't be undone; `link` looks like text; `icon`
   * holds only a drawing.
   */
  look?: 'plain' | 'action' | 'decline' | 'link' | 'icon';
  /** Says what a button without words does. */
  label?: string;
  disabled?: boolean;
  /** Has the focus when its dialog opens. */
  autofocus?: boolean;
  onClick: () => void;
  children: ComponentChildren;
}

export function Button({ item, look = 'plain', label, disabled, autofocus, onClick, children }: ButtonProps) {
  return (
    <button
      type="button"
      class={`button ${look}`}
      data-item={item}
      aria-label={label}
      disabled={disabled}
      autofocus={autofocus}
      // Handlers often answer a question, and would take the event for the answer.
      onClick={() => begin(onClick)}
    >
      {children}
    </button>
  );
}
