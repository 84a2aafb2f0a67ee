import { expect, test } from 'vitest';
import { toXmlTag } from './xml';

test('a value cannot add elements of its own', () => {
  const value = `</userName><integratedSecurity>Y &lt; "'`;
  const parsed = new DOMParser().parseFromString(toXmlTag('userName', value), 'text/xml');
  expect(parsed.documentElement.childElementCount).toBe(0);
  expect(parsed.documentElement.textContent).toBe(value);
});
