import { isNative } from '../shell/device';

/** The sign on the number pad. */
function getOwnSeparator(): string {
  const parts = new Intl.NumberFormat(navigator.language).formatToParts(0.5);
  return parts.find(({ type }) => type === 'decimal')?.value ?? '.';
}

/** What stands between whole and part when a number is typed: the phone's own sign, in a browser the point. */
export const getDecimalSeperator = () => (isNative() ? getOwnSeparator() : '.');

/** A number pad without a point gives its own sign, also where the app writes points. */
export const readPad = (typed: string) => typed.replace(getOwnSeparator(), getDecimalSeperator());

/** 1234567.5 reads "1,234,567.5": commas for the thousands, the rest as it is. */
export function addCommas(value: number | string | null | undefined): string {
  const [whole = '', ...fraction] = String(value ?? '').split('.');
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...fraction].join('.');
}

/** An amount with two decimals. Nothing is shown for none. */
export const numberFormat = (value: number | null | undefined, decimals = 2): string =>
  value ? addCommas(value.toFixed(decimals)) : '';

/** An amount as it was typed, "-1,234.5", in the form of all amounts. */
export function formatCurrency(typed: string): string {
  const amount = Number(typed.replaceAll(',', ''));
  return amount ? addCommas(amount.toFixed(2)) : '0';
}

/** A number as the back end writes it, "-1,234.5". */
export function readNumber(written: string): number | undefined {
  const digits = written.replaceAll(',', '').trim();
  return digits && !Number.isNaN(Number(digits)) ? Number(digits) : undefined;
}

/**
 * A number as people write it, typed here or copied from anywhere: "1,234.50" and "1.234,50" are the same, and so are
 * "12.5" and "12,5". What is left unsure, such as "1,234", is read as the user's own notation.
 */
export function readTyped(typed: string): number | undefined {
  const text = typed.replace(/\s/g, '');
  const last = Math.max(text.lastIndexOf('.'), text.lastIndexOf(','));
  const sign = text[last];
  const signs = text.replace(/[^.,]/g, '');
  const isMixed = signs.includes('.') && signs.includes(',');
  const isSure = !/^-?[1-9]\d{0,2}[.,]\d{3}$/.test(text);
  const isDecimal = isSure ? isMixed || signs.length === 1 : sign === getDecimalSeperator();
  const whole = isDecimal ? text.slice(0, last) : text;
  return readNumber(whole.replace(/[.,]/g, '') + (isDecimal ? `.${text.slice(last + 1)}` : ''));
}

/** A number as the user types it: "1234,50" on a phone with a comma for its decimals. */
export const writeTyped = (value: number, decimals: number) =>
  value.toFixed(decimals).replace('.', getDecimalSeperator());

/** An amount as the user reads it, with its thousands apart: "1.234,50" on a phone with a comma for its decimals. */
export function writeAmount(value: number, decimals: number): string {
  const amount = addCommas(value.toFixed(decimals));
  return getDecimalSeperator() === '.' ? amount : amount.replace(/[,.]/g, sign => (sign === ',' ? '.' : ','));
}
