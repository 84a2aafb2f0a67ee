import { readDay, readMoment, toSavedDay, toSavedMoment } from './dates';
import { getReadingTime, isOld } from './freshness';
import { autoNumber, type ChildList, type Column, type Kind, type Row } from './kind';

const state = Symbol('state');

interface State {
  readonly kind: Kind;
  /** Tells rows apart, also two with the same columns. It stays with a record through all its changes. */
  readonly key: number;
  /** The record as it was built. */
  readonly before: Row;
  readonly readAt: number;
  readonly mark?: 'new' | 'changed';
  /** Rows taken out of the child lists, in the order in which they went. */
  readonly removed: Readonly<Record<string, readonly AnyRecord[]>>;
  /** The lists that didn't come with the record: nobody knows yet what is in them. */
  readonly unknown?: readonly string[];
  /** What the user's changes began with, where they have been put on top of what is stored now. */
  readonly known?: readonly Row[];
}

export interface Tracked {
  readonly [state]: State;
}

type AnyRecord = Row & Tracked;

type ValueOf<F> = F extends Column<infer Value> ? Value : never;
type ChildOf<L> = L extends ChildList<infer Child> ? RecordOf<Child> : never;

/** The fields and child lists of a kind. */
export type ValuesOf<K extends Kind> = {
  readonly [Name in keyof K['columns']]: ValueOf<K['columns'][Name]>;
} & {
  readonly [Name in keyof K['lists']]: readonly ChildOf<K['lists'][Name]>[];
};

/**
 * A record of a kind: a plain value that never changes. `change` gives a new one, so a form's draft and the record
 * on show are apart without more ado; a record knows what it was like when it was read.
 */
export type RecordOf<K extends Kind> = ValuesOf<K> & Tracked;

interface Plan {
  /**
   * A record with nothing but initial values. Records are copies of it: an object that gets a hundred members one by
   * one is slow to build and to read.
   */
  readonly blank: Row;
  readonly columns: readonly [name: string, column: Column][];
  readonly lists: readonly [name: string, list: ChildList][];
}

const plans = new WeakMap<Kind, Plan>();

function getPlan(kind: Kind): Plan {
  const known = plans.get(kind);
  if (known) return known;
  const columns = Object.entries(kind.columns);
  const lists = Object.entries(kind.lists);
  const values = [
    ...columns.map(([name, { initial }]) => [name, initial]),
    ...lists.map(([name]) => [name, []]),
  ];
  const blank = { ...JSON.parse(JSON.stringify(Object.fromEntries(values))), [state]: undefined };
  const plan = { blank, columns, lists };
  plans.set(kind, plan);
  return plan;
}

function convert(type: Column['type'], value: unknown): unknown {
  if (value === null || value === undefined || type === 'any') return value;
  if (type === 'text') return typeof value === 'string' ? value : String(value);
  if (value === '') return null;
  if (type === 'day' || type === 'moment') return value;
  const number = Number(value);
  return Number.isNaN(number) ? null : type === 'whole' ? Math.trunc(number) : number;
}

let lastKey = 0;

/** Builds a record from a row of a reply. Columns that the kind doesn't name are left behind. */
export function readRecord<K extends Kind>(kind: K, row: Row, readAt = getReadingTime()): RecordOf<K> {
  const { blank, columns, lists } = getPlan(kind);
  const record: Record<PropertyKey, unknown> = { ...blank };
  for (const [name, { type, derive }] of columns) {
    const value = row[name];
    if (derive) record[name] = derive(row);
    else if (value !== undefined) record[name] = convert(type, value);
  }
  let unknown: string[] | undefined;
  for (const [name, { kind: child, readFrom }] of lists) {
    const rows = row[readFrom];
    if (Array.isArray(rows)) record[name] = rows.map(childRow => readRecord(child, childRow, readAt));
    else unknown = [...(unknown ?? []), name];
  }
  record[state] = { kind, key: ++lastKey, before: record, readAt, removed: {}, unknown } satisfies State;
  return record as RecordOf<K>;
}

const withState = <R extends Tracked>(record: R, more: Partial<State>): R => ({
  ...record,
  [state]: { ...record[state], ...more },
});

