/*
 * Checks the string tables twice over: as plain data, and through the functions that look texts up
 * in them. An eager glob maps the path of a table to its texts, and a second glob over the same
 * paths gives the raw source, which shows what JSON parsing hides. The later tests load a locale
 * with updateLocale and then read single texts; that locale is shared state, so English is put
 * back after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { getFieldLabel } from './field-labels';
import { updateLocale } from './language';
import en_US from './tables/en_US.json';
import en_US_crm from './tables/en_US_crm.json';
import en_US_time from './tables/en_US_time.json';
import Tarvik_en_US from './tables/Tarvik_en_US.json';
import { findText } from './text';

type Table = Partial<Record<string, string>>;
const files = import.meta.glob<Table>('./tables/*_*.json', { import: 'default', eager: true });
const table = (name: string) => files[`./tables/${name}.json`]!;

const english: Table = { ...en_US, ...en_US_crm, ...en_US_time };
const sharedEnglish: Table = Tarvik_en_US;

afterEach(() => updateLocale('en_US'));

test('no text stands in two of the English tables', () => {
  const keys = [en_US, en_US_crm, en_US_time].flatMap(Object.keys);
  // A key is reported if it has stood earlier in the joined list: in a, b, a the last one has
  // index 2 but is first found at 0. This matters because the spread into one English table would
  // let the later text win.
  expect(keys.filter((key, i) => keys.indexOf(key) < i)).toEqual([]);
});

const sources = import.meta.glob<string>('./tables/*_*.json', {
  query: '?raw',
  import: 'default',
  eager: true,
});

/** Of two texts with one key the later would win without a word. */
test.each(Object.entries(files))('%s: no key is written twice', (file, texts) => {
  // This relies on one entry to a line, with a blank after the colon. A key written twice stands
  // twice here but once among the parsed keys, so the lists differ.
  const written = Array.from(sources[file]!.matchAll(/^ *"(.+?)": /gm), ([, key]) => key);
  expect(written).toEqual(Object.keys(texts));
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
  '%s has no empty text, and keeps slots, record kinds and edge blanks',
  name => {
    const different = Object.entries(table(name)).filter(([key, text]) => {
      const original = english[key] ?? sharedEnglish[key];
      // A key that English lacks is checked for emptiness alone. Joined to a string, two frames
      // compare by content: "{0} of [Client] " gives "[client],{0},false,true".
      return !text || (original && String(frame(text)) !== String(frame(original)));
    });
    const url = /en_US|Tarvik/.test(name) ? [] : ['common.login.msg.SeeAdminForUrl'];
    // The exceptions have to match exactly and in the order of the table. One that agrees with
    // English again fails the test just as a new difference does.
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
  expect(findText(key)).toBe(text);
});

test('captions of the back end belong to a screen and keep their blanks', () => {
  expect([getFieldLabel('Contacts', 'lblPhone'), getFieldLabel('Clients', 'lblPhone')]).toEqual([
    'Bus. Phone',
    'Phone',
  ]);
  expect([getFieldLabel('Clients', 'chkClientInd'), getFieldLabel('Clients', 'Group')]).toEqual([
    '[Clientxx] ',
    'Addresses ',
  ]);
  // A name that one area knows is not borrowed by another.
  expect(getFieldLabel('Contacts', 'chkClientInd')).toBeUndefined();
});
