import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { type App, openApp, openMainView, useBrowser } from './app';

useBrowser();

const silence = () => Promise.reject(new TypeError());
const noResponse = /There was no response from the server\. Try again Cancel$/;

test('what nobody answers is asked for again when the user wants to, and the screen stays', async () => {
  const app = await openMainView();
  const rows = app.view('contactlist').getByRole('listitem');
  for (let i = 0; i < 3; i++) app.firm.next('GetContacts', silence);
  await app.field('query').fill('university');
  await app.field('query').press('Enter');
  expect(await app.answer('again')).toMatch(noResponse);
  expect(await app.answer('cancel')).toMatch(noResponse);
  await app.tap('tryAgain');
  await app.answer('again');
  await expect.poll(() => rows.count()).toBeGreaterThan(0);

  app.firm.next('GetUpdateSecurity', silence);
  await rows.first().getByRole('button').click();
  await app.answer('cancel');
  await app.tap('edit');
  await app.field('LastName').fill('Typed');
  app.firm.next('GetContactTitles', silence);
  await app.tap('Title');
  expect(await app.answer('cancel')).toMatch(noResponse);
  app.firm.next('UpdateContacts', silence);
  await app.tap('save');
  expect(await app.answer()).toMatch(/There was no response from the server\. \w+/);
  expect(await app.field('LastName').inputValue()).toBe('Typed');
});

test('a part of the app that was lost comes with the next try, and the user reads why when it does not', async () => {
  const app = await openMainView();
  // Browsers up to Chrome 153 never ask for a program again that was lost, so it stays lost under that name.
  await app.page.route(/main-view-.*\.js$/, route => route.abort());
  await app.page.route(/main-view-.*\.css/, route => route.abort(), { times: 1 });
  await app.page.reload();
  await app.typePin('1234');
  await app.search();

  await app.page.route(/main-view-/, route => route.abort());
  await app.page.reload();
  await app.typePin('1234');
  const loaded = app.page.waitForEvent('load');
  expect(await app.answer('reload')).toContain('A part of the app could not be loaded.');
  await loaded;
  await app.page.unrouteAll();
  await app.typePin('1234');
  await app.sees('crmmain');
});

/** Has the gateway's page name another program than the one that runs. */
async function update({ page }: App): Promise<void> {
  const html = await (await fetch(page.url())).text();
  const body = html.replace(/index-.*?\.js/, 'index-new.js');
  await page.route(/\/$/, route => route.fulfill({ contentType: 'text/html', body }));
}

test('a new build on the gateway is announced when the one at hand misses a part', async () => {
  const app = await openMainView();
  await app.page.route(/main-view-.*\.js/, route => route.fulfill({ status: 404 }));
  await app.page.reload();
  await app.sees('pinloginpanel');
  await update(app);
  await app.typePin('1234');
  expect(await app.answer('reload')).toContain('Application Update');
});

test('a new build is announced after a renewed session, too, but over no form', async () => {
  const app = await openMainView();
  await app.search('Brightwater');
  await app.view('contactlist').getByRole('listitem').first().getByRole('button').click();
  await app.tap('edit');
  await app.field('FirstName').fill('Ellen');
  await update(app);
  app.firm.sessions.clear();
  await app.tap('save');
  await Promise.all([app.page.waitForResponse(/\/$/), app.typePin('1234')]);
  await app.tap('save');
  await app.tap('backButton');
  expect(await app.answer('cancel')).toContain('Application Update');
});

test('a redirect takes no session and no record to another server', async () => {
  const taken: string[] = [];
  const elsewhere = createServer(({ method = '' }, response) => {
    taken.push(method);
    const anyone = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' };
    response.writeHead(200, anyone).end('{"d":[]}');
  }).listen(0);
  const location = `http://localhost:${(elsewhere.address() as AddressInfo).port}/`;
  const app = await openMainView();
  await app.page.route(/GetContacts/, route => route.fulfill({ status: 307, headers: { location } }));
  await app.tap('mineButton');
  expect(await app.answer('cancel')).toMatch(noResponse);
  expect(taken).toEqual([]);
  elsewhere.close();
});

test.each<[string, () => void, RegExp]>([
  [
    'is full',
    () => {
      Storage.prototype.setItem = () => {
        throw new DOMException('', 'QuotaExceededError');
      };
    },
    /no storage left/,
  ],
  [
    'is forbidden',
    () => {
      const refuse = () => {
        throw new DOMException('', 'SecurityError');
      };
      Object.defineProperties(window, { localStorage: { get: refuse }, sessionStorage: { get: refuse } });
      LockManager.prototype.request = async () => refuse();
    },
    /set to store nothing/,
  ],
])('where the browser’s storage %s, the app works until it is closed, and says so', async (_, play, why) => {
  const app = await openApp({ prepare: async context => void (await context.addInitScript(play)) });
  await app.acceptTerms();
  expect(await app.answer()).toMatch(why);
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');
  app.firm.sessions.clear();
  await app.tap('mineButton');
  await app.typePin('1234');
  await app.search();
  await app.view('contactlist').getByRole('listitem').first().getByRole('button').click();
  await app.sees('contactDetails');
});
