import type { DomainLogin, VersionInfo } from '../src/shell/settings.ts';
import type { Configuration, directories, loginConfig } from './data/configuration.ts';
import type { User } from './data/users.ts';
import type { Tables } from './tables.ts';

export interface FirmOptions {
  gatewayVersion: string;
  /** The gateway only wants phones that have a screen lock. */
  passcodeRequired: boolean;
  /** The Windows accounts that the gateway lets in. Without any it lets in everybody. */
  windowsAccounts: DomainLogin[];
  loginConfig: typeof loginConfig;
  versionInfo: VersionInfo;
  configuration: Configuration;
  directories: typeof directories;
  users: User[];
}

/** A request to a service, the way the gateway reads it. */
export interface Call {
  /** The service's name, or "HEAD" where the app only asks whether somebody is there. */
  service: string;
  /** Its parameters, taken out of the envelope. */
  body: Record<string, unknown>;
  /** Whether they came in the envelope that newer gateways want. */
  wrapped: boolean;
}

/** Answers a call with what the reply holds. What it throws reaches the app as an exception of the back end. */
export type Service = (parameters: never, firm: Firm) => unknown;
/** A service of the gateway itself, which knows at what address the app reaches it. */
export type GatewayService = (parameters: never, firm: Firm, address: string) => unknown;
/** A service for users who have signed in. */
export type SessionService = (parameters: never, firm: Firm, user: User) => unknown;

export type Answer = (proceed: () => Promise<Response>) => Response | Promise<Response>;

/** A firm with its gateway and back end, for trying the app and for its tests. Nothing of it outlives the run. */
export interface Firm {
  /** What the firm is set to. A change holds from the next call on. */
  options: FirmOptions;
  records: Tables;
  /** The users who have signed in, by session id. Clear it, and every session is over. */
  sessions: Map<string, User>;
  /** What the directory has handed out: for whom, and for which sign-in. */
  tokens: Map<string, { account: string; nonce: string }>;
  /** Every call so far. */
  journal: Call[];
  /** What was wrong with calls. No user can mend that, so no test may end with any. */
  complaints: string[];
  /**
   * Answers the next call of a service in another way: late (wait, then return `proceed()`), not at all (reject),
   * or with any other response.
   */
  next(service: string, answer: Answer): void;
  /** The gateway. It can stand in for the browser's own `fetch`. */
  fetch: typeof fetch;
}
