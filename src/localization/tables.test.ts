import { afterEach, expect, test } from 'vitest';
import { getFieldLabel } from './field-labels';
import { updateLocale } from './language';
import en_US from './tables/en_US.json';
import en_US_crm from './tables/en_US_crm.json';
import en_US_time from './tables/en_US_time.json';
import fieldLabels from './tables/field-labels.json';
import Tarvik_en_US from './tables/Tarvik_en_US.json';
import { getI18n } from './text';

type Table = Partial<Record<string, string>>;
const files = import.meta.glob<Table>('./tables/*_*.json', { import: 'default', eager: true });
const table = (name: string) => files[`./tables/${name}.json`]!;

const english: Table = { ...en_US, ...en_US_crm, ...en_US_time };
const sharedEnglish: Table = Tarvik_en_US;

afterEach(() => updateLocale('en_US'));

test('English has every text once, in three tables', () => {
  const keys = [en_US, en_US_crm, en_US_time].flatMap(Object.keys);
  expect([keys.length, new Set(keys).size]).toEqual([692, 692]);
  const counts: Record<string, number> = {};
  for (const key of keys) {
    const group = /^(common|crm|time\.\w+)/.exec(key)?.[0] ?? key;
    counts[group] = (counts[group] ?? 0) + 1;
  }
  expect(counts).toEqual({
    common: 156,
    crm: 250,
    'time.approval': 18,
    'time.auditing': 13,
    'time.comment': 7,
    'time.common': 48,
    'time.expense': 99,
    'time.findProject': 9,
    'time.logEntry': 26,
    'time.login': 3,
    'time.periods': 3,
    'time.settings': 1,
    'time.summary': 8,
    'time.ts': 41,
    'time.units': 10,
  });
});

/** Keys in these tables, and how many of them are older names that English no longer has. */
test.each([
  ['en_UK', 361, 9],
  ['de_DE', 359, 9],
  ['es_ES', 359, 9],
  ['fr_FR', 359, 9],
  ['nl_NL', 359, 9],
  ['pt_BR', 359, 9],
  ['fr_CA', 692, 4],
])('%s has %i texts, %i under older names', (locale, count, older) => {
  const keys = Object.keys(table(locale));
  expect([keys.length, keys.filter(key => !english[key]).length]).toEqual([count, older]);
  if (locale === 'fr_CA') return;
  expect(keys.filter(key => /TarvikCRM$|^time\.(approval|auditing|expense)|\.attendees\./.test(key))).toEqual(
    [],
  );
});

test.each([
  ['de_DE', 102],
  ['es_ES', 102],
  ['fr_FR', 102],
  ['nl_NL', 102],
  ['pt_BR', 102],
  ['nl', 107],
  ['fr_CA', 111],
])('%s has %i of the shared texts', (locale, count) => {
  expect(Object.keys(table(`Tarvik_${locale}`))).toHaveLength(count);
});

/** What a text must share with the English one: slots, record kinds, and blanks where it is joined to others. */
const frame = (text: string) => [
  ...(text.toLowerCase().match(/\{\d\}|\[.*?\]/g) ?? []).sort(),
  text.startsWith(' '),
  text.endsWith(' '),
];

const otherFrame: Partial<Record<string, string[]>> = {
  de_DE: ['crm.clients.fields.Address.ClientAddress'],
  fr_CA: [
    'time.findProject.LoadMore',
    'time.findProject.LoadMoreWBS2',
    'time.findProject.LoadMoreWBS3',
    'time.login.msg.ErrNoEmployeeForUserNoSystemLabel',
  ],
};

test.each(Object.keys(files).map(file => file.slice('./tables/'.length, -'.json'.length)))(
  '%s keeps slots, record kinds and edge blanks',
  name => {
    const different = Object.entries(table(name)).filter(([key, text]) => {
      const original = english[key] ?? sharedEnglish[key];
      return !text || (original && String(frame(text)) !== String(frame(original)));
    });
    const url = /en_US|Tarvik/.test(name) ? [] : ['common.login.msg.SeeAdminForUrl'];
    expect(different.map(([key]) => key)).toEqual([...url, ...(otherFrame[name] ?? [])]);
  },
);

test.each([
  ['en_UK', 'crm.contacts.fields.BusFax', 'Buss. Fax'],
  ['en_GB', 'time.units.UnitTable', '[Unit] Table:'],
  ['en_GB', 'tarvik.common.Exit', 'Exit'],
  ['nl', 'common.systemLabel.Employee', '[Employee]'],
  ['nl', 'tarvik.common.Cancel', 'Annuleren'],
  ['de_DE', 'crm.clients.fields.Address.ClientAddress', '[Clients]adresse'],
  ['es_ES', 'crm.clients.fields.DeleteClient', 'Eliminar [client]'],
  ['fr_FR', 'time.units.UnitTable', 'Table [unit]'],
  ['nl_NL', 'crm.clients.list.NoResult', 'Geen overeenkomende [client]'],
  ['pt_BR', 'common.login.TarvikOstrel', 'TarvikOstrel'],
  ['fr_CA', 'crm.clients.fields.DeleteClientTarvikCRM', 'Supprimer [Company]'],
  ['fr_CA', 'tarvik.domainsetup.FullUrl', 'URL complète'],
  // What a language lacks is answered in English.
  ['de_DE', 'crm.commonfields.grids.records.NoLinkedContacts', 'No Linked [Contacts]'],
  ['de_DE', 'tarvik.common.Exit', 'Exit'],
  ['pt_BR', 'time.expense.receipt.ReceiptNotes', 'Receipt Notes'],
])('%s is loaded when asked for: %s', async (locale, key, text) => {
  await updateLocale(locale);
  expect(getI18n(key)).toBe(text);
});

test('captions of the back end belong to a screen and keep their blanks', () => {
  expect(Object.values(fieldLabels).map(captions => Object.keys(captions).length)).toEqual([71, 86]);
  expect([getFieldLabel('Contacts', 'lblPhone'), getFieldLabel('Clients', 'lblPhone')]).toEqual([
    'Bus. Phone',
    'Phone',
  ]);
  expect([getFieldLabel('Clients', 'chkClientInd'), getFieldLabel('Clients', 'Group')]).toEqual([
    '[Clientxx] ',
    'Addresses ',
  ]);
  expect(getFieldLabel('Contacts', 'chkClientInd')).toBeUndefined();
});
