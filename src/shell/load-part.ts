import { showLoadMask } from './load-mask';
import { wait } from './wait';

/** A part of the app didn't arrive: the line is weak, or the gateway has a new build, which has other parts. */
export class PartMissing extends Error {}

declare global {
  var importPart: (file: string) => Promise<unknown>;
}

/** The names under which parts that were lost are asked for next. */
const names = new Map<string, string>();

/**
 * What the build makes of each `import()` (see `vite.config.ts`). Browsers up to Chrome 153 remember that a file was
 * lost, and never ask for it again: under another name it is another file to them.
 */
globalThis.importPart = async file => {
  const name = names.get(file) ?? file;
  try {
    return await import(/* @vite-ignore */ name);
  } catch (failure) {
    names.set(file, `${name}?again`);
    throw failure;
  }
};

/** How long to wait before each further try, in milliseconds. */
const pauses = [500, 1500];

/**
 * Loads a part of the app that isn't there from the start, like `loadPart(() => import('./main-view'))`. The user sees
 * that there is something to wait for. A part that doesn't come is tried again; who needs it gets `PartMissing` then,
 * which `reportFailure` tells. All parts are loaded so, except those that are only fetched ahead.
 */
export const loadPart = <Part>(load: () => Promise<Part>): Promise<Part> =>
  showLoadMask('', async () => {
    for (const pause of pauses) {
      try {
        return await load();
      } catch {
        await wait(pause);
      }
    }
    return load().catch(cause => {
      throw new PartMissing('A part of the app is missing', { cause });
    });
  });
