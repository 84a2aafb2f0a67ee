import { coreSettings, gatewayFolder } from '../shell/settings';

/** A service of the back end. Without a server's address the gateway is the one that the page came from. */
const serviceUrl = (file: string) =>
  `${coreSettings.serverUrl ? `${coreSettings.serverUrl}/` : ''}${gatewayFolder}/${file}`;

export const getServiceUrl = () => serviceUrl('jsonproxy.php');
export const getXmlServiceUrl = () => serviceUrl('xml2json.php');

/** The address below which the gateway answers for itself: its version, its help document. */
export const baseAddress = () =>
  (coreSettings.serverUrl || new URL('.', window.location.href).href)
    .replace(/\/$/, '')
    .replaceAll('index.html', '');

/** Whether a text has the form of a server's address. Whether somebody answers there is another question. */
export function isServerAddress(address: string): boolean {
  const afterScheme = address.slice(address.indexOf('//') + 2, 300);
  return (
    /^https?:\/\/(?!\/)[^&#]*$/i.test(address) &&
    !afterScheme.includes('//') &&
    /[^!#$&[\]\n\f\r\t]$/.test(afterScheme)
  );
}

export const usesHttps = (address: string) => /^https/i.test(address);

function split(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}

/** Whether two addresses lead to one server: capitals in the host or a "/" at the end make no other one of it. */
export function isSameServer(one: string, other = ''): boolean {
  const [a, b] = [one, other].map(address => split(address)?.href.replace(/\/$/, ''));
  return a !== undefined && a === b;
}

/** What the user reads of a server: its host, and more of its address only where the other one has the same host. */
export function nameServer(address: string, other: string): string {
  const [server, beside] = [split(address), split(other)];
  return (server?.host === beside?.host ? server?.href : server?.host) ?? address;
}

/**
 * The server's address that a link to the app brings along, if it is one that could be typed as well. A name or a
 * password in it could pass for the server, as in `https://firm.example.com@elsewhere.example.com`.
 */
export function readServerFromLink(link: string): string | undefined {
  const address = split(link)?.searchParams.getAll('serverurl').pop() ?? '';
  const server = split(address);
  const isPlain = server && !server.username && !server.password && !/\s/.test(address);
  return isPlain && isServerAddress(address) ? address : undefined;
}
