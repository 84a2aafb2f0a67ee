import { expect, test } from 'vitest';
import { settings } from '../shell/settings';
import { addressMapClean, formatAddress, getMapLink } from './addresses';
import { getMailLink, getPhoneLink } from './detail-line';
import { formatCompany, getDisplayName, ValidUrl, validEmail } from './texts';

test.each([
  ['+49 (30) 123-45', 'tel:+493012345'],
  ['(617) 555-0101', 'tel:6175550101'],
])('%s is dialled as %s', (number, link) => {
  expect(getPhoneLink(number)).toBe(link);
});

test('a mail goes to the whole address and to nobody else', () => {
  expect(getMailLink("sean.o'dwyer+site@alderquay.example")).toBe(
    "mailto:sean.o'dwyer%2Bsite@alderquay.example",
  );
  const link = getMailLink('a@b.example?bcc=c@d.example&body=x');
  expect(new URL(link).search).toBe('');
});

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
  expect(addressMapClean(address)).toBe(query);
  expect(getMapLink(address) && new URL(getMapLink(address)).searchParams.get('q')).toBe(query);
});

test('a person is somebody somewhere, or as much of it as is known', () => {
  expect(formatCompany('Owner', 'Acme')).toBe('Owner at Acme');
  expect([formatCompany('Owner', null), formatCompany('', 'Acme'), formatCompany(null, null)]).toEqual([
    'Owner',
    'Acme',
    '',
  ]);
});

test('names go in the order that the user prefers', () => {
  const person = { FirstLast: 'Ines Halvorsen', LastFirst: 'Halvorsen, Ines' };
  settings.SortName = 2;
  expect(getDisplayName(person)).toBe('Halvorsen, Ines');
  settings.SortName = 1;
  expect(getDisplayName(person)).toBe('Ines Halvorsen');
  expect(getDisplayName({ FirstLast: null, LastFirst: '', Name: 'Ines' })).toBe('Ines');
});

test.each([
  ['a.b@c-d.example', true],
  ['"a b"@[10.0.0.1]', true],
  ['a@example', false],
  ['a@example.x', false],
  ['a..b@c.example', false],
  ['a@b.example, c@d.example', false],
  [null, false],
])('%s is a mail address: %s', (address, isValid) => {
  expect(validEmail(address)).toBe(isValid);
});

test.each([
  ['HTTPS://host.example', true],
  ['ftp://host.example', true],
  ['javascript:alert(1)//http://x', false],
  ['host.example', false],
  ['http://', false],
])('%s can be opened: %s', (address, isValid) => {
  expect(ValidUrl(address)).toBe(isValid);
});
