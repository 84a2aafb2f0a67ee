import { settings } from './settings';
import { getServerVersion, isAtLeast } from './versions';

/** Whether the gateway can do what came with a version. Each probe of the gateway can change the answer. */
export const isGatewayAtLeast = (version: `1.${string}`) => isAtLeast(getServerVersion(), version);

/** Whether the back end can do what came with an update of one release and, a little later, of the next. */
function isUpdated(update: string, nextRelease: string, nextUpdate: string): boolean {
  const version = settings.VersionInfo?.SoftwareVersion ?? '';
  return (isAtLeast(version, update) && !isAtLeast(version, nextRelease)) || isAtLeast(version, nextUpdate);
}

/** Employees are picked from the look-up lists. */
export const hasEmployeeLookup = () => isUpdated('7.2.0715.0', '7.3.0000.0', '7.3.0701.0');
/** A contact is linked to a client by saving the client, not the contact. */
export const linksContactsByClient = () => isUpdated('7.2.0716.0', '7.3.0000.0', '7.3.0702.0');
export const hasHubZone = () => isAtLeast(settings.VersionInfo?.SoftwareVersion ?? '', '7.4.0706.0');
export const hasZQID = () => isGatewayAtLeast('1.6');
