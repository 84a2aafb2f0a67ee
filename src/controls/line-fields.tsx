import { ChevronRight } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { begin } from '../shell/load-mask';
import { fieldClass } from './fields';

/** Fields that nobody types into. The sign-in has none of them, so they aren't loaded with its own. */

interface LineProps {
  item: string;
  label: string;
  /** Whether what it holds has the whole width, below the label. */
  isLong?: boolean;
  children: ComponentChildren;
}

/** A line that the user can only read. */
export const ReadOnlyField = ({ item, label, isLong, children }: LineProps) => (
  <div class={isLong ? 'field long' : 'field'} data-item={item}>
    <span>{label}</span>
    <output role="none">{children}</output>
  </div>
);

/** A line that leads to another screen, with what was chosen there. */
export const ChevronField = (
  props: Omit<LineProps, 'children'> & {
    isRequired?: boolean;
    children?: ComponentChildren;
    onClick: () => void;
  },
) => (
  <button
    type="button"
    class={`${fieldClass(props.isRequired)} chevron`}
    data-item={props.item}
    onClick={() => begin(props.onClick)}
  >
    <span>{props.label}</span>
    <output role="none">{props.children}</output>
    <ChevronRight />
  </button>
);