/** Makes a record that the back end doesn't know yet. */
export function newRecord<K extends Kind>(kind: K, values: Partial<ValuesOf<K>> = {}): RecordOf<K> {
  const record = readRecord(kind, values);
  const lists = Object.fromEntries(Object.entries(values).filter(([name]) => name in kind.lists));
  return withState({ ...record, ...lists }, { mark: 'new' });
}

export const keyOf = (record: Tracked): number => record[state].key;

export const kindOf = (record: Tracked): Kind => record[state].kind;

/** Whether a record may have another content by now. */
export const isRecordOld = (record: Tracked) => isOld(record[state].readAt);

/** The record as it was when it was read, or made. */
export const getBefore = <R extends Tracked>(record: R) => record[state].before as R;

/** What the user's changes to a record began with: how it was read, and what was sent of it without an answer. */
export const getKnown = (record: Tracked): readonly Row[] => record[state].known ?? [record[state].before];

/** The record as if this had come with it: the text of a column, or the rows of a list. */
export function withRead<R extends Tracked>(record: R, name: string, value: unknown): R {
  const { before, removed, unknown } = record[state];
  return withState({ ...record, [name]: value } as R, {
    before: { ...before, [name]: value },
    removed: { ...removed, [name]: [] },
    unknown: unknown?.filter(other => other !== name),
  });
}

/**
 * The record with other values. Forms hand over texts, also for numbers and days. Rows that a new child list no longer
 * holds count as removed.
 */
export function change<R extends Tracked>(record: R, values: Partial<Omit<R, typeof state>>): R {
  const { kind, removed: before } = record[state];
  const removed = { ...before };
  for (const name in kind.lists) {
    if (!(name in values)) continue;
    const kept = new Set((values as Record<string, AnyRecord[]>)[name]!.map(keyOf));
    const gone = (record as unknown as Record<string, AnyRecord[]>)[name]!.filter(row => !isNew(row));
    removed[name] = [...(removed[name] ?? []), ...gone].filter(row => !kept.has(keyOf(row)));
  }
  const converted = Object.entries(values).map(([name, value]) => {
    const column = kind.columns[name];
    // No save would carry it.
    if (!column && !kind.lists[name]) throw new Error(`These records have no column "${name}"`);
    return [name, convert(column?.type ?? 'any', value)];
  });
  return withState({ ...record, ...Object.fromEntries(converted) }, { removed });
}

/** The same for those who work on several kinds of records, and are told the names of the columns. */
export const changeColumns = <R extends Tracked>(record: R, values: Row): R =>
  change(record, values as Parameters<typeof change<R>>[1]);

/** Has a record count as changed, though no field is. */
export const markChanged = <R extends Tracked>(record: R): R => withState(record, { mark: 'changed' });

export const isNew = (record: Tracked) => record[state].mark === 'new';

/** Whether two records say the same in a column. Nothing is nothing, however it is written. */
function isSame({ columns }: Kind, name: string, one: Row, other: Row): boolean {
  const write = (row: Row) => writeValue(columns[name]!.type, row[name]) ?? '';
  return one[name] === other[name] || write(one) === write(other);
}

function isChanged(record: AnyRecord): boolean {
  const { kind, before, mark } = record[state];
  return mark === 'changed' || Object.keys(kind.columns).some(name => !isSame(kind, name, record, before));
}

/** Whether something happened to the rows of a list. */
export function isListChanged(record: Tracked, list: string): boolean {
  const { kind, removed } = record[state];
  if (kind.lists[list]!.isShown) return false;
  const rows = (record as AnyRecord)[list] as AnyRecord[];
  return rows.some(row => isNew(row) || isChanged(row)) || (removed[list] ?? []).length > 0;
}

/** Whether there is anything to save. */
export const hasChanges = (record: Tracked): boolean =>
  isNew(record) ||
  isChanged(record as AnyRecord) ||
  Object.keys(record[state].kind.lists).some(list => isListChanged(record, list));

const getTransType = (record: AnyRecord): 'I' | 'U' | 'D' | '' =>
  isNew(record) && record[state].kind.marksNew ? 'I' : isChanged(record) ? 'U' : '';

