import { build, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app is served. */
    address: string;
  }
}

/** Builds the app and serves it while the flows run. */
export default async function serve(project: TestProject) {
  await build({ logLevel: 'warn' });
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' });
  project.provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
