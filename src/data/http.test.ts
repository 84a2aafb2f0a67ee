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
