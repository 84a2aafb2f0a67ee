/*
 * Checks how a title and company, and the forms of a name, are chosen or joined when some are
 * missing.
 */
import { expect, test } from 'vitest';
import { settings } from '../shell/settings';
import { formatCompany, getDisplayName } from './names';

test('a person is somebody somewhere, or as much of it as is known', () => {
  expect(formatCompany('Owner', 'Acme')).toBe('Owner at Acme');
  expect([formatCompany('Owner', null), formatCompany('', 'Acme'), formatCompany(null, null)]).toEqual([
    'Owner',
    'Acme',
    '',
  ]);
});

// 2 puts the last name first, any other value the first name. Where the chosen form is empty, Name
// steps in.
test('names go in the order that the user prefers', () => {
  const person = { FirstLast: 'Ines Halvorsen', LastFirst: 'Halvorsen, Ines' };
  settings.SortName = 2;
  expect(getDisplayName(person)).toBe('Halvorsen, Ines');
  settings.SortName = 1;
  expect(getDisplayName(person)).toBe('Ines Halvorsen');
  expect(getDisplayName({ FirstLast: null, LastFirst: '', Name: 'Ines' })).toBe('Ines');
});
