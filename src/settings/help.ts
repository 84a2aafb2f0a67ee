import { NoAnswer, send } from '../data/http';
import { baseAddress } from '../data/server-address';
import { isIos, isNative } from '../shell/device';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { isSafeLink, openLinkInNewWindow } from '../shell/link';
import { showLoadMask } from '../shell/load-mask';
import { showMessage } from '../shell/message-box';
import { gatewayFolder, settings } from '../shell/settings';

/** How gateways say that they have no guide; they spell it as they do. */
const refusals = ['UnexpectedHelpUrl', 'UnexpetedRequestKey', 'UnexpectedRequest'];

/** Where the gateway keeps its guides. Asked for once in a run. */
let location = '';

/** Addresses come escaped, each character by itself: "%20" or "%u00E9". */
const decode = (text: string) =>
  text.replace(/%u([\da-f]{4})|%([\da-f]{2})/gi, (_, long, short) =>
    String.fromCharCode(Number.parseInt(long ?? short, 16)),
  );

async function helpUrlLocation(): Promise<string> {
  const file = isGatewayAtLeast('1.1') ? 'commonwrapper.php' : 'tarvikcommon.php';
  const address = `${baseAddress()}/${gatewayFolder}/${file}`;
  const answer = await showLoadMask('', () => send(address, { body: { requestKey: 'helpUrl' } }));
  const reply = decode(answer.text.replace(/["']/g, '').trim());
  if (answer.status !== 200 || refusals.includes(reply) || !isSafeLink(reply)) throw new NoAnswer();
  return reply;
}

/** Each edition has a guide of its own beside the one that the gateway names; older gateways have only that one. */
function getHelpLocation(): string {
  const ending = isIos() ? 'iOS.pdf' : '.pdf';
  if (!isGatewayAtLeast('1.5')) return location.replace(/\.pdf$/, ending);
  const folder = location.slice(0, location.lastIndexOf('/') + 1);
  if (settings.IsTarvikCRM) return `${folder}TarvikQuivaCRMUserGuide${ending}`;
  if (settings.IsFelgan) return `${folder}TarvikFelganQuivaCMUserGuide${ending}`;
  return `${folder}Tarvik${settings.IsPexra ? 'Pexra' : 'Ostrel'}QuivaCRMUserGuide${ending}`;
}

/** Opens the user guide. Browsers open windows only at a tap, so there one waits for what the gateway answers. */
export async function openHelp(): Promise<void> {
  const waiting = location || isNative() ? null : window.open('', '_blank');
  try {
    location ||= await helpUrlLocation();
    openLinkInNewWindow(getHelpLocation(), waiting);
  } catch (failure) {
    waiting?.close();
    if (!(failure instanceof NoAnswer)) throw failure;
    await showMessage({ title: 'Tarvik Quiva', text: 'Error opening help file.' });
  }
}
