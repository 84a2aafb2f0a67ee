import { signal } from '@preact/signals';
import { render } from 'preact';
import { expect, test } from 'vitest';
import { messages } from '../shell/message-box';
import { viewport } from '../shell/viewport';
import { visit } from '../shell/visit';
import { Boundary } from './boundary';
import { CardStack } from './card-stack';

const isBroken = signal(false);
const typed = signal('');

function Piece() {
  const letters = typed.value;
  if (isBroken.value) throw new Error('broken');
  return <b>{letters}</b>;
}

const drawForm = () => (
  <form>
    <input />
    <Piece />
    <i>{typed}</i>
  </form>
);

test('what can’t be drawn is told once, and the screen around it works on', async () => {
  viewport.show({ view: 'form', draw: drawForm });
  render(
    <Boundary>
      <CardStack cards={viewport} />
    </Boundary>,
    document.body,
  );
  const input = document.querySelector('input')!;
  input.value = 'half a name';
  isBroken.value = true;
  await expect
    .poll(() => messages.value.map(({ text }) => text))
    .toEqual([expect.stringMatching(/^Something/)]);
  messages.value[0]!.answer('ok');
  typed.value = 'b';
  await expect.poll(() => document.querySelector('i')!.textContent).toBe('b');
  expect(messages.value).toEqual([]);
  expect(document.querySelector('input')).toBe(input);

  // A screen of which nothing can be drawn has no way back of its own.
  await expect(visit('blank', () => <Piece />)).rejects.toThrow();
  expect(viewport.active.value?.view).toBe('form');

  isBroken.value = false;
  await expect.poll(() => document.querySelector('b')!.textContent).toBe('b');
  expect(input.value).toBe('half a name');
});
