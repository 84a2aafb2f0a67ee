/*
 * Runs the app on a simulated phone and follows it through set-up, PIN, expired sessions, server
 * addresses and links. A test passes phone.hold to openApp, walks through signIn or setUp, and
 * then disturbs one thing: an operation of the key store through phone.broken, the firm's
 * sessions, or its next answer through firm.next. A page reload stands for the next start of the
 * app. The Phone object lives outside the page, so its key store and its broken operations last
 * through a reload until the test changes them.
 */
import { expect, test } from 'vitest';
import { keyLock, Lock, pinRounds, WrongPassword } from '../src/signin/encryption.ts';
import { type App, firmAddress, openApp, openTab, useBrowser } from './app';
import { Phone } from './phone';

useBrowser();

/**
 * Returns right after the tap without waiting for a result, so it also serves tests in which the
 * address is refused or the server stays silent.
 */
async function connect(app: App, address = firmAddress): Promise<void> {
  await app.sees('serverurl');
  await app.field('serverUrl').fill(address);
  await app.tap('serverConnectBttn');
}

/** From a fresh installation to where the user chooses a PIN. */
async function signIn(app: App): Promise<void> {
  // The terms come before the address, and the address before the login. It stops with the PIN
  // still to be chosen, so that a test can break the key store just before the PIN is stored.
  await app.acceptTerms();
  await connect(app);
  await app.logIn();
  await app.sees('pinsetpanel');
}

/**
 * choosePin gets no PIN here, and the tests that start again after this type 1234, so that is the
 * one it sets.
 */
async function setUp(app: App): Promise<void> {
  await signIn(app);
  await app.choosePin();
  await app.sees('crmmain');
}

test('the phone asks for the server, keeps the user in its key store and asks for the PIN next time', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  expect([...phone.keyStore.keys()]).toContain('TarvikOstrelCrm_userInfoLocalKey');
  expect(await app.page.evaluate(() => localStorage.getItem('userInfoLocalKey'))).toBeNull();

  // Without this the calls made during set-up would still be in the journal, and the check after
  // the reload would fail on them.
  app.firm.journal.length = 0;
  await app.page.reload();
  await app.sees('pinloginpanel');
  // Only the gateway's version may be asked for before the PIN is right.
  expect(app.firm.journal.filter(({ service }) => service !== 'severVersion')).toEqual([]);
  await app.typePin('1234');
  await app.sees('crmmain');
});

test('a copy of what lies outside the key store tells no PIN, even after an update from a version that told it', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  const list = 'TarvikOstrelCrm_OstrelSecureMainSettings';
  // Reads local storage anew at each call, because the app seals the settings again during the
  // test.
  const read = () => app.page.evaluate(key => localStorage.getItem(key)!, list);
  const pin = new Lock('1234', pinRounds());
  // The PIN on its own must not open the settings that lie in local storage.
  await expect(pin.open(await read())).rejects.toThrow(WrongPassword);

  const record = 'TarvikOstrelCrm_userInfoLocalKey';
  // The keys form a chain: the PIN opens the record in the key store, the record holds
  // settingsKey, and settingsKey opens the settings in local storage.
  const { settingsKey, ...user } = JSON.parse(await pin.open(phone.keyStore.get(record)!));
  const signIn = await keyLock(settingsKey).open(await read());
  expect(signIn).toContain('AuthInfo');
  // Puts back the older state in two halves that belong together: a record without settingsKey,
  // and settings sealed with the PIN itself. The next start has to read this with 1234 and then
  // seal the settings anew, so that the PIN no longer opens them.
  phone.keyStore.set(record, await pin.seal(JSON.stringify(user)));
  const old = await pin.seal(signIn);
  await app.page.evaluate(([key, sealed]) => localStorage.setItem(key!, sealed!), [list, old]);

  await app.page.reload();
  await app.typePin('1234');
  await app.sees('crmmain');
  await expect(pin.open(await read())).rejects.toThrow(WrongPassword);
});

test('the back button asks before it leaves the main view, and a second press answers', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  await phone.pressBack();
  expect(await app.answer('cancel')).toContain('Are you sure you want to exit?');
  expect(phone.hasLeftApp).toBe(false);
  await phone.pressBack();
  await app.sees('messagebox');
  // The box has to be on the screen before this press, because the press is meant as its answer.
  // The app leaves a little later, hence the poll.
  await phone.pressBack();
  await expect.poll(() => phone.hasLeftApp).toBe(true);
});

