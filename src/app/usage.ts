import { matomoSite, matomoUrl } from '../../installation.json';
import { isTrackingAskedBySystem } from '../shell/device';
import { coreSettings } from '../shell/settings';

/** Stands for the page's own address, which would name the firm. */
const app = 'https://com.tarvik.quiva.crm/';

/**
 * Counts a start in the installation's Matomo, if the user has said yes. It learns nothing else. An installation without
 * one is built without this, too.
 */
export async function countStart(): Promise<void> {
  if (!matomoUrl || !matomoSite || coreSettings.googleAnalytics !== true || isTrackingAskedBySystem()) return;
  try {
    // One after the other, so that Matomo takes them for one visit.
    for (const name of ['LaunchScreen', 'index.html']) {
      const hit = new URL(matomoUrl);
      hit.protocol = 'https';
      hit.search = new URLSearchParams({
        idsite: matomoSite,
        rec: '1',
        apiv: '1',
        action_name: name,
        url: app + name,
        rand: String(Math.random()),
        send_image: '0',
      }).toString();
      await fetch(hit, {
        mode: 'no-cors',
        credentials: 'omit',
        referrerPolicy: 'no-referrer',
        priority: 'low',
      });
    }
  } catch {
    // A start that nobody counts is as good as any other.
  }
}
