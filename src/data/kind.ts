import type { Method, Parameters } from './parameters';

/** A row as it travels: of a reply, or of a save. */
export type Row = Readonly<Record<string, unknown>>;

/** A service that reads, and what it is asked with. */
export type Question = readonly [method: Method, parameters: Parameters];

/** What a field of a kind holds, and whether a save carries it. A value that never came is null. */
export interface Column<Value = unknown> {
  readonly type: 'text' | 'whole' | 'decimal' | 'day' | 'moment' | 'any';
  /** Taken where a row has no such column; a column that holds nothing stays null. */
  readonly initial: Value;
  /** A function where that depends on how new the back end is. */
  readonly isSent: boolean | (() => boolean);
  /** A text in which several people write, and how it is stored: a save keeps what each of them has written. */
  readonly sharedAs?: 'markup' | 'plain';
  /** Works the value out when the record is built, and never again. */
  readonly derive?: (row: Row) => Value;
}

/** Rows that belong to a record and are saved with it. */
export interface ChildList<Child extends Kind = Kind> {
  readonly kind: Child;
  /** The column of a read row that holds them. */
  readonly readFrom: string;
  /**
   * The columns that tell its rows apart: the first in which two rows hold the same counts. Without any there is one row
   * at most.
   */
  readonly keys?: readonly string[];
  /**
   * The flag that at most one of its rows has, or of those with the same value in another column: who gives it to a row
   * takes it from the others.
   */
  readonly singleFlag?: readonly [flag: string, among?: string];
  /** What reads all of its rows, since the record itself may come without them, and what that calls the record's key. */
  readonly service?: readonly [method: Method, key: string, more?: Parameters];
  /** They only come along to be shown: other fields name them, and no save carries their rows. */
  readonly isShown?: true;
}

/** How the back end is asked for one record. */
export interface LookUp {
  /** The column that holds its key. */
  readonly key: string;
  readonly ask: (key: string) => Question;
  /** Where several rows share a key: the one that is the same as a row that was read before. */
  readonly choose?: (rows: readonly Row[], before: Row) => Row | undefined;
  /** Where the back end gives the key: the column by which one can be found of which nothing else is known yet. */
  readonly name?: { readonly column: string; readonly ask: (name: string) => Question };
}

/** Stands in a new record for a number that the back end gives when it saves that. */
export const autoNumber = '[AUTONUMBER]';

/** Everything that tells one kind of record from another. */
export interface Kind {
  readonly columns: Readonly<Record<string, Column>>;
  readonly lists: Readonly<Record<string, ChildList>>;
  /** What the services "Create…", "Update…" and "Destroy…" call it; absent where only other records carry it. */
  readonly service?: string;
  /** Whether a save carries the child lists, and with them the marks that tell what happened to a row. */
  readonly sendsLists: boolean;
  /** Whether such a save marks a new record as new. */
  readonly marksNew: boolean;
  /** The key, where a new record's own one holds only until the back end has given it another. */
  readonly givenKey?: string;
  /** Absent where only other records carry it. */
  readonly lookUp?: LookUp;
  /**
   * Columns that only make sense together, and the lists that come along with them: who changes one means all of them, so
   * none comes from somebody else then.
   */
  readonly together?: readonly (readonly string[])[];
}

type Description<Columns, Lists> = Partial<Omit<Kind, 'columns' | 'lists'>> & {
  columns: Columns;
  lists?: Lists;
};

/** Completes the description of a kind with what holds for most. */
export const defineKind = <
  const Columns extends Kind['columns'],
  const Lists extends Kind['lists'] = Record<never, never>,
>(
  description: Description<Columns, Lists>,
) => ({
  lists: {} as Lists,
  sendsLists: description.lists !== undefined,
  marksNew: true,
  ...description,
});

const named =
  <Value>(column: Column<Value>) =>
  <const Name extends string>(...names: Name[]) =>
    Object.fromEntries(names.map(name => [name, column])) as Record<Name, Column<Value>>;

type Text = string | null;

/** Texts that the app reads and saves. */
export const texts = named<Text>({ type: 'text', initial: null, isSent: true });
/** Notes, with their formatting. */
export const sharedTexts = named<Text>({ type: 'text', initial: null, isSent: true, sharedAs: 'markup' });
/** What is said of a link. */
export const descriptions = named<Text>({ type: 'text', initial: null, isSent: true, sharedAs: 'plain' });
/** Days of the calendar, kept as they came. Services send "2026-03-05T00:00:00" and take "03/05/2026". */
export const days = named<Text>({ type: 'day', initial: null, isSent: true });
/** Times, kept as they came, and sent as universal time. */
export const moments = named<Text>({ type: 'moment', initial: null, isSent: true });
/** Texts that are only shown, such as the names of linked records. */
export const shownTexts = named<Text>({ type: 'text', initial: null, isSent: false });
/** "Y" or "N". */
export const flags = named<Text>({ type: 'text', initial: 'N', isSent: true });
export const shownFlags = named<Text>({ type: 'text', initial: 'N', isSent: false });
export const counts = named<number | null>({ type: 'whole', initial: 0, isSent: true });
export const wholes = named<number | null>({ type: 'whole', initial: null, isSent: true });
export const shownWholes = named<number | null>({ type: 'whole', initial: null, isSent: false });
export const decimals = named<number | null>({ type: 'decimal', initial: null, isSent: true });

export const textOf = (initial: string): Column<Text> => ({ type: 'text', initial, isSent: true });
export const textIf = (isSent: () => boolean, initial: Text = null): Column<Text> => ({
  type: 'text',
  initial,
  isSent,
});
export const derived = <Value>(derive: (row: Row) => Value, isSent = false): Column<Value> => ({
  type: 'any',
  initial: null as Value,
  isSent,
  derive,
});
