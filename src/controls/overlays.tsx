import { useSignal } from '@preact/signals';
import { Fragment } from 'preact';
import { useEffect } from 'preact/hooks';
import { text } from '../localization/text';
import { openLinkInNewWindow } from '../shell/link';
import { giveUpWaits, shownWait, type Wait } from '../shell/load-mask';
import { type Message, messages } from '../shell/message-box';
import { cover } from '../shell/viewport';
import { Button } from './button';
import { Modal } from './modal';
import { inOneLine, TextLines } from './text-lines';

function MessageBox({ message }: { message: Message }) {
  const { link } = message;
  const buttons = message.buttons ?? [{ id: 'ok', text: text('tarvik.common.OK') }];
  const words = message.label ?? inOneLine(`${message.title} ${message.text}`);
  const ids = buttons.map(({ id }) => id);
  // Who has only read something is done with it.
  const cancel = message.escape ?? ids.find(id => id === 'cancel' || (id === 'ok' && ids.length === 1));
  return (
    <Modal
      view="messagebox"
      class="message-box"
      title={words}
      isAlert
      cancel={cancel ? () => message.answer(cancel) : undefined}
    >
      {message.title && (
        <h2>
          <TextLines text={message.title} />
        </h2>
      )}
      <p>
        <TextLines text={message.text} />
      </p>
      {message.content?.(message.answer)}
      {link && (
        <Button item="err_url_link" look="link" onClick={() => openLinkInNewWindow(link)}>
          {link}
        </Button>
      )}
      <footer class={buttons[2] && 'pile'}>
        {buttons.map((button, i) => (
          <Button
            key={button.id}
            item={button.id}
            look={i === 0 ? 'action' : 'plain'}
            onClick={() => message.answer(button.id)}
          >
            {button.text}
          </Button>
        ))}
      </footer>
    </Modal>
  );
}

/** Most waits are over before this time, in milliseconds: nothing flashes up for them. */
const shortWait = 300;
/** After this time the user may have lost patience. */
const longWait = 5000;

/** The busy mask. It catches taps at once, and shows when there is something to wait for. */
function LoadMask({ wait }: { wait: Wait }) {
  const { message, wayOut } = wait;
  const waited = useSignal(0);
  useEffect(() => {
    const timers = [shortWait, longWait].map(time => setTimeout(() => (waited.value = time), time));
    return () => timers.forEach(clearTimeout);
  }, [waited]);

  if (waited.value === 0) return <div class="tap-catcher" />;
  const canCancel = wayOut === 'at once' || (wayOut === 'after a while' && waited.value === longWait);
  return (
    <Modal
      view="loadmask"
      class="load-mask"
      title={message || text('common.PleaseWait')}
      autofocus
      cancel={canCancel ? giveUpWaits : undefined}
    >
      <div class="spinner" />
      <p role="status">{message}</p>
      {canCancel && (
        // No `Button`: those do nothing while the user has to wait.
        <button type="button" class="button" data-item="cancelSpinnerId" onClick={giveUpWaits}>
          {text('common.Cancel')}
        </button>
      )}
    </Modal>
  );
}

/** What lies over every screen: a cover, and above it one message box at a time, or else the busy mask. */
export function Overlays() {
  const message = messages.value[0];
  const wait = shownWait.value;
  const screen = cover.value;
  return (
    <>
      {screen && (
        <Modal view={screen.view} class="cover" title={screen.title}>
          {screen.draw()}
        </Modal>
      )}
      {/* The dialog that opened last is on top, so the others open anew when a cover comes. */}
      <Fragment key={screen}>
        {wait && <LoadMask wait={wait} />}
        {message && <MessageBox key={message} message={message} />}
      </Fragment>
    </>
  );
}
