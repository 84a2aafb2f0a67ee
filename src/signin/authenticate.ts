import { NoAnswer } from '../data/http';
import { Refused } from '../data/reply';
import { callService, callXmlService } from '../data/request';
import { toXmlTag } from '../data/xml';
import { type TextKey, text } from '../localization/text';
import { logout } from '../shell/device';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { Cancelled } from '../shell/load-mask';
import { loadPart } from '../shell/load-part';
import { showMessage } from '../shell/message-box';
import { type AuthInfo, settings } from '../shell/settings';
import { isMainViewOpen } from '../shell/viewport';
import type { ConnInfo } from './user-store';

export interface Credentials {
  userId: string;
  /** Empty where the Windows account or the directory speaks for the user. */
  password: string;
  database: string;
  /** Sign in with the Windows or directory account. */
  integrated: boolean;
}

/** The one culture that this app offers. */
const culture = 'en-US';

/** The back end knows the user, and won't let them in. The message is for the user. */
export class SignInRefused extends Error {
  constructor(
    message: string,
    /** It knows no such user, or not with this password. Other refusals don't go away with a better password. */
    readonly isUnknown: boolean,
  ) {
    super(message);
  }
}

/** The member `d` of a sign-in's reply. Services differ in how they spell a refusal. */
interface SignInReply {
  Token?: string;
  Error?: string;
  ERROR?: string;
  ErrCode?: string;
  LoginMessage?: string;
  /** The directory account that the session belongs to. */
  User?: string;
  Domain?: string;
}

/** The reply of the older service, which came through the XML bridge. */
interface CurrentUserInfo {
  ROW?: { '@attributes'?: { SessionID?: string }; Employee?: string };
}

interface Refusal {
  code: string;
  description: string;
}

interface Session {
  token: string;
  employee?: string;
}

type Outcome = Session | Refusal;

const isRefusal = (outcome: Outcome | ConnInfo): outcome is Refusal => 'code' in outcome;

/** The account was found under an older digest of its password, or not at all: worth a second attempt with that. */
const isWorthRetry = ({ code }: Refusal) => code === 'ErrLoginVal' || code === 'ErrLoginWithMessage';

const messages: Record<string, TextKey> = {
  PasswordExpired: 'common.login.msg.PassExpired',
  ErrNoEmployeeForUser: 'time.login.msg.ErrNoEmployeeForUser',
};

/** Turns a refusal into words for the user. `noReason` is said where the back end gives none. */
function refuse({ code, description }: Refusal, noReason: TextKey): SignInRefused {
  if (messages[code]) return new SignInRefused(text(messages[code]), false);
  if (description === text('common.login.msg.InvalidLoginAttempt')) {
    return new SignInRefused(text('common.login.msg.InvalidUserNamePassword'), true);
  }
  const hasReason = description !== '' && code !== 'ErrLoginUnexpected';
  return new SignInRefused(hasReason ? description : text(noReason), !hasReason);
}

const isExpired = (reply: SignInReply) =>
  isGatewayAtLeast('1.2') && /^[eE]xpired$/.test(reply.LoginMessage ?? '');

function readOutcome(answer: SignInReply | null): Outcome {
  const reply = answer ?? {};
  const description = reply.Error || reply.ERROR || '';
  // This refusal concerns the whole company, so another digest of the password can't help.
  if (description.includes('Your company access is invalid')) return { code: '', description };
  if (reply.ErrCode && description) return { code: reply.ErrCode, description };
  if (isExpired(reply)) return { code: 'PasswordExpired', description };
  if (description) return { code: '', description };
  // A back end that neither lets the user in nor says why not has refused nobody.
  if (!reply.Token) throw new NoAnswer();
  return { token: reply.Token };
}

/** A back end or a directory that is in trouble has refused nobody: nothing may be concluded about the user. */
const isTrouble = ({ code, details }: Refused) => code === '0' || 'ExceptionType' in details;

/** With a directory account the directory says who the user is; older gateways want the password all the same. */
export const usesDirectory = (integrated: boolean) =>
  integrated && !settings.DomainLogin && isGatewayAtLeast('1.7.2');

/**
 * The directory may know somebody else on this device: their session is not for this user. During the run there may be
 * an open form, so the user is only asked again.
 */
async function checkAccount({ User, Domain }: SignInReply): Promise<void> {
  if (!User || !Domain || `${User}@${Domain}`.toLowerCase() === settings.UserId?.toLowerCase()) return;
  const product = text('common.login.TarvikOstrel');
  await showMessage({
    text: text('common.login.msg.WaadLoginDoesNotMatchOstrelLogin', product),
  });
  if (isMainViewOpen()) throw new Cancelled();
  await logout();
}

async function sendWithToken({ username, databaseDesc, uiCulture }: AuthInfo): Promise<SignInReply | null> {
  const { acquireToken } = await loadPart(() => import('./directory'));
  const { token, nonce } = await acquireToken(settings.UserId ?? '');
  const reply = await callService<SignInReply | null>('AuthenticateWAAD', {
    username,
    databaseDesc,
    uiCulture,
    WAADToken: token,
    ...(isGatewayAtLeast('1.7.36') && { nonce }),
  });
  if (reply) await checkAccount(reply);
  return reply;
}

