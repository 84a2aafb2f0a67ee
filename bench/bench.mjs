import { browser, compare, openPage, see, tap } from './browser.mjs';
import { serve } from './serve.mjs';
import { start } from './start.mjs';
import { derive, unlock } from './unlock.mjs';

/** The sign-in screen is of use as soon as it knows the databases. */
const signIn = '[name=database]:has(option)';

const app = await serve('index.html');
const rows = await serve('bench/rows.html');
const records = await serve('bench/records.html');
const forms = await serve('bench/forms.html');

const user = await openPage();
await user.goto(app.address);
await tap(user, 'useService', 'acceptTerms', 'continue');
await user.locator(signIn).waitFor();
const termsAccepted = await user.context().storageState();
await user.locator('[name=userId]').fill('demo');
await user.locator('[name=password]').fill('demo');
await tap(user, 'loginButton', '1', '2', '3', '4');
await user.locator('[data-item=pintextConfirm]').waitFor();
await tap(user, '1', '2', '3', '4');
await see(user, 'crmmain');

const startApp = () => start(app.address, signIn, termsAccepted);
const startEmptyPage = () => start(`${app.address}empty.html`, 'body');

const list = await openPage();
await list.goto(`${rows.address}bench/rows.html`);
/** @type {(call: string) => Promise<number[]>} */
const timePages = async call => [await list.evaluate(call)].flat();
const form = await openPage();
await form.goto(`${forms.address}bench/forms.html`);
/** @type {(call: string) => () => Promise<number>} */
const timeForms = call => () => form.evaluate(call);
const engine = await openPage();
await engine.goto(`${records.address}bench/records.html`);
/** @type {(call: string) => () => Promise<number>} */
const timeRecords = call => () => engine.evaluate(call);
const sum = (/** @type {number[]} */ times) => times.reduce((total, time) => total + time, 0);

/** @type {{ name: string; goal: number; measure: () => Promise<number> }[]} */
const measures = [
  {
    name: 'Cold start to the sign-in screen : to an empty page',
    goal: 2,
    measure: () =>
      compare(
        30,
        async () => (await startApp()).time,
        async () => (await startEmptyPage()).time,
      ),
  },
  {
    name: 'Fetched until then, compressed, in kB',
    goal: 40,
    measure: async () => (await startApp()).bytes / 1000,
  },
  {
    name: 'First 25 rows of a list : plain DOM calls',
    goal: 1.1,
    measure: () =>
      compare(
        30,
        async () => sum(await timePages('drawPages(1)')),
        async () => sum(await timePages('makePages()')),
      ),
  },
  {
    name: '40 more pages, one by one : plain DOM calls',
    goal: 0.25,
    measure: () =>
      compare(
        12,
        async () => sum((await timePages('drawPages(mostPages)')).slice(1)),
        async () => sum((await timePages('makePages()')).slice(1)),
      ),
  },
  {
    name: 'Back to a list of 1,000 rows : making it by plain DOM calls',
    goal: 0.03,
    measure: () =>
      compare(
        6,
        async () => (await timePages('returnToList()'))[0] ?? 0,
        async () => sum(await timePages('makePages()')),
      ),
  },
  {
    name: 'Longest frame while scrolling through them, in ms',
    goal: 25,
    measure: async () => (await timePages('scrollThrough()'))[0] ?? 0,
  },
  {
    name: 'A form of 60 fields : plain DOM calls',
    goal: 1.2,
    measure: () => compare(40, timeForms("draw('Form')"), timeForms('makeAgain()')),
  },
  {
    name: 'Details of 30 lines : plain DOM calls',
    goal: 1.2,
    measure: () => compare(40, timeForms("draw('Details')"), timeForms('makeAgain()')),
  },
  {
    name: 'A reply of 500 activities into records : JSON.parse',
    goal: 3,
    measure: () => compare(60, timeRecords('read()'), timeRecords('parse()')),
  },
  {
    name: 'The body that saves a client with 50 addresses : JSON.stringify',
    goal: 3,
    measure: () => compare(60, timeRecords('write()'), timeRecords('stringify()')),
  },
  {
    name: 'PIN to open record : one key derivation',
    goal: 1.05,
    measure: () =>
      compare(
        40,
        () => unlock(user),
        () => derive(user),
      ),
  },
];

/** @type {Record<string, { result: string; goal: number }>} */
const table = {};
for (const { name, goal, measure } of measures) {
  table[name] = { result: (await measure()).toFixed(2), goal };
}
console.table(table);

await browser.close();
await app.close();
await rows.close();
await records.close();
await forms.close();
