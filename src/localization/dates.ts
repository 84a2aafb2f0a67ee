import { isNative } from '../shell/device';
import { TarvikLogger } from '../shell/log';
import { getTarvikLanguage } from './language';

type DateValue = Date | string | null | undefined;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** The letters that patterns are written in. A letter behind a backslash stands for itself. */
const letters: Record<string, (date: Date) => string | number> = {
  d: date => twoDigits(date.getDate()),
  j: date => date.getDate(),
  m: date => twoDigits(date.getMonth() + 1),
  n: date => date.getMonth() + 1,
  Y: date => date.getFullYear(),
  H: date => twoDigits(date.getHours()),
  h: date => twoDigits(date.getHours() % 12 || 12),
  i: date => twoDigits(date.getMinutes()),
  a: date => (date.getHours() < 12 ? 'am' : 'pm'),
};

/** How a language writes a short date or a short time, in the letters above. */
export function getShortPattern(language: string, style: 'dateStyle' | 'timeStyle'): string {
  const writer = new Intl.DateTimeFormat(language, {
    [style]: 'short',
    calendar: 'gregory',
    numberingSystem: 'latn',
  });
  const { hour12 } = writer.resolvedOptions();
  const firstOfFebruary = new Date(2003, 1, 1);
  const letter = ({ type, value }: Intl.DateTimeFormatPart) => {
    switch (type) {
      case 'day':
        return 'd';
      case 'month':
        return value === '2' ? 'n' : 'm';
      case 'year':
        return 'Y';
      case 'hour':
        return hour12 ? 'h' : 'H';
      case 'minute':
        return 'i';
      case 'dayPeriod':
        return 'a';
      default:
        return value.replace(/\s/g, ' ').replace(/[a-z]/gi, '\\$&');
    }
  };
  return writer.formatToParts(firstOfFebruary).map(letter).join('');
}

/** In a browser dates go with the texts, whatever the browser's own language is. */
const browserPatterns: Partial<Record<string, string>> = {
  da_DK: 'd-m-Y',
  de_DE: 'd.m.Y',
  en_US: 'n/j/Y',
  fr_FR: 'd/m/Y',
  nl: 'j-n-Y',
  nl_NL: 'j-n-Y',
  no_NO: 'd.m.Y',
  en_UK: 'd/m/Y',
  en_GB: 'd/m/Y',
  sv: 'Y-m-d',
  en_AU: 'j/m/Y',
  es_ES: 'd/m/Y',
  es_US: 'n/j/Y',
};

/** Read once: a list asks for them in every row. */
const phonePatterns = { dateStyle: '', timeStyle: '' };

function getPhonePattern(style: keyof typeof phonePatterns): string {
  phonePatterns[style] ||= getShortPattern(navigator.language, style);
  return phonePatterns[style];
}

export const getDatePattern = () =>
  isNative() ? getPhonePattern('dateStyle') : (browserPatterns[getTarvikLanguage() ?? ''] ?? 'm/d/Y');

export function getTimePattern(): string {
  const pattern = getPhonePattern('timeStyle');
  if (isNative()) return pattern;
  return pattern.includes('a') ? 'h:i a' : 'H:i';
}

/** Whether times are shown on a 12-hour clock. No screen needs it yet. */
export const getShowAmPm = () => getTimePattern().includes('a');

/** A date without a time is that day where the user is; the browser would take midnight in Greenwich. */
function toDate(value: DateValue): Date | undefined {
  if (!value) return undefined;
  const isDay = typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value);
  const date = new Date(isDay ? `${value}T00:00` : value);
  if (!Number.isNaN(date.getTime())) return date;
  TarvikLogger.error(`Invalid date passed getLocaleShortDateString:${value}`);
  return undefined;
}

function format(value: DateValue, pattern: string): string {
  const date = toDate(value);
  if (!date) return '';
  return pattern.replace(/\\(.)|[djmnYHhia]/g, (letter, itself) => itself ?? letters[letter]!(date));
}

/** The date as lists and details show it. */
export const formatDate = (value: DateValue) => format(value, getDatePattern());

export const formatTime = (value: DateValue) => format(value, getTimePattern());

/** The date as the browser itself writes it in its own language. */
export const formatLocaleDate = (value: DateValue) => toDate(value)?.toLocaleDateString() ?? '';
