import { text } from '../localization/text';
import { isNative } from '../shell/device';
import { TarvikLogger } from '../shell/log';
import { showMessage } from '../shell/message-box';
import { coreSettings, type VersionInfo } from '../shell/settings';
import { compareVersions, getServerVersion, isAtLeast } from '../shell/versions';

const title = 'Tarvik CRM';

const minimumQuivaServerVersion = '1.2.0.0';
const maximumQuivaServerVersion = '1.7.36.0';
/** Gateways below this one lack some of what the app can do. */
const minimumQuivaServerVersionNoCompatibilityMsg = '1.7.4.0';

/** The back end's product versions that the app supports, rising, each with the services version that it requires. */
const productRequiredApis = [
  ['7.0.0.796', '7.0.0.796'],
  ['7.1.500.0', '7.1.0.0'],
  ['7.1.511.0', '7.1.511.0'],
  ['7.2.0700.0', '7.2.0700.0'],
  ['7.2.0714.0', '7.2.0714.0'],
  ['7.3.0700.0', '7.3.0700.0'],
  ['7.3.0713.0', '7.3.0713.0'],
  ['7.4.0700.0', '7.4.0700.0'],
  ['7.4.0706.0', '7.4.0706.0'],
  ['7.5.0700.0', '7.5.0700.0'],
  ['7.6.0700.0', '7.6.0700.0'],
  ['7.6.0703.0', '7.6.0700.0'],
  ['7.6.0709.0', '7.6.0700.0'],
  ['7.6.0764.0', '7.6.0700.0'],
] as const;

/** Versions from the first one up to, but without, the second. */
type Range = readonly [from: string, below?: string];

/** Gateways, and the products of the back end that are too old for them. */
const mismatches: readonly (readonly [gateway: Range, product: Range])[] = [
  [['1.7.27.0'], ['0', '7.6.0764.0']],
  [['1.7.4.0'], ['0', '7.6.0709.0']],
  [['1.7.2.0'], ['0', '7.6.0703.0']],
  [['1.7.0.0'], ['0', '7.6.0700.0']],
  [
    ['1.6.0.0', '1.6.3.0'],
    ['0', '7.5.0700.0'],
  ],
  [['1.5.0.0'], ['0', '7.4.0706.0']],
  [['1.4.0.0'], ['0', '7.3.0713.0']],
  [['1.4.0.0'], ['7.4.0.0', '7.4.0700.0']],
  [['1.3.0.0'], ['0', '7.2.0714.0']],
  [['1.3.0.0'], ['7.3.0.0', '7.3.0700.0']],
  [['1.2.0.0'], ['0', '7.1.511.0']],
  [['1.2.0.0'], ['7.2.0.0', '7.2.0700.0']],
  [['1.1.0.0'], ['0', '7.0.0.796']],
];

const isWithin = (version: string, [from, below]: Range) =>
  isAtLeast(version, from) && (below === undefined || !isAtLeast(version, below));

/** A product passes on a row of its own minor version, or when it is newer than all that the app knows. */
const isProductSupported = (product: string) =>
  productRequiredApis.some(
    ([row]) => compareVersions(row, product, 2) === 0 && compareVersions(row, product, 3) <= 0,
  ) || productRequiredApis.every(([row]) => isAtLeast(product, row));

function hasRequiredApi(product: string, api: string): boolean {
  const own = productRequiredApis.filter(([row]) => compareVersions(row, product, 3) === 0);
  return (own.length > 0 ? own : productRequiredApis).some(([, required]) => isAtLeast(api, required));
}

const serverTooOld = () =>
  isNative()
    ? {
        title,
        text: text('tarvik.versionmanager.compfatal', ['', '', '', 'CRM']),
        link: coreSettings.serverUrl,
      }
    : { title, text: text('tarvik.versionmanager.compproducterr') };

/** The message that says why the app can't work with this gateway and back end, if it can't. */
function findObstacle({ SoftwareVersion: product, OstrelServicesVersion: api }: VersionInfo) {
  const gateway = getServerVersion();
  TarvikLogger.verbose(`TarvikVersionManager::validate: gateway ${gateway}, product ${product}, API ${api}`);
  // In a browser the page comes from the gateway, so the gateway's version can't be a wrong one for it.
  if (isNative()) {
    if (
      mismatches.some(([gateways, products]) => isWithin(gateway, gateways) && isWithin(product, products))
    ) {
      return { text: text('tarvik.versionmanager.compproducterr') };
    }
    if (!isAtLeast(gateway, minimumQuivaServerVersion)) return serverTooOld();
    if (compareVersions(gateway, maximumQuivaServerVersion, 3) > 0) {
      return { title, text: text('tarvik.versionmanager.errortype2a') };
    }
  }
  return isProductSupported(product) && hasRequiredApi(product, api) ? undefined : serverTooOld();
}

/** The gateway is older than the app would like, so some functions are missing. */
export const isGatewayOld = () =>
  isNative() && !isAtLeast(getServerVersion(), minimumQuivaServerVersionNoCompatibilityMsg);

/** Whether the app may go on with the gateway and back end that it has reached. When not, the user has read why. */
export async function loginVersionCheck(versions: VersionInfo): Promise<boolean> {
  const obstacle = findObstacle(versions);
  if (obstacle) {
    await showMessage(obstacle);
    return false;
  }
  if (isGatewayOld() && !coreSettings.compatibilityModeMessageShown) {
    coreSettings.compatibilityModeMessageShown = true;
    void showMessage({ title, text: text('tarvik.versionmanager.compmode') });
  }
  return true;
}
