import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import installation from '../../installation.json';
import { coreSettings } from '../shell/settings';
import { saveSettings } from '../signin/settings-store';
import { launch } from './launch';

const phone = vi.hoisted(() => ({ isAskedBySystem: false }));
vi.mock('../shell/device', async importOriginal => ({
  ...(await importOriginal<object>()),
  isTrackingAskedBySystem: () => phone.isAskedBySystem,
}));
vi.mock('./start', () => ({ start: async () => {} }));

const matomo = { matomoUrl: 'https://statistics.example/matomo.php', matomoSite: '7' };
const sent = vi.fn<typeof fetch>();

beforeEach(() => {
  localStorage.clear();
  sent.mockReset().mockResolvedValue(new Response());
  vi.stubGlobal('fetch', sent);
});
afterEach(() => {
  vi.unstubAllGlobals();
  Object.assign(installation, { matomoUrl: '', matomoSite: '' });
});

/** A start on a device that keeps what the user has answered to the question for usage tracking. */
async function launchAfter(answer: boolean | undefined): Promise<void> {
  coreSettings.googleAnalytics = answer;
  await saveSettings();
  coreSettings.googleAnalytics = undefined;
  await launch();
}

test('a start is counted after a yes, without a word about the user or the firm', async () => {
  Object.assign(installation, matomo);
  await launchAfter(true);
  await vi.waitFor(() => expect(sent).toHaveBeenCalledTimes(2));
  const hits = sent.mock.calls.map(([address, options]) => {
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
  ['a refusal', false, matomo, false],
  ['no choice yet', undefined, matomo, false],
  ['a phone that asks for consent itself', true, matomo, true],
  ['no server', true, { ...matomo, matomoUrl: '' }, false],
  ['no site', true, { ...matomo, matomoSite: '' }, false],
])('%s: nothing is sent', async (_, answer, settings, isAskedBySystem) => {
  Object.assign(installation, settings);
  phone.isAskedBySystem = isAskedBySystem;
  await launchAfter(answer);
  phone.isAskedBySystem = false;
  expect(sent).not.toHaveBeenCalled();
});
