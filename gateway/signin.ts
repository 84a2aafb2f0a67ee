import { sha1 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { AuthInfo, DomainLogin } from '../src/shell/settings.ts';
import type { User } from './data/users.ts';
import type { Firm, GatewayService, Service } from './types.ts';

type Hash = (bytes: Uint8Array) => Uint8Array;

/** The back end keeps nothing but digests of passwords, and an empty one as it is. */
const digest = (hash: Hash, password: string, id = '') =>
  password && bytesToHex(hash(utf8ToBytes(id.toUpperCase() + password)));

const findUser = (firm: Firm, id: string) =>
  firm.options.users.find(user => user.id.toUpperCase() === id.toUpperCase());

function startSession(firm: Firm, user: User): string {
  const token = bytesToHex(crypto.getRandomValues(new Uint8Array(16)));
  firm.sessions.set(token, user);
  return token;
}

const isSameAccount = (a: DomainLogin, b: DomainLogin) =>
  a.userName === b.userName && a.password === b.password && a.domain === b.domain;

/** A gateway behind Windows authentication answers no service before it has seen an account that it knows. */
export const isLetIn = ({ DomainLogin }: { DomainLogin?: DomainLogin }, { options }: Firm) =>
  options.windowsAccounts.length === 0 ||
  options.windowsAccounts.some(account => DomainLogin && isSameAccount(account, DomainLogin));

const invalidLogin = 'Invalid login attempt';

type Authentication = AuthInfo & { DomainLogin?: DomainLogin };

function isRight(user: User, { integrated, password, update, newPswdHash, DomainLogin }: Authentication) {
  // The gateway has let the Windows account in already. Old gateways hand over the directory's password as typed.
  if (integrated) return DomainLogin !== undefined || user.password === password;
  const current = digest(sha256, user.password, user.id);
  if (!user.hasOldDigest) return !update && password === current;
  return update && password === digest(sha1, user.password) && newPswdHash === current;
}

/** An element of the connection text that the oldest gateways take. */
function readTag(xml: string, name: string): string {
  const characters: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"' };
  const value = xml.match(`<${name}>([^<]*)</${name}>`)?.[1] ?? '';
  return value.replace(/&(amp|lt|gt|quot);/g, (_, entity) => characters[entity]!);
}

/** Services of the gateway itself. Each has a reply of its own form. */
export const gatewayServices: Record<string, GatewayService> = {
  severVersion: (_, { options }) => ({
    version: options.gatewayVersion,
    rqrdpsscd: options.passcodeRequired ? 1 : 0,
  }),

  helpUrl: (_, __, address) => new URL('help/UserGuide.pdf', address).href,

  GetCurrentUserInfo({ ConnInfoXML: xml }: { ConnInfoXML: string }, firm) {
    const user = findUser(firm, readTag(xml, 'userName'));
    const hash = user?.hasOldDigest ? sha1 : sha256;
    const refuse = (ReturnCode: string) => ({ TRVKOstrelMessage: { ReturnCode, ReturnDesc: invalidLogin } });
    if (!user || readTag(xml, 'encPassword') !== digest(hash, user.password, user.id)) {
      return refuse('ErrLoginVal');
    }
    if (user.isExpired) return refuse('PasswordExpired');
    return { ROW: { '@attributes': { SessionID: startSession(firm, user) }, Employee: user.employee?.id } };
  },
};

/** Services of the back end that anybody may call. */
export const openServices: Record<string, Service> = {
  GetLoginConfig: (_, { options }) => options.loginConfig,

  GetVersionInfo: (_, { options }) => options.versionInfo,

  WAADFlags: ({ databaseDesc }: { databaseDesc: string }, { options }) =>
    options.directories.find(directory => directory.databaseDesc === databaseDesc) ?? { WAADTenant: '' },

  Authenticate(body: Authentication, firm) {
    const user = findUser(firm, (body.integrated && body.DomainLogin?.userName) || body.username);
    const isKnown = firm.options.loginConfig.Databases.includes(body.databaseDesc);
    if (!isKnown || !user || !isRight(user, body)) {
      return { ERROR: invalidLogin, ErrCode: 'ErrLoginWithMessage' };
    }
    if (user.isLocked) return { ERROR: 'Your account is locked.' };
    if (user.isExpired) return { LoginMessage: 'expired' };
    user.hasOldDigest = false;
    return { Token: startSession(firm, user) };
  },

  AuthenticateWAAD({ username, WAADToken, nonce }: Record<string, string>, firm) {
    const token = firm.tokens.get(WAADToken ?? '');
    const user = token && findUser(firm, token.account);
    if (!user || token.nonce !== (nonce ?? token.nonce) || !user.id.startsWith(`${username}@`)) {
      return { ERROR: invalidLogin };
    }
    const [User, Domain] = user.id.split('@');
    return { Token: startSession(firm, user), User, Domain };
  },
};
