/*
 * Asks for a Windows account and tries it out on the gateway. The form's promise settles with what
 * is passed to `answer`: 'open' once `readLoginConfig` has succeeded with the account, 'server'
 * when the user would rather change the address. Form and request share `settings.DomainLogin`,
 * which is set just before the try and cleared again when the gateway refuses it, so that a
 * refusal leaves the form waiting for another try.
 */
import { useSignal } from '@preact/signals';
import { Button } from '../controls/button';
import { TextField } from '../controls/fields';
import { Logo } from '../controls/logo';
import { TitleBar } from '../controls/title-bar';
import { learnServerVersion } from '../data/version-probe';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { ask } from '../shell/viewport';
import { readLoginConfig } from './login-configuration';
import { ServerButton } from './login-form';
import { isDeviceAllowed } from './passcode';

function DomainLoginForm({ answer }: { answer: (outcome: 'open' | 'server') => void }) {
  const userName = useSignal('');
  const password = useSignal('');
  const domain = useSignal('');
  const isComplete = Boolean(userName.value && password.value && domain.value);

  const logIn = async () => {
    // Enter in the domain field gets here without the button, so its disabled state alone would
    // not hold back an incomplete form.
    if (!isComplete) return;
    // Blanks around the user name and the domain are dropped, but the password goes as typed,
    // since a blank may belong to it.
    const account = {
      userName: userName.value.trim(),
      password: password.value,
      domain: domain.value.trim(),
    };
    await learnServerVersion();
    if (!(await isDeviceAllowed())) return;
    // Set before the call, because `readLoginConfig` reads it too: with an account present it
    // turns `CanUseWaad` off.
    settings.DomainLogin = account;
    if (await readLoginConfig()) return answer('open');
    // False means that the gateway answered 401, so the account must not stay behind for later
    // requests.
    settings.DomainLogin = undefined;
    await showMessage({
      title: text('common.login.InvalidCredentials'),
      text: text('common.login.msg.InvalidCredentials'),
    });
  };

  return (
    <>
      <TitleBar title={text('common.login.Login')} left={<ServerButton onClick={() => answer('server')} />} />
      <div class="form">
        <Logo />
        <fieldset>
          <TextField
            name="userId"
            item="txtUserId"
            label={text('tarvik.settings.UserId')}
            value={userName}
            autocomplete="username"
          />
          <TextField
            name="password"
            item="txtPassword"
            type="password"
            label={text('common.settings.Password')}
            value={password}
            autocomplete="current-password"
          />
          <TextField
            name="domain"
            item="txtDomain"
            label={text('common.Domain')}
            value={domain}
            onEnter={logIn}
          />
        </fieldset>
        <Button item="loginButton" look="action" disabled={!isComplete} onClick={logIn}>
          {text('common.login.Login')}
        </Button>
      </div>
    </>
  );
}

/**
 * A gateway behind Windows authentication tells nothing before it has let a Windows account in. The account that it
 * takes goes with every request from then on, so a former one is dropped here.
 */
export function logInToDomain(): Promise<'open' | 'server'> {
  settings.DomainLogin = undefined;
  return ask('domainloginform', answer => <DomainLoginForm answer={answer} />, 'slideRight');
}
