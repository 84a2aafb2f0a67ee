import type { Activity } from '../../data/kinds/activities';
import { getOccurrence } from './days';

/** What the back end sends at once. */
const pagesize = 500;

/**
 * Reads all activities of some days. They come in pages, the latest first: if the first page were all, today's could
 * be missing.
 */
export async function readAll(
  readPage: (page: { page: number; pagesize: number }) => Promise<Activity[]>,
): Promise<Activity[]> {
  const found = new Map<string, Activity>();
  for (let page = 1; ; page++) {
    const { size } = found;
    const activities = await readPage({ page, pagesize });
    // What is added meanwhile moves another one to the next page, so that it comes twice.
    for (const activity of activities) found.set(getOccurrence(activity), activity);
    // A service that knew no pages would send the same again.
    if (activities.length < pagesize || found.size === size) return [...found.values()];
  }
}
