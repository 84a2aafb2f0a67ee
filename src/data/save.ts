import { text } from '../localization/text';
import { showLoadMask } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { readForSave, readOne } from './back-end';
import { claim, claimByName, findByName } from './claims';
import { reportFailure } from './failures';
import { noteChange } from './freshness';
import { NoAnswer } from './http';
import type { Row } from './kind';
import { type Activity, activityKind } from './kinds/activities';
import {
  getBefore,
  getService,
  hasChanges,
  isListChanged,
  isNew,
  kindOf,
  rebase,
  settle,
  type Tracked,
  writeRecord,
} from './record';
import { noReason, Refused } from './reply';
import { callService } from './request';
import { writeInSession } from './session';
import { chooseText, joinTexts } from './shared-texts';

/**
 * The one road on which records are saved. A record is read again before it is changed, and goes out with what the user
 * has changed on top, so nobody's work is overwritten. For the same reason a save whose answer was lost can be tried
 * again: what has arrived of it is there, and needs no sending.
 */

/** How a save ended. */
export interface SaveResult<R> {
  success: boolean;
  /** The record as the back end has it now; after a refusal, the one that was to be saved. */
  data: R;
  /** Why it was refused; empty if the user knows already. With a success, a warning. */
  message: string;
  /** Nobody has said whether it was saved. */
  isUnanswered?: true;
}

/** What holds for all tries of one screen to save a record. */
interface Terms<R> {
  /** When the first of them began. */
  since?: number;
  /** What the former ones have sent without an answer. */
  lost?: readonly R[];
  /** What that has become in the back end, once the user has said so. */
  found?: Row;
  /**
   * Has the last word when the record is about to go out, with its key and its lists as they are then: adds what follows
   * from what it holds. Or it answers with nothing, after it has told the user why: then the save is given up.
   */
  finish?: (record: R) => R | undefined | Promise<R | undefined>;
  /** The lists that it looks at, besides those that the user has changed. */
  getLists?: () => readonly string[];
}

/** Ends a save, since somebody else has erased the record. */
export function reportGone(): never {
  noteChange();
  throw new Refused(text('common.NoDataFound'));
}

const refuse = <R>(data: R, message: unknown): SaveResult<R> => ({
  success: false,
  data,
  message: String(message || noReason),
});

const mayBeSaved = 'Your work may have been saved all the same. It is safe to try again.';
const mayBeDeleted = 'The record may have been deleted all the same. It is safe to try again.';

/** What a save comes to that nobody has answered. */
const leaveOpen = <R>(data: R, { message }: NoAnswer, doubt = mayBeSaved): SaveResult<R> => ({
  ...refuse(data, `${message} ${doubt}`),
  isUnanswered: true,
});

/**
 * Every save ends in a result of its own, except where the session is over: then nobody has looked at it yet. What has
 * gone out before may be there, though the question for it isn't answered.
 */
async function endInResult<R>(
  record: R,
  hasGoneOut: boolean,
  work: () => Promise<SaveResult<R>>,
): Promise<SaveResult<R>> {
  try {
    return await work();
  } catch (failure) {
    if (failure instanceof Refused) return refuse(record, failure.message);
    if (!(failure instanceof NoAnswer)) throw failure;
    return hasGoneOut ? leaveOpen(record, failure) : refuse(record, `${failure.message} Nothing was saved.`);
  }
}

type Action = 'Create' | 'Update' | 'Destroy';

interface Reply {
  success?: boolean;
  data?: Row[];
  message?: string | null;
}

/** A new record that was accepted, where the reply leaves it out. It is there, whatever becomes of this question. */
async function findAccepted<R extends Tracked>(record: R): Promise<Row | undefined> {
  const kind = kindOf(record);
  const found = kind.lookUp?.name
    ? findByName(kind, [record]).then(([latest]) => latest)
    : readOne(kind, record, [], readForSave);
  return found.catch(() => undefined);
}

/** Whether a back end has broken down on the way. What it was asked for may have been done before. */
const isBreakdown = (failure: unknown) => failure instanceof Refused && 'ExceptionType' in failure.details;

