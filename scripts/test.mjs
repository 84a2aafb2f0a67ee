import { spawnSync } from 'node:child_process';
import { readFileSync, rmSync } from 'node:fs';
import { ensureChromium } from './chromium.mjs';

/** Everything that must hold before a change lands: types, lint and format, the build, and all tests. */
const report = 'dist/test-report.json';

/** @param {string} command @param {string[]} parameters */
function run(command, ...parameters) {
  console.log(`\n> ${command} ${parameters.join(' ')}`);
  const { status } = spawnSync('npx', ['--no-install', command, ...parameters], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  return status === 0;
}

ensureChromium();
rmSync(report, { force: true });
if (!run('tsc') || !run('biome', 'check', '--error-on-warnings') || !run('vite', 'build')) process.exit(1);
const isGreen = run(
  'vitest',
  'run',
  '--reporter=default',
  '--reporter=json',
  `--outputFile=${report}`,
  ...process.argv.slice(2),
);
const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'));
console.log(`\n${numPassedTests} passed, ${numFailedTests} failed`);
process.exit(isGreen ? 0 : 1);
