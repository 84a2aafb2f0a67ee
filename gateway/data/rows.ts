import type { Shape } from '../contract/shape.ts';

/** A row as the back end keeps it. A column without a value is null. */
export interface Row {
  [column: string]: string | number | boolean | null;
}

/** What a record holds under a name that comes from outside, and may be one that every object has. */
export const find = <T>(record: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(record, name) ? record[name] : undefined;

/** Rows that have the columns named, all null but for those given. */
export const withColumns = (columns: string) => {
  const blank: Row = Object.fromEntries(columns.split(/\s+/).map(name => [name, null]));
  return (values: Row): Row => ({ ...blank, ...values });
};

const getNames = (written = '') => written.replace(/@\S+/g, '').match(/\S+/g) ?? [];

/** Rows with the columns that the contract names: no flag is set, and all others are null but for those given. */
export function withColumnsOf({ texts, flags, wholes, decimals, days, moments }: Shape) {
  const others = [texts, wholes, decimals, days, moments].flatMap(getNames);
  const blank: Row = Object.fromEntries([
    ...others.map(name => [name, null]),
    ...getNames(flags).map(name => [name, 'N']),
  ]);
  return (values: Row): Row => ({ ...blank, ...values });
}
