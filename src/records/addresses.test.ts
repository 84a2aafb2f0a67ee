/*
 * Checks how a place is shown in lines, sought on a map and judged to have a street, with blank
 * and null columns among the cases.
 */
import { expect, test } from 'vitest';
import { formatAddress, getMapLink, getMapQuery, hasStreet } from './addresses';

/**
 * The trailing space stays in the lines but is trimmed from the query; the blank Address2 drops
 * out of both.
 */
const place = {
  Address1: '40 Harbor Row ',
  Address2: ' ',
  Address3: 'Floor 2 & 3',
  City: 'Boston',
  State: 'MA',
  ZIP: '02110',
  Country: 'US',
};

test.each([
  [
    place,
    ['40 Harbor Row ', 'Floor 2 & 3', 'Boston, MA, 02110 US'],
    '40 Harbor Row Floor 2 & 3 Boston MA US 02110',
  ],
  [{ Address1: '7 Pier', City: 'Norfolk' }, ['7 Pier', 'Norfolk,'], '7 Pier Norfolk'],
  [{ State: 'MA' }, ['MA,'], 'MA'],
  [{ City: null }, [], ''],
])('%j reads %j and is sought as %j', (address, lines, query) => {
  expect(formatAddress(address)).toEqual(lines);
  expect(getMapQuery(address)).toBe(query);
  // Without a query the link is '', which new URL would throw on, so the && stops there.
  expect(getMapLink(address) && new URL(getMapLink(address)).searchParams.get('q')).toBe(query);
});

test('blanks are no street', () => {
  expect([place, { Address1: ' ' }, { City: 'Boston' }].map(hasStreet)).toEqual([true, false, false]);
});
