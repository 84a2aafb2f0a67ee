import { openPage } from './browser.mjs';

/** Runs in the page: resolves when the element can be used, no mask lies over it, and the frame is drawn. */
function watch(/** @type {string} */ element) {
  // For the debugger that steers this page, the first logged line has the whole program parsed anew. No phone has one.
  console.log = () => {};

  const usable = new Promise(resolve => {
    const look = () => {
      const isShown =
        document.querySelector(element)?.checkVisibility() && !document.querySelector('dialog, .tap-catcher');
      if (document.readyState !== 'complete' || !isShown) return requestAnimationFrame(look);
      // A message waits until the frame is done.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve(performance.now());
      port2.postMessage(null);
    };
    requestAnimationFrame(look);
  });
  Object.assign(window, { usable });

  // What comes after this moment is nothing that the screen has waited for.
  const observer = new MutationObserver(() => {
    if (!document.querySelector(element)) return;
    observer.disconnect();
    Object.assign(window, { made: performance.now() });
  });
  observer.observe(document, { childList: true, subtree: true });
}

/**
 * Runs in the page: what it fetched, itself included, in how many rounds. Each round waits for an answer of the one
 * before, so unlike the time it takes, their number is the same on a busy machine.
 */
export function measureRequests(/** @type {number[]} */ [from = 0, to = 0]) {
  const entries = [
    ...performance.getEntriesByType('navigation'),
    ...performance.getEntriesByType('resource'),
  ];
  const requests = /** @type {PerformanceResourceTiming[]} */ (entries)
    .filter(({ startTime, responseEnd }) => startTime >= from && responseEnd > 0 && responseEnd <= to)
    .sort((a, b) => a.responseEnd - b.responseEnd);
  let rounds = 0;
  let end = from;
  for (const { startTime, responseEnd } of requests) {
    if (startTime < end) continue;
    rounds++;
    end = responseEnd;
  }
  return { rounds, bytes: requests.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0) };
}

/**
 * Starts a page with an empty cache, until an element can be used.
 * @param {string} address
 * @param {string} element
 * @param {import('playwright-core').BrowserContextOptions['storageState']} [storageState]
 */
export async function start(address, element, storageState) {
  const page = await openPage(storageState);
  await page.addInitScript(watch, element);
  await page.goto(address, { waitUntil: 'commit' });
  const time = /** @type {number} */ (await page.evaluate('usable'));
  const made = /** @type {number} */ (await page.evaluate('made'));
  const requests = await page.evaluate(measureRequests, [0, made]);
  await page.context().close();
  return { time, ...requests };
}
