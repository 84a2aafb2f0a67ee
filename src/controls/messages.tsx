import { signal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { text } from '../localization/text';
import { type MessageButton, showMessage } from '../shell/message-box';
import { hasUnsaved } from '../shell/unsaved';
import { Button } from './button';

/** Ready-made boxes. Each answers with the id of its button. */

const ok = (): MessageButton => ({ id: 'ok', text: text('tarvik.common.OK') });
const cancel = (): MessageButton => ({ id: 'cancel', text: text('tarvik.common.Cancel') });

/** How long a box that fades can be read, in milliseconds. */
const readingTime = 5000;

function Fading({ fade }: { fade: () => void }) {
  const mark = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    const box = mark.current!.closest('dialog')!;
    const timer = setTimeout(fade, readingTime);
    box.addEventListener('click', fade);
    return () => {
      clearTimeout(timer);
      box.removeEventListener('click', fade);
    };
  }, [fade]);
  return <span ref={mark} hidden />;
}

/** A message that goes by itself, or with a tap anywhere on it. No screen needs it yet. */
export const alertfade = (message: string, title?: string, buttons: MessageButton[] = []) =>
  showMessage({
    title,
    text: message,
    buttons,
    content: answer => <Fading fade={() => answer(buttons[0]?.id ?? 'ok')} />,
  });

/** Has the user answer a question with yes or no. */
export async function confirm(question: string): Promise<boolean> {
  const answer = await showMessage({
    title: text('common.login.TarvikOstrel'),
    text: question,
    buttons: [
      { id: 'yes', text: text('tarvik.common.YES') },
      { id: 'no', text: text('tarvik.common.NO') },
    ],
  });
  return answer === 'yes';
}

/** Asks before the end of the run takes what hasn't been saved. */
export async function confirmExit(): Promise<boolean> {
  const answer = await showMessage({
    text: text('common.msg.ConfirmExitUnsaved'),
    buttons: [{ id: 'yes', text: text('tarvik.common.Exit') }, cancel()],
  });
  return answer === 'yes';
}

/** Whether the user may start anew, which they have asked for: not if they would rather keep what isn't saved. */
export const mayStartAnew = async () => !hasUnsaved() || (await confirmExit());

/** Makes sure that the user wants what can't be undone. The button says what that is, and Return alone does nothing. */
export async function confirmDecline(action: string): Promise<boolean> {
  const answer = await showMessage({
    title: '',
    text: '',
    label: action,
    buttons: [],
    escape: 'cancel',
    content: answer => (
      <div class="action-sheet">
        <Button item="confirm" look="decline" onClick={() => answer('confirm')}>
          {action}
        </Button>
        <Button item="cancel" autofocus onClick={() => answer('cancel')}>
          {text('tarvik.common.Cancel')}
        </Button>
      </div>
    ),
  });
  return answer === 'confirm';
}

/** Asks for a text, which is absent when the user cancels. No screen needs it yet. */
export async function prompt(message: string, title?: string, value = ''): Promise<string | undefined> {
  const typed = signal(value);
  const answer = await showMessage({
    title,
    text: message,
    buttons: [ok(), cancel()],
    content: () => (
      <fieldset>
        <textarea
          name="prompt"
          aria-label={message}
          value={typed}
          onInput={event => (typed.value = event.currentTarget.value)}
        />
      </fieldset>
    ),
  });
  return answer === 'ok' ? typed.value : undefined;
}
