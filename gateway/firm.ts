/*
 * Plays a gateway in memory: createFirm returns a firm whose fetch takes a request and gives a
 * Response. Guides and directory pages are served first; other requests are turned into a call,
 * written in the journal and answered by a queued answer or by the service itself. Services
 * receive the firm and work on its records, sessions and tokens, so a later call sees what an
 * earlier one has changed.
 */
import { checkCall } from './contract/check.ts';
import { configuration, directories, loginConfig, versionInfo } from './data/configuration.ts';
import { find } from './data/rows.ts';
import { users } from './data/users.ts';
import { findDirectoryPage } from './directory.ts';
import { findGuide } from './help.ts';
import { lookUpServices } from './look-ups.ts';
import { readServices } from './reads.ts';
import { saveServices } from './saves.ts';
import { gatewayServices, isLetIn, openServices } from './signin.ts';
import { createTables } from './tables.ts';
import type { Answer, Call, Firm, FirmOptions } from './types.ts';

export type { Firm, FirmOptions };

/** For `next`: the firm does what it is asked, and nobody hears of it. */
export const loseAnswer: Answer = async proceed => {
  // Waiting first lets the call take its effect. The error then rejects fetch itself, because it
  // arises outside the try block in respond.
  await proceed();
  throw new Error('The line is dead');
};

const defaults: FirmOptions = {
  gatewayVersion: '1.7.36.0',
  passcodeRequired: false,
  windowsAccounts: [],
  loginConfig,
  versionInfo,
  configuration,
  directories,
  users,
};

/** Pages from elsewhere may call the gateway: inside the phone shells the app has an address of its own. */
const crossOrigin = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'HEAD, POST',
  'Access-Control-Allow-Headers': 'Content-Type',
};

/** Tells which service is called: each of the gateway's files has its own way to name it. */
async function readCall(request: Request): Promise<Call | undefined> {
  if (request.method === 'HEAD') return { service: 'HEAD', body: {}, wrapped: false };
  const { pathname, searchParams } = new URL(request.url);
  const file = pathname.match(/\/ostrelshared\/+backend\/+(\w+)\.php$/)?.[1];
  if (request.method !== 'POST' || !file) return undefined;

  // A body that isn't JSON counts as empty. Object turns null or a plain value into an object,
  // since the "in" below throws on those.
  const sent = Object(await request.json().catch(() => ({})));
  const wrapped = 'Ostrel' in sent;
  const body = Object(wrapped ? sent.Ostrel : sent);
  const [firstMember = ''] = Object.keys(body);
  switch (file) {
    case 'jsonproxy':
      return { service: searchParams.get('service') ?? '', body, wrapped };
    case 'xml2json':
      return { service: firstMember, body: Object(body[firstMember]), wrapped };
    case 'commonwrapper':
    case 'tarvikcommon':
      return { service: String(body.requestKey), body, wrapped };
  }
  return undefined;
}

const sessionOver = 'Invalid Session';

const sessionServices = { ...readServices, ...lookUpServices, ...saveServices };

export function createFirm(options: Partial<FirmOptions> = {}): Firm {
  const answers = new Map<string, Answer[]>();

  // The order decides what a call needs. Gateway services come before isLetIn and the contract
  // check and send their reply bare; open services need both but no session; the others need a
  // user as well. Replies of the last two kinds stand under "d".
  function callService(call: Call, address: string): unknown {
    const { service, body } = call;
    const parameters = body as never;
    const ofGateway = find(gatewayServices, service);
    if (ofGateway) return ofGateway(parameters, firm, address);
    if (!isLetIn(body, firm)) return { TRVKOstrelMessage: { ReturnCode: '401', ReturnDesc: 'Unauthorized' } };
    checkCall(call, firm.options);
    const open = find(openServices, service);
    if (open) return { d: open(parameters, firm) };
    const user = firm.sessions.get(String(body.sessionID ?? body.SessionID));
    if (!user) throw new Error(sessionOver);
    return { d: find(sessionServices, service)!(parameters, firm, user) };
  }

  async function respond(call: Call, address: string): Promise<Response> {
    if (call.service === 'HEAD') return new Response();
    try {
      // The result is not awaited, so a service must answer synchronously: a promise would be sent
      // as an empty object, and its rejection would bypass the catch.
      return Response.json(callService(call, address));
    } catch (error) {
      const { message } = error as Error;
      // An unknown session is an ordinary reply; other errors are also kept in complaints.
      if (message !== sessionOver) firm.complaints.push(message);
      return Response.json({ Message: message, ExceptionType: 'ServiceException' }, { status: 500 });
    }
  }

  async function answer(request: Request): Promise<Response> {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204 });
    const guide = findGuide(new URL(request.url).pathname);
    if (guide) return guide;
    const page = findDirectoryPage(request, firm);
    if (page) return page;
    const call = await readCall(request);
    if (!call) return new Response('Not found', { status: 404 });
    // Recorded before anything is answered, so a call whose answer is late, lost or an error is in
    // the journal too.
    firm.journal.push(call);
    const proceed = () => respond(call, request.url);
    // shift removes the queued answer, so it serves one call. Without one the service runs at
    // once.
    return answers.get(call.service)?.shift()?.(proceed) ?? proceed();
  }

  const firm: Firm = {
    options: { ...structuredClone(defaults), ...options },
    records: createTables(),
    sessions: new Map(),
    tokens: new Map(),
    journal: [],
    complaints: [],
    next: (service, answer) => answers.set(service, [...(answers.get(service) ?? []), answer]),
    async fetch(input, init) {
      const request = new Request(input, init);
      request.signal.throwIfAborted();
      const abandoned = new Promise<never>((_, reject) => {
        // An abort ends the waiting, not the work: a service that has begun still changes the
        // records.
        request.signal.addEventListener('abort', () => reject(request.signal.reason));
      });
      const response = await Promise.race([answer(request), abandoned]);
      for (const [name, value] of Object.entries(crossOrigin)) response.headers.set(name, value);
      return response;
    },
  };
  return firm;
}
