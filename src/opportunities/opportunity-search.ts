/** Under which option opportunities were sought last: their contacts are sought under the same one. */
let latest = 'ALL';

export const getContactSearch = () => latest;

export function rememberSearch(searchType: string): void {
  latest = searchType;
}
