import { chromium } from 'playwright-core';
import { findChromium } from '../scripts/chromium.mjs';

export const browser = await chromium.launch({ executablePath: findChromium() });

/**
 * Opens a page on what behaves like a slow phone far from the server, with nothing in its cache.
 * @param {import('playwright-core').BrowserContextOptions['storageState']} [storageState]
 */
export async function openPage(storageState) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 800 },
    hasTouch: true,
    storageState,
  });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: -1,
    uploadThroughput: -1,
  });
  return page;
}

/**
 * @param {import('playwright-core').Page} page
 * @param {string[]} items
 */
export async function tap(page, ...items) {
  for (const item of items) await page.locator(`[data-item="${item}"]:visible`).click();
}

/**
 * Waits until a screen shows.
 * @param {import('playwright-core').Page} page
 * @param {string} view
 */
export const see = (page, view) => page.locator(`[data-view="${view}"]:visible`).waitFor();

/** @param {number[]} values */
const median = values => values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/**
 * How many times as long one thing takes as another. They take turns, so that whatever else keeps the machine busy
 * meets both.
 * @param {number} repetitions
 * @param {() => Promise<number>} measured
 * @param {() => Promise<number>} reference
 */
export async function compare(repetitions, measured, reference) {
  /** @type {[number[], number[]]} */
  const times = [[], []];
  for (let i = 0; i < repetitions; i++) {
    times[0].push(await measured());
    times[1].push(await reference());
  }
  return median(times[0]) / median(times[1]);
}
