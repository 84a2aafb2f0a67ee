/*
 * Checks that sealed texts can be exchanged between the browser's own encryption and the scripted
 * one, that damage is told apart from a wrong password, and that one derived key is used again.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Lock, WrongPassword } from './encryption';

/**
 * An own property hides the `subtle` that `crypto` inherits, and deleting it brings the inherited
 * one back.
 */
const insecurePage = () => Object.defineProperty(crypto, 'subtle', { value: undefined, configurable: true });
const securePage = () => Reflect.deleteProperty(crypto, 'subtle');

afterEach(() => {
  securePage();
  vi.restoreAllMocks();
});

test.each([
  ['https', 'http', securePage, insecurePage],
  ['http', 'https', insecurePage, securePage],
])('a text sealed on a page served over %s opens on one served over %s', async (_, _to, before, after) => {
  before();
  const sealed = await new Lock('1234', 1000).seal('Zoë, 10 €');
  after();
  // The 5 plays no part in opening: the count of rounds is read from the sealed text.
  expect(await new Lock('1234', 5).open(sealed)).toBe('Zoë, 10 €');
  await expect(new Lock('1235', 1000).open(sealed)).rejects.toBeInstanceOf(WrongPassword);
});

test('a text that is damaged, or asks for endless work, is not taken for a wrong password', async () => {
  const lock = new Lock('1234', 1000);
  const sealed = await lock.seal('text');
  // The checksum takes at most eight characters and its dot one, so 20 from the end lies in the
  // encrypted data.
  const middle = sealed.length - 20;
  const damaged = [
    '',
    'text',
    sealed.slice(0, -9),
    sealed.slice(0, middle) + (sealed[middle] === 'A' ? 'B' : 'A') + sealed.slice(middle + 1),
    await new Lock('1234', 1_000_001).seal('text'),
  ];
  for (const text of damaged) {
    const failure = await lock.open(text).catch(error => error);
    expect(failure, text).toBeInstanceOf(Error);
    expect(failure, text).not.toBeInstanceOf(WrongPassword);
  }
});

test('all that was sealed together costs one derivation, and so does what is sealed after it', async () => {
  const first = new Lock('1234', 1000);
  const texts = [await first.seal('a'), await first.seal('b')];
  // Watched only from here on, so that the derivation for `first` is not counted.
  const derive = vi.spyOn(SubtleCrypto.prototype, 'deriveKey');
  const lock = new Lock('1234', 1000);
  for (const text of texts) await lock.open(text);
  await lock.open(await lock.seal('c'));
  expect(derive).toHaveBeenCalledTimes(1);
});
