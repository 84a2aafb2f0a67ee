import { see, tap } from './browser.mjs';

/** Runs in the page: presses the last digit, and resolves when the app, with the user's record open, calls the gateway. */
function pressLastDigit() {
  return new Promise(resolve => {
    const { fetch } = window;
    const pressed = performance.now();
    window.fetch = (...request) => {
      resolve(performance.now() - pressed);
      return fetch(...request);
    };
    /** @type {HTMLElement} */ (document.querySelector('[data-item="4"]')).click();
  });
}

/**
 * Starts the app anew for a user whose PIN is 1234, and opens the user's record.
 * @param {import('playwright-core').Page} page
 */
export async function unlock(page) {
  await page.reload();
  await tap(page, '1', '2', '3');
  const time = /** @type {number} */ (await page.evaluate(pressLastDigit));
  await see(page, 'crmmain');
  return time;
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
