import { computed } from '@preact/signals';
import { coreSettings, settings } from '../shell/settings';
import { getFromDefaultFile, getFromFile, type TextKey } from './language';

export type { TextKey };

function parse(dictionary: string | undefined): unknown {
  try {
    return JSON.parse(dictionary || '{}');
  } catch {
    return {};
  }
}

/** Trees of texts that an earlier version may have left in the settings. They win over the string tables. */
const dictionaries = computed(() => [
  parse(coreSettings.appDictionary),
  parse(coreSettings.frameworkDictionary),
]);

function getFromDictionary(key: string): string | undefined {
  const names = key.split('.');
  for (const dictionary of dictionaries.value) {
    const found = names.reduce<unknown>((node, name) => Object(node)[name], dictionary);
    if (typeof found === 'string') return found;
  }
  return undefined;
}

/** Fills the first "{0}" with the first value, and so on. A value is put in as it is, "$&" included. */
function replaceParms(text: string, parameters: unknown): string {
  if (parameters === undefined || parameters === null) return text;
  const values: unknown[] = Array.isArray(parameters) ? parameters : [parameters];
  return values.reduce<string>((filled, value, i) => filled.replace(`{${i}}`, () => String(value)), text);
}

/** Looks up a key that is only known at run time. Record kinds stay in brackets: "Delete [Client]". */
export function findText(key: string, defaultText?: string, parameters?: unknown): string {
  const found = getFromDictionary(key) || getFromFile(key) || defaultText || getFromDefaultFile(key);
  return found ? replaceParms(found, parameters) : key;
}

const placeholder = /\[(.*?)\]/g;
const longestLabel = 25;

/** Texts that are longer than their place end in dots. */
export const cut = (text: string, longest: number) =>
  text.length > longest ? `${text.slice(0, longest - 3)}...` : text;

/** Puts the firm's own words in place of "[Client]" and the like. There is no answer until they have arrived. */
export function inFirmsWords(text: string): string | undefined {
  const labels = settings.CFGLabels;
  return (
    labels &&
    text.replace(placeholder, found => {
      const label = labels.find(({ PlaceHolder }) => PlaceHolder === found)?.LabelValue;
      return label ? cut(label, longestLabel) : found;
    })
  );
}

/** Texts that one edition of the back end takes from another key: the CRM-only edition calls a client a company. */
const editionKeys: Partial<Record<string, string>> = {
  'common.systemLabel.Client': 'common.systemLabel.Company',
  'common.systemLabel.Clients': 'common.systemLabel.Companies',
};

function getKey(key: TextKey): string {
  // Only the CRM-only edition calls the clients of an opportunity its team.
  if (!settings.IsTarvikCRM)
    return key === 'crm.opportunities.fields.Team' ? 'common.systemLabel.Clients' : key;
  const own = `${key}TarvikCRM`;
  return editionKeys[key] ?? (getFromDefaultFile(own) ? own : key);
}

/**
 * The text of a key as a screen shows it: in the words of the edition and of the firm, with its slots filled. Before
 * the firm's words have arrived, "[Clients] Info" reads "Clients Info".
 */
export function text(key: TextKey, parameters?: unknown): string {
  const found = findText(getKey(key), undefined, parameters);
  return inFirmsWords(found) ?? found.replace(placeholder, '$1');
}
