import type { ReadRows } from '../../data/back-end';
import { type Activity, activityKind } from '../../data/kinds/activities';
import type { Method } from '../../data/parameters';
import { readRecord } from '../../data/record';
import { getOccurrence } from './days';

/** What the back end sends at once. */
const pagesize = 500;

/**
 * Reads all activities of some days. They come in pages, the latest first: if the first page were all, today's could
 * be missing.
 */
export async function readAll(
  readBy: ReadRows,
  method: Method,
  filter: object,
  kind = activityKind,
): Promise<Activity[]> {
  const found = new Map<string, Activity>();
  for (let page = 1; ; page++) {
    const { size } = found;
    const rows = await readBy(method, { filter, page, pagesize });
    for (const row of rows) {
      const activity = readRecord(kind, row);
      // What is added meanwhile moves another one to the next page, so that it comes twice.
      found.set(getOccurrence(activity), activity);
    }
    // A service that knew no pages would send the same again.
    if (rows.length < pagesize || found.size === size) return [...found.values()];
  }
}
