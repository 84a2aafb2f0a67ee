import { autoNumber } from '../data/kind';
import { getNumberField, getNumberRules, isRuleOn } from '../records/record-number';

const getDelimiter = () => String(getNumberRules().ClientDelimiter ?? '');

/** How many signs a number has besides the firm's own, which counts as well. */
const getBareLength = () => Number(getNumberRules().ClientLength) - getDelimiter().length;

/** Fills up with zeros and puts the firm's sign in its place: 123 becomes 00-0123. */
function formatNumber(typed: string): string {
  const delimiter = getDelimiter();
  const bare = (delimiter ? typed.replace(delimiter, '') : typed).toUpperCase();
  const digits = isRuleOn('ClientLeadZeros') ? bare.padStart(getBareLength(), '0') : bare;
  const place = Number(getNumberRules().ClientDelimiterPosition) - 1;
  return delimiter ? digits.slice(0, place) + delimiter + digits.slice(place) : digits;
}

/** A client's number as the firm writes it. Only what a user has typed is ever brought into this form. */
export function formatClientNumber(typed: string): string {
  const isFree = isRuleOn('ClientAutoNumOverride') && !isRuleOn('ClientLeadZeros');
  if (!isRuleOn('ClientAutoNumber') || isFree || typed === autoNumber) return typed;
  return typed === '' ? autoNumber : formatNumber(typed);
}

/** Whether a client's number is no longer than the firm's, and has no other signs than its own, and that only once. */
export function isClientNumber(number: string): boolean {
  if (number === autoNumber) return true;
  const { maxLength = number.length } = getNumberField('Client');
  if (number.length > maxLength) return false;
  if (getNumberRules().ClientLeadZeros === 'N') return true;
  const signs = number.replace(/\w/g, '');
  return signs === '' || signs === getDelimiter();
}

/** How numbers look, to tell users: "XX-XXXX". */
export const getSampleNumber = () => formatNumber(''.padStart(getBareLength(), 'X'));