test('an expired session is no reason to leave without a question', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  // The page does not notice that the sessions are gone until the tap on mineButton needs the
  // firm. The PIN panel that then appears has to ask before leaving, just as the main view does.
  app.firm.sessions.clear();
  await app.tap('mineButton');
  await app.sees('pinloginpanel');
  await phone.pressBack();
  expect(await app.answer('cancel')).toContain('Are you sure you want to exit?');
  expect(phone.hasLeftApp).toBe(false);
});

test('the directory opens in a browser inside the app, which closes when the user comes back', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await app.acceptTerms();
  await connect(app);
  await app.field('database').selectOption('Partner Offices');
  await app.field('userId').fill('nhaddad@partners.example');
  await app.item('toggleWinAuth').check();
  // Both waits are set up together with the action that ends them. If the tap or the click came
  // first, the new page could open or close before anybody listened.
  const [browser] = await Promise.all([app.page.context().waitForEvent('page'), app.tap('loginButton')]);
  await Promise.all([browser.waitForEvent('close'), browser.locator('#accept').click()]);
  await app.sees('pinsetpanel');
});

test('a phone that never answers still gets to the first screen', async () => {
  const phone = new Phone({ isSilent: true });
  const app = await openApp({
    prepare: async context => {
      await phone.hold(context);
      // Time stands still at 1000 ms, so no timeout of the page can give up on the silent phone
      // before the loading indicator has been seen. Resuming the clock lets that wait run out.
      await context.clock.install({ time: 0 });
      await context.clock.pauseAt(1000);
    },
  });
  expect(await app.page.locator('#appLoadingIndicator').isVisible()).toBe(true);
  await app.page.clock.resume();
  await app.sees('startuppanel');
});

test('a phone that is slow to load the app does not lose its key store', async () => {
  const phone = new Phone();
  let isSlow = false;
  const app = await openApp({
    prepare: async context => {
      await phone.hold(context);
      await context.clock.install();
      // While the request for the bridge is held, the page's clock jumps ahead by ten seconds, so
      // a time limit that began with the page would already be over. isSlow proves that the
      // pattern matched a request; otherwise the test could pass without any delay.
      await context.route(/\/bridge-/, async route => {
        isSlow = true;
        await context.clock.fastForward(10_000);
        await route.continue();
      });
    },
  });
  await app.sees('startuppanel');
  expect(isSlow).toBe(true);
  // It is tried before the first screen shows.
  expect(phone.keyStore.size).toBe(1);
});

test('whose PIN the key store does not take works on, and types the password next time', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await signIn(app);
  // Only writing fails, and only from here on, so the sign-in before it is undisturbed and the PIN
  // is the first thing to be lost.
  phone.broken.set('SecureStorage.internalSetItem', 'an error');
  await app.choosePin();
  expect(await app.answer()).toContain('Your PIN could not be stored.');
  await app.sees('crmmain');
  // The key store works again before the reload, so the login form comes from the missing record
  // and not from a store that still fails.
  phone.broken.clear();
  await app.page.reload();
  await app.sees('loginform');
});

test('who ends the app right after the PIN was chosen types the password, and reads nothing of the key store', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await signIn(app);
  const { keyStore } = phone;
  // Stands in for the write for a single call: it restores the usual set, starts a reload without
  // waiting for it, and stores nothing. The app thus ends while its PIN is on the way to the key
  // store, and the next start finds no user and shows no message.
  keyStore.set = () => {
    keyStore.set = Map.prototype.set;
    void app.page.reload();
    return keyStore;
  };
  await app.choosePin();
  await app.sees('loginform');
  expect(await app.view('messagebox').count()).toBe(0);
});

test('who changes the PIN waits in sight for a key store that does not answer, and keeps the old one', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  await app.open('menuItemSettings');
  await app.tap('changePinButton');
  await app.field('password').fill('demo');
  await app.tap('donePasswordChangePin');
  await app.sees('pinsetpanel');
  // This time the write gets no answer, where the tests with 'an error' get a failure. The load
  // mask has to show during the wait, and the message comes when the app gives up.
  phone.broken.set('SecureStorage.internalSetItem', 'nothing');
  await app.choosePin('9876');
  await app.sees('loadmask');
  expect(await app.answer()).toContain('Your last step may not have worked.');
  await app.sees('settingspanel');
  phone.broken.clear();
  await app.page.reload();
  // 9876 never reached the key store, so the PIN from set-up still has to open the app.
  await app.typePin('1234');
  await app.sees('crmmain');
});

