/** Every request to the gateway is given up after this time. */
const timeout = 90_000;

/** Nothing came back that the app could use: silence, a back end that broke down, or a door that stayed shut. */
export class NoAnswer extends Error {
  constructor(readonly reason: 'silent' | 'broken' | 'unauthorized' = 'silent') {
    super(reason);
  }
}

export interface Answer {
  status: number;
  text: string;
}

/**
 * Sends a request, JSON or a form, and answers with whatever came back, error statuses included. Rejects with
 * `NoAnswer` when nothing did: no connection, the time ran out, or the signal gave the request up.
 */
export async function send(
  url: string,
  options: { method?: 'POST' | 'HEAD'; body?: object; signal?: AbortSignal } = {},
): Promise<Answer> {
  const { method = 'POST', body, signal } = options;
  const isJson = body !== undefined && !(body instanceof URLSearchParams);
  const abort = new AbortController();
  const giveUp = () => abort.abort();
  const timer = setTimeout(giveUp, timeout);
  if (signal?.aborted) giveUp();
  signal?.addEventListener('abort', giveUp);
  try {
    const response = await fetch(url, {
      method,
      headers: isJson ? { 'Content-Type': 'application/json' } : {},
      body: isJson ? JSON.stringify(body) : (body ?? null),
      signal: abort.signal,
    });
    return { status: response.status, text: await response.text() };
  } catch {
    throw new NoAnswer();
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', giveUp);
  }
}
