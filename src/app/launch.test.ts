/*
 * Runs the real launch with a stubbed fetch and checks when usage is counted and what the requests
 * tell. The answer goes through the settings store, as it would between two starts, and the start
 * of the screens is replaced by nothing.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { coreSettings } from '../shell/settings';
import { saveSettings } from '../signin/settings-store';
import { launch } from './launch';

/**
 * Vitest lifts the mocks above the imports, so the object they read has to be hoisted with them.
 * The flag is looked up at each call, which lets a test change it.
 */
const phone = vi.hoisted(() => ({ isAskedBySystem: false }));
vi.mock('../shell/device', async importOriginal => ({
  ...(await importOriginal<object>()),
  isTrackingAskedBySystem: () => phone.isAskedBySystem,
}));
vi.mock('../../installation.json', async importOriginal => ({
  ...(await importOriginal<object>()),
  matomoUrl: 'https://statistics.example/matomo.php',
  matomoSite: '7',
}));
vi.mock('./start', () => ({ start: async () => {} }));

const sent = vi.fn<typeof fetch>();

beforeEach(() => {
  localStorage.clear();
  sent.mockReset().mockResolvedValue(new Response());
  vi.stubGlobal('fetch', sent);
});
afterEach(() => vi.unstubAllGlobals());

/** A start on a device that keeps what the user has answered to the question for usage tracking. */
async function launchAfter(answer: boolean | undefined): Promise<void> {
  coreSettings.googleAnalytics = answer;
  await saveSettings();
  // Cleared in memory after saving, so that launch can know the answer only from the store.
  coreSettings.googleAnalytics = undefined;
  await launch();
}

test('a start is counted after a yes, without a word about the user or the firm', async () => {
  await launchAfter(true);
  // Launch doesn't wait for the counting, so the requests may come after it has returned.
  await expect.poll(() => sent.mock.calls.length).toBe(2);
  const hits = sent.mock.calls.map(([address, options]) => {
    // The value of rand is left out of the comparison. The rest must match exactly, so one more
    // parameter would fail the test.
    const { rand, ...told } = Object.fromEntries(new URL(String(address)).searchParams);
    expect(String(address)).toMatch(/^https:\/\/statistics\.example\/matomo\.php\?/);
    expect(options).toMatchObject({ credentials: 'omit', referrerPolicy: 'no-referrer' });
    return told;
  });
  const always = { idsite: '7', rec: '1', apiv: '1', send_image: '0' };
  expect(hits).toEqual([
    { ...always, action_name: 'LaunchScreen', url: 'https://com.tarvik.quiva.crm/LaunchScreen' },
    { ...always, action_name: 'index.html', url: 'https://com.tarvik.quiva.crm/index.html' },
  ]);
});

test.each([
  ['a refusal', false, false],
  ['no choice yet', undefined, false],
  ['a phone that asks for consent itself', true, true],
])('%s: nothing is sent', async (_, answer, isAskedBySystem) => {
  phone.isAskedBySystem = isAskedBySystem;
  await launchAfter(answer);
  // Set back before the check, so that a failing one doesn't carry the flag into another test.
  phone.isAskedBySystem = false;
  expect(sent).not.toHaveBeenCalled();
});
