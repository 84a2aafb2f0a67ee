import { insist } from '../data/failures';
import { NoAnswer } from '../data/http';
import { Refused } from '../data/reply';
import { callService } from '../data/request';
import { usesHttps } from '../data/server-address';
import { defaultVersion, learnServerVersion } from '../data/version-probe';
import { text } from '../localization/text';
import { isNative, logout } from '../shell/device';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { Cancelled, type MaskText } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { coreSettings, settings, type VersionInfo } from '../shell/settings';
import { isAtLeast, setServerVersion, unknownServerVersion } from '../shell/versions';
import { loginVersionCheck } from './compatibility';
import { isDeviceAllowed } from './passcode';
import { saveSettings } from './settings-store';

interface LoginConfig {
  WindowsAuthenticationEnabled: boolean;
  Databases?: string[];
}

/** A request without parameters still needs a body. */
const dummy = { dummy: 'dummy' };

/** Behind Windows authentication the gateway answers nobody but those whose Windows account it has let in. */
function acceptLockedDoor(failure: unknown): undefined {
  if (!(failure instanceof Refused && failure.code === '401')) throw failure;
}

/**
 * Asks the gateway how one can sign in. Without a database to choose there is nothing to sign in to. False when it
 * wants to see a Windows account first.
 */
export async function readLoginConfig(maskText: MaskText = text('common.PleaseWait')): Promise<boolean> {
  const reply = await callService<LoginConfig | LoginConfig[] | null>(
    'GetLoginConfig',
    dummy,
    maskText,
  ).catch(acceptLockedDoor);
  if (reply === undefined) {
    settings.databases = undefined;
    return false;
  }
  if (!reply) throw new NoAnswer();
  const configuration = Array.isArray(reply) ? reply[0] : reply;
  if (!configuration?.Databases?.length)
    throw new Refused(text('common.msg.ServiceUnavailableCheckUrl'), '0');
  settings.databases = configuration.Databases;
  settings.CanUseWaad = configuration.WindowsAuthenticationEnabled && !settings.DomainLogin;
  void saveSettings();
  return true;
}

/** Passwords travel to the gateway, so a phone insists on HTTPS as soon as the gateway can do it. */
async function isProtocolAllowed(isNewAddress: boolean): Promise<boolean> {
  if (!isNative() || usesHttps(coreSettings.serverUrl ?? '')) return true;
  const isRefused = isGatewayAtLeast('1.7');
  if (isRefused) await showMessage({ text: text('common.login.msg.InvalidProtocol') });
  else if (isNewAddress) await showMessage({ text: text('common.login.msg.HttpsRequiredWarning') });
  return !isRefused;
}

/** Learns from the gateway what the login form needs. False when a rule forbids going on; the user knows why. */
export async function readGateway(isNewAddress = false): Promise<boolean> {
  // In a browser the login form is there already, and the user types meanwhile.
  const maskText = isNative() ? text('common.PleaseWait') : null;
  settings.VersionInfo = undefined;
  setServerVersion(unknownServerVersion);
  const learnVersion = () => learnServerVersion(isNewAddress ? 'at once' : 'after a while', maskText);
  // A bad moment is no reason to take a gateway for an old one.
  if (!(await learnVersion()) && !(await learnVersion())) setServerVersion(defaultVersion);
  if (!(await isDeviceAllowed()) || !(await isProtocolAllowed(isNewAddress))) return false;
  await readLoginConfig(maskText);
  return true;
}

/** What the back end counts as while it doesn't tell its versions. */
const unknownVersions: VersionInfo = {
  SoftwareVersion: '6.2.0',
  DatabaseVersion: '6.2.0',
  DisplaySoftwareVersion: '6.2',
  OstrelServicesVersion: '6.2',
};

/** The back end's versions, asked for once for each server. */
export async function getVersionInfo(maskText: MaskText = null): Promise<VersionInfo> {
  if (settings.VersionInfo) return settings.VersionInfo;
  const { serverUrl } = coreSettings;
  const reply: Partial<VersionInfo> = Object(await callService('GetVersionInfo', dummy, maskText));
  // A back end that can't tell sends nothing. What else tells no version is no answer.
  if (!reply.SoftwareVersion && Object.keys(reply).length > 0) throw new NoAnswer();
  const versions = { ...unknownVersions, ...reply };
  // The user may have gone to another server meanwhile.
  if (coreSettings.serverUrl === serverUrl) settings.VersionInfo = versions;
  return versions;
}

/** Goes on only when app, gateway and back end fit together; the user has read why not when they don't. */
export async function checkVersions(): Promise<void> {
  const versions = await insist(() => getVersionInfo(''));
  if (!(await loginVersionCheck(versions))) await logout();
}

type DirectorySettings = Pick<
  typeof settings,
  'WAADTenant' | 'WAADClientID' | 'WAADServerClientID' | 'WAADServerClientSecret'
>;

/** Finds out whether a database lets its users sign in through a directory; each may have its own. */
export async function readDirectorySettings(database: string, isStillPicked: () => boolean): Promise<void> {
  if (!isGatewayAtLeast('1.6.3') || settings.DomainLogin) return;
  settings.CanUseWaad = false;
  // Who has gone on meanwhile misses no answer.
  const ask = <T>(send: () => Promise<T>) =>
    insist(() =>
      send().catch(failure => {
        throw isStillPicked() ? failure : new Cancelled();
      }),
    );
  const { SoftwareVersion } = await ask(getVersionInfo);
  const askForFlags = () =>
    callService<DirectorySettings | null>('WAADFlags', { databaseDesc: database }, null);
  const flags = (isAtLeast(SoftwareVersion, '7.5.0704') && (await ask(askForFlags))) || {};
  if (!isStillPicked()) return;
  settings.CanUseWaad = Boolean(flags.WAADTenant);
  settings.WAADTenant = flags.WAADTenant;
  settings.WAADClientID = flags.WAADClientID;
  settings.WAADServerClientID = flags.WAADServerClientID;
  settings.WAADServerClientSecret = flags.WAADServerClientSecret;
}
