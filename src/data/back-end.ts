import { text } from '../localization/text';
import { settings } from '../shell/settings';
import { NoAnswer } from './http';
import type { Kind, Row } from './kind';
import { getJsonParms, type Method, type Parameters } from './parameters';
import { getService, type RecordOf, readRecord, settle, type Tracked, writeRecord } from './record';
import { noReason, Refused } from './reply';
import { makeRequestCrm, makeRequestCrmNoSpinner } from './request';
import { readInSession, writeInSession } from './session';

const isRow = (row: unknown) =>
  typeof row === 'object' && row !== null && Object.keys(row).length > 0 && !('TRVKOstrelMessage' in row);

/** What the busy mask says meanwhile; null where there is none, since the user has something to do. */
type MaskText = string | null;

/** Asks a read service for its rows: a list, one record, or none. */
export async function readRows<R = Row>(
  method: Method,
  parameters?: Parameters,
  maskText: MaskText = '',
): Promise<R[]> {
  type Data = R | R[] | string | { ERROR?: string } | null;
  const data = await readInSession(() => {
    const sent = getJsonParms(method, parameters);
    return maskText === null
      ? makeRequestCrmNoSpinner<Data>(method, sent)
      : makeRequestCrm<Data>(method, sent, maskText);
  });
  // Some services say in their data why there are no rows.
  const refusal = typeof data === 'string' ? data : data && 'ERROR' in Object(data) ? Object(data).ERROR : '';
  if (refusal) throw new Refused(String(refusal));
  // A reply may also hold nothing, or a status alone. What else holds no rows is none, and no empty list.
  if (data === null || data === '' || 'TRVKOstrelMessage' in Object(data)) return [];
  const rows = [data].flat();
  if (rows.length > 0 && !rows.some(isRow)) throw new Refused(noReason);
  return rows.filter(isRow) as R[];
}

/** Asks a read service for records of a kind. */
export async function read<K extends Kind>(
  kind: K,
  method: Method,
  parameters?: Parameters,
  maskText?: MaskText,
): Promise<RecordOf<K>[]> {
  const rows = await readRows(method, parameters, maskText);
  return rows.map(row => readRecord(kind, row));
}

/** How a save ended. */
export interface SaveResult<R> {
  success: boolean;
  /** The record as the back end has it now; after a refusal, the one that was to be saved. */
  data: R;
  /** Why it was refused. With a success, a warning. */
  message: string;
  /** Nobody has said whether it was saved. */
  isUnanswered?: true;
}

let saves = 0;

/**
 * How many saves the back end has accepted so far, or may have accepted without an answer. Records that were read
 * before the last one may be old.
 */
export const countSaves = () => saves;

/** Every save ends in a result of its own, except where the session is over: then nobody has looked at it yet. */
async function save<R extends Tracked>(
  record: R,
  action: 'Create' | 'Update' | 'Destroy',
): Promise<SaveResult<R>> {
  const refuse = (message: unknown) => ({
    success: false,
    data: record,
    message: String(message || noReason),
  });
  try {
    const reply = await writeInSession(() =>
      makeRequestCrm<{ success?: boolean; data?: Row[]; message?: string | null } | null>(
        getService(record, action),
        { data: [writeRecord(record)], sessionID: settings.sessionID },
        text(action === 'Destroy' ? 'common.DeleteRecord' : 'common.SavingRecord'),
      ),
    );
    if (reply?.success !== true) return refuse(reply?.message);
    saves++;
    return { success: true, data: settle(record, reply.data?.[0]), message: reply.message ?? '' };
  } catch (failure) {
    if (failure instanceof Refused) return refuse(failure.message);
    if (failure instanceof NoAnswer) {
      saves++;
      return { ...refuse(failure.message), isUnanswered: true };
    }
    throw failure;
  }
}

/** Saves a record that the back end doesn't know yet. */
export const create = <R extends Tracked>(record: R) => save(record, 'Create');
export const update = <R extends Tracked>(record: R) => save(record, 'Update');
export const erase = <R extends Tracked>(record: R) => save(record, 'Destroy');
