import { createHash } from 'node:crypto';
import { defineConfig, type Plugin } from 'vite';
import { sampleFirm } from './gateway/vite.ts';

/**
 * What the built page may load: only its own files, nothing evaluated, and nothing inline but the style that it comes
 * with, so that a text that slips into the page as markup still runs no script. Requests go anywhere, since users type
 * their server's address.
 */
const createPolicy = (style: string) =>
  [
    "default-src 'self'",
    `style-src 'self' 'sha256-${createHash('sha256').update(style).digest('base64')}'`,
    "img-src 'self' data:",
    'connect-src *',
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ');

const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: html => [
    {
      tag: 'meta',
      attrs: {
        'http-equiv': 'Content-Security-Policy',
        content: createPolicy(/<style>(.*?)<\/style>/s.exec(html)?.[1] ?? ''),
      },
      injectTo: 'head-prepend',
    },
  ],
};

/**
 * Browsers draw nothing before the stylesheets in the head have come: the app's own goes below what shows until then.
 * Those of its parts, which come later, go below that one, since they have the last word.
 */
const lateStylesheets: Plugin = {
  name: 'late-stylesheets',
  apply: 'build',
  transform: (code, id) =>
    id.includes('vite/preload-helper')
      ? code.replace('document.head.appendChild', 'document.body.appendChild')
      : undefined,
  transformIndexHtml: html => html.replace(/(<link rel="stylesheet"[^>]*>)(.*)(?=<\/body>)/s, '$2$1'),
};

/**
 * Has every part of the app asked for by `importPart`, which gives a lost one another name. A file that a part imports
 * keeps its name, so that can only be the program, which is there. The phones' own parts lie on the phone.
 */
const partsByName: Plugin = {
  name: 'parts-by-name',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk');
      const program = chunks.find(({ isEntry }) => isEntry)?.fileName;
      for (const chunk of chunks) {
        const isOfPhone = chunk.moduleIds.some(id => /node_modules.*capacitor/.test(id));
        const other = chunk.imports.find(file => file !== program);
        if (other && !isOfPhone)
          this.error(`${chunk.fileName} imports ${other}, which could be lost for good`);
        chunk.code = chunk.code.replace(/\bimport\((["'`]\.\/[^"'`]+["'`])\)/g, 'importPart($1)');
      }
    },
  },
};

export default defineConfig({
  // Relative, so that the built page works in any folder of a firm's gateway and inside the phone shells.
  base: './',
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    // Those of the libraries that it contains want to come with it.
    license: { fileName: 'licenses.md' },
  },
  plugins: [sampleFirm(), contentPolicy, lateStylesheets, partsByName],
});
