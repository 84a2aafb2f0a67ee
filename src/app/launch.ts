/*
 * Brings the app up in a fixed order: device, languages, settings, the user's store, then the
 * handlers and the first screen. It also handles links that name a server, which can change the
 * stored address and end the session.
 */
import { mayStartAnew } from '../controls/messages';
import { isSameServer, nameServer, readServerFromLink } from '../data/server-address';
import { initLocales } from '../localization/language';
import { initDevice, logout, onBackButton, onOpenURL } from '../shell/device';
import { TarvikLogger } from '../shell/log';
import { showMessage } from '../shell/message-box';
import { coreSettings } from '../shell/settings';
import { forgetUser } from '../signin/forget-user';
import { followOtherTabs } from '../signin/other-tabs';
import { hasPlainSettings, loadSettings, saveSettings } from '../signin/settings-store';
import { openUserStore } from '../signin/user-store';
import { askToExit } from './back-button';
import { start } from './start';
import { countStart } from './usage';

/**
 * A link can bring the server's address, so that nobody has to type it. It can't silently lead the next sign-in to
 * somebody else's server.
 */
async function handleOpenURL(link: string): Promise<void> {
  const address = readServerFromLink(link);
  const known = coreSettings.serverUrl;
  // A link without a server's address, or with the one in use, changes nothing.
  if (!address || isSameServer(address, known)) return;
  if (known) {
    const answer = await showMessage({
      text: `This link leads to another server: ${nameServer(address, known)}. You use ${nameServer(known, address)}. Change the server and sign in again?`,
      buttons: [
        { id: 'cancel', text: 'Keep' },
        { id: 'yes', text: 'Change' },
      ],
    });
    // Both questions need a yes before anything is touched; after a no, the user and the address
    // stay as they are.
    if (answer !== 'yes' || !(await mayStartAnew())) return;
    await forgetUser();
  }
  coreSettings.serverUrl = address;
  await saveSettings();
  // Without an earlier server the address is just stored, and nobody is signed out.
  if (known) await logout();
}

export async function launch(): Promise<void> {
  await initDevice();
  TarvikLogger.log('TarvikOstrelCrm.Application::launchSuccess');
  await initLocales();
  coreSettings.NewAppInstalled = hasPlainSettings();
  await loadSettings();
  // What an early version kept in plain text gets sealed at once.
  if (coreSettings.NewAppInstalled) await saveSettings();
  await openUserStore();
  followOtherTabs();
  document.getElementById('appLoadingIndicator')?.remove();
  void onBackButton(askToExit);
  // Registered only after the settings have loaded, because the handler compares a link with the
  // known server. Before that it could find none and take over the address without asking.
  void onOpenURL(handleOpenURL);
  // Not awaited, so a slow answer to the counting doesn't hold up the start.
  void countStart();
  await start();
}
