import installation from '../../installation.json';
import { send } from '../data/http';
import { Refused } from '../data/reply';
import { baseAddress } from '../data/server-address';
import { type TextKey, text } from '../localization/text';
import { isNative, isNativeAndroid, openPages } from '../shell/device';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { encodeForLink } from '../shell/link';
import { Cancelled, showLoadMask } from '../shell/load-mask';
import { TarvikLogger } from '../shell/log';
import { showMessage } from '../shell/message-box';
import { gatewayFolder, settings } from '../shell/settings';
import { tabStorage } from '../shell/storage';

declare global {
  interface Document {
    /** The gateway's return pages call these on the page that opened them, by exactly these names. */
    adfs?: { onunload: () => void; onauthcodeunload: () => void };
  }
}

/** Where a return page leaves its own address before it calls. */
const returnItem = 'rtndata';

const folder = () => new URL(`${baseAddress()}/${gatewayFolder}/`).href;

/** The directory sends the user back to a page of the gateway. What another page has in its address means nothing. */
const isReturn = (address: string) =>
  address.startsWith(folder()) && /\?(code|id_token|error)=/.test(address);

/** As with every service that is out of order, nothing may be concluded about the user. */
function unavailable(reason: string, key?: TextKey): Refused {
  TarvikLogger.error(`The directory gives no token: ${reason}`);
  const usual = isNativeAndroid()
    ? 'common.login.msg.WaadTokenUnavailableAndroid'
    : 'common.login.msg.WaadTokenUnavailable';
  return new Refused(text(key ?? (settings.AuthInfo ? 'common.login.msg.WaadTokenExpired' : usual)), '0');
}

const blocked =
  'Your browser has blocked the window in which you sign in. Open it now? If nothing happens then, allow pop-ups for this page in your browser.';

/** Browsers open a window right after a tap. Where that was too long ago for them, the user taps once more. */
async function openWindow(address: string): Promise<Window> {
  for (;;) {
    const opened = window.open(address, '_blank', 'location=yes');
    if (opened) return opened;
    const buttons = [
      { id: 'open', text: 'Open' },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ];
    if ((await showMessage({ text: blocked, buttons })) === 'cancel') throw new Cancelled();
  }
}

/** Waits for the return page of a window, which calls this one. */
function follow(opened: Window, arrive: (page: string) => void): () => void {
  const take = () => {
    const page = tabStorage.getItem(returnItem) ?? '';
    // It holds a token, so nobody else may find it.
    tabStorage.removeItem(returnItem);
    arrive(page);
  };
  document.adfs = { onunload: take, onauthcodeunload: take };
  const close = () => {
    document.adfs = undefined;
    window.removeEventListener('pagehide', close);
    opened.close();
  };
  // Nobody would take the token of a window that outlives this page.
  window.addEventListener('pagehide', close);
  return close;
}

/** Shows the user a page beside the app, and answers with the address at which the directory has sent them back. */
async function visit(address: string): Promise<string> {
  const opened = isNative() ? undefined : await openWindow(address);
  return showLoadMask(
    text('common.PleaseWait'),
    signal => {
      let close = () => {};
      return new Promise<string>((resolve, reject) => {
        const leave = () => reject(new Cancelled());
        const arrive = (page: string) => isReturn(page) && resolve(page);
        signal.addEventListener('abort', leave);
        close = opened ? follow(opened, arrive) : openPages(address, arrive, leave);
      }).finally(() => close());
    },
    'at once',
  );
}

/** 32 random digits in five groups. Whoever returns without them has not been sent by us. */
function createState(): string {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(16)), byte =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

const encode = (value: string | undefined) => encodeForLink(value ?? '');

/** Older gateways only bring a code back, and exchange it for the token. They want its values encoded twice. */
async function exchange(code: string, state: string): Promise<string> {
  const isOpenId = isGatewayAtLeast('1.7.4');
  const form = new URLSearchParams({
    authorizationCode: encode(code),
    clientId: encode(settings.WAADServerClientID),
    clientSecret: encode(settings.WAADServerClientSecret),
    requestType: 'POST',
    endPoint: 'getTokenWeb',
    state: encode(state),
    payload: '',
    ...(isOpenId ? {} : { resource: encode(installation.directoryResource) }),
  });
  const answer = await showLoadMask('', signal => send(`${folder()}oauth2proxy.php`, { body: form, signal }));
  try {
    const reply = JSON.parse(answer.text);
    const token = isOpenId ? reply.id_token : reply.access_token;
    if (token && !reply.error) return token;
    throw new Error(reply.error_description);
  } catch (error) {
    throw unavailable(`${error}`, 'common.login.msg.InvalidUserNamePassword');
  }
}

/**
 * Has the firm's directory say who the user is. Its token stands for the password; the nonce proves to the back end
 * that the token was made for this sign-in. Who has been let in before needn't type their password again.
 */
export async function acquireToken(userId: string): Promise<{ token: string; nonce: string }> {
  const isCodeFlow = isGatewayAtLeast('1.7.11');
  const state = createState();
  const mustType = String(settings.AuthInfo === undefined);
  const common = { WAADTenant: settings.WAADTenant, State: state, uid: userId };
  const page = isCodeFlow ? 'oauth2idtoken.php' : 'oauth2adfs.php';
  const query = isCodeFlow
    ? {
        WAADClientID: settings.WAADServerClientID,
        ...common,
        promptLogin: mustType,
        replyAddress: isNative() ? 'oauth2idtokennativereturn.php' : 'oauth2idtokenreturn.php',
      }
    : { WAADServerClientID: settings.WAADServerClientID, ...common, forcePrompt: mustType };
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${encode(value)}`);

  const returned = await visit(`${folder()}${page}?${parameters.join('&')}`);
  const pairs = returned
    .slice(returned.indexOf('?') + 1)
    .split('&')
    .map(pair => pair.split('='));
  const [[name = '', value = ''] = [], [, description] = []] = pairs;
  // Some directories write the scope right behind it.
  if (!pairs.some(([, found]) => found?.split('scope')[0] === state)) throw unavailable('a foreign return');
  if (name.includes('error')) {
    const isWrongUser = value === 'AD_ERROR_SERVER_WRONG_USER';
    throw unavailable(
      `${value} - ${description}`,
      isWrongUser ? 'common.login.msg.WaadUserIdMismatch' : undefined,
    );
  }
  return { token: isCodeFlow ? value : await exchange(value, state), nonce: state };
}
