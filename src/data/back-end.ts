import type { MaskText } from '../shell/load-mask';
import { wait } from '../shell/wait';
import { insist } from './failures';
import { getReadingTime } from './freshness';
import { NoAnswer } from './http';
import type { Kind, Row } from './kind';
import { getParameters, type Method, type Parameters } from './parameters';
import { kindOf, type RecordOf, readRecord, type Tracked, withRead } from './record';
import { Refused } from './reply';
import { callService } from './request';
import { readInSession, writeInSession } from './session';

const isRow = (row: unknown) => typeof row === 'object' && row !== null && Object.keys(row).length > 0;

/** The rows that a reply holds: a list, one record, or none. */
function takeRows(data: unknown): unknown[] {
  // Some services say in their data why there are no rows.
  const refusal = typeof data === 'string' ? data : (Object(data).ERROR ?? Object(data).message);
  if (refusal) throw new Refused(String(refusal));
  // A reply may also hold nothing, or a status alone. Anything else without a row is no answer, so no empty list.
  if (data === null || data === '' || 'TRVKOstrelMessage' in Object(data)) return [];
  const rows = [data].flat();
  if (rows.length > 0 && !rows.some(isRow)) throw new NoAnswer();
  return rows.filter(isRow);
}

/** Asks a read service for its rows. */
export const readRows = <R = Row>(
  method: Method,
  parameters?: Parameters,
  maskText: MaskText = '',
  /** What happens if nobody answers. */
  ask = insist,
): Promise<R[]> =>
  readInSession(async () => {
    const data = await callService<unknown>(method, getParameters(method, parameters), maskText);
    return takeRows(data) as R[];
  }, ask);

/** Asks a read service for records of a kind. */
export async function read<K extends Kind>(
  kind: K,
  method: Method,
  parameters: Parameters = {},
  readBy: ReadRows = readRows,
): Promise<RecordOf<K>[]> {
  const readAt = getReadingTime();
  const rows = await readBy(method, parameters);
  return rows.map(row => readRecord(kind, row, readAt));
}

export type ReadRows = (method: Method, parameters: Parameters) => Promise<Row[]>;

/** The same while the busy mask says what the user waits for. */
export const readSaying =
  (maskText: MaskText): ReadRows =>
  (method, parameters) =>
    readRows(method, parameters, maskText);

/** Reads while the user has something else to do: nobody is asked whether to try again. */
export const readOnce: ReadRows = (method, parameters) => readRows(method, parameters, null, ask => ask());

/** Reads what the user hasn't asked for. If the session is over they needn't sign in for that. */
export const readUnseen: ReadRows = async (method, parameters) =>
  takeRows(await callService(method, getParameters(method, parameters), null)) as Row[];

/**
 * What a save has to know is asked for as the save itself is: once, and if the session is over the user finds the screen
 * as it was.
 */
export const readForSave: ReadRows = (method, parameters) =>
  readRows(method, parameters, null, writeInSession);

/** All rows of one of a record's lists. Not every service names the record in what it sends. */
export async function readList(kind: Kind, list: string, id: string, readBy: ReadRows = readRows) {
  const { kind: child, service } = kind.lists[list]!;
  const [method, key, more] = service!;
  const rows = await readBy(method, { [key]: id, ...more });
  return rows.map(row => readRecord(child, { ...row, [kind.lookUp!.key]: id }));
}

/**
 * A record as the back end has it now, with those of its lists that it may come without; undefined if there is none. Of
 * the record at least the key is known. Services search by text, and a key may be the beginning of another one, so only
 * rows with the very key count.
 */
export async function readOne<K extends Kind>(
  kind: K,
  known: object,
  lists: readonly string[] = [],
  readBy: ReadRows = readRows,
): Promise<RecordOf<K> | undefined> {
  const { key, ask, choose = ([first]) => first } = kind.lookUp!;
  const id = (known as Row)[key] as string | null;
  if (!id) return undefined;
  const readAt = getReadingTime();
  const [rows, ...found] = await Promise.all([
    readBy(...ask(id)),
    ...lists.map(list => readList(kind, list, id, readBy)),
  ]);
  const row = choose(
    rows.filter(other => other[key] === id),
    known as Row,
  );
  return (
    row && lists.reduce((record, list, i) => withRead(record, list, found[i]!), readRecord(kind, row, readAt))
  );
}

/** Reads what is good to know. The gateway has a second for it, but a user who has to sign in first has all their time. */
const readBriefly: ReadRows = (method, parameters) =>
  readRows(method, parameters, null, ask =>
    Promise.race([ask(), wait(1000).then(() => Promise.reject(new NoAnswer()))]),
  );

/** A record as it is now, if the back end tells that at once. */
export const readSoon = <R extends Tracked>(record: R): Promise<R | undefined> =>
  readOne(kindOf(record), record, [], readBriefly).catch(() => undefined) as Promise<R | undefined>;
