import { openPage } from './browser.mjs';

/** Runs in the page: resolves when the element can be used, no mask lies over it, and the frame is drawn. */
function watch(/** @type {string} */ element) {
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
}

/** Runs in the page: what it has fetched so far, itself included. */
function countBytes() {
  const entries = [
    ...performance.getEntriesByType('navigation'),
    ...performance.getEntriesByType('resource'),
  ];
  return entries.reduce((sum, entry) => sum + Reflect.get(entry, 'encodedBodySize'), 0);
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
  const bytes = await page.evaluate(countBytes);
  await page.context().close();
  return { time, bytes };
}
