import { text } from '../localization/text';
import { type MaskText, showLoadMask, type WayOut } from '../shell/load-mask';
import { TarvikLogger } from '../shell/log';
import { coreSettings, gatewayFolder } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { send } from './http';
import { baseAddress } from './server-address';

/** What a gateway counts as that doesn't tell its version. */
const defaultVersion = '1.0.2.0';

/** A gateway's answer when it doesn't know the question. Both are spelled as gateways spell them. */
const unknownKey = 'UnexpetedRequestKey';
const question = { requestKey: 'severVersion', sharedLocation: 'ostrelshared' };

interface GatewayInfo {
  version?: unknown;
  /** 1 when the gateway demands devices with a screen lock. */
  rqrdpsscd?: unknown;
}

const isVersion = (value: unknown): value is string =>
  typeof value === 'string' && /^\d+(\.\d+)+$/.test(value);

/** Older gateways answer with the bare version. A web page, say of a hotel's network, is no answer at all. */
function readAnswer(reply: string): GatewayInfo | typeof unknownKey | undefined {
  if (reply === unknownKey) return reply;
  if (isVersion(reply)) return { version: reply };
  try {
    const info: unknown = JSON.parse(reply);
    return typeof info === 'object' && info ? info : undefined;
  } catch {
    return undefined;
  }
}

/** Asks at both places where gateways answer. Undefined when somebody is there who doesn't tell. */
async function askGateway(signal?: AbortSignal) {
  let isSilent = true;
  for (const file of ['commonwrapper.php', 'tarvikcommon.php']) {
    const address = `${baseAddress()}/${gatewayFolder}/${file}`;
    const answer = await send(address, { body: question, signal }).catch(() => undefined);
    if (answer) isSilent = false;
    const info = answer && answer.status >= 200 && answer.status < 300 && readAnswer(answer.text.trim());
    if (info) return info;
  }
  return isSilent ? 'silent' : undefined;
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
 * Learns the gateway's version and its rule for screen locks. A gateway that doesn't tell is taken for an old one,
 * so this only rejects when the user cancels. False when nobody answered: whether it is an old one is a guess then.
 */
export async function learnServerVersion(
  wayOut?: WayOut,
  maskText: MaskText = text('common.PleaseWait'),
): Promise<boolean> {
  const info = takeEarlyAnswer() ?? (await showLoadMask(maskText, askGateway, wayOut));
  if (!info || info === unknownKey || info === 'silent') {
    TarvikLogger.log(
      info === unknownKey ? 'Unexpected result getting server version' : 'Error getting server version',
    );
    setServerVersion(defaultVersion);
    return info !== 'silent';
  }
  coreSettings.PasscodeRequired = Number(info.rqrdpsscd) === 1;
  TarvikLogger.log(`Tarvik.common.Settings.PasscodeRequired: ${coreSettings.PasscodeRequired}`);
  setServerVersion(isVersion(info.version) ? info.version : undefined);
  return true;
}
