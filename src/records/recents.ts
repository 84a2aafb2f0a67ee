import { deviceStorage } from '../shell/storage';

/** Where the ids of the records that the user opened last are kept. */
const places = {
  Contacts: 'recentContactIds',
  Clients: 'recentClientIds',
  Opportunities: 'recentOpportunityIds',
} as const;

type RecordArea = keyof typeof places;

const most = 25;

/** The latest one first. */
export function getRecentIds(area: RecordArea): string[] {
  try {
    return JSON.parse(deviceStorage.getItem(places[area]) ?? '[]');
  } catch {
    return [];
  }
}

const keep = (area: RecordArea, ids: string[]) => deviceStorage.setItem(places[area], JSON.stringify(ids));

const getOthers = (area: RecordArea, id: string) => getRecentIds(area).filter(other => other !== id);

export const forgetRecent = (area: RecordArea, id: string) => keep(area, getOthers(area, id));

export const rememberRecent = (area: RecordArea, id: string) =>
  keep(area, [id, ...getOthers(area, id)].slice(0, most));

/** They belong to one run: the next one may be another user's. */
export function clearRecents(): void {
  for (const place of Object.values(places)) deviceStorage.removeItem(place);
}
