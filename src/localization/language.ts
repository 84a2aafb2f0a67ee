import { signal } from '@preact/signals';
import { TarvikLogger } from '../shell/log';
import en_US from './tables/en_US.json';
import type en_US_crm from './tables/en_US_crm.json';
import Tarvik_en_US from './tables/Tarvik_en_US.json';

export type TextKey = keyof typeof en_US | keyof typeof en_US_crm | keyof typeof Tarvik_en_US;

type Table = Partial<Record<string, string>>;
/** The app's own texts, and those that it shares with the maker's other apps; their keys begin with "tarvik.". */
type Tables = readonly [Table, Table];

const builtIn: Partial<Record<string, Table>> = { en_US, Tarvik_en_US };
const onDemand = import.meta.glob<Table>(
  ['./tables/*_*.json', '!./tables/*en_US.json', '!./tables/en_US_crm.json'],
  { import: 'default' },
);
/** Tables that are the same as another. */
const sameAs: Partial<Record<string, string>> = {
  en_GB: 'en_UK',
  nl: 'en_UK',
  Tarvik_en_GB: 'Tarvik_en_US',
  Tarvik_en_UK: 'Tarvik_en_US',
};

/** What another language lacks is shown in English. */
let defaultTables: Tables = [en_US, Tarvik_en_US];
const tables = signal(defaultTables);
const language = signal('en_US');

/** Adds English texts that aren't needed from the start on. */
export function addEnglish(table: Table): void {
  defaultTables = [{ ...defaultTables[0], ...table }, defaultTables[1]];
}

const read = ([app, shared]: Tables, key: string) => app[key] ?? shared[key];
export const getFromFile = (key: string) => read(tables.value, key);
export const getFromDefaultFile = (key: string) => read(defaultTables, key);

/** What serves a language that has no table of its own: the bare one, one region, or any region ("_"). */
const substitutes: Partial<Record<string, string>> = {
  nb: 'no_NO',
  nb_NO: 'no_NO',
  no: 'no_NO',
  da: 'da_DK',
  fr: 'fr_FR',
  es: 'es_ES',
  de: 'de_DE',
  sv_: 'sv',
  nl_: 'nl',
  es_: 'es_ES',
  pt_: 'pt_PT',
  it_: 'it_IT',
  de_: 'de_DE',
};

/** Finds the code of the texts for a language that the phone prefers, like "fr-CA". */
export function chooseLanguage(preferred: string, supported = ['en_US']): string {
  const [name = '', region] = preferred.split('-');
  const code = region ? `${name}_${region.toUpperCase()}` : name;
  const candidates = [code, substitutes[code], region && substitutes[`${name}_`]];
  return candidates.find(candidate => candidate && supported.includes(candidate)) || 'en_US';
}

/** The more exact code comes before the one that it contains. */
const tarvikLocales =
  'da_DK en_UK en_US en_AU en_GB fr_FR de_DE nl_NL es_ES es_US fr_CA pt_BR nl no_NO sv'.split(' ');

/** The locale of the shared texts and of the date patterns that goes with a language, if there is one. */
export const getTarvikLocale = (code: string) => tarvikLocales.find(locale => code.includes(locale));

export const getLanguage = () => language.value;
export const getTarvikLanguage = () => getTarvikLocale(language.value);

async function load(name: string, code: string): Promise<Table | undefined> {
  const file = sameAs[name] ?? name;
  const table = builtIn[file] ?? (await onDemand[`./tables/${file}.json`]?.());
  if (!table) TarvikLogger.warn(`Locale selected does not have supporting translated text${code}`);
  return table;
}

/** Switches to another language. Where it has no texts, the ones in use stay. */
export async function updateLocale(code: string): Promise<void> {
  if (!code) return;
  language.value = code;
  const [app, shared, time] = await Promise.all([
    load(code, code),
    load(`Tarvik_${getTarvikLocale(code)}`, code),
    // No screen here shows these texts, most of them for timesheets and expenses: English does without.
    code === 'en_US' ? undefined : load('en_US_time', code),
  ]);
  if (time) addEnglish(time);
  if (language.value === code) tables.value = [app ?? tables.value[0], shared ?? tables.value[1]];
}

/** Takes the phone's language, as far as there are texts for it. */
export const initLocales = () => updateLocale(chooseLanguage(navigator.language));
