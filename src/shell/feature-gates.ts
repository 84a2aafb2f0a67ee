import { settings } from './settings';
import { getServerVersion, isAtLeast } from './versions';

/** Whether the gateway can do what came with a version. Each probe of the gateway can change the answer. */
const isGatewayAtLeast = (version: string) => isAtLeast(getServerVersion(), version);

export const showVersion1100Features = () => isGatewayAtLeast('1.1.0.0');
export const showVersion1200Features = () => isGatewayAtLeast('1.2.0.0');
export const showVersion1320Features = () => isGatewayAtLeast('1.3.2.0');
export const showVersion1400Features = () => isGatewayAtLeast('1.4.0.0');
export const showVersion1500Features = () => isGatewayAtLeast('1.5.0.0');
export const showVersion1600Features = () => isGatewayAtLeast('1.6.0.0');
export const showVersion1630FeaturesWAAD = () => isGatewayAtLeast('1.6.3.0');
export const showVersion1700Features = () => isGatewayAtLeast('1.7.0.0');
export const showVersion1720Features = () => isGatewayAtLeast('1.7.2.0');
export const showVersion1740Features = () => isGatewayAtLeast('1.7.4.0');
export const showVersion17110Features = () => isGatewayAtLeast('1.7.11.0');
export const showVersion17360Features = () => isGatewayAtLeast('1.7.36.0');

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
export const hasZQID = showVersion1600Features;
