/*
 * Leads a user through changing the PIN: proof of identity first, then the new PIN, then storing
 * both together. openPinChange runs these steps in order, and each needs the result of the one
 * before, so a cancelled step ends the rest without storing anything. PasswordForm is shown only
 * where no directory vouches for the user.
 */
import { useSignal } from '@preact/signals';
import { Button } from '../controls/button';
import { TextField } from '../controls/fields';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { showLoadMask } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { ask, viewport } from '../shell/viewport';
import { usesDirectory } from '../signin/authenticate';
import { refreshConfiguration } from '../signin/configuration';
import { keepUser } from '../signin/kept-user';
import { changePin } from '../signin/pin-setup';
import { provePassword } from '../signin/prove-password';
import type { ConnInfo } from '../signin/user-store';

function PasswordForm({ answer }: { answer: (user: ConnInfo | undefined) => void }) {
  const password = useSignal('');
  // Enter in the field calls this as well, so the disabled button alone wouldn't keep an empty
  // password out.
  const prove = async () => {
    // A wrong password costs the PIN, and nobody means an empty one.
    if (!password.value) return;
    const user = await provePassword(password.value);
    // After a failed proof the form stays open without an answer; emptying the signal clears the
    // field and disables the button again.
    if (user) answer(user);
    else password.value = '';
  };
  return (
    <>
      <TitleBar
        title={text('common.settings.ChangePin')}
        left={<CancelButton item="cancelPasswordChangePin" onClick={() => answer(undefined)} />}
        right={
          <Button item="donePasswordChangePin" look="action" disabled={!password.value} onClick={prove}>
            {text('common.Done')}
          </Button>
        }
      />
      <div class="form">
        <p data-item="changePinText">{text('common.settings.EnterYourCurrentPassword')}</p>
        <fieldset>
          <TextField
            name="password"
            item="txtPasswordChangePin"
            type="password"
            label={text('common.settings.Password')}
            value={password}
            autocomplete="current-password"
            onEnter={prove}
          />
        </fieldset>
      </div>
    </>
  );
}

/** Who wants another PIN proves first who they are: with the password, or through the firm's directory. */
const proveUser = () =>
  usesDirectory(Boolean(settings.useIntegratedSecurity))
    ? provePassword('')
    : ask<ConnInfo | undefined>(
        'passwordFormChangePin',
        answer => <PasswordForm answer={answer} />,
        'slideLeft',
      );

export async function openPinChange(): Promise<void> {
  // Has to be read before the proof, which may put its own form in place of this screen.
  const before = viewport.active.value!;
  try {
    const user = await proveUser();
    // Not waited for, so the user can choose the PIN while the configuration is being fetched.
    if (user) void refreshConfiguration();
    const pin = user && (await changePin());
    if (pin) await showLoadMask('', () => keepUser(user, pin), 'never');
  } finally {
    // Runs on success, cancel and failure alike; an error still reaches the caller afterwards.
    viewport.show(before, 'slideRight');
  }
}