test('a user whom the key store does not let go is forgotten all the same, now and at the next start', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  await app.page.reload();
  phone.broken.set('SecureStorage.internalRemoveItem', 'an error');
  await app.tap('resetPin');
  await app.answer();
  await app.sees('loginform');
  // The record is still there and its removal stays broken, so the login form after the reload
  // shows that the app does not rely on the record being gone.
  expect([...phone.keyStore.keys()]).toContain('TarvikOstrelCrm_userInfoLocalKey');
  await app.page.reload();
  await app.sees('loginform');
});

test('a key store that does not answer leads to the password, and to the PIN when it does again', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  phone.broken.set('SecureStorage.internalGetItem', 'nothing');
  await app.page.reload();
  expect(await app.answer()).toContain('The key store of your phone does not open');
  await app.sees('loginform');
  // Falling back to the password must not delete or replace the record: once the store answers
  // again, the same PIN has to open it.
  phone.broken.clear();
  await app.page.reload();
  await app.typePin('1234');
  await app.sees('crmmain');
});

test.each([
  ['foo', 'Please enter a valid server URL'],
  ['http:///x', 'Please enter a valid server URL'],
  ['http://firm.example.com/quiva', 'HTTP is not supported'],
])('the address %s is refused', async (address, message) => {
  const app = await openApp({ prepare: new Phone().hold });
  // Gives the HTTP address a working gateway by passing its requests to the simulated firm. The
  // refusal is then due to the address and not to a failed connection. The other two addresses do
  // not match this route.
  await app.page.route('http://firm.example.com/**', async route => {
    const request = route.request();
    const response = await app.firm.fetch(request.url(), {
      method: request.method(),
      body: request.postData(),
    });
    await route.fulfill({ status: response.status, body: await response.text() });
  });
  await app.acceptTerms();
  await connect(app, address);
  expect(await app.answer()).toContain(message);
  await app.sees('serverurl');
});

test('a wait for the server can be given up, and the address before stays', async () => {
  const app = await openApp({ prepare: new Phone().hold });
  await app.acceptTerms();
  // This promise never settles, so only Cancel can end the wait. The answer serves one call, which
  // is why the second attempt gets through.
  app.firm.next('severVersion', () => new Promise(() => {}));
  await connect(app);
  await app.sees('loadmask');
  // Who presses Return twice doesn't mean Cancel.
  await app.page.keyboard.press('Enter');
  expect(await app.view('loadmask').isVisible()).toBe(true);
  await app.tap('cancelSpinnerId');
  await app.view('loadmask').waitFor({ state: 'hidden' });
  await app.sees('serverurl');
  // The address is not typed again: it has to be in the field still after Cancel.
  await app.tap('serverConnectBttn');
  await app.sees('loginform');
});

test('a session is renewed only with the gateway itself, and the open form waits for it', async () => {
  const app = await openApp({ prepare: new Phone().hold });
  await setUp(app);
  await app.tap('add');
  await app.field('FirstName').fill('Zora');
  await app.field('LastName').fill('Quell');
  // The session ends while the form is half filled, and addNext is the step that brings this to
  // light. The form has to survive both PIN attempts with its values.
  app.firm.sessions.clear();
  await app.tap('addNext');
  await app.sees('pinloginpanel');
  // Somebody else answers for it, and newer gateways don't have the older file.
  app.firm.next('severVersion', () => Response.json({ message: 'Too many requests' }));
  // The first PIN attempt uses up both answers in order, a well-formed reply that is not the
  // gateway's and then a 404. The second attempt reaches the gateway again and succeeds.
  app.firm.next('severVersion', () => new Response('', { status: 404 }));
  await app.typePin('1234');
  expect(await app.answer()).toContain('There was no response from the server.');
  await app.typePin('1234');
  await app.sees('editContactDetails');
  expect(await app.field('LastName').inputValue()).toBe('Quell');
});

test.each([null, ''])('an address that tells %j of its databases is not kept', async d => {
  const app = await openApp({ prepare: new Phone().hold });
  await app.acceptTerms();
  app.firm.next('GetLoginConfig', () => Response.json({ d }));
  await connect(app);
  expect(await app.answer()).toContain('Service is not available.');
  // The reload drops what was only typed, so an empty field afterwards means that the address was
  // not stored.
  await app.page.reload();
  await app.sees('serverurl');
  expect(await app.field('serverUrl').inputValue()).toBe('');
});

test('a gateway that wants a screen lock refuses a phone without one', async () => {
  const phone = new Phone({ hasScreenLock: false });
  const app = await openApp({ prepare: phone.hold, firm: { passcodeRequired: true } });
  await app.acceptTerms();
  await connect(app);
  expect(await app.answer()).toContain('you must use a passcode on your device');
  // Where the screen lock is required, the message does not lead back to the address: the app
  // leaves once it is answered.
  await expect.poll(() => phone.hasLeftApp).toBe(true);
});

