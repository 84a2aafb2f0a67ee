/*
 * Measures how fast the app starts, draws, saves and unlocks, and prints each result beside its
 * goal. The app and three bench pages are built and served first; then one user signs in and sets
 * a PIN, and the browser storage saved on the way lets later starts begin at a chosen stage. The
 * measures run one after another on pages that stay open, so some rely on the screen that an
 * earlier one has left. Ratios come from compare, which divides the median of one work by that of
 * another.
 */
import { browser, compare, openPage, see, tap } from './browser.mjs';
import { saveContact } from './save.mjs';
import { serve } from './serve.mjs';
import { start } from './start.mjs';
import { derive, unlock } from './unlock.mjs';

/** Runs in the page: the screen on show as a page of its own, without any program. */
function copyWithoutProgram() {
  const copy = /** @type {Document} */ (document.cloneNode(true));
  for (const script of copy.querySelectorAll('script')) script.remove();
  // outerHTML of the root element leaves out the doctype, and without one the browser would lay
  // the copy out in quirks mode.
  return `<!doctype html>${copy.documentElement.outerHTML}`;
}

const app = await serve('index.html');
const rows = await serve('bench/rows.html');
const records = await serve('bench/records.html');
const forms = await serve('bench/forms.html');

const user = await openPage();
await user.goto(app.address);
await tap(user, 'useService', 'acceptTerms', 'continue');
await user.locator('[name=userId]').waitFor();
// Taken before the fields are filled, and served beside the app, so that relative links to its
// style sheets lead to the same compressed files.
app.add('sign-in.html', await user.evaluate(copyWithoutProgram));
await user.locator('[name=userId]').fill('demo');
await user.locator('[name=password]').fill('demo');
// The gateway has told its databases, and the settings are stored.
await user.locator('[data-item=loginButton]:enabled').waitFor();
/**
 * Kept before the first login: a start from this storage shows the sign-in screen, neither the
 * welcome nor the PIN.
 */
const termsAccepted = await user.context().storageState();
// The PIN is typed twice. Without the wait between, the second four digits could still land on the
// first screen. unlock and derive count on 1234.
await tap(user, 'loginButton', '1', '2', '3', '4');
await user.locator('[data-item=pintextConfirm]').waitFor();
await tap(user, '1', '2', '3', '4');
await see(user, 'crmmain');
const withPin = await user.context().storageState();

const startNew = () => start(app.address, '[data-item=useService]');
const startSignIn = () => start(app.address, '[name=userId]', termsAccepted);
const startCopy = () => start(`${app.address}sign-in.html`, '[name=userId]');
/**
 * The quotes are needed, since an unquoted attribute value in a selector can't begin with a digit.
 */
const startWithPin = () => start(app.address, '[data-item="1"]', withPin);

/**
 * On a busy machine more answers than a screen needs can have come before it is made: the fewest rounds count.
 * @param {() => Promise<{ rounds: number }>} begin
 */
async function countRounds(begin) {
  // Any first result is below infinity. Runs of 3, 2, 4, 2 and 3 rounds count as 2.
  let fewest = Number.POSITIVE_INFINITY;
  for (let i = 0; i < 5; i++) fewest = Math.min(fewest, (await begin()).rounds);
  return fewest;
}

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
    name: 'Cold start to the sign-in screen : to the same screen without a program',
    goal: 1.25,
    measure: () =>
      compare(
        30,
        async () => (await startSignIn()).time,
        async () => (await startCopy()).time,
      ),
  },
  {
    name: 'Fetched until then, compressed, in kB',
    goal: 40,
    measure: async () => (await startSignIn()).bytes / 1000,
  },
  {
    name: 'Rounds to the server until then',
    goal: 2,
    measure: () => countRounds(startSignIn),
  },
  {
    name: "Rounds until a new user's welcome",
    goal: 2,
    measure: () => countRounds(startNew),
  },
  {
    name: 'Rounds until a PIN can be typed',
    goal: 2,
    measure: () => countRounds(startWithPin),
  },
  {
    name: 'Rounds from the PIN to the main view',
    goal: 1,
    // Each unlock reloads this page and ends in the main view, where the next run and the next
    // measure begin.
    measure: () => countRounds(() => unlock(user)),
  },
  {
    name: 'Rounds in which a changed contact is saved',
    goal: 2,
    // The search is made once, to fill the list from which saveContact takes the first row. Each
    // save returns to that list.
    async measure() {
      await tap(user, 'activeButton');
      await user.locator('[name=query]').fill('a');
      await user.locator('[name=query]').press('Enter');
      return countRounds(() => saveContact(user));
    },
  },
  {
    name: 'First 25 rows of a list : plain DOM calls',
    goal: 1.1,
    // The order matters: makePages copies the rows that drawPages has just left on the screen.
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
    // Of 41 pages the first is cut off, which leaves 40. The whole list stays drawn for the two
    // measures that follow.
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
    // read parses the reply too, so 1 would mean that making the records costs nothing, and 3 that
    // it takes twice as long as parsing.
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
        async () => (await unlock(user)).time,
        () => derive(user),
      ),
  },
];

/** @type {Record<string, { result: string; goal: number }>} */
const table = {};
// One at a time, because the measures share pages and would slow each other down.
for (const { name, goal, measure } of measures) {
  table[name] = { result: (await measure()).toFixed(2), goal };
}
console.table(table);

await browser.close();
await app.close();
await rows.close();
await records.close();
await forms.close();
