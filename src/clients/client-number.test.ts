import { expect, test } from 'vitest';
import { autoNumber } from '../data/kind';
import { getNumberField } from '../records/record-number';
import { settings } from '../shell/settings';
import { formatClientNumber, getSampleNumber, isClientNumber } from './client-number';

const auto = { ClientAutoNumber: 'Y', ClientAutoNumOverride: 'Y', ClientLeadZeros: 'Y' };
const delimited = { ...auto, ClientLength: 7, ClientDelimiter: '-', ClientDelimiterPosition: 3 };
const plain = { ...auto, ClientLength: 5, ClientDelimiter: '' };

test.each([
  [delimited, '123', '00-0123'],
  [delimited, '00-0123', '00-0123'],
  [delimited, '12-3456', '12-3456'],
  [delimited, 'ab-1234', 'AB-1234'],
  [delimited, 'ABC1234', 'AB-C1234'],
  [delimited, '', autoNumber],
  [delimited, autoNumber, autoNumber],
  [plain, '12', '00012'],
  [plain, '123456', '123456'],
  [{ ...plain, ClientLeadZeros: 'N' }, 'b-7', 'b-7'],
  [{ ...delimited, ClientLeadZeros: 'N', ClientAutoNumOverride: 'N' }, '12-345', '12-345'],
  [{ ...plain, ClientAutoNumber: 'N' }, '12', '12'],
])('under %j "%s" is written "%s"', (rules, typed, written) => {
  settings.CFGFormat = [rules];
  expect(formatClientNumber(typed)).toBe(written);
});

test.each([
  [delimited, '12/34', false],
  [delimited, '1-2-3', false],
  [delimited, '12-34', true],
  [delimited, '1234', true],
  [delimited, autoNumber, true],
  [delimited, 'AB-C1234', false],
  [{ ...plain, ClientLeadZeros: 'N' }, '123456', false],
  [plain, '12-34', false],
  [{ ...plain, ClientLeadZeros: 'N' }, '12/34', true],
])('under %j "%s" is allowed: %s', (rules, number, isValid) => {
  settings.CFGFormat = [rules];
  expect(isClientNumber(number)).toBe(isValid);
});

test('a sample tells how numbers look', () => {
  settings.CFGFormat = [delimited];
  expect(getSampleNumber()).toBe('XX-XXXX');
  settings.CFGFormat = [plain];
  expect(getSampleNumber()).toBe('XXXXX');
});

test('a number that only the back end gives is locked', () => {
  settings.CFGFormat = [
    { ...plain, ClientAutoNumOverride: 'N', OppAutoNumber: 'N', OppAutoNumOverride: 'N' },
  ];
  expect(getNumberField('Client')).toEqual({ initial: autoNumber, isLocked: true, maxLength: 5 });
  expect(getNumberField('Opp')).toEqual({ initial: '', isLocked: false, maxLength: 30 });
});