test('a gateway that only recommends a screen lock says so once, and About repeats it', async () => {
  const app = await openApp({ prepare: new Phone({ hasScreenLock: false }).hold });
  await app.acceptTerms();
  await connect(app);
  expect(await app.answer()).toContain('we recommend that you use a passcode');
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');
  // No message is answered between this reload and the settings, so the advice must not come up a
  // second time.
  await app.page.reload();
  await app.typePin('1234');
  await app.open('menuItemSettings');
  await app.tap('about');
  expect(await app.item('warningText').innerText()).toContain('we recommend that you use a passcode');
});

test('a link brings the server, but changes a known one only with a yes', async () => {
  const phone = new Phone();
  const app = await openApp({ prepare: phone.hold });
  await app.acceptTerms();
  await app.sees('serverurl');
  await phone.openLink(`quivacrm://open?serverurl=${encodeURIComponent(firmAddress)}`);
  await expect.poll(() => app.field('serverUrl').inputValue()).toBe(firmAddress);
  // The link only fills in the address; connecting is left to the user.
  await app.tap('serverConnectBttn');
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');

  const other = 'https://elsewhere.example.com';
  // A capital letter in the host and a slash at the end still name the server in use, so this link
  // raises no question. The box answered below has to be about the second link.
  await phone.openLink(`quivacrm://open?serverurl=${firmAddress.replace('firm', 'Firm')}/`);
  await phone.openLink(`quivacrm://open?serverurl=${other}`);
  expect(await app.answer('cancel')).toContain(
    'another server: elsewhere.example.com. You use firm.example.com.',
  );
  await app.tap('add');
  await app.field('LastName').fill('Kim');
  // With a form open, yes to the new server leads to a second question about unsaved changes.
  // Cancel there calls off the change of server too, and 'Kim' stays in the field.
  await phone.openLink(`quivacrm://open?serverurl=${other}`);
  await app.answer('yes');
  expect(await app.answer('cancel')).toContain('Any unsaved changes will be discarded.');
  expect(await app.field('LastName').inputValue()).toBe('Kim');
  await app.tap('cancelAdd');
  await app.page.reload();
  await app.sees('pinloginpanel');
  // At the PIN panel there is no form to lose, so one yes is enough. The firm is then told the new
  // address, and the user's record leaves the key store.
  await phone.openLink(`quivacrm://open?serverurl=${other}`);
  await app.answer('yes');
  await app.sees('loginform');
  expect(app.firm.journal.at(-1)?.body).toMatchObject({ ServerUrl: other });
  expect([...phone.keyStore.keys()]).not.toContain('TarvikOstrelCrm_userInfoLocalKey');
});

test('an address that is typed as soon as the screen shows stays, whatever a link has brought', async () => {
  const phone = new Phone({ launchUrl: 'quivacrm://open?serverurl=https://elsewhere.example.com' });
  const app = await openApp({ prepare: phone.hold });
  // Is set up before the terms are accepted, so it sees the address field appear and fills it at
  // once, faster than a person could. It disconnects first so that it writes a single time. A
  // value set by script fires no event, so the input event is sent by hand to let the app know of
  // it.
  await app.page.evaluate(address => {
    new MutationObserver((_, observer) => {
      const input = document.querySelector<HTMLInputElement>('[name="serverUrl"]');
      if (!input) return;
      observer.disconnect();
      input.value = address;
      input.dispatchEvent(new Event('input', { bubbles: true }));
    }).observe(document, { childList: true, subtree: true });
  }, firmAddress);
  await app.acceptTerms();
  await app.tap('serverConnectBttn');
  await app.sees('loginform');
});

test('a link that opened the app is asked about once, though the phone tells it at every start', async () => {
  const phone = new Phone({ launchUrl: 'quivacrm://open?serverurl=https://elsewhere.example.com' });
  const app = await openApp({ prepare: phone.hold });
  await setUp(app);
  const { page, firm } = app;
  const next = await openTab(page.context(), firm);
  expect(await next.answer('cancel')).toContain('another server: elsewhere.example.com.');
  // Both tabs share the storage of one context, and the phone tells the same launch link again.
  // The cancel in the tab before has to be remembered, so only the PIN panel shows here.
  const last = await openTab(page.context(), firm);
  await last.sees('pinloginpanel');
  expect(await last.view('messagebox').count()).toBe(0);
});