/** Sends a record. A refusal is thrown, and so is what happens to the session; a lost answer is an answer, too. */
async function send<R extends Tracked>(
  record: R,
  action: Action,
  { service = getService(record, action), data = writeRecord(record), isAnyReplyYes = false } = {},
): Promise<SaveResult<R>> {
  try {
    const body = { data: [data], sessionID: settings.sessionID };
    const reply = await writeInSession(() => callService<Reply | null>(service, body, null));
    if (typeof reply?.success !== 'boolean' && !isAnyReplyYes) throw new NoAnswer();
    if (reply?.success === false) throw new Refused(reply.message ?? '');
    noteChange();
    const isLeftOut = !reply?.data?.[0] && action === 'Create' && kindOf(record).lookUp;
    const row = isLeftOut ? await findAccepted(record) : reply?.data?.[0];
    return { success: true, data: settle(record, row), message: reply?.message ?? '' };
  } catch (failure) {
    if (isBreakdown(failure)) noteChange();
    // Behind a door that stayed shut nobody has saved anything.
    if (!(failure instanceof NoAnswer) || failure.reason === 'unauthorized') throw failure;
    noteChange();
    return leaveOpen(record, failure, action === 'Destroy' ? mayBeDeleted : mayBeSaved);
  }
}

/** The record as the back end has it now, with the lists that matter; undefined if there is none. */
function readStored<R extends Tracked>(record: R, { getLists }: Terms<R>, known: object = getBefore(record)) {
  const kind = kindOf(record);
  const needed = getLists?.() ?? [];
  const lists = Object.keys(kind.lists).filter(
    list => kind.lists[list]!.service && (needed.includes(list) || isListChanged(record, list)),
  );
  return readOne(kind, known, lists, readForSave) as Promise<R | undefined>;
}

/** What may have arrived, though nobody has said so, the next try has to know of. */
function remember<R>(record: R, terms: Terms<R>): void {
  terms.lost = [...(terms.lost ?? []), record];
}

/** Handles the failure of what was sent: after a breakdown the next try looks for the record as after a lost answer. */
const rememberBroken =
  <R>(record: R, terms: Terms<R>) =>
  (failure: unknown): never => {
    if (isBreakdown(failure)) remember(record, terms);
    throw failure;
  };

/**
 * What the user has done to a record, on top of what is stored. Colleagues go on while the user decides between two
 * texts: so it is read again then.
 */
export async function applyChanges<R extends Tracked>(
  record: R,
  stored: R,
  readAgain: (record: R) => Promise<R | undefined>,
  lost?: readonly R[],
): Promise<R> {
  let hasAsked = false;
  const applied = await joinTexts(rebase(record, stored, lost), (...texts) => {
    hasAsked = true;
    // A colleague has saved it, so what is on show is old, also if the user gives up.
    noteChange();
    return chooseText(...texts);
  });
  return hasAsked ? applyChanges(applied, (await readAgain(applied)) ?? reportGone(), readAgain) : applied;
}

/** Sends what is left to be saved of a record that the back end has. */
async function sendRest<R extends Tracked>(record: R, stored: R, terms: Terms<R>): Promise<SaveResult<R>> {
  const { lost, finish = same => same } = terms;
  const rest = await finish(await applyChanges(record, stored, own => readStored(own, terms), lost));
  if (!rest) return { success: false, data: record, message: '' };
  // Whatever the user wants is so already, by an earlier try or by somebody else.
  if (hasChanges(record) && !hasChanges(rest)) {
    noteChange();
    return { success: true, data: rest, message: '' };
  }
  const result = await send(rest, 'Update').catch(rememberBroken(record, terms));
  return result.success ? result : { ...result, data: record };
}

async function update<R extends Tracked>(record: R, terms: Terms<R>): Promise<SaveResult<R>> {
  return sendRest(record, (await readStored(record, terms)) ?? reportGone(), terms);
}

/** A new record that was sent before, if it has arrived. */
async function findLost<R extends Tracked>(record: R, terms: Terms<R>): Promise<R | undefined> {
  const { lost = [] } = terms;
  if (lost.length === 0) return undefined;
  const kind = kindOf(record);
  if (!kind.lookUp!.name) return readStored(record, terms);
  terms.found ??= await claimByName(kind, lost, terms.since);
  return terms.found && readStored(record, terms, terms.found);
}

