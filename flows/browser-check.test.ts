/*
 * Opens the app in browsers that differ by user agent, by a missing feature or by a script that
 * fails to load, and compares what the user is told with what is expected. `openIn` does the
 * shared work: it prepares the context, then collects the text of each dialog in `warnings`, which
 * the flows read once the page has settled or by polling.
 */
import type { BrowserContext } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, useBrowser } from './app';

useBrowser();

const webkit = 'AppleWebKit/537.36 (KHTML, like Gecko)';

/** Opens the app in a browser that `prepare` has made what it is, and hears what the user is told. */
async function openIn(userAgent?: string, prepare = async (_: BrowserContext) => {}) {
  const warnings: string[] = [];
  const app = await openApp({
    userAgent,
    // `openApp` awaits this before it opens the tab, so dialogs of the very first load are heard.
    // They have to be accepted, as an open dialog blocks the page.
    prepare: async context => {
      await prepare(context);
      context.on('dialog', dialog => {
        warnings.push(dialog.message());
        void dialog.accept();
      });
    },
  });
  return { app, warnings };
}

test.each([
  ['desktop Chrome', `Mozilla/5.0 (X11; Linux x86_64) ${webkit} Chrome/120.0`, '', true],
  ['iOS 9', `Mozilla/5.0 (iPhone; CPU iPhone OS 9_3 like Mac OS X) ${webkit}`, 'iOS 10 and above', true],
  ['iOS 12', `Mozilla/5.0 (iPhone; CPU iPhone OS 12_0 like Mac OS X) ${webkit}`, '', true],
  ['Android 2.3', `Mozilla/5.0 (Linux; U; Android 2.3.4; en-us) ${webkit}`, 'Android 4.0 and above', true],
  ['Android 10', `Mozilla/5.0 (Linux; Android 10; K) ${webkit}`, '', true],
  ['Internet Explorer 11', 'Mozilla/5.0 (Windows NT 6.1; Trident/7.0; rv:11.0) like Gecko', '', true],
  ['Internet Explorer 9', 'Mozilla/5.0 (MSIE 9.0; Trident/5.0)', 'Only webkit based browsers', false],
  ['another engine', 'Mozilla/5.0 (X11; rv:120.0) Gecko/20100101', 'Only webkit based browsers', false],
])('%s', async (_, userAgent, warning, staysOpen) => {
  const { app, warnings } = await openIn(userAgent);
  // A browser that is turned away ends on a blank page.
  if (staysOpen) await app.sees('startuppanel');
  else await app.page.waitForURL('about:blank');
  expect(warnings.join()).toContain(warning);
  // One dialog for a row with a warning, and none for a row without.
  expect(warnings).toHaveLength(warning ? 1 : 0);
});

test('a browser that lacks what the app is made of says so', async () => {
  const { warnings } = await openIn(undefined, async context => {
    // An init script runs before the scripts of the page, so the app never sees the property.
    await context.addInitScript(() => Reflect.deleteProperty(window, 'HTMLDialogElement'));
  });
  await expect.poll(() => warnings.join()).toContain('not a supported browser');
});

test('a program that fails to come is told, and comes with the next try', async () => {
  let tries = 0;
  const { app, warnings } = await openIn(undefined, async context => {
    // Only the first request is aborted. The counter lets the next one through, with which the app
    // starts.
    await context.route(/index-.*\.js/, route => (tries++ === 0 ? route.abort() : route.continue()));
  });
  await app.sees('startuppanel');
  expect(warnings.join()).toContain('could not be loaded');
});
