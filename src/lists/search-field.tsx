import type { Ref, TargetedEvent } from 'preact';
import { isStillIn } from '../controls/fields';
import { getTouch } from '../controls/touch';
import { text } from '../localization/text';
import { onSight } from './on-sight';
import type { Rows } from './row-list';

/** The tap that leaves the field does its own work first: the busy mask would catch it. */
const searchDelay = 500;

interface SearchFieldProps {
  ref?: Ref<HTMLInputElement>;
  name: string;
  item: string;
  /** Says what is sought, where that isn't plain to see. */
  label?: string;
  rows: Pick<Rows<unknown>, 'typed' | 'areCurrent' | 'search'>;
  disabled?: boolean;
  /** Whether a tap on a row that ends the typing is only for that, since the search may take the row away. */
  isTapSpent?: boolean;
  /** Whether the rows needn't be asked for, and follow each letter. */
  isAtHand?: boolean;
}

/** Searches a list when the user leaves the field, unless all its rows are at hand. */
export function SearchField(props: SearchFieldProps) {
  const { ref, name, item, label = text('common.Search'), rows, disabled, isTapSpent, isAtHand } = props;
  const leave = (event: TargetedEvent<HTMLInputElement>) => {
    if (isStillIn(event)) return;
    const { currentTarget } = event;
    const touch = getTouch();
    // Who asks for more rows wants more of these.
    if (rows.areCurrent() || touch?.element.closest('[data-item=more]')) return;
    if (touch && isTapSpent) touch.isSpent = true;
    // The tap may have led to where nothing is sought, or to a search.
    const search = () => currentTarget.disabled || rows.areCurrent() || rows.search();
    const searchLater = (): unknown =>
      // If the tap has led to another screen, the busy mask would take what the user types there.
      setTimeout(() => (getTouch()?.isHeld ? searchLater() : onSight(currentTarget, search)), searchDelay);
    searchLater();
  };
  return (
    <input
      ref={ref}
      class="search"
      type="search"
      name={name}
      data-item={item}
      placeholder={label}
      aria-label={label}
      disabled={disabled}
      value={rows.typed}
      onInput={event => {
        rows.typed.value = event.currentTarget.value;
        if (isAtHand) void rows.search();
      }}
      onBlur={leave}
      onKeyDown={event => {
        if (event.key !== 'Enter') return;
        // No tap is under way, so nothing has to be waited for.
        void rows.search();
        event.currentTarget.blur();
      }}
    />
  );
}
