import { effect } from '@preact/signals';
import { text } from '../localization/text';
import { logout } from '../shell/device';
import { Cancelled } from '../shell/load-mask';
import { PartMissing } from '../shell/load-part';
import { TarvikLogger } from '../shell/log';
import { type Box, showMessage } from '../shell/message-box';
import { getAppTitle } from '../shell/settings';
import { isMainViewBehind } from '../shell/viewport';
import { wait } from '../shell/wait';
import { NoAnswer, send } from './http';
import { noReason, Refused, SessionOver } from './reply';

const open = new Map<string, Promise<string>>();

/** Shows a box, unless it is open already: however much fails for one reason, the user reads and answers it once. */
function tell(box: Box): Promise<string> {
  const answer = open.get(box.text) ?? showMessage(box).finally(() => open.delete(box.text));
  open.set(box.text, answer);
  return answer;
}

const reload = { id: 'reload', text: 'Reload' };
const cancel = () => ({ id: 'cancel', text: text('tarvik.common.Cancel') });

/** Has the user read what went wrong, and goes on when they want to try again. */
export async function offerAgain(title: string, message: string): Promise<void> {
  const buttons = [{ id: 'again', text: 'Try again' }, cancel()];
  if ((await tell({ title, text: message, buttons })) === 'cancel') throw new Cancelled();
}

/** Asks for something that a screen needs, and as long as nobody answers, once more whenever the user wants to. */
export async function insist<T>(ask: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await ask();
    } catch (failure) {
      if (!(failure instanceof NoAnswer && failure.reason === 'silent')) throw failure;
      await offerAgain(text('common.Error'), failure.message);
    }
  }
}

/** Whether the gateway has another build than the one that runs: its page names another program then. */
function hasNewBuild(): Promise<boolean> {
  const program = document.querySelector('script[type="module"]')?.getAttribute('src') ?? '';
  return send(window.location.href, { method: 'GET' }).then(
    answer => answer.text.includes(`<title>${document.title}</title>`) && !answer.text.includes(program),
    () => false,
  );
}

const newBuild: Box = {
  title: 'Application Update',
  text: 'This application has just successfully been updated to the latest version. Reload now?',
};

/** Offers the gateway's new build, if there is one, as soon as nothing is open in front of the main view. */
export async function offerNewBuild(): Promise<void> {
  if (!(await hasNewBuild())) return;
  let stopWaiting = () => {};
  await new Promise<void>(resolve => {
    stopWaiting = effect(() => {
      if (!isMainViewBehind()) resolve();
    });
  });
  stopWaiting();
  if ((await tell({ ...newBuild, buttons: [reload, cancel()] })) === reload.id) await logout();
}

/** What the user reads of a failure. */
async function describe(failure: unknown): Promise<Box> {
  const title = text('common.Error');
  if (failure instanceof PartMissing) {
    // The user waits to read what went wrong.
    return !isMainViewBehind() && (await Promise.race([hasNewBuild(), wait(5000)]))
      ? newBuild
      : { title, text: 'A part of the app could not be loaded.' };
  }
  if (failure instanceof SessionOver) return { title: '', text: text('common.login.msg.SessionExpired') };
  if (failure instanceof NoAnswer) {
    return { title: failure.reason === 'broken' ? getAppTitle() : title, text: failure.message };
  }
  // A service's own refusal is an error; a return code comes with a description for the user.
  if (failure instanceof Refused) {
    return { title: failure.code ? getAppTitle() : title, text: failure.message || noReason };
  }
  TarvikLogger.error(failure instanceof Error ? `${failure.stack}` : 'Unknown failure');
  return { title, text: 'Something went wrong. Your last step may not have worked.' };
}

/** Whether things can only get better with a new start of the app. */
const needsStart = (failure: unknown) =>
  failure instanceof PartMissing ||
  failure instanceof SessionOver ||
  (failure instanceof NoAnswer && failure.reason === 'unauthorized');

/**
 * Tells the user of a failure, in the words fixed for its kind. Whoever starts work that can fail handles the
 * failures that mean something to it; all others end here (see `catchFailures`), so no screen repeats these boxes.
 * The screen stays as it is, and the app is only started anew when the user wants that, never over an open form.
 */
export async function reportFailure(failure: unknown): Promise<void> {
  if (failure instanceof Cancelled) return;
  const box = await describe(failure);
  const mayReload = needsStart(failure) && !isMainViewBehind();
  const answer = await tell({ ...box, buttons: mayReload ? [reload, cancel()] : undefined });
  if (answer === reload.id) await logout();
}

/** Starts the app anew, since without what has failed nothing can go on. */
export async function startAnew(failure: unknown): Promise<never> {
  if (!(failure instanceof Cancelled)) await tell({ ...(await describe(failure)), buttons: [reload] });
  return logout();
}

/** Hears of every failure that nobody handled. */
export function catchFailures(): void {
  window.addEventListener('unhandledrejection', event => {
    event.preventDefault();
    void reportFailure(event.reason);
  });
  // Browsers also report here what is no error of the program; that comes without one.
  window.addEventListener('error', ({ error }) => error && void reportFailure(error));
}
