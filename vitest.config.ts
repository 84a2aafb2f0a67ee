import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findChromium } from './scripts/chromium.mjs';
import viteConfig from './vite.config.ts';

/** Tests beside the code run inside Chromium; the flows act as a user does on the served, built app. */
export default defineConfig({
  ...viteConfig,
  test: {
    reporters: ['default', './scripts/closing-line.mjs'],
    silent: 'passed-only',
    // Read from here alone, also for the project that runs in the browser.
    browser: { connectTimeout: 240_000 },
    projects: [
      {
        extends: true,
        // Loaded on demand by the app. Found in the middle of a run, they would make the tests start over.
        optimizeDeps: {
          include: [
            '@noble/hashes/pbkdf2.js',
            '@noble/hashes/sha2.js',
            '@noble/hashes/legacy.js',
            '@noble/hashes/utils.js',
            '@noble/ciphers/aes.js',
            'lucide-preact',
          ],
        },
        test: {
          name: 'browser',
          include: ['src/**/*.test.{ts,tsx}', 'gateway/**/*.test.ts'],
          setupFiles: 'src/localization/crm-texts.ts',
          // A machine may be busy with other things: only what never comes is a fault.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 10_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: findChromium() },
              // Away from universal time, as users are: a day that is lost on the way shows.
              contextOptions: { timezoneId: 'America/New_York' },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 800 } }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'flows',
          include: ['flows/**/*.test.ts'],
          globalSetup: 'flows/serve.ts',
          testTimeout: 120_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
});
