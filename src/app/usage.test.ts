/*
 * Checks that countStart makes no request where the installation names no Matomo server, even if
 * the user has agreed to it.
 */
import { expect, test, vi } from 'vitest';
import { coreSettings } from '../shell/settings';
import { countStart } from './usage';

vi.mock('../../installation.json', () => ({ matomoUrl: '', matomoSite: '' }));

test('without a server nothing is sent, whatever the user has chosen', async () => {
  const sent = vi.spyOn(window, 'fetch');
  coreSettings.googleAnalytics = true;
  await countStart();
  expect(sent).not.toHaveBeenCalled();
});
