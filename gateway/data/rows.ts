/** A row as the back end keeps it. A column without a value is null. */
export interface Row {
  [column: string]: string | number | boolean | null;
}

/** Rows that have the columns named, all null but for those given. */
export const withColumns = (columns: string) => {
  const blank: Row = Object.fromEntries(columns.split(/\s+/).map(name => [name, null]));
  return (values: Row): Row => ({ ...blank, ...values });
};
