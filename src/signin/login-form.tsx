import { computed, signal } from '@preact/signals';
import { Server } from 'lucide-preact';
import { Button } from '../controls/button';
import { type Option, SelectField, TextField, ToggleField } from '../controls/fields';
import { Logo } from '../controls/logo';
import { BackButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { isNative, isWindowsPhone, logout } from '../shell/device';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { type Screen, type Transition, viewport } from '../shell/viewport';
import { SignInRefused, signIn } from './authenticate';
import { readDirectorySettings } from './login-configuration';
import { saveSettings } from './settings-store';
import type { ConnInfo } from './user-store';

/** Preferences of a user who is new on this device. */
const newUserDefaults = {
  OpenIn: 2,
  NumberEntry: 1,
  SearchLimit: 25,
  DisplayNonWorkDays: true,
  AutoCopyTSOnSubmit: true,
};

/** Leads a phone's user back to the server's address. A browser has its page from there, so it has no such way. */
export const ServerButton = ({ onClick }: { onClick: () => void }) =>
  isNative() ? (
    <Button item="backButton" onClick={onClick}>
      <Server /> {text('common.Server')}
    </Button>
  ) : null;

/** The form for user id and password. What was typed goes with it. */
export class LoginForm implements Screen {
  readonly view = 'loginform';
  readonly once = true;

  readonly userId = signal(settings.UserId ?? '');
  readonly password = signal('');
  readonly database = signal('');
  readonly useWinAuth = signal(false);

  /** The Windows account that the gateway has let in, while it is the one to sign in with. */
  readonly account = computed(() => (this.useWinAuth.value ? settings.DomainLogin : undefined));
  /** Newer gateways have the directory ask for the password itself. */
  readonly needsPassword = computed(
    () => !this.account.value && !(this.useWinAuth.value && isGatewayAtLeast('1.7.2')),
  );
  readonly offersWinAuth = computed(
    () => Boolean(settings.DomainLogin) || (Boolean(settings.CanUseWaad) && isGatewayAtLeast('1.3.2')),
  );

  /** In a browser the form shows before the gateway has told its databases. */
  readonly isComplete = computed(() => Boolean(this.userId.value && this.database.value));
  /** No busy mask keeps the user from typing then, so the form itself offers a way out of a long wait. */
  private readonly hasWaited = signal(false);

  constructor() {
    setTimeout(() => (this.hasWaited.value = true), 5000);
  }

  private answer: (user: ConnInfo | 'back') => void = () => {};

  /** Shows the form until a user has signed in, or wants to go back to the screen before it. */
  ask(transition: Transition = 'none'): Promise<ConnInfo | 'back'> {
    const databases = settings.databases ?? [];
    const picked = settings.DatabasePicked ?? '';
    this.pickDatabase(databases.includes(picked) ? picked : (databases[0] ?? ''));
    viewport.show(this, transition);
    return new Promise(resolve => {
      this.answer = resolve;
    });
  }

  pickDatabase(database: string): void {
    this.database.value = database;
    this.useWinAuth.value = false;
    void readDirectorySettings(
      database,
      () => this.database.value === database && viewport.active.value === this,
    );
  }

  private async onWinAuthToggle(isOn: boolean): Promise<void> {
    this.password.value = '';
    if (this.account.value) this.userId.value = this.account.value.userName;
    if (isOn && isWindowsPhone() && !settings.DomainLogin && isGatewayAtLeast('1.7.2')) {
      this.useWinAuth.value = false;
      await showMessage({ text: text('common.login.msg.InvalidAuthWindowsPhone') });
    }
  }

  async onLoginCommand(): Promise<void> {
    // Phones' keyboards put a blank behind a word that they suggest.
    this.userId.value = this.userId.value.trim();
    if (!this.isComplete.value) return;
    const credentials = {
      userId: this.userId.value,
      password: this.password.value,
      database: this.database.value,
      integrated: this.useWinAuth.value,
    };
    await this.rememberUser();
    try {
      this.answer(await signIn(credentials));
    } catch (failure) {
      if (!(failure instanceof SignInRefused)) throw failure;
      await showMessage({ text: failure.message });
    }
  }

  /** The next start offers the same user and database, whatever the back end says to them now. */
  private async rememberUser(): Promise<void> {
    const isNew = settings.UserId !== this.userId.value || settings.DatabasePicked !== this.database.value;
    if (isNew) Object.assign(settings, newUserDefaults);
    settings.UserId = this.userId.value;
    settings.DatabasePicked = this.database.value;
    settings.useIntegratedSecurity = this.useWinAuth.value;
    await saveSettings();
  }

  private listDatabases(): Option[] {
    if (!this.database.value) return [{ value: '', text: text('common.LoadingDb') }];
    return (settings.databases ?? []).map(name => ({ value: name, text: name }));
  }

  readonly draw = () => (
    <>
      <TitleBar
        title={text('common.login.Login')}
        left={
          settings.DomainLogin ? (
            <BackButton item="backButton" onClick={() => this.answer('back')} />
          ) : (
            <ServerButton onClick={() => this.answer('back')} />
          )
        }
      />
      <form class="form" onSubmit={event => event.preventDefault()}>
        <Logo />
        <fieldset>
          <TextField
            name="userId"
            item="txtUserId"
            label={text('tarvik.settings.UserId')}
            value={this.userId}
            disabled={this.account.value !== undefined}
            autocomplete="username"
            // Otherwise the password is still to come.
            onEnter={this.needsPassword.value ? undefined : () => this.onLoginCommand()}
          />
          {this.needsPassword.value && (
            <TextField
              name="password"
              item="txtPassword"
              type="password"
              label={text('common.settings.Password')}
              value={this.password}
              autocomplete="current-password"
              onEnter={() => this.onLoginCommand()}
            />
          )}
          <SelectField
            name="database"
            item="databaseSelector"
            label={text('common.settings.Database')}
            value={this.database}
            options={this.listDatabases()}
            onChange={database => this.pickDatabase(database)}
          />
          {this.offersWinAuth.value && (
            <ToggleField
              name="useWinAuth"
              item="toggleWinAuth"
              label={text('common.settings.WindowsAuth')}
              value={this.useWinAuth}
              onChange={isOn => this.onWinAuthToggle(isOn)}
            />
          )}
        </fieldset>
        <Button
          item="loginButton"
          look="action"
          disabled={!this.isComplete.value}
          onClick={() => this.onLoginCommand()}
        >
          {text('common.login.Login')}
        </Button>
        {this.hasWaited.value && !this.database.value && (
          <Button item="tryAgain" look="link" onClick={() => logout()}>
            Try again
          </Button>
        )}
      </form>
    </>
  );
}
