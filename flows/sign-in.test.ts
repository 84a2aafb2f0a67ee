/*
 * Takes a user from the first start to the main view by each way of signing in that the app
 * offers: password, Windows account and directory, with the refusals and failures on the way. A
 * first sign-in runs from the terms through the login form to the choice of a PIN; a reload then
 * plays the next start, which asks for that PIN. Queued answers replace one gateway call each, in
 * the order they were queued, so they are set just before the step that makes the call. What must
 * or must not outlast a start is read from the browser's storage.
 */
import { expect, test } from 'vitest';
import { type App, openApp, useBrowser } from './app';

useBrowser();

test('a new user gets from the welcome to the contacts, and the next start asks for the PIN', async () => {
  const app = await openApp();
  await app.setUp();
  await app.search();

  await app.page.reload();
  await app.sees('pinloginpanel');
  await expect.poll(() => app.item('pintext').innerText()).toContain('Welcome Ines Halvorsen.');
  await app.typePin('1234');
  await app.search();
});

test('a gateway that is lost for a moment at the first start is taken for no older one', async () => {
  const app = await openApp();
  // The two answers are used up in order: the first request fails, and the one for the older file
  // gets a 404. setUp succeeds if the app then asks once more instead of settling for an old
  // gateway.
  app.firm.next('severVersion', () => Promise.reject(new TypeError()));
  // Newer gateways don't have the older file.
  app.firm.next('severVersion', () => new Response('', { status: 404 }));
  await app.setUp();
});

test('who has waited long for a silent gateway can try again', async () => {
  const app = await openApp();
  // This promise never settles, so the app itself has to decide that it has waited long enough.
  app.firm.next('severVersion', () => new Promise(() => {}));
  await app.acceptTerms();
  await app.tap('tryAgain');
  await app.logIn();
  await app.sees('pinsetpanel');
  expect(await app.item('tryAgain').count()).toBe(0);
});

test('a blank behind the user id, as phones write it, refuses nobody', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.logIn('demo ');
  await app.sees('pinsetpanel');
});

test('a refused password keeps the form as it is', async () => {
  const app = await openApp();
  await app.acceptTerms();
  // With nothing filled in yet, the button can't be used.
  expect(await app.item('loginButton').isDisabled()).toBe(true);
  await app.logIn('demo', 'guess');
  expect(await app.answer()).toContain('The user name or password you entered is unknown.');
  expect(await app.field('userId').inputValue()).toBe('demo');
});

test('Windows Authentication is offered for the databases that have it', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.sees('loginform');
  await app.field('database').selectOption('Partner Offices');
  await app.item('toggleWinAuth').waitFor();
  await app.field('database').selectOption('Sample Database');
  // The choice is taken back to see that the toggle follows the database in both directions.
  await app.item('toggleWinAuth').waitFor({ state: 'hidden' });
});

test.each(['GetVersionInfo', 'WAADFlags'])(
  'who has signed in reads nothing of what the login form still waited for: %s',
  async service => {
    const app = await openApp();
    let fail = () => {};
    // The call stays open during the whole sign-in, and its reject function is handed out through
    // fail. Until the app has made the call, fail does nothing.
    app.firm.next(service, () => new Promise((_, reject) => (fail = () => reject(new TypeError()))));
    await app.setUp();
    fail();
    // The search gives a late message time to appear, since the count in the next line doesn't
    // wait.
    await app.search();
    expect(await app.view('messagebox').count()).toBe(0);
  },
);

test('two PINs that differ start over', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.logIn();
  await app.sees('pinsetpanel');
  await app.typePin('1234');
  await app.item('pintextConfirm').waitFor();
  await app.typePin('1235');
  expect(await app.answer()).toContain('PINS do not match');
  // Both entries are made anew. The first PIN, 1234, no longer counts after the mismatch.
  await app.choosePin('9876');
  await app.sees('crmmain');
});

