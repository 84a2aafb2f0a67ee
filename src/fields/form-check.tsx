import { useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { leaveField } from '../controls/fields';
import { messages } from '../shell/message-box';

/** What keeps a form from being saved, one line for each thing. */
const MissingLines = ({ lines }: { lines: readonly string[] }) =>
  lines.length > 0 ? (
    <div class="missing" role="alert" data-item="errPanel">
      <ul>
        {lines.map(line => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </div>
  ) : null;

/**
 * Looks over a form before what it holds is taken. What is missing stands at its top, and the user is led there: the
 * form's own element needs the `ref`.
 */
export function useFormCheck() {
  const ref = useRef<HTMLDivElement>(null);
  const missing = useSignal<readonly string[]>([]);
  return {
    ref,
    missing: <MissingLines lines={missing.value} />,
    isComplete(findMissing: () => readonly string[]): boolean {
      leaveField();
      // The field has just said what is wrong with it.
      if (messages.value.length > 0) return false;
      missing.value = findMissing();
      if (missing.value.length > 0) ref.current!.scrollTo({ top: 0 });
      return missing.value.length === 0;
    },
  };
}
