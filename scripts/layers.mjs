import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, sep } from 'node:path';

/** The folders of `src`, from the bottom up. Each may import from those before it; kinds of records are one floor. */
const floors = [
  ['shell'],
  ['localization'],
  ['data'],
  ['controls'],
  ['signin'],
  ['settings'],
  ['lists'],
  ['fields'],
  ['records'],
  ['links'],
  ['activities', 'clients', 'contacts', 'opportunities'],
  ['app'],
];

const folderOf = (/** @type {string} */ file) => relative('src', file).split(sep)[0] ?? '';
const floorOf = (/** @type {string} */ folder) => floors.findIndex(floor => floor.includes(folder));
const imports = /(?:from|import|import\()\s*'(\.\.?\/[^']+)'/g;

const wrong = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map(file => join('src', file))
  // What lies in no folder, such as `main.tsx`, stands above all of them.
  .filter(file => /(?<!\.test)\.tsx?$/.test(file) && dirname(file) !== 'src')
  .flatMap(file => {
    const from = folderOf(file);
    if (floorOf(from) < 0) return `${file} lies on no floor: ${from} is missing in scripts/layers.mjs`;
    return [...readFileSync(file, 'utf8').matchAll(imports)]
      .map(([, path = '']) => folderOf(join(dirname(file), path)))
      .filter(to => to !== from && floorOf(to) >= floorOf(from))
      .map(to => `${file} imports from ${to}, which doesn't lie below it`);
  });

if (wrong.length > 0) {
  console.error(wrong.join('\n'));
  process.exit(1);
}
