import { text } from '../localization/text';
import { logout } from '../shell/device';
import { Cancelled } from '../shell/load-mask';
import { TarvikLogger } from '../shell/log';
import { showMessage } from '../shell/message-box';
import { getAppTitle } from '../shell/settings';
import { viewport } from '../shell/viewport';
import { NoAnswer } from './http';
import { Refused, SessionOver } from './reply';
import { isRenewing } from './session';

/** Screens on which nothing is open yet, so the user simply tries again. */
const screensToStayOn = ['serverurl', 'pinloginpanel'];

const mayStay = () => isRenewing() || screensToStayOn.includes(viewport.active.value?.view ?? '');

/** An error after which nothing on the screens can be trusted: its OK starts the app anew. */
async function showAlertErrorRefreshApp(message: string) {
  await showMessage({ title: text('common.Error'), text: message });
  await logout();
}

/**
 * Tells the user of a failure, in the words fixed for its kind. Whoever starts work that can fail handles the
 * failures that mean something to it; all others end here (see `catchFailures`), so no screen repeats these boxes.
 */
export async function reportFailure(failure: unknown): Promise<void> {
  if (failure instanceof Cancelled) return;
  if (failure instanceof NoAnswer) {
    if (failure.reason === 'broken') {
      await showMessage({ text: text('common.msg.OstrelError500') });
    } else if (failure.reason === 'unauthorized') {
      await showAlertErrorRefreshApp(text('common.msg.InvalidCredentials'));
    } else if (mayStay()) {
      await showMessage({ title: text('common.Error'), text: text('common.msg.NoResponseMessage') });
    } else {
      await showAlertErrorRefreshApp(text('common.msg.NoResponseMessage'));
    }
  } else if (failure instanceof SessionOver) {
    await showMessage({ title: '', text: text('common.login.msg.SessionExpired') });
    await logout();
  } else if (failure instanceof Refused) {
    // A service's own refusal is an error; a return code comes with a description for the user.
    await showMessage({ title: failure.code ? getAppTitle() : text('common.Error'), text: failure.message });
  } else {
    TarvikLogger.error(failure instanceof Error ? `${failure.stack}` : 'Unknown failure');
  }
}

/** Hears of every failure that nobody handled. */
export function catchFailures(): void {
  window.addEventListener('unhandledrejection', event => {
    event.preventDefault();
    void reportFailure(event.reason);
  });
}
