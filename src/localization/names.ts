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

/** Of those of us who are gone for good the back end knows nothing but the number. */
interface Numbered {
  readonly Employee?: string | null;
}

/** The name of a person as one says it, whatever the order of lists. */
export const getFullName = ({
  FirstName,
  LastName,
  Employee,
}: Record<'FirstName' | 'LastName', string | null> & Numbered) =>
  [FirstName, LastName].filter(Boolean).join(' ') || (Employee ?? '');

interface Named extends Numbered {
  readonly FirstLast: string | null;
  readonly LastFirst: string | null;
  readonly Name?: string | null;
}

/** The name of a person in the order that the user prefers. */
export const getDisplayName = ({ FirstLast, LastFirst, Name, Employee }: Named) =>
  (settings.SortName === 2 ? LastFirst : FirstLast) || Name || Employee || '';

export const byDisplayName = (one: Named, other: Named) =>
  getDisplayName(one).localeCompare(getDisplayName(other));
