import { text } from '../localization/text';

/** Every request to the gateway is given up after this time. */
const timeout = 90_000;

const reasons = {
  silent: () => 'There was no response from the server.',
  broken: () => text('common.msg.OstrelError500'),
  unauthorized: () => text('common.msg.InvalidCredentials'),
};

/**
 * Nothing came back that the app could use: silence, a back end that broke down, or a door that stayed shut. The
 * message is for the user.
 */
export class NoAnswer extends Error {
  constructor(readonly reason: keyof typeof reasons = 'silent') {
    super(reasons[reason]());
  }
}

export interface Answer {
  status: number;
  text: string;
}

const whole = (url: string) => new URL(url, window.location.href);

/** Has the browser take what a request carries to no other server, wherever the one that was asked sends it. */
const stay = (url: string): RequestInit =>
  whole(url).origin === window.location.origin ? { mode: 'same-origin' } : { redirect: 'error' };

/**
 * Whether the server that was asked has answered. It may lead on to its own secure address. Phones send requests in a
 * way of their own, which follows every redirect; so the first one to a gateway, for its version, holds no secret.
 */
function isFrom(url: string, answered: string): boolean {
  const asked = whole(url);
  const { origin, protocol, hostname } = new URL(answered, asked);
  const isSecured = asked.protocol === 'http:' && protocol === 'https:' && hostname === asked.hostname;
  return isSecured || origin === asked.origin;
}

/**
 * Sends a request, JSON or a form, and answers with whatever came back, error statuses included. Rejects with
 * `NoAnswer` when nothing did: no connection, the time ran out, or the signal gave the request up.
 */
export async function send(
  url: string,
  options: { method?: 'POST' | 'HEAD' | 'GET'; body?: object; signal?: AbortSignal } = {},
): Promise<Answer> {
  const { method = 'POST', body, signal } = options;
  const isJson = body !== undefined && !(body instanceof URLSearchParams);
  const abort = new AbortController();
  const giveUp = () => abort.abort();
  const timer = setTimeout(giveUp, timeout);
  // The phones' own way to send requests knows no signal, and would let the app wait for ever.
  const givenUp = new Promise<never>((_, reject) => abort.signal.addEventListener('abort', reject));
  if (signal?.aborted) giveUp();
  signal?.addEventListener('abort', giveUp);
  const answer = async () => {
    const response = await fetch(url, {
      method,
      headers: isJson ? { 'Content-Type': 'application/json' } : {},
      body: isJson ? JSON.stringify(body) : (body ?? null),
      cache: 'no-store',
      signal: abort.signal,
      ...(body && stay(url)),
    });
    if (body && !isFrom(url, response.url)) throw new Error('Another server has answered');
    return { status: response.status, text: await response.text() };
  };
  try {
    return await Promise.race([answer(), givenUp]);
  } catch {
    throw new NoAnswer();
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', giveUp);
  }
}
