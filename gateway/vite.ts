import { text } from 'node:stream/consumers';
import type { Plugin, PreviewServer, ViteDevServer } from 'vite';
import { createFirm } from './firm.ts';

/** The gateway's folder, and any address at all when the app only tries whether there is somebody. */
const isForFirm = (method = '', url = '') =>
  method === 'HEAD' || method === 'OPTIONS' || /^\/+ostrelshared\/+backend\//.test(url);

/** Serves a sample firm beside the app, where a firm's own gateway would have its services. */
export function sampleFirm(): Plugin {
  const firm = createFirm();

  function mount({ middlewares }: ViteDevServer | PreviewServer) {
    middlewares.use(async (request, response, next) => {
      const { method, url, headers } = request;
      if (!isForFirm(method, url)) return next();
      try {
        const answer = await firm.fetch(`http://${headers.host}${url}`, {
          method,
          headers: { 'Content-Type': headers['content-type'] ?? '' },
          body: (await text(request)) || null,
        });
        response.writeHead(answer.status, Object.fromEntries(answer.headers));
        response.end(Buffer.from(await answer.arrayBuffer()));
      } catch {
        response.destroy();
      }
    });
  }

  return {
    name: 'sample-firm',
    // The firm tells pages from elsewhere itself that they may call it.
    config: () => ({ server: { cors: false } }),
    configureServer: mount,
    configurePreviewServer: mount,
  };
}
