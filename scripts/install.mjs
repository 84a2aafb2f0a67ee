import { execFileSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

/** npm leaves this behind after an installation, so it tells how old that is. */
const installed = 'node_modules/.package-lock.json';

const isStale = !existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs;
if (isStale) {
  console.log('Installing the packages that the project needs.');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
}
