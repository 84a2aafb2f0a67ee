import { useSignal } from '@preact/signals';
import { Fragment } from 'preact';
import { useEffect } from 'preact/hooks';
import { text } from '../localization/text';
import { openLinkInNewWindow } from '../shell/link';
import { waits } from '../shell/load-mask';
import { type Message, messages } from '../shell/message-box';
import { cover } from '../shell/viewport';
import { Button } from './button';
import { Lines } from './lines';
import { Modal } from './modal';

function MessageBox({ message }: { message: Message }) {
  const { link } = message;
  const buttons = message.buttons ?? [{ id: 'ok', text: text('tarvik.common.OK') }];
  return (
    <Modal view="messagebox" class="message-box">
      {message.title && (
        <h2>
          <Lines text={message.title} />
        </h2>
      )}
      <p>
        <Lines text={message.text} />
      </p>
      {message.content?.(message.answer)}
      {link && (
        <Button item="err_url_link" look="link" onClick={() => openLinkInNewWindow(link)}>
          {link}
        </Button>
      )}
      <footer>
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

/** The busy mask. It catches taps at once, and shows when there is something to wait for. */
function LoadMask() {
  // What the user has been told to wait for stays, whatever else the app waits for meanwhile.
  const wait = waits.value.find(({ message }) => message) ?? waits.value.at(-1);
  const isBusy = wait !== undefined;
  const isLong = useSignal(false);
  useEffect(() => {
    if (!isBusy) return;
    const timer = setTimeout(() => (isLong.value = true), shortWait);
    return () => {
      clearTimeout(timer);
      isLong.value = false;
    };
  }, [isBusy, isLong]);

  if (!wait) return null;
  if (!isLong.value) return <div class="tap-catcher" />;
  return (
    <Modal view="loadmask" class="load-mask" cancel={wait.cancel?.tap}>
      <div class="spinner" />
      <p role="status">{wait.message}</p>
      {wait.cancel && (
        <Button item="cancelSpinnerId" look="plain" onClick={wait.cancel.tap}>
          {wait.cancel.text}
        </Button>
      )}
    </Modal>
  );
}

/** What lies over every screen: a cover, the busy mask, and above them one message box at a time. */
export function Overlays() {
  const message = messages.value[0];
  const screen = cover.value;
  return (
    <>
      {screen && (
        <Modal view={screen.view} class="cover">
          {screen.draw()}
        </Modal>
      )}
      {/* The dialog that opened last is on top, so the others open anew when a cover comes. */}
      <Fragment key={screen}>
        <LoadMask />
        {message && <MessageBox key={message} message={message} />}
      </Fragment>
    </>
  );
}
