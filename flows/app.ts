import { type Browser, type BrowserContext, chromium, type Page, type Route } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest';
import { createFirm, type Firm, type FirmOptions } from '../gateway/firm.ts';
import { findChromium } from '../scripts/chromium.mjs';

type StorageState = Awaited<ReturnType<BrowserContext['storageState']>>;

let browser: Browser;
const contexts: BrowserContext[] = [];
const firms: Firm[] = [];
/** What no flow may cause: errors of the page, files or scripts that its policy had to stop, and complaints of a firm. */
const problems: string[] = [];

/** Starts Chromium for the flows of a file, and closes what each of them has opened. */
export function useBrowser(): void {
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: findChromium() });
  });
  afterEach(async () => {
    for (const context of contexts.splice(0)) await context.close();
    problems.push(...firms.splice(0).flatMap(firm => firm.complaints));
    expect(problems.splice(0)).toEqual([]);
  });
  afterAll(() => browser.close());
}

/** Where the firm of a phone's user is; nothing but the flow's own firm answers there. */
export const firmAddress = 'https://firm.example.com/quiva';

async function answer(route: Route, firm: Firm): Promise<void> {
  const request = route.request();
  try {
    const response = await firm.fetch(request.url(), {
      method: request.method(),
      headers: { 'Content-Type': 'application/json' },
      body: request.postData(),
    });
    await route.fulfill({
      status: response.status,
      headers: Object.fromEntries(response.headers),
      body: Buffer.from(await response.arrayBuffer()),
    });
  } catch {
    // The firm stays silent, or the app no longer waits for it.
    await route.abort().catch(() => {});
  }
}

/** A user's phone or browser with the app in it, and a firm of its own that the flow can set and look into. */
export class App {
  constructor(
    readonly page: Page,
    readonly firm: Firm,
  ) {}

  view = (view: string) => this.page.locator(`[data-view="${view}"]:visible`);
  item = (item: string) => this.page.locator(`[data-item="${item}"]:visible`);

  /** A screen may give way to another one just then. The browser's driver would wait for the old one to come back. */
  async tap(item: string): Promise<void> {
    const begin = Date.now();
    for (;;) {
      try {
        return await this.item(item).click({ timeout: 5000 });
      } catch (failure) {
        // A busy page takes its time with a tap, and would take another one for the next digit of a PIN.
        if (/performing click action(?!.*retrying)/s.test(String(failure))) return;
        if (Date.now() - begin > 25_000) throw failure;
      }
    }
  }

  /** A field that takes what is typed: under the busy mask that would go nowhere, without a word. */
  field = (name: string) =>
    this.page.locator(`body:not(:has([data-view="loadmask"], .tap-catcher)) [name="${name}"]:visible`);

  /** Waits for a screen. */
  sees = (view: string) => this.view(view).waitFor();

  /** Waits for a message box, reads it and closes it with a button. */
  async answer(button = 'ok'): Promise<string> {
    const box = this.view('messagebox').last();
    const message = (await box.innerText()).replace(/\s+/g, ' ');
    await box.locator(`[data-item="${button}"]`).click();
    return message;
  }

  async typePin(pin: string): Promise<void> {
    for (const digit of pin) await this.tap(digit);
  }

  async acceptTerms(): Promise<void> {
    await this.tap('useService');
    await this.tap('acceptTerms');
    await this.tap('continue');
  }

  async logIn(userId = 'demo', password = 'demo'): Promise<void> {
    await this.field('userId').fill(userId);
    await this.field('password').fill(password);
    await this.tap('loginButton');
  }

  async choosePin(pin = '1234'): Promise<void> {
    await this.sees('pinsetpanel');
    await this.typePin(pin);
    await this.item('pintextConfirm').waitFor();
    await this.typePin(pin);
  }

  /** Opens a top-level screen through the menu. */
  async open(menuItem: string): Promise<void> {
    await this.tap('slidingmenu');
    await this.tap(menuItem);
  }

  /** Finds contacts by a text, or lists all that are active. */
  async search(text = ''): Promise<void> {
    await this.field('query').fill(text);
    await this.field('query').press('Enter');
    await this.view('contactlist').getByRole('listitem').first().waitFor();
  }

  /** From a fresh installation to the main view. */
  async setUp(): Promise<void> {
    await this.acceptTerms();
    await this.logIn();
    await this.choosePin();
    await this.sees('crmmain');
  }
}

interface AppOptions {
  userAgent?: string;
  firm?: Partial<FirmOptions>;
  prepare?: (context: BrowserContext) => Promise<void>;
}

/** Opens the app as on a new installation, or with what an earlier flow left on the device. */
export async function openApp(options: AppOptions = {}, storageState?: StorageState): Promise<App> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 800 },
    hasTouch: true,
    reducedMotion: 'reduce',
    storageState,
    userAgent: options.userAgent,
  });
  context.setDefaultTimeout(30_000);
  contexts.push(context);
  const firm = createFirm(options.firm);
  firms.push(firm);
  await context.route(/\/+ostrelshared\/+backend\//, route => answer(route, firm));
  await context.route(`${firmAddress}**`, route => answer(route, firm));
  await options.prepare?.(context);
  return openTab(context, firm);
}

/** Opens the app in a tab, which may be one of several. */
export async function openTab(context: BrowserContext, firm: Firm): Promise<App> {
  const page = await context.newPage();
  page.on('pageerror', error => problems.push(error.message));
  page.on('console', message => {
    const text = message.text();
    // Handlers in stored notes are reported when those are parsed, though they never get into the page.
    if (text.includes('Content Security Policy') && !text.includes('event handler')) problems.push(text);
  });
  await page.goto(inject('address'));
  return new App(page, firm);
}

let signedIn: StorageState | undefined;

/** Opens the app in the main view. Only the first flow of a file goes all the way there; the others type the PIN. */
export async function openMainView(options: AppOptions = {}): Promise<App> {
  const app = await openApp(options, signedIn);
  if (signedIn) await app.typePin('1234');
  else await app.setUp();
  await app.sees('crmmain');
  signedIn ??= await app.page.context().storageState();
  return app;
}
