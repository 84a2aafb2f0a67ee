import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NoAnswer, send } from './http';

beforeEach(() => {
  vi.useFakeTimers();
  // As on a phone: nobody answers, and the signal is heard by nobody.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a request that nobody answers ends after 90 seconds, or when it is given up', async () => {
  const ended = vi.fn();
  send('/').catch(ended);
  await vi.advanceTimersByTimeAsync(89_999);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(ended).toHaveBeenCalledWith(expect.any(NoAnswer));

  const abort = new AbortController();
  const given = send('/', { signal: abort.signal });
  abort.abort();
  await expect(given).rejects.toBeInstanceOf(NoAnswer);
});

test.each([
  ['https://host.example/a', 'https://host.example/b', true],
  ['http://host.example', 'https://host.example', true],
  ['https://host.example', 'http://host.example', false],
  ['https://host.example', 'https://evil.example', false],
])('what %s is asked may be answered by %s: %s', async (asked, answered, isRight) => {
  // As on a phone, which follows redirects by itself.
  const response = Object.defineProperty(new Response('{}'), 'url', { value: answered });
  vi.stubGlobal('fetch', async () => response);
  const answer = send(asked, { body: {} });
  if (isRight) expect(await answer).toMatchObject({ text: '{}' });
  else await expect(answer).rejects.toBeInstanceOf(NoAnswer);
});