test('the third wrong PIN forgets the user, whatever happens between the tries', async () => {
  const app = await openApp();
  await app.setUp();
  await app.page.reload();
  await app.typePin('1111');
  expect(await app.answer()).toContain('The PIN you entered is not valid');
  await app.typePin('2222');
  await app.answer();
  // The count of wrong tries has to outlive the page: two before the reload and one after it make
  // three.
  await app.page.reload();
  await app.typePin('3333');
  expect(await app.answer()).toContain('incorrectly 3 times');
  await app.sees('loginform');
  // After a refused password the user id stays in the form, but here it is part of what is
  // forgotten.
  expect(await app.field('userId').inputValue()).toBe('');
  const kept = await app.page.evaluate(() => Object.keys(localStorage));
  expect(kept).not.toContain('userInfoLocalKey');
  expect(kept).not.toContain('TarvikOstrelCrm_OstrelSecureMainSettings');
});

test('an installation that has lost its settings keeps no user either', async () => {
  const app = await openApp();
  await app.setUp();
  // Just one entry is removed, so the user's data is still in storage when the page starts again.
  // The app must not use it without the settings.
  await app.page.evaluate(() => localStorage.removeItem('TarvikOstrelCrm_TarvikSecureCoreSettings'));
  await app.page.reload();
  await app.acceptTerms();
  await app.sees('loginform');
  // The terms are accepted by now, so this start goes straight to the login form, and no PIN is
  // asked for.
  await app.page.reload();
  await app.sees('loginform');
});

test('a user who resets the PIN signs in anew, and one who changes starts from the terms', async () => {
  const app = await openApp();
  await app.setUp();
  await app.page.reload();
  await app.tap('resetPin');
  await app.answer('cancel');
  // The button can be tapped again, so the cancelled question has left the PIN panel as it was.
  await app.tap('resetPin');
  await app.answer('ok');
  // The login form comes without the terms. Changing the user further down leads back to them.
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');

  await app.page.reload();
  await app.tap('changeUser');
  await app.sees('startuppanel');
});

test('a refusal after the right PIN forgets the user, a server in trouble does not', async () => {
  const app = await openApp();
  await app.setUp();
  await app.page.reload();
  // This is trouble on the server and says nothing about the password, so the PIN stays. It has to
  // be tried before the refusal below, which leaves no PIN to type.
  app.firm.next('Authenticate', () => Response.json({ TRVKOstrelMessage: { ReturnCode: '500' } }));
  await app.typePin('1234');
  expect(await app.answer()).toContain('An error encountered on the Ostrel server.');
  await app.sees('pinloginpanel');

  app.firm.next('Authenticate', () => Response.json({ d: { ERROR: 'Your account is locked' } }));
  await app.typePin('1234');
  expect(await app.answer()).toContain('Your account is locked');
  await app.sees('loginform');
});

test('a user who is no employee is told, and back at the sign-in', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.logIn('visitor');
  // The sign-in itself is accepted; it is the look at the employee that ends it.
  expect(await app.answer()).toContain('there is no Employee associated with user, visitor.');
  await app.sees('loginform');
});

test('a back end that fails to tell its versions can be signed in to later', async () => {
  const app = await openApp({ firm: { gatewayVersion: '1.5.0.0' } });
  await app.acceptTerms();
  await app.sees('loginform');
  // Queued once the login form is there, so that it meets the call made while signing in.
  app.firm.next('GetVersionInfo', () =>
    Response.json({ ExceptionType: 'E', Message: 'Busy' }, { status: 500 }),
  );
  await app.logIn();
  // After “reload” the login form is back, and the queued failure is used up, so the same input
  // succeeds.
  expect(await app.answer('reload')).toContain('Busy');
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');
});

const windowsAccount = { userName: 'ines', password: 'Wuff!', domain: 'FIRM' };

/**
 * Types user and domain with a blank behind them, which has to be dropped for the account to
 * match. The button is checked before the domain is filled, because all three fields are needed.
 */
async function logInToDomain(app: App, password = windowsAccount.password): Promise<void> {
  await app.sees('domainloginform');
  await app.field('userId').fill(`${windowsAccount.userName} `);
  await app.field('password').fill(password);
  expect(await app.item('loginButton').isDisabled()).toBe(true);
  await app.field('domain').fill(`${windowsAccount.domain} `);
  await app.tap('loginButton');
}

