import { isNative } from '../shell/device';

/** The sign on the number pad. */
function getOwnSeparator(): string {
  const writer = new Intl.NumberFormat(navigator.language, { numberingSystem: 'latn' });
  return writer.formatToParts(0.5).find(({ type }) => type === 'decimal')?.value ?? '.';
}

/** What the app writes between whole and part: the phone's own sign, in a browser the point. */
export const getDecimalSeparator = () => (isNative() ? getOwnSeparator() : '.');

/** 1234567.5 reads "1,234,567.5": commas for the thousands, the rest as it is. */
export function addCommas(value: number | string | null | undefined): string {
  const [whole = '', ...fraction] = String(value ?? '').split('.');
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...fraction].join('.');
}

/** An amount with two decimals. Nothing is shown for none. No screen needs it yet. */
export const numberFormat = (value: number | null | undefined, decimals = 2): string =>
  value ? addCommas(value.toFixed(decimals)) : '';

/** An amount as it was typed, "-1,234.5", in the form of all amounts. No screen needs it yet. */
export function formatCurrency(typed: string): string {
  const amount = Number(typed.replaceAll(',', ''));
  return amount ? addCommas(amount.toFixed(2)) : '0';
}

/** The thousands of "-1,234.5". A comma anywhere else stands for decimals, or for nothing that could be known. */
const thousands = /^-?\d{1,3}(,\d{2,3})*,\d{3}(?=\.|$)/;

/** A number as the back end writes it, "-1,234.5". */
export function readNumber(written: string): number | undefined {
  const digits = written.trim().replace(thousands, whole => whole.replaceAll(',', ''));
  return digits && !Number.isNaN(Number(digits)) ? Number(digits) : undefined;
}

/** Back ends take no larger amounts, and here they would lose their cents. */
export const largestAmount = 999_999_999_999_990;

/** "1234", or thousands that one and the same sign keeps apart: "1,234,567", "1 234" and, in India, "12,34,567". */
const wholeNumber = /^(\d*|[1-9]\d{0,2}([.,'’ ])(\d{2,3}\2)*\d{3})$/;

/** Whether decimals follow the sign in "1,234". Where the app writes another one than the phone, it could be either. */
function isDecimalSign(sign: string, decimals: number): boolean | undefined {
  const separator = getDecimalSeparator();
  if (separator === getOwnSeparator()) return sign === separator;
  return decimals > 2 ? true : undefined;
}

/**
 * A number as people write it, typed here or copied from anywhere: "1,234.50" and "1.234,50" are the same, and so are
 * "12.5" and "12,5". What is left unsure, such as "1,234", is read in the user's own notation. Decimals beyond the last
 * one are rounded, but no fraction becomes a whole number.
 */
export function readTyped(typed: string, decimals: number): number | undefined {
  const text = typed.trim().replace(/\s/g, ' ');
  if (!/\d/.test(text)) return undefined;
  const [, minus, before = '', sign = '', after = ''] = /^(-?)(.*?)(?:([.,])(\d*))?$/.exec(text)!;
  // "1,234" can be both.
  const canBeWhole = wholeNumber.test(before + sign + after);
  const canBeDecimal = sign !== '' && wholeNumber.test(before) && !before.includes(sign);
  const isDecimal = canBeWhole && canBeDecimal ? isDecimalSign(sign, decimals) : canBeDecimal;
  if (isDecimal === undefined || !(canBeWhole || canBeDecimal)) return undefined;
  const digits = (isDecimal ? before : before + after).replace(/\D/g, '');
  const value = Number(`${minus}${digits}.${isDecimal ? after : ''}`);
  const isFitting = Math.abs(value) <= largestAmount && (decimals > 0 || Number.isInteger(value));
  return isFitting ? Number(value.toFixed(decimals)) : undefined;
}

/** A number to be typed on, in as few signs as it takes: "1234,5" on a phone with a comma for its decimals. */
export const writeTyped = (value: number) => String(value).replace('.', getDecimalSeparator());

/** An amount as the user reads it, with its thousands apart: "1.234,50" on a phone with a comma for its decimals. */
export function writeAmount(value: number, decimals: number): string {
  const amount = addCommas(value.toFixed(decimals));
  return getDecimalSeparator() === '.' ? amount : amount.replace(/[,.]/g, sign => (sign === ',' ? '.' : ','));
}
