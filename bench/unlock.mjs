import { see, tap } from './browser.mjs';
import { measureRequests } from './start.mjs';

/**
 * Runs in the page: presses the last digit, and resolves with the times of that and of the app's first call to the
 * gateway, for which the user's record must be open.
 */
function pressLastDigit() {
  return new Promise(resolve => {
    const { fetch } = window;
    const pressed = performance.now();
    window.fetch = (...request) => {
      resolve({ pressed, called: performance.now() });
      return fetch(...request);
    };
    /** @type {HTMLElement} */ (document.querySelector('[data-item="4"]')).click();
  });
}

/**
 * Starts the app anew for a user whose PIN is 1234. Tells how long their record takes to open, and in how many rounds
 * to the gateway they get from there to the main view.
 * @param {import('playwright-core').Page} page
 */
export async function unlock(page) {
  // What the app fetches while a user types has come by then.
  await page.reload({ waitUntil: 'networkidle' });
  await tap(page, '1', '2', '3');
  const { pressed, called } = /** @type {{ pressed: number; called: number }} */ (
    await page.evaluate(pressLastDigit)
  );
  await see(page, 'crmmain');
  const now = /** @type {number} */ (await page.evaluate('performance.now()'));
  const { rounds } = await page.evaluate(measureRequests, [pressed, now]);
  return { time: called - pressed, rounds };
}

/** Runs in the page: the browser's own derivation, with as many rounds as the user's record is sealed under. */
async function deriveKey() {
  const iterations = Number(localStorage.getItem('userInfoLocalKey')?.split('.')[2]);
  const salt = crypto.getRandomValues(new Uint8Array(16));
  const pin = new TextEncoder().encode('1234');
  const secret = await crypto.subtle.importKey('raw', pin, 'PBKDF2', false, ['deriveBits']);
  const began = performance.now();
  await crypto.subtle.deriveBits({ name: 'PBKDF2', hash: 'SHA-256', salt, iterations }, secret, 256);
  return performance.now() - began;
}

/** @param {import('playwright-core').Page} page */
export const derive = page => page.evaluate(deriveKey);
