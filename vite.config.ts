import { defineConfig, type Plugin } from 'vite';
import { sampleFirm } from './gateway/vite.ts';

/**
 * What the built page may load: only its own files, nothing inline and nothing evaluated, so that a text that slips
 * into the page as markup still runs no script. Requests go anywhere, since users type their server's address.
 */
const policy = [
  "default-src 'self'",
  "img-src 'self' data:",
  'connect-src *',
  "object-src 'none'",
  "base-uri 'none'",
].join('; ');

const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: policy },
      injectTo: 'head-prepend',
    },
  ],
};

export default defineConfig({
  // Relative, so that the built page works in any folder of a firm's gateway and inside the phone shells.
  base: './',
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: { target: 'es2022', modulePreload: { polyfill: false } },
  plugins: [sampleFirm(), contentPolicy],
});
