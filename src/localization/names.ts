import { settings } from '../shell/settings';

/** "Chief Engineer at Bay Crossing", or what there is of it. */
export const formatCompany = (title: string | null, company: string | null) =>
  [title, company].filter(Boolean).join(' at ');

/** The name of a contact, in the order that the user prefers. */
export function formatContactName({
  FirstName,
  MiddleName,
  LastName,
}: Record<'FirstName' | 'MiddleName' | 'LastName', string | null>): string {
  const join = (separator: string, ...names: (string | null)[]) => names.filter(Boolean).join(separator);
  const first = join(' ', FirstName, MiddleName);
  return settings.SortName === 2 ? join(', ', LastName, first) : join(' ', first, LastName);
}

/** The name of a person as one says it, whatever the order of lists. */
export const getFullName = ({ FirstName, LastName }: Record<'FirstName' | 'LastName', string | null>) =>
  [FirstName, LastName].filter(Boolean).join(' ');

interface Named {
  readonly FirstLast: string | null;
  readonly LastFirst: string | null;
  readonly Name?: string | null;
}

/** The name of a person in the order that the user prefers. */
export const getDisplayName = ({ FirstLast, LastFirst, Name }: Named) =>
  (settings.SortName === 2 ? LastFirst : FirstLast) || Name || '';

export const byDisplayName = (one: Named, other: Named) =>
  getDisplayName(one).localeCompare(getDisplayName(other));
