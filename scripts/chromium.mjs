import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';

/** The Chromium of this machine: the one that CHROMIUM names, else the first on the PATH, else that of Playwright. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  const folders = (process.env.PATH ?? '').split(delimiter);
  const places = folders.flatMap(folder => names.map(name => join(folder, name)));
  return [...places, chromium.executablePath()].find(existsSync);
}

/** Run before the tests: brings Chromium to a machine that has none, as in CI. Debian's brings along all that it needs. */
function installChromium() {
  if (findChromium()) return;
  console.log('Installing Chromium for the tests.');
  const run = (/** @type {string} */ command) => execSync(command, { stdio: 'inherit' });
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    run('apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium');
  } else run('npx playwright-core install chromium');
}

if (process.argv[1] === fileURLToPath(import.meta.url)) installChromium();