/** Saves a record of which the app has made the key: whoever reads it by that knows whether it has arrived. */
async function createWithKey<R extends Tracked>(record: R, terms: Terms<R>): Promise<SaveResult<R>> {
  const { finish = same => same } = terms;
  const ready = await finish(record);
  if (!ready) return { success: false, data: record, message: '' };
  try {
    return await send(ready, 'Create');
  } catch (failure) {
    if (!(failure instanceof Refused) || failure.code) throw failure;
    // Browsers repeat a request by themselves when a connection closes. Then the refusal speaks of the second one. So the
    // first may have arrived, whatever becomes of this try, unless the back end knows nothing of it.
    const { lost } = terms;
    remember(record, terms);
    return endInResult(record, true, async () => {
      const stored = await readStored(record, terms);
      if (stored) return sendRest(record, stored, terms);
      if (!isBreakdown(failure)) terms.lost = lost;
      throw failure;
    });
  }
}

/** Saves a record that gets its key from the back end, and then what can only be said of it with that. */
async function createWithoutKey<R extends Tracked>(record: R, terms: Terms<R>): Promise<SaveResult<R>> {
  const created = await send(record, 'Create').catch(rememberBroken(record, terms));
  const key = (created.data as Row)[kindOf(record).lookUp!.key];
  // Without a key nothing more can be said of it: that has to wait for the next save.
  if (!created.success || !key) return created;
  claim(key);
  try {
    const finished = await terms.finish?.(created.data);
    if (!finished || !hasChanges(finished)) return created;
    const result = await endInResult(created.data, true, () => send(finished, 'Update'));
    return {
      ...result,
      data: result.success ? result.data : created.data,
      message: [created.message, result.message].filter(Boolean).join('\n'),
    };
  } catch (failure) {
    // The session has ended in between. The record is there all the same, and the next try must not make another one.
    void reportFailure(failure);
    return { success: false, data: created.data, message: '' };
  }
}

async function create<R extends Tracked>(record: R, terms: Terms<R>): Promise<SaveResult<R>> {
  const stored = await findLost(record, terms);
  if (stored) return sendRest(record, stored, terms);
  return kindOf(record).lookUp!.name ? createWithoutKey(record, terms) : createWithKey(record, terms);
}

/** Saves a record, be it new or not. */
export const save = <R extends Tracked>(record: R, terms: Terms<R> = {}): Promise<SaveResult<R>> =>
  showLoadMask(
    text('common.SavingRecord'),
    () =>
      endInResult(record, Boolean(terms.lost?.length), async () => {
        if (!kindOf(record).lookUp) return send(record, isNew(record) ? 'Create' : 'Update');
        return (isNew(record) ? create : update)(record, terms);
      }),
    'never',
  );

const startErasing = <R extends Tracked>(record: R, work: () => Promise<SaveResult<R>>) =>
  showLoadMask(text('common.DeleteRecord'), () => endInResult(record, false, work), 'never');

export const erase = <R extends Tracked>(record: R): Promise<SaveResult<R>> =>
  startErasing(record, () => send(record, 'Destroy'));

/** Takes one day out of a series, unless it has gone already. */
export const eraseDay = (day: Activity): Promise<SaveResult<Activity>> =>
  startErasing(day, async () => {
    if (!(await readOne(activityKind, day, [], readForSave)))
      return { success: true, data: day, message: '' };
    const { ActivityID, InstanceStartDate, StartDate } = day;
    return send(day, 'Destroy', {
      service: 'DeleteActivityRecurrInstance',
      data: { ActivityID, StartDate: InstanceStartDate || StartDate },
      // Back ends differ in what they send back, if anything. Only a refusal has a form.
      isAnyReplyYes: true,
    });
  });

/** Saves a record from one screen, as often as the user tries. */
export interface Saver<R> {
  save(record: R): Promise<SaveResult<R>>;
}

/** What nobody has answered is remembered as long as the screen is open, and no longer. */
export function startSaving<R extends Tracked>(
  finish?: Terms<R>['finish'],
  getLists?: Terms<R>['getLists'],
): Saver<R> {
  const terms: Terms<R> = { finish, getLists, since: Date.now() };
  return {
    async save(record) {
      const result = await save(record, terms);
      const isCreated = isNew(record) && !isNew(result.data);
      if (result.success || isCreated) terms.lost = undefined;
      else if (result.isUnanswered) remember(record, terms);
      return result;
    },
  };
}