/** A value in the form in which services take it. A date that can't be read is none. */
function writeValue(type: Column['type'], value: unknown): unknown {
  if (type === 'day') return toSavedDay(readDay(value as string | null)) ?? null;
  if (type === 'moment') return toSavedMoment(readMoment(value as string | null)) ?? null;
  return value;
}

function writeFields(record: AnyRecord): Row {
  const row: Record<string, unknown> = {};
  for (const [name, { type, isSent }] of getPlan(record[state].kind).columns) {
    if (typeof isSent === 'function' ? isSent() : isSent) row[name] = writeValue(type, record[name]);
  }
  return row;
}

/** The columns, a mark of what happened to the record, and of each list the rows that something happened to. */
function writeWithLists(record: AnyRecord, mark = getTransType(record)): Row {
  const { kind, removed } = record[state];
  const lists = Object.keys(kind.lists).map(name => {
    if (kind.lists[name]!.isShown) return [name, []];
    const written = (record[name] as AnyRecord[]).flatMap(row => {
      const type = getTransType(row);
      return type === '' ? [] : writeWithLists(row, type);
    });
    return [name, [...written, ...(removed[name] ?? []).map(row => writeWithLists(row, 'D'))]];
  });
  // The back end may look at what comes with a record only if that has changed itself.
  const transType = mark || (lists.some(([, rows]) => rows!.length > 0) ? 'U' : '');
  return Object.assign(writeFields(record), { transType }, Object.fromEntries(lists));
}

/** What a save sends of a record: every field that is sent, changed or not, and what happened to its lists. */
export const writeRecord = (record: Tracked): Row =>
  (record[state].kind.sendsLists ? writeWithLists : writeFields)(record as AnyRecord);

/**
 * The record after the back end has accepted it: with what came back, and nothing left to save. It takes the place of
 * the one that was read before, whose key it keeps.
 */
export function settle<R extends Tracked>(record: R, row: Row = {}): R {
  const { kind, key } = record[state];
  // A reply that doesn't tell the new key leaves the record without one.
  const unknownKey = isNew(record) && kind.givenKey ? { [kind.givenKey]: null } : {};
  const settled: Record<PropertyKey, unknown> = { ...readRecord(kind, { ...record, ...unknownKey, ...row }) };
  for (const name in kind.lists) {
    const rows = (record as unknown as Record<string, AnyRecord[]>)[name]!;
    const saved = row[kind.lists[name]!.readFrom];
    // Replies to saves may leave lists out, or send them without their rows.
    if (!Array.isArray(saved) || saved.length === 0) settled[name] = rows.map(child => settle(child));
  }
  return withState(settled as unknown as R, { key, before: settled });
}

/** The columns that hold what the user wants, given what is stored and what was known of the record before. */
function getOwnColumns(record: AnyRecord, stored: Row, known: readonly Row[]): string[] {
  const { kind } = record[state];
  const { columns, together = [] } = kind;
  // A new record began with nothing.
  const began = isNew(record) ? [known[0]!, getPlan(kind).blank] : [known[0]!];
  const isOwn = (unit: readonly string[]) => {
    // What is only shown follows the others, and whoever leaves a number to the back end wants the one that it has given.
    const meant = unit.filter(name => columns[name]?.isSent && record[name] !== autoNumber);
    const isLike = (one: Row, other: Row) => meant.every(name => isSame(kind, name, one, other));
    // What the user has put back was sent before, and is there unless somebody else has changed it since. Where several
    // people write, a part of it may be.
    const isShared = unit.some(name => columns[name]?.sharedAs);
    const isThere = known.some(row => !isLike(record, row) && (isShared || isLike(row, stored)));
    return isThere || !began.some(row => isLike(record, row));
  };
  const alone = Object.keys(columns).filter(name => !together.some(unit => unit.includes(name)));
  return [...together, ...alone.map(name => [name])].filter(isOwn).flat();
}

/** Finds what is the same row as another one, though it comes from elsewhere. */
function findSame({ keys }: ChildList, rows: readonly AnyRecord[], row: AnyRecord): AnyRecord | undefined {
  if (!keys) return rows[0];
  const known = keys.filter(name => row[name]);
  return known.map(name => rows.find(other => other[name] === row[name])).find(Boolean);
}

