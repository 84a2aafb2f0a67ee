import type { SearchOption } from '../records/record-list';
import { showVersion1400Features } from '../shell/feature-gates';

/** Which opportunities were sought last: their contacts are sought under the same option. */
let latest = 'ALL';

export const getContactSearch = () => latest;

/** How the service calls an option. */
export function getOpportunitySearch(option: SearchOption): string {
  if (option === 'mine') latest = showVersion1400Features() ? 'ACTIVE|MY' : 'MY';
  else latest = option === 'active' ? 'ACTIVE' : 'ALL';
  return latest;
}
