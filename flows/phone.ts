import type { BrowserContext, Page } from 'playwright-core';

interface PhoneOptions {
  /** Without a screen lock there is no key store that could be used. */
  hasScreenLock?: boolean;
  /** A phone whose bridge takes calls and never answers. */
  isSilent?: boolean;
  /** The link that the app was opened with. */
  launchUrl?: string;
}

/** The methods of each plug-in that the phone offers, as its bridge announces them. */
const plugins = {
  App: { addListener: 'callback', removeListener: 'callback', exitApp: 'promise', getLaunchUrl: 'promise' },
  Device: { getInfo: 'promise' },
  BiometricAuthNative: { checkBiometry: 'promise' },
  InAppBrowser: {
    addListener: 'callback',
    removeAllListeners: 'promise',
    openInWebView: 'promise',
    close: 'promise',
  },
  SecureStorage: {
    internalGetItem: 'promise',
    internalSetItem: 'promise',
    internalRemoveItem: 'promise',
  },
};

/** An Android phone around the app: the app's own bridge code runs, and this plays the phone behind it. */
export class Phone {
  readonly keyStore = new Map<string, string>();
  /** Methods of the phone that are out of order, and what comes instead of their answer. */
  readonly broken = new Map<string, 'an error' | 'nothing'>();
  hasLeftApp = false;
  /** The browser inside the app, while something is open in it. */
  private browser: Page | undefined;
  private page: Page | undefined;

  constructor(private readonly options: PhoneOptions = {}) {}

  private readonly answers: Record<string, (options: Record<string, string>) => unknown> = {
    'BiometricAuthNative.checkBiometry': () => ({ deviceIsSecure: this.options.hasScreenLock ?? true }),
    'SecureStorage.internalGetItem': ({ prefixedKey }) => ({ data: this.keyStore.get(prefixedKey!) ?? null }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data }) => {
      this.keyStore.set(prefixedKey!, data!);
    },
    'SecureStorage.internalRemoveItem': ({ prefixedKey }) => ({
      success: this.keyStore.delete(prefixedKey!),
    }),
    'App.getLaunchUrl': () => this.options.launchUrl && { url: this.options.launchUrl },
    'InAppBrowser.openInWebView': async ({ url }) => {
      const browser = await this.page!.context().newPage();
      this.browser = browser;
      browser.on('load', () => void this.tell('browserPageNavigationCompleted', { url: browser.url() }));
      await browser.goto(url!);
    },
    'InAppBrowser.close': () => this.browser?.close(),
    'App.exitApp': () => {
      this.hasLeftApp = true;
      // The page goes with the app. Loading again while the browser closes, it could keep that from ending.
      return new Promise(() => {});
    },
  };

  /** Puts the app into the phone. To be called before the page loads. */
  readonly hold = async (context: BrowserContext): Promise<void> => {
    context.on('page', page => {
      this.page ??= page;
    });
    await context.exposeFunction('callPhone', (method: string, options: Record<string, string>) => {
      const trouble = this.options.isSilent ? 'nothing' : this.broken.get(method);
      if (trouble === 'nothing') return new Promise(() => {});
      if (trouble) throw new Error('Out of order');
      return this.answers[method]?.(options ?? {});
    });
    const headers = Object.entries(plugins).map(([name, methods]) => ({
      name,
      methods: Object.entries(methods).map(([method, rtype]) => ({ name: method, rtype })),
    }));
    const device = this.options.isSilent ? undefined : { osVersion: '14', isVirtual: false };
    const played = { PluginHeaders: headers, device, launchUrl: this.options.launchUrl };
    await context.addInitScript(({ PluginHeaders, device, launchUrl }) => {
      const listeners: Record<string, (event: unknown) => void> = {};
      Object.assign(window, {
        androidBridge: { postMessage() {} },
        Capacitor: {
          PluginHeaders,
          // The app waits only so long for a phone to introduce itself, however busy the machine is that plays it.
          nativePromise: (plugin: string, method: string, options: unknown) =>
            plugin === 'Device' && device
              ? Promise.resolve(device)
              : (window as never as Record<string, CallableFunction>).callPhone!(
                  `${plugin}.${method}`,
                  options,
                ),
          nativeCallback(
            _: string,
            __: string,
            options: { eventName: string },
            heard: (event: unknown) => void,
          ) {
            listeners[options.eventName] = heard;
            // The link that launched the app is told as an event, too.
            if (options.eventName === 'appUrlOpen' && launchUrl) heard({ url: launchUrl });
            return options.eventName;
          },
        },
        phoneTells(event: string, details: unknown) {
          listeners[event]?.(details);
        },
      });
    }, played);
  };

  private tell(event: string, details: unknown = {}): Promise<void> {
    return this.page!.evaluate(
      ([name, value]) => (window as never as Record<string, CallableFunction>).phoneTells!(name, value),
      [event, details],
    );
  }

  pressBack = () => this.tell('backButton');
  openLink = (url: string) => this.tell('appUrlOpen', { url });
}
