import { deviceStorage } from '../shell/storage';
import type { RecentList } from './recents';

const most = 25;

/** The ids of the records that the user opened last, the latest one first. */
export function getRecentIds(list: RecentList): string[] {
  try {
    return JSON.parse(deviceStorage.getItem(list) ?? '[]');
  } catch {
    return [];
  }
}

const keep = (list: RecentList, ids: string[]) => deviceStorage.setItem(list, JSON.stringify(ids));

export const forgetRecent = (list: RecentList, id: string) =>
  keep(
    list,
    getRecentIds(list).filter(other => other !== id),
  );

export const rememberRecent = (list: RecentList, id: string) =>
  keep(list, [id, ...getRecentIds(list).filter(other => other !== id)].slice(0, most));
