import { text } from '../localization/text';
import { type MaskText, showLoadMask, type WayOut } from '../shell/load-mask';
import { TarvikLogger } from '../shell/log';
import { coreSettings, gatewayFolder } from '../shell/settings';
import { compareVersions, getServerVersion, setServerVersion } from '../shell/versions';
import { type Answer, send } from './http';
import { baseAddress } from './server-address';

/** What a gateway counts as that doesn't tell its version. */
export const defaultVersion = '1.0.2.0';

/** A gateway's answer when it doesn't know the question. Both are spelled as gateways spell them. */
const unknownKey = 'UnexpetedRequestKey';
const question = { requestKey: 'severVersion', sharedLocation: 'ostrelshared' };

interface GatewayInfo {
  version?: unknown;
  /** 1 when the gateway demands devices with a screen lock. */
  rqrdpsscd?: unknown;
}

/** Some gateways put a dot at the end, too: "1.7.36." */
const isVersion = (value: unknown): value is string =>
  typeof value === 'string' && /^\d+(\.\d+)+\.?$/.test(value);

/**
 * Older gateways answer with the bare version. What is no record of a gateway's, say the web page of a hotel's network,
 * is no answer at all.
 */
function readAnswer({ status, text: reply }: Answer): GatewayInfo | typeof unknownKey | undefined {
  if (status < 200 || status >= 300) return undefined;
  if (reply === unknownKey) return reply;
  if (isVersion(reply)) return { version: reply };
  try {
    const info: GatewayInfo = Object(JSON.parse(reply));
    return isVersion(info.version) || 'rqrdpsscd' in info ? info : undefined;
  } catch {
    return undefined;
  }
}

/**
 * Asks at both places where gateways answer. One that has neither doesn't know the question. Undefined when nobody has
 * answered it.
 */
async function askGateway(signal?: AbortSignal) {
  let missing = 0;
  for (const file of ['commonwrapper.php', 'tarvikcommon.php']) {
    const address = `${baseAddress()}/${gatewayFolder}/${file}`;
    const answer = await send(address, { body: question, signal }).catch(() => undefined);
    const info = answer && readAnswer({ ...answer, text: answer.text.trim() });
    if (info) return info;
    if (answer?.status === 404) missing++;
  }
  return missing === 2 ? unknownKey : undefined;
}

/** What a gateway has told before anybody needed it. */
let early: { address: string; info: GatewayInfo } | undefined;

/**
 * Asks the gateway while the user still types a PIN. That also opens the connection, which takes longer than the
 * answer. Without one by then, the gateway is asked again.
 */
export async function askGatewayEarly(): Promise<void> {
  const address = baseAddress();
  const info = await askGateway();
  if (typeof info === 'object') early = { address, info };
}

/** An early answer counts once: later the gateway may have become another. */
function takeEarlyAnswer(): GatewayInfo | undefined {
  const answer = early;
  early = undefined;
  return answer?.address === baseAddress() ? answer.info : undefined;
}

/**
 * Learns the gateway's version and its rule for screen locks. False when the gateway hasn't answered: then what is known
 * of it stays. Only rejects when the user cancels.
 */
export async function learnServerVersion(
  wayOut?: WayOut,
  maskText: MaskText = text('common.PleaseWait'),
): Promise<boolean> {
  const info = takeEarlyAnswer() ?? (await showLoadMask(maskText, askGateway, wayOut));
  // A gateway that has told its version doesn't forget the question: that wasn't the gateway.
  if (!info || (info === unknownKey && compareVersions(getServerVersion(), defaultVersion) > 0)) {
    TarvikLogger.log('Error getting server version');
    return false;
  }
  if (info === unknownKey) {
    TarvikLogger.log('Unexpected result getting server version');
    setServerVersion(defaultVersion);
    return true;
  }
  coreSettings.PasscodeRequired = Number(info.rqrdpsscd) === 1;
  TarvikLogger.log(`Tarvik.common.Settings.PasscodeRequired: ${coreSettings.PasscodeRequired}`);
  if (isVersion(info.version)) setServerVersion(info.version);
  return true;
}
