import type { Firm } from './types.ts';

/** Some text of a request, as it may stand in a page. */
const asText = (text: string) => text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`);

const page = (content: string) =>
  new Response(
    `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Sample directory</title><style>body { font: 18px sans-serif; padding: 24px; } a { display: block; margin: 24px 0; }</style>
${content}`,
    { headers: { 'Content-Type': 'text/html' } },
  );

/** Where a user is sent back to: the page that the app has named, or the one of the older sign-in. */
const returnPages = ['oauth2idtokenreturn.php', 'oauth2idtokennativereturn.php', 'oauth2adfsreturn.php'];

function askUser(query: URLSearchParams, isCodeFlow: boolean, { tokens }: Firm): Response {
  const account = query.get('uid') ?? '';
  const state = query.get('State') ?? '';
  const token = `token-${tokens.size + 1}`;
  tokens.set(token, { account, nonce: state });
  const back = (answer: Record<string, string>) => {
    const named = query.get('replyAddress') ?? '';
    const name = returnPages.includes(named) ? named : returnPages[2];
    return asText(`${name}?${new URLSearchParams({ ...answer, state, session_state: 'sample' })}`);
  };
  return page(`<h1>Who are you?</h1>
<a id="accept" href="${back({ [isCodeFlow ? 'id_token' : 'code']: token })}">${asText(account)}</a>
<a id="refuse" href="${back({ error: 'access_denied', error_description: 'refused' })}">Somebody else</a>`);
}

/** Hands the return address to the page that opened this one. On a phone the app reads it from its own browser. */
const returnPage = (name: string) =>
  page(`<p>You can close this page.</p>
<script>if (opener) {
  opener.sessionStorage.setItem('rtndata', location.href);
  opener.document.adfs.${name === returnPages[0] ? 'onauthcodeunload' : 'onunload'}();
}</script>`);

/** The older sign-in brings a code back. Here the code is the token. */
async function exchange(request: Request, { tokens }: Firm): Promise<Response> {
  const form = new URLSearchParams(await request.text());
  const token = decodeURIComponent(form.get('authorizationCode') ?? '');
  if (!tokens.has(token)) return Response.json({ error: 'invalid_grant', error_description: 'Unknown code' });
  return Response.json({ id_token: token, access_token: token });
}

/** The gateway's pages for signing in through the firm's directory, which this plays as well. */
export function findDirectoryPage(request: Request, firm: Firm): Response | Promise<Response> | undefined {
  const { pathname, searchParams } = new URL(request.url);
  const name = pathname.slice(pathname.lastIndexOf('/') + 1);
  if (name === 'oauth2proxy.php') return exchange(request, firm);
  if (name === 'oauth2idtoken.php') return askUser(searchParams, true, firm);
  if (name === 'oauth2adfs.php') return askUser(searchParams, false, firm);
  return returnPages.includes(name) ? returnPage(name) : undefined;
}
