import { showLoadMask } from './load-mask';
import { wait } from './wait';

/** A part of the app didn't arrive: the line is weak, or the gateway has a new build, which has other parts. */
export class PartMissing extends Error {}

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
