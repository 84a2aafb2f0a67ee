/*
 * Checks how the text of a reply is sorted into data or one of three failures: NoAnswer,
 * SessionOver and Refused. Each table feeds replies through read, and failureOf turns what is
 * thrown into a value, so that its class and its fields can be checked separately.
 */
import { expect, test } from 'vitest';
import { NoAnswer } from './http';
import { Refused, readReply, SessionOver } from './reply';

/**
 * Texts go in as they are, so an empty reply or a web page can be tried; anything else is turned
 * into JSON first.
 */
const read = (reply: unknown) => readReply(typeof reply === 'string' ? reply : JSON.stringify(reply));
const status = (record: Record<string, unknown>) => ({ TRVKOstrelMessage: record });

function failureOf(reply: unknown): unknown {
  try {
    read(reply);
  } catch (failure) {
    return failure;
  }
  // A reply that is wrongly accepted gives undefined, which then fails the check of the class.
  return undefined;
}

// A record within a text is opened, but 1.10 has to stay a text, as the number would lose its last
// zero. ERROR in capitals is handed on as data, while Error makes a refusal further down.
test.each([
  ['rows', { d: [{ ContactID: '1' }] }, [{ ContactID: '1' }]],
  ['a record in a text', { d: '{"Databases":["A"]}' }, { Databases: ['A'] }],
  ['a text that looks like a number', { d: '1.10' }, '1.10'],
  ['a text', { d: 'done' }, 'done'],
  ['a refusal that only the sign-in reads', { d: { ERROR: 'no' } }, { ERROR: 'no' }],
  ['nothing found', { d: null }, null],
  ['an older service', { ROW: 1 }, { ROW: 1 }],
])('the data of %s', (_, reply, data) => {
  expect(read(reply)).toEqual(data);
});

test('a success keeps its warnings', () => {
  const reply = status({ ReturnCode: '1', Detail: { KVQ: { Warning: 'Late' } } });
  expect(read(reply)).toMatchObject({
    errors: [],
    warnings: [{ ErrorType: 'W', RowNumber: 0, Msg: 'Late' }],
  });
});

const refusedPage = `<html>{"TRVKOstrelMessage":{"ReturnCode":"401","ReturnDesc":"Unauthorized: Access is denied due to invalid credentials"}}</html>`;

// The wording counts as well as the form. An exception about a timeout is silent, while one that
// says Broken is a refusal. Code 401 with this page's description gives unauthorized, but with
// another description it is a refusal that keeps its code.
test.each([
  ['an empty reply', '', 'silent'],
  ['a web page', '<html>Welcome to our hotel</html>', 'silent'],
  ['a gateway without an answer', status({ ReturnCode: '0', ReturnDesc: 'Unknown Error' }), 'silent'],
  [
    'a gateway that ran out of time',
    status({ ReturnCode: '0', ReturnDesc: 'The request timed out' }),
    'silent',
  ],
  [
    'a back end that ran out of time',
    { ExceptionType: 'E', Message: 'Execution Timeout Expired.' },
    'silent',
  ],
  ['a record without data', { message: 'Forbidden' }, 'silent'],
  ['a back end that broke down', status({ ReturnCode: '500' }), 'broken'],
  ['a refusal within a web page', refusedPage, 'unauthorized'],
])('%s is no answer', (_, reply, reason) => {
  expect(failureOf(reply)).toBeInstanceOf(NoAnswer);
  expect(failureOf(reply)).toMatchObject({ reason });
});

test.each([
  ['an exception', { ExceptionType: 'E', Message: 'Invalid Session' }],
  ['an exception without a type', { Message: 'Invalid Session ' }],
  ['a return code', status({ ReturnCode: 'ErrInvalidSession' })],
  ['the data', { d: { message: ' Invalid Session ' } }],
])('%s tells that the session is over', (_, reply) => {
  expect(failureOf(reply)).toBeInstanceOf(SessionOver);
});

/**
 * The rejected value is put in brackets behind the description, giving "Bad ( Q )" for row 3. An
 * error that names no row gets row 0.
 */
const invalidValue = { RowNum: 3, MsgDesc: 'Bad', ColValue: 'Q' };

test.each([
  ['a service', { d: { Error: 'Locked' } }, { message: 'Locked', code: '' }],
  ['an exception', { ExceptionType: 'E', Message: 'Broken' }, { message: 'Broken', code: '' }],
  ['a status', status({ ReturnCode: '401', ReturnDesc: 'Who?' }), { message: 'Who?', code: '401' }],
  [
    'a save with its rows',
    status({ ReturnCode: 'ErrDataVal', Detail: { ValidationResult: { Message: invalidValue } } }),
    { details: { errors: [{ ErrorType: 'E', RowNumber: 3, Msg: 'Bad ( Q )' }] } },
  ],
  [
    'a save with a description only',
    status({ ReturnCode: 'ErrSave', ReturnDesc: 'Full' }),
    { details: { errors: [{ ErrorType: 'E', RowNumber: 0, Msg: 'Full' }] } },
  ],
  [
    'a save with errors in its text',
    { d: '{"Errors":[{"ErrorMessage":"Twice"},{"ErrorMessage":""}]}' },
    { message: 'Twice' },
  ],
])('%s refuses', (_, reply, refusal) => {
  expect(failureOf(reply)).toBeInstanceOf(Refused);
  expect(failureOf(reply)).toMatchObject(refusal);
});
