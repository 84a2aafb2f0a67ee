import { expect, test } from 'vitest';
import { ValidUrl, validEmail } from './checks';
import { getMailLink, getPhoneLink } from './detail-line';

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