/** Leaves a flag that one row at most has to the one that the user has given it to. */
function keepFlag(rows: readonly AnyRecord[], flag: string, among = ''): readonly AnyRecord[] {
  const isSet = (row: Row) => row[flag] === 'Y';
  const chosen = rows.filter(row => isSet(row) && (isNew(row) || !isSet(getBefore(row))));
  return rows.map(row => {
    const [first = row] = chosen.filter(other => other[among] === row[among]);
    return first !== row && isSet(row) ? change(row, { [flag]: 'N' }) : row;
  });
}

/** Rows of a new record come without its key; to one that is there they are added with it. */
function addKey(row: AnyRecord, record: AnyRecord): AnyRecord {
  const { key } = record[state].kind.lookUp!;
  return key in row && !row[key] ? change(row, { [key]: record[key] }) : row;
}

/** The same for the rows of a list: what is there now, with what the user has added, changed and taken out. */
function rebaseRows(name: string, record: AnyRecord, stored: AnyRecord, lost: readonly AnyRecord[]) {
  const { kind, before, removed } = record[state];
  const list = kind.lists[name]!;
  const [flag = ''] = list.singleFlag ?? [];
  const rowsOf = (other: Row) => other[name] as readonly AnyRecord[];
  const find = (rows: readonly AnyRecord[], row: AnyRecord) => findSame(list, rows, row);
  const there = stored[state].unknown?.includes(name)
    ? rowsOf(before).filter(row => !isNew(row))
    : rowsOf(stored);
  const now = rowsOf(record);
  const own = now.flatMap(row => {
    const same = find(there, row);
    const sent = lost.flatMap(other => find(rowsOf(other), row) ?? []);
    if (same) return merge(row, same, sent);
    if (isNew(row)) return addKey(row, stored);
    // Somebody else has taken it out. What the user has changed comes back, but not for a flag that went to another row.
    const kept = row[flag] === 'N' ? change(row, { [flag]: getBefore(row)[flag] }) : row;
    return isChanged(kept) ? withState(row, { mark: 'new' }) : [];
  });
  const others = there.filter(row => !find(now, row));
  // What a lost try has added, and the user has taken out since, may be there.
  const gone = [...(removed[name] ?? []), ...lost.flatMap(rowsOf).filter(isNew)];
  const isGone = (row: AnyRecord) => find(gone, row) !== undefined;
  const rows = [...own, ...others.filter(row => !isGone(row))];
  return {
    rows: list.singleFlag ? keepFlag(rows, ...list.singleFlag) : rows,
    removed: others.filter(isGone),
  };
}

function merge(record: AnyRecord, stored: AnyRecord, lost: readonly AnyRecord[]): AnyRecord {
  const { kind, key, mark, before } = record[state];
  const known = !isNew(record) ? [before, ...lost] : lost.length > 0 ? lost : [getPlan(kind).blank];
  const merged: Record<PropertyKey, unknown> = { ...stored };
  for (const name of getOwnColumns(record, stored, known)) merged[name] = record[name];
  const removed: Record<string, AnyRecord[]> = {};
  for (const name in kind.lists) {
    if (kind.lists[name]!.isShown) continue;
    const list = rebaseRows(name, record, stored, lost);
    merged[name] = list.rows;
    removed[name] = list.removed;
  }
  return withState(merged as unknown as AnyRecord, {
    key,
    removed,
    known,
    mark: mark === 'changed' ? mark : undefined,
  });
}

/**
 * What the user has done to a record, done to the record as the back end has it now: what somebody else has changed
 * meanwhile stays. `lost` is what was sent of it before without an answer. That may have arrived, so it isn't somebody
 * else's.
 */
export const rebase = <R extends Tracked>(record: R, stored: R, lost: readonly R[] = []): R =>
  merge(
    record as unknown as AnyRecord,
    stored as unknown as AnyRecord,
    lost as unknown as AnyRecord[],
  ) as unknown as R;

/** The service that saves the record: "create" gives "CreateContacts". */
export function getService(record: Tracked, action: 'Create' | 'Update' | 'Destroy'): string {
  const { service } = record[state].kind;
  if (!service) throw new Error('This kind is saved with the records that it belongs to');
  return action + service;
}
