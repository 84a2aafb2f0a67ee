import { Cancelled } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { insist } from './failures';
import { NoAnswer } from './http';
import { Refused, SessionOver } from './reply';

/** What the sign-in does for requests that find the door shut. */
export interface SessionKeeper {
  /** Has the user sign in again. Resolves when there is a new session. */
  renew(): Promise<void>;
}

let keeper: SessionKeeper | undefined;
let renewal: Promise<void> | undefined;

export function keepSession(by: SessionKeeper): void {
  keeper = by;
}

/** The gateway didn't take the Windows account with which the user has signed in, or came to its door. */
const isAccountRefused = (failure: unknown) =>
  failure instanceof Refused &&
  failure.code === '401' &&
  Boolean(settings.AuthInfo?.integrated || settings.DomainLogin);

/** Whether a failure speaks of whom the request came from, and not of what it asked for. */
const isAboutUser = (failure: unknown) =>
  failure instanceof SessionOver ||
  isAccountRefused(failure) ||
  (failure instanceof NoAnswer && failure.reason === 'unauthorized');

/** When a refused account was let in again after all. */
let letInAt = Number.NEGATIVE_INFINITY;

/**
 * Whether a new session may help. A refused account can be a passing trouble, or have another password by now. One that
 * was let in less than a minute ago has no right to what was asked for.
 */
const isSessionOver = (failure: unknown) =>
  failure instanceof SessionOver || (isAccountRefused(failure) && performance.now() - letInAt > 60_000);

/** Waits for a new session, if that is what the request lacked. Any other failure is thrown on. */
async function recover(failure: unknown, sessionID: string): Promise<void> {
  if (!isAboutUser(failure) || !keeper) throw failure;
  // An answer can be so late that the session has been renewed since: it says nothing about the new one.
  if (settings.sessionID !== sessionID) return;
  if (!renewal && !isSessionOver(failure)) throw failure;
  const isRefused = isAccountRefused(failure);
  // One renewal at a time: whoever finds the session over meanwhile waits for the same one.
  renewal ??= keeper.renew().finally(() => {
    renewal = undefined;
  });
  await renewal;
  if (isRefused) letInAt = performance.now();
}

/**
 * Sends a request that changes nothing. If the session is over, it is sent once more after the renewal; if nobody
 * answers, whenever the user wants to try again.
 */
export async function readInSession<T>(send: () => Promise<T>, ask = insist): Promise<T> {
  const { sessionID } = settings;
  try {
    return await ask(send);
  } catch (failure) {
    await recover(failure, sessionID);
    return readInSession(send, ask);
  }
}

/**
 * Sends a request that changes something, never twice. If the session is over, whoever saves finds the screen as it
 * was after the renewal, and saves again.
 */
export async function writeInSession<T>(send: () => Promise<T>): Promise<T> {
  const { sessionID } = settings;
  try {
    return await send();
  } catch (failure) {
    await recover(failure, sessionID);
    throw new Cancelled();
  }
}
