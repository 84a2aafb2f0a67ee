import { expect, test } from 'vitest';
import { hasUrl, isLink, isMailAddress } from './checks';
import { getMailLink, getPhoneLink } from './detail-line';

test.each([
  ['+49 (30) 123-45', 'tel:+493012345'],
  ['(617) 555-0101', 'tel:6175550101'],
  ['Desk 617.555.0101 x204', 'tel:6175550101'],
])('%s is dialled as %s', (number, link) => {
  expect(getPhoneLink(number)).toBe(link);
});

test('a mail goes to the whole address and to nobody else', () => {
  expect(getMailLink("sean.o'dwyer+site@alderquay.example")).toBe(
    "mailto:sean.o'dwyer%2Bsite@alderquay.example",
  );
  expect(getMailLink('jo\ud83d@b.example')).toBe('mailto:jo%EF%BF%BD@b.example');
  const link = getMailLink('a@b.example?bcc=c@d.example&body=x');
  expect(new URL(link).search).toBe('');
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
  expect(isMailAddress(address)).toBe(isValid);
});

test.each([
  ['HTTPS://host.example', true, true],
  ['ftp://host.example', true, true],
  ['Intranet: https://host.example', true, false],
  ['javascript:alert(1)//http://x', true, false],
  ['host.example', false, false],
  ['http://', false, false],
])('%s can be stored: %s, and opened: %s', (address, isStored, isOpened) => {
  expect([hasUrl(address), isLink(address)]).toEqual([isStored, isOpened]);
});
