import { effect, useSignal } from '@preact/signals';
import { useEffect, useLayoutEffect } from 'preact/hooks';
import installation from '../../installation.json';
import { Button } from '../controls/button';
import { TextField } from '../controls/fields';
import { Logo } from '../controls/logo';
import { TitleBar } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import { NoAnswer, send } from '../data/http';
import { Refused } from '../data/reply';
import { isServerAddress } from '../data/server-address';
import { text } from '../localization/text';
import { openLinkInNewWindow } from '../shell/link';
import { Cancelled, showLoadMask } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { coreSettings, getAppTitle, settings } from '../shell/settings';
import { deviceStorage } from '../shell/storage';
import { ask, type Transition } from '../shell/viewport';
import { readGateway } from './login-configuration';
import { hasPasscodeWarning, rememberPasscodeWarning } from './passcode';
import { saveSettings } from './settings-store';

/** Whether anything at all answers at the address. */
async function isReachable(address: string, signal: AbortSignal): Promise<boolean> {
  try {
    const { status } = await send(address, { method: 'HEAD', signal });
    return status >= 200 && status < 300;
  } catch (failure) {
    if (failure instanceof NoAnswer) return false;
    throw failure;
  }
}

/** Takes a typed address, and resolves true when the gateway there has told how to sign in. */
async function onServerBttnTap(address: string): Promise<boolean> {
  const isValid = address !== '' && isServerAddress(address);
  if (address !== '' && !isValid) {
    coreSettings.serverUrl = '';
    await saveSettings();
  }
  const reach = () =>
    showLoadMask(text('common.PleaseWait'), signal => isReachable(address, signal), 'at once');
  if (!isValid || !(await reach())) {
    await showMessage({ text: text('tarvik.login.ValidUrl') });
    return false;
  }

  // The Windows account of one gateway is nothing that another one may see.
  settings.DomainLogin = undefined;
  const before = coreSettings.serverUrl;
  coreSettings.serverUrl = address;
  try {
    if (!(await readGateway(true))) return false;
  } catch (failure) {
    // A gateway that refuses is one all the same, and says itself what is wrong.
    if (failure instanceof Refused) throw failure;
    const isCancelled = failure instanceof Cancelled;
    coreSettings.serverUrl = isCancelled ? before : '';
    await saveSettings();
    if (!isCancelled) await showMessage({ text: text('common.msg.ServiceUnavailableCheckUrl') });
    return false;
  }
  // Only now has the address proved to be a gateway, so only now goes what the app kept of another one.
  const isWarned = hasPasscodeWarning();
  deviceStorage.clear();
  if (isWarned) rememberPasscodeWarning();
  coreSettings.compatibilityModeMessageShown = false;
  settings.UserId = undefined;
  await saveSettings();
  return true;
}

function ServerUrl({ connected, readStored }: { connected: () => void; readStored: boolean }) {
  const address = useSignal(coreSettings.serverUrl ?? '');
  // A link may bring the address while the screen is open. Taken over at once: later it would undo what is typed since.
  useLayoutEffect(
    () =>
      effect(() => {
        if (coreSettings.serverUrl) address.value = coreSettings.serverUrl;
      }),
    [address],
  );
  const connect = async () => {
    const typed = address.value;
    if (await onServerBttnTap(typed)) connected();
    else address.value = typed;
  };
  useEffect(() => {
    if (readStored) {
      readGateway().then(mayGoOn => mayGoOn && connected(), reportFailure);
    }
  }, [readStored, connected]);

  return (
    <>
      <TitleBar
        title={getAppTitle()}
        right={
          <Button item="serverConnectBttn" look="action" onClick={connect}>
            {text('common.Connect')}
          </Button>
        }
      />
      <div class="form">
        <Logo />
        <fieldset>
          <TextField
            name="serverUrl"
            item="txtServerUrl"
            type="url"
            label={text('common.ServerUrl')}
            value={address}
            onEnter={connect}
          />
        </fieldset>
        <p class="note">{text('common.login.msg.SeeAdminForUrlCRM')}</p>
        <Button
          item="serverUrlHelpViewButton"
          look="link"
          onClick={() => openLinkInNewWindow(installation.connectionHelpUrl)}
        >
          {text('common.ConnectionHelp')}
        </Button>
      </div>
    </>
  );
}

/**
 * Shows the screen on which a phone learns where the gateway is, until one has told how to sign in. With
 * `readStored` it asks the stored address at once, and the user only sees the screen when that fails.
 */
export const connectToServer = (transition: Transition, readStored = false) =>
  ask('serverurl', connected => <ServerUrl connected={connected} readStored={readStored} />, transition);
