import { extname } from 'node:path';
import { gzipSync } from 'node:zlib';
import { build, preview } from 'vite';

/** @type {Record<string, string>} */
const types = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css', '.png': 'image/png' };

/**
 * Builds a page and serves it beside the sample firm, compressed as a firm's own server does it. More pages can be
 * added, to compare with.
 * @param {string} page
 */
export async function serve(page) {
  // A folder of its own, so that a build that is served elsewhere stays whole.
  const folder = { outDir: `node_modules/.cache/bench/${page}`, emptyOutDir: true };
  const result = await build({ logLevel: 'warn', build: { ...folder, rolldownOptions: { input: page } } });
  const { output } = /** @type {import('vite').Rolldown.RolldownOutput} */ (result);
  /** @type {Map<string, Buffer>} */
  const files = new Map();
  for (const file of output) {
    files.set(`/${file.fileName}`, gzipSync(file.type === 'chunk' ? file.code : file.source));
  }

  /** @type {import('vite').Plugin} */
  const compression = {
    name: 'compression',
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const name = request.url === '/' ? '/index.html' : (request.url ?? '');
        const file = files.get(name);
        if (!file) return next();
        response.setHeader('Content-Type', types[extname(name)] ?? 'application/octet-stream');
        response.setHeader('Content-Encoding', 'gzip');
        response.end(file);
      });
    },
  };
  const server = await preview({
    logLevel: 'warn',
    build: folder,
    preview: { port: 0 },
    plugins: [compression],
  });
  return {
    address: server.resolvedUrls?.local[0] ?? '',
    add: (/** @type {string} */ name, /** @type {string} */ html) => files.set(`/${name}`, gzipSync(html)),
    close: () => server.close(),
  };
}