async function send(authInfo: AuthInfo, connInfoXML: string): Promise<Outcome> {
  const isJson = isGatewayAtLeast('1.1');
  try {
    if (usesDirectory(authInfo.integrated)) return readOutcome(await sendWithToken(authInfo));
    if (isJson) return readOutcome(await callService<SignInReply | null>('Authenticate', { ...authInfo }));
    const { ROW } = await callXmlService<CurrentUserInfo>({
      GetCurrentUserInfo: { ConnInfoXML: connInfoXML },
    });
    const token = ROW?.['@attributes']?.SessionID;
    if (!token) throw new NoAnswer();
    return { token, employee: ROW.Employee };
  } catch (failure) {
    if (!(failure instanceof Refused) || isTrouble(failure)) throw failure;
    if (!isJson) return { code: failure.code, description: failure.message };
    return failure.code ? { code: '', description: '' } : readOutcome(failure.details as SignInReply);
  }
}

type Algorithm = 'SHA-256' | 'SHA-1';

/** For pages served over plain http, where browsers offer no digests. */
async function digestInScript(algorithm: Algorithm, data: Uint8Array): Promise<Uint8Array> {
  const { sha256, sha1 } = await loadPart(() => import('./script-encryption'));
  return (algorithm === 'SHA-256' ? sha256 : sha1)(data);
}

/** Lower-case hexadecimal, the form in which the back end keeps its hashes. */
async function digest(algorithm: Algorithm, input: string): Promise<string> {
  const data = new TextEncoder().encode(input);
  const hash = crypto.subtle
    ? new Uint8Array(await crypto.subtle.digest(algorithm, data))
    : await digestInScript(algorithm, data);
  return Array.from(hash, byte => byte.toString(16).padStart(2, '0')).join('');
}

const credentialDigest = (algorithm: Algorithm, { userId, password }: Credentials) =>
  digest(algorithm, password && userId.toUpperCase() + password);

/**
 * The parameters of "Authenticate". The second attempt offers the older digest and hands over the new one. Windows and
 * directories know the password itself, not the back end's digest of it.
 */
async function buildAuthInfo(credentials: Credentials, isRetry: boolean): Promise<AuthInfo> {
  const { userId, password, database, integrated } = credentials;
  const isDirectory = integrated && !settings.DomainLogin;
  const hashed = async (hash: () => Promise<string>) => (!password || integrated ? password : hash());
  const current = await hashed(() => credentialDigest('SHA-256', credentials));
  return {
    username: isDirectory ? userId.split('@')[0]! : userId,
    password: isRetry ? await hashed(() => digest('SHA-1', password)) : current,
    databaseDesc: database,
    integrated,
    domain: settings.DomainLogin?.domain ?? '',
    uiCulture: culture,
    update: isRetry,
    newPswdHash: isRetry ? current : '',
  };
}

/** The user's connection as the gateway's older services want it. */
function buildConnInfoXML(user: ConnInfo): string {
  const members = [
    toXmlTag('databaseDescription', user.databaseDescription),
    toXmlTag('language', ''),
    toXmlTag('culture', culture),
    toXmlTag('userName', user.userName),
    toXmlTag('userPassword', ''),
    toXmlTag('encPassword', user.integratedSecurity === 'Y' ? '' : user.encPassword),
    toXmlTag('integratedSecurity', user.integratedSecurity),
  ];
  return `<OstrelConnInfo>${members.join('')}</OstrelConnInfo>`;
}

function startSession(session: Session): void {
  settings.sessionID = session.token;
  if (session.employee) settings.Employee = session.employee;
}

async function attempt(credentials: Credentials, isRetry: boolean): Promise<ConnInfo | Refusal> {
  const authInfo = await buildAuthInfo(credentials, isRetry);
  const user: ConnInfo = {
    databaseDescription: credentials.database,
    userName: credentials.userId,
    encPassword: await credentialDigest(isRetry ? 'SHA-1' : 'SHA-256', credentials),
    integratedSecurity: credentials.integrated ? 'Y' : 'N',
  };
  const connInfoXML = buildConnInfoXML(user);
  const outcome = await send(authInfo, connInfoXML);
  if (isRefusal(outcome)) return outcome;
  startSession(outcome);
  // After a retry the back end has taken over the new digest, so the next unlock must send that.
  settings.AuthInfo = isRetry
    ? { ...authInfo, password: authInfo.newPswdHash, update: false, newPswdHash: '' }
    : authInfo;
  settings.ConnInfoXML = connInfoXML;
  return user;
}

/** Signs a user in with what they typed. Rejects with `SignInRefused` when the back end won't have them. */
export async function signIn(credentials: Credentials): Promise<ConnInfo> {
  let outcome = await attempt(credentials, false);
  if (isRefusal(outcome) && isWorthRetry(outcome) && !usesDirectory(credentials.integrated)) {
    outcome = await attempt(credentials, true);
  }
  if (isRefusal(outcome)) throw refuse(outcome, 'common.login.msg.PassUnknown');
  return outcome;
}

/** Signs the user in again with what the back end accepted last time. Nobody has typed a password that could be wrong. */
export async function signInAgain(): Promise<void> {
  const { AuthInfo: authInfo, ConnInfoXML: connInfoXML = '' } = settings;
  const outcome = authInfo ? await send(authInfo, connInfoXML) : { code: '', description: '' };
  if (isRefusal(outcome)) throw refuse(outcome, 'common.login.msg.LoginFailed');
  startSession(outcome);
}
