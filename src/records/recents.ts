import { deviceStorage } from '../shell/storage';

/** Where the ids of the records that the user opened last are kept, one list for each kind. */
const recentLists = ['recentContactIds', 'recentClientIds', 'recentOpportunityIds'] as const;

/** They belong to one run: the next one may be another user's. */
export function clearRecents(): void {
  for (const list of recentLists) deviceStorage.removeItem(list);
}

export type RecentList = (typeof recentLists)[number];
