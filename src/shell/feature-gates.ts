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
export const showVersion17360Features = () => isGatewayAtLeast('1.7.36.0');
