import { defineConfig } from 'vite';

export default defineConfig({
  // Relative, so that the built page works in any folder of a firm's gateway and inside the phone shells.
  base: './',
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: { target: 'es2022', modulePreload: { polyfill: false } },
});
