import { type CustomColumn, settings } from '../../shell/settings';
import { readDay, toCustomDay, toDayText } from '../dates';
import { type ChildList, type Column, defineKind, type Kind, sharedTexts, texts } from '../kind';
import { change, isNew, kindOf, newRecord, type RecordOf, readRecord } from '../record';

/** What a firm can add columns to, and the key that ties a row of them to its record. */
const keys = {
  Clients: 'ClientID',
  Contacts: 'ContactID',
  Opportunities: 'OpportunityID',
  Activity: 'ActivityID',
} as const;

export type CustomArea = keyof typeof keys;

/** All columns of an area as one row of texts, whatever a column holds. */
interface CustomKind extends Kind {
  readonly columns: Readonly<Record<string, Column<string | null>>>;
  readonly lists: Record<never, never>;
}

export type CustomRow = RecordOf<CustomKind>;

export const getCustomColumns = (area: CustomArea): CustomColumn[] =>
  (settings.CustomColumns ?? []).filter(({ InfoCenterArea }) => InfoCenterArea === area);

/** Made anew for each configuration, so records that were read under the former one keep its columns. */
const kinds = new WeakMap<object, Partial<Record<CustomArea, CustomKind>>>();
const noColumns: CustomColumn[] = [];

function getCustomKind(area: CustomArea): CustomKind {
  const configuration = settings.CustomColumns ?? noColumns;
  const known = kinds.get(configuration) ?? {};
  kinds.set(configuration, known);
  known[area] ??= defineKind({
    columns: Object.assign(
      texts(keys[area]),
      ...getCustomColumns(area).map(({ Name, DataType }) =>
        (DataType === 'memo' ? sharedTexts : texts)(Name),
      ),
    ),
  });
  return known[area];
}

/** The list in which a record carries the one row of its custom values. */
export const customRows = (area: CustomArea, readFrom: string): ChildList<CustomKind> => ({
  get kind() {
    return getCustomKind(area);
  },
  readFrom,
});

/** The types that begin with their default as it is written; fields that lead to other records begin empty. */
const plainTypes = new Set([
  'string',
  'character',
  'url',
  'memo',
  'dropdown',
  'numeric',
  'currency',
  'specificCurrency',
]);

/** What a new record holds in a column before the user has changed anything. */
function getDefault({ DataType, DefaultValue }: CustomColumn): string | null {
  if (DataType === 'checkbox') return DefaultValue === 'Y' ? 'Y' : 'N';
  if (plainTypes.has(DataType)) return DefaultValue || null;
  if (DataType !== 'date') return null;
  const day = DefaultValue === '[TODAY]' ? new Date() : readDay(DefaultValue);
  return day ? toCustomDay(toDayText(day)) : null;
}

/** Custom values for a record that came without any: it is from before the firm added its first column. */
export const createCustomRow = (area: CustomArea, key: string | null): CustomRow =>
  newRecord(getCustomKind(area), { [keys[area]]: key });

/**
 * A row as a form can change it. It may have been read before the firm's latest column was known here, and one that was
 * saved with a new record may not have heard which key that got.
 */
export function openCustomRow(area: CustomArea, row: CustomRow, key: string | null): CustomRow {
  const kind = getCustomKind(area);
  const current = isNew(row) || kindOf(row) === kind ? row : readRecord(kind, row);
  return current[keys[area]] ? current : change(current, { [keys[area]]: key });
}

/**
 * The custom values that a new record begins with; none where the firm has added no columns. Only activities come with
 * a row all the same, and theirs names its activity.
 */
export function createCustomRows(area: Exclude<CustomArea, 'Activity'>): CustomRow[];
export function createCustomRows(area: 'Activity', key: string): CustomRow[];
export function createCustomRows(area: CustomArea, key: string | null = null): CustomRow[] {
  const defaults = getCustomColumns(area).map(column => [column.Name, getDefault(column)]);
  if (defaults.length === 0 && area !== 'Activity') return [];
  return [newRecord(getCustomKind(area), { [keys[area]]: key, ...Object.fromEntries(defaults) })];
}