test('behind Windows authentication the gateway wants its own sign-in first', async () => {
  const app = await openApp({ firm: { windowsAccounts: [windowsAccount] } });
  await app.acceptTerms();
  await logInToDomain(app, 'guess');
  expect(await app.answer()).toContain('Invalid User Credentials');
  // Only the password is typed again; user and domain have stayed in the form.
  await app.field('password').fill(windowsAccount.password);
  await app.tap('loginButton');
  await app.sees('loginform');
  await app.field('userId').fill('somebody');
  // Going back leaves the login form with “somebody” in it. When the form returns after the second
  // Windows sign-in, the field must be empty.
  await app.tap('backButton');
  await logInToDomain(app);
  await app.sees('loginform');
  expect(await app.field('userId').inputValue()).toBe('');
  await app.logIn();
  await app.choosePin();
  await app.sees('crmmain');
  const kept = await app.page.evaluate(() => JSON.stringify(localStorage));
  // Looks through the whole storage as one string, so the password would be found under whichever
  // key it was kept in readable form.
  expect(kept).not.toContain(windowsAccount.password);
});

test('a Windows account can be the one to sign in with, and the next PIN opens with it', async () => {
  // The id equals the user name of the Windows account, which ties the two together. The database
  // password isn't typed anywhere in this test.
  const user = { id: 'ines', password: 'unused', employee: { id: '00101', name: 'Ines Halvorsen' } };
  const app = await openApp({ firm: { windowsAccounts: [windowsAccount], users: [user] } });
  await app.acceptTerms();
  await logInToDomain(app);
  await app.item('toggleWinAuth').check();
  // Ticking the box fills in the user id from the Windows sign-in, so the button can be tapped
  // without typing.
  await expect.poll(() => app.field('userId').inputValue()).toBe('ines');
  await app.tap('loginButton');
  await app.choosePin();
  await app.sees('crmmain');
  await app.page.reload();
  await app.typePin('1234');
  await app.sees('crmmain');
});

test('a new Windows password is asked for where it is missed, though the user signs in with that of the database', async () => {
  // A copy, because the test changes the password, and the other tests share windowsAccount.
  const account = { ...windowsAccount };
  const app = await openApp({ firm: { windowsAccounts: [account] } });
  await app.acceptTerms();
  await logInToDomain(app);
  await app.sees('loginform');
  await app.logIn();
  await app.choosePin();
  await app.tap('add');
  await app.field('FirstName').fill('Grace');
  await app.field('LastName').fill('Kim');
  // Changed after the form is filled in, so that addNext is the first call to be turned away.
  account.password = 'Changed!';
  await app.tap('addNext');
  await app.field('password').fill('guess');
  // The prompt names the Windows account, so the user knows which of the two passwords is wanted.
  // A wrong one brings the prompt again.
  expect(await app.answer()).toContain('FIRM\\ines');
  await app.field('password').fill(account.password);
  await app.answer();
  // The Windows password lets the app reach the gateway again, and the PIN then signs the user in
  // there. After that the held-up check for duplicates is done.
  await app.typePin('1234');
  await expect.poll(() => app.item('duplicateMessage').innerText()).toContain('3 Contacts');
  await app.page.reload();
  // The new start asks for the PIN alone, so the changed Windows password has been kept.
  await app.typePin('1234');
  await app.sees('crmmain');
});

const directoryUser = 'nhaddad@partners.example';

/**
 * Returns as soon as the link in the directory's window is clicked. The link decides the outcome,
 * and waiting for it is left to the caller.
 */
async function signInThroughDirectory(app: App, link: string): Promise<void> {
  await app.sees('loginform');
  await app.field('database').selectOption('Partner Offices');
  await app.field('userId').fill(directoryUser);
  await app.item('toggleWinAuth').check();
  // The wait for the window begins before Enter is pressed. The other way round, the window could
  // open unnoticed and the wait would run out.
  const [directory] = await Promise.all([app.page.waitForEvent('popup'), app.field('userId').press('Enter')]);
  await directory.locator(link).click();
}

