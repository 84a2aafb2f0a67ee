import { signal } from '@preact/signals';
import { TextLines } from '../controls/text-lines';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { getAppTitle } from '../shell/settings';
import { type Transition, viewport } from '../shell/viewport';
import { wait } from '../shell/wait';
import { Keypad, PinPad } from './pin-pad';

/** Shows the keypad until the same PIN was typed twice. Where the user has a PIN already, they may keep that. */
async function choosePin(
  words: { title: string; enter: string; confirm: string },
  transition: Transition,
  keepOld?: () => void,
): Promise<string> {
  const pad = new PinPad();
  const isConfirming = signal(false);
  const cancel = keepOld && <CancelButton item="doCancel" onClick={keepOld} />;
  viewport.show(
    {
      view: 'pinsetpanel',
      once: true,
      draw: () => (
        <>
          <TitleBar title={words.title} left={cancel} />
          <div class="pin">
            <p data-item={isConfirming.value ? 'pintextConfirm' : 'pintext'}>
              <TextLines text={isConfirming.value ? words.confirm : words.enter} />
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

/** Has a new user choose a PIN. */
export const setUpPin = () =>
  choosePin(
    {
      title: getAppTitle(),
      enter: text('tarvik.login.EnterPin'),
      confirm: text('tarvik.login.ConfirmPin'),
    },
    'none',
  );

/** Has the user choose another PIN. Undefined when they keep the one that they have. */
export const changePin = () =>
  new Promise<string | undefined>(resolve => {
    const words = {
      title: text('common.settings.ChangePin'),
      enter: text('common.settings.EnterYourPin'),
      confirm: text('common.settings.ConfirmYourNewPin'),
    };
    void choosePin(words, 'slideLeft', () => resolve(undefined)).then(resolve);
  });
