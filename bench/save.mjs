import { see, tap } from './browser.mjs';
import { measureRequests } from './start.mjs';

/**
 * Changes a contact in the main view. Tells in how many rounds to the gateway it is saved.
 * @param {import('playwright-core').Page} page
 */
export async function saveContact(page) {
  await page.locator('[data-view=contactlist] li button:visible').first().click();
  await see(page, 'contactDetails');
  await tap(page, 'edit');
  await page.locator('[name=MiddleName]:visible').fill(String(Date.now()).slice(-6));
  const pressed = /** @type {number} */ (await page.evaluate('performance.now()'));
  const saved = page.waitForResponse(/UpdateContacts/);
  await tap(page, 'save');
  await (await saved).finished();
  const now = /** @type {number} */ (await page.evaluate('performance.now()'));
  await page.locator('[data-view=editContactDetails]').waitFor({ state: 'detached' });
  await tap(page, 'backButton');
  await see(page, 'crmmain');
  return page.evaluate(measureRequests, [pressed, now]);
}
