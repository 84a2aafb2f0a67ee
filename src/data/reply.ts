import { text } from '../localization/text';
import { TarvikLogger } from '../shell/log';
import { NoAnswer } from './http';

/** A line of the lists that the back end sends with a refused or doubtful save. */
interface DataError {
  ErrorType: 'E' | 'W';
  RowNumber: number;
  Msg: string;
}

/** Said to the user where a refusal comes without words. */
export const noReason = 'The server refused, and gave no reason.';

/** The gateway answered, and said no. */
export class Refused extends Error {
  constructor(
    message: string,
    /** The return code of the gateway's status record, or "" where the service itself refused. */
    readonly code = '',
    /** What else the refusal says: a service's record, or the lists of a save that was refused. */
    readonly details: { errors?: DataError[]; warnings?: DataError[]; [member: string]: unknown } = {},
  ) {
    super(message);
  }
}

/** The back end no longer knows the session. */
export class SessionOver extends Error {}

interface StatusRecord {
  ReturnCode: string;
  ReturnDesc?: string;
  Detail?: {
    KVQ?: string | { Error?: string | string[]; Warning?: string | string[] };
    ValidationResult?: { Message?: ValidationMessage | ValidationMessage[] };
  };
}

interface ValidationMessage {
  RowNum: number;
  MsgDesc: string;
  ColValue: string;
}

const unauthorized =
  '{"TRVKOstrelMessage":{"ReturnCode":"401","ReturnDesc":"Unauthorized: Access is denied due to invalid credentials"}}';

const invalidSession = 'Invalid Session';

/**
 * Whether a failure only says that the back end ran out of time, as in "Timeout expired" or "The operation has timed
 * out". Then it has refused nothing, and what it was asked to do may be done.
 */
const isOutOfTime = (message: string) => /\btimed?[- ]?out\b/i.test(message);

const isRecordOrList = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** The value of a JSON text, or undefined. */
function decode(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}

const listOf = <T>(value: T | T[] | undefined): T[] =>
  value === undefined ? [] : Array.isArray(value) ? value : [value];

const rows = (type: 'E' | 'W', texts: string | string[] | undefined): DataError[] =>
  listOf(texts)
    .filter(Boolean)
    .map(Msg => ({ ErrorType: type, RowNumber: 0, Msg }));

/** What a reply of the gateway holds: its data, or one of the errors above. */
export function readReply(replyText: string): unknown {
  if (replyText.includes('<') && replyText.includes(unauthorized)) throw new NoAnswer('unauthorized');
  if (replyText === '') throw new NoAnswer();
  const reply = decode(replyText);
  // A web page, say of a hotel's network that wants a click first, is no answer either.
  if (!isRecordOrList(reply)) throw new NoAnswer();

  // Some gateways leave the type of an exception out.
  if ('ExceptionType' in reply || typeof reply.Message === 'string') {
    const message = String(reply.Message ?? reply.ExceptionType);
    if (message.trim() === invalidSession) throw new SessionOver();
    if (isOutOfTime(message)) throw new NoAnswer();
    throw new Refused(message, '', { ExceptionType: '', ...reply });
  }
  if ('TRVKOstrelMessage' in reply) return readStatus(reply.TRVKOstrelMessage as StatusRecord, reply);
  // The bridge to the older services hands their reply on as it is.
  if ('ROW' in reply) return reply;
  // Proxies have error pages in JSON.
  if (!('d' in reply)) throw new NoAnswer();

  // Some services send their record as a text. A text that only looks like a number stays the text it is.
  const decoded = typeof reply.d === 'string' ? decode(reply.d) : reply.d;
  const data = isRecordOrList(decoded) ? decoded : reply.d;
  if (isRecordOrList(data)) {
    if (typeof data.message === 'string' && data.message.trim() === invalidSession) throw new SessionOver();
    if (typeof data.Error === 'string' && data.Error) throw new Refused(data.Error, '', data);
    const errors = listOf(data.Errors as { ErrorMessage?: string }[] | undefined);
    const messages = errors.map(error => error.ErrorMessage ?? '').filter(Boolean);
    if (messages.length > 0) throw new Refused(messages.join('\n'), '', { errors: rows('E', messages) });
  }
  return data;
}

function readStatus(status: StatusRecord, reply: Record<string, unknown>): unknown {
  const { ReturnCode: code, ReturnDesc: description = '', Detail: detail } = status;
  const kvq = detail?.KVQ;
  const errors = rows('E', typeof kvq === 'string' ? kvq : kvq?.Error);
  const warnings = rows('W', typeof kvq === 'string' ? undefined : kvq?.Warning);
  switch (code) {
    case '1':
      return { ...reply, errors, warnings };
    case '0':
      if (description === text('common.UnknownError') || isOutOfTime(description)) throw new NoAnswer();
      break;
    case '500':
      throw new NoAnswer('broken');
    case 'ErrInvalidSession':
      throw new SessionOver();
    case 'ErrSave':
      throw new Refused(description, code, { errors: kvq ? errors : rows('E', description), warnings });
    case 'ErrDataVal': {
      const refused = listOf(detail?.ValidationResult?.Message).map(
        ({ RowNum, MsgDesc, ColValue }): DataError => ({
          ErrorType: 'E',
          RowNumber: RowNum,
          Msg: `${MsgDesc} ( ${ColValue} )`,
        }),
      );
      throw new Refused(description, code, { errors: refused });
    }
  }
  TarvikLogger.log(`The gateway refused: ${code}`);
  throw new Refused(description, code);
}
