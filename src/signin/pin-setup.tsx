import { signal } from '@preact/signals';
import { Lines } from '../controls/lines';
import { TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { getAppTitle } from '../shell/settings';
import { type Transition, viewport } from '../shell/viewport';
import { wait } from '../shell/wait';
import { Keypad, PinPad } from './pin-pad';

/** Has the user choose a PIN by typing it twice. */
export async function setUpPin(transition: Transition = 'none'): Promise<string> {
  const pad = new PinPad();
  const isConfirming = signal(false);
  viewport.show(
    {
      view: 'pinsetpanel',
      once: true,
      draw: () => (
        <>
          <TitleBar title={getAppTitle()} />
          <div class="pin">
            <p data-item={isConfirming.value ? 'pintextConfirm' : 'pintext'}>
              <Lines text={text(isConfirming.value ? 'tarvik.login.ConfirmPin' : 'tarvik.login.EnterPin')} />
            </p>
            <Keypad pad={pad} />
          </div>
        </>
      ),
    },
    transition,
  );
  for (;;) {
    isConfirming.value = false;
    const pin = await pad.read();
    // Long enough to see the fourth digit arrive before the boxes are empty again.
    await wait(700);
    isConfirming.value = true;
    if ((await pad.read()) === pin) {
      await wait(300);
      return pin;
    }
    await showMessage({
      title: text('tarvik.login.PinMisMatchTitle'),
      text: text('tarvik.login.PinMisMatchText'),
    });
  }
}