// The app has to reach the same result with each of these gateways. The first version ends in a
// dot, with no number behind it.
test.each(['1.7.36.', '1.7.10.0', '1.7.3.0'])(
  'the directory signs a user in through a gateway of version %s, and again at the next PIN',
  async gatewayVersion => {
    const app = await openApp({ firm: { gatewayVersion } });
    await app.acceptTerms();
    await signInThroughDirectory(app, '#refuse');
    expect(await app.answer()).toContain('An access token could not be acquired.');
    // The second try starts from the same form without a reload. Ticking a box that is already
    // ticked changes nothing.
    await signInThroughDirectory(app, '#accept');
    await app.choosePin();
    await app.sees('crmmain');
    // What the directory's window handed over through the session storage must be gone after use.
    expect(await app.page.evaluate(() => sessionStorage.getItem('rtndata'))).toBeNull();

    await app.page.reload();
    // The PIN takes the place of the login form here, so typing it is what opens the directory's
    // window.
    const [directory] = await Promise.all([app.page.waitForEvent('popup'), app.typePin('1234')]);
    await directory.locator('#accept').click();
    await app.sees('crmmain');
  },
);

test('who waits in vain for the token that an older gateway fetches can give up', async () => {
  const app = await openApp({ firm: { gatewayVersion: '1.7.3.0' } });
  // A handler that neither answers nor continues leaves the request hanging. It is set on the
  // context, so it covers the directory's window as well as the page.
  await app.page.context().route('**/oauth2proxy.php', () => {});
  await app.acceptTerms();
  await signInThroughDirectory(app, '#accept');
  await app.tap('cancelSpinnerId');
  // Cancelling gives the form back in a state from which the user can try again.
  expect(await app.item('loginButton').isEnabled()).toBe(true);
});

test('whoever picks another account in the directory is asked again, and the form stays', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await signInThroughDirectory(app, '#accept');
  await app.choosePin();
  await app.tap('add');
  await app.field('FirstName').fill('Grace');
  await app.field('LastName').fill('Kim');
  app.firm.sessions.clear();
  await app.tap('addNext');
  await app.sees('pinloginpanel');
  // Unlike signInThroughDirectory, this starts from the PIN panel and needs no form. It runs
  // twice, once for each answer of the gateway.
  const accept = async () => {
    const [directory] = await Promise.all([app.page.waitForEvent('popup'), app.typePin('1234')]);
    await directory.locator('#accept').click();
  };
  const other = { Token: 'other', User: 'somebody', Domain: 'partners.example' };
  // Replaces one answer with that of a user other than directoryUser. The second round reaches the
  // gateway itself and gets the right one.
  app.firm.next('AuthenticateWAAD', () => Response.json({ d: other }));
  await accept();
  expect(await app.answer()).toContain("Azure login doesn't match");
  await accept();
  // The names typed before the session ended are still in the form, so the held-up check for
  // duplicates finds its matches.
  await expect.poll(() => app.item('duplicateMessage').innerText()).toContain('3 Contacts');
});

test('who comes back from the directory without having been sent there gets nowhere', async () => {
  const app = await openApp();
  await app.acceptTerms();
  // Swaps the state that the app sent along for a foreign one, up to the next “&”, and lets the
  // rest of the request pass. The app has to notice that the returned state isn't its own.
  await app.page.context().route('**/oauth2idtoken.php*', async route => {
    const foreign = route
      .request()
      .url()
      .replace(/State=[^&]*/, 'State=foreign');
    await route.continue({ url: foreign });
  });
  await signInThroughDirectory(app, '#accept');
  expect(await app.answer()).toContain('An access token could not be acquired.');
  // The answer is dropped before the gateway is asked to sign anybody in with it.
  expect(app.firm.journal.some(({ service }) => service === 'AuthenticateWAAD')).toBe(false);
});

test('a browser that blocks the window of the directory opens it after one more tap', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.page.evaluate(() => {
    const { open } = window;
    // Plays a blocker for a single call: it returns null, as browsers do for a blocked window, and
    // puts the real function back for the next try.
    window.open = () => {
      window.open = open;
      return null;
    };
  });
  await app.field('database').selectOption('Partner Offices');
  await app.field('userId').fill(directoryUser);
  await app.item('toggleWinAuth').check();
  await app.tap('loginButton');
  // The window opens from the tap on “open” in the message. The wait for it has to be running by
  // then.
  const [directory] = await Promise.all([app.page.waitForEvent('popup'), app.answer('open')]);
  await directory.locator('#accept').click();
  await app.sees('pinsetpanel');
});
