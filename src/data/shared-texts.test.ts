import { expect, test } from 'vitest';
import { loseAnswer } from '../../gateway/firm';
import { messages } from '../shell/message-box';
import { useFirm } from '../testing';
import { getContactById } from './look-ups';
import { change } from './record';
import { startSaving } from './save';

const firm = useFirm();

test('two people who write in the same notes lose nothing, also when an answer is lost on the way', async () => {
  const stored = firm().records.contacts.find(({ ContactID }) => ContactID === 'F1C1')!;
  stored.Memo = 'A.';
  const contact = (await getContactById('F1C1'))!;
  stored.Memo = 'A. Theirs.';
  const saver = startSaving<typeof contact>();
  firm().next('UpdateContacts', loseAnswer);
  await saver.save(change(contact, { Memo: 'A. Mine.' }));
  expect(stored.Memo).toBe('A. Theirs. Mine.');
  await saver.save(change(contact, { Memo: 'A. Mine. More.' }));
  expect(stored.Memo).toBe('A. Theirs. Mine. More.');

  // Nothing has arrived of the first try, though a text without its end, or without anything, is a part of the old one.
  for (const Memo of ['A. Theirs.', '']) {
    const read = (await getContactById('F1C1'))!;
    const emptying = startSaving<typeof contact>();
    firm().next('UpdateContacts', () => Promise.reject());
    await emptying.save(change(read, { Memo }));
    await emptying.save(change(read, { Memo }));
    expect(stored.Memo).toBe(Memo);
  }

  const rewrite = async (answer: string) => {
    stored.Memo = 'Old';
    const read = (await getContactById('F1C1'))!;
    stored.Memo = 'Theirs';
    const saved = startSaving<typeof contact>().save(change(read, { Memo: 'Mine' }));
    await expect.poll(() => messages.value.length).toBe(1);
    expect(messages.value[0]!.text).toMatch(/Theirs.*Mine/);
    messages.value[0]!.answer(answer);
    return saved;
  };
  await rewrite('both');
  expect(stored.Memo).toBe('Theirs<br>Mine');
  await rewrite('own');
  expect(stored.Memo).toBe('Mine');
  await rewrite('other');
  expect(stored.Memo).toBe('Theirs');
  await expect(rewrite('cancel')).rejects.toThrow();
});
