/*
 * Checks which texts a language code leads to, and what happens when there are none. The language
 * and its tables are module state, so English is put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { chooseLanguage, getLanguage, getTarvikLanguage, getTarvikLocale, updateLocale } from './language';
import { text } from './text';

afterEach(() => updateLocale('en_US'));

test.each(['en-GB', 'fr-CA', 'nb-NO', 'da', 'zh-Hant-TW', ''])('%s gets English texts', preferred => {
  expect(chooseLanguage(preferred)).toBe('en_US');
});

const many = ['en_US', 'fr_FR', 'de_DE', 'nl_NL', 'nl', 'no_NO', 'es_ES', 'sv'];
// fr-CA becomes fr_CA, for which no substitute is listed, hence English. nl-BE has no exact match
// either, but "nl_" serves any region.
test.each([
  ['fr', 'fr_FR'],
  ['fr-CA', 'en_US'],
  ['nl-NL', 'nl_NL'],
  ['nl-BE', 'nl'],
  ['nb-NO', 'no_NO'],
  ['sv-se', 'sv'],
  ['de-AT', 'de_DE'],
  ['es', 'es_ES'],
  ['EN-gb', 'en_US'],
])('with more tables, %s gets %s', (preferred, expected) => {
  expect(chooseLanguage(preferred, many)).toBe(expected);
});

test('a language takes the shared texts of the locale that its code contains', () => {
  expect(['en_US', 'nl_NL', 'nl_BE', 'sv_SE', 'pt_PT'].map(getTarvikLocale)).toEqual([
    'en_US',
    'nl_NL',
    'nl',
    'sv',
    undefined,
  ]);
});

test('a language without texts keeps the texts in use', async () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  await updateLocale('da_DK');
  expect([getLanguage(), getTarvikLanguage()]).toEqual(['da_DK', 'da_DK']);
  expect([text('common.Save'), text('tarvik.common.Cancel')]).toEqual(['Save', 'Cancel']);
  // One warning is for the app's table, one for the shared table; the code follows the text
  // without a space.
  const warning = 'verbose: Locale selected does not have supporting translated textda_DK';
  expect(log.mock.calls).toEqual([[warning], [warning]]);
  log.mockRestore();
});
