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

  // What has arrived can be taken out again, though the text is then as it was read.
  const again = (await getContactById('F1C1'))!;
  const changing = startSaving<typeof contact>();
  firm().next('UpdateContacts', loseAnswer);
  await changing.save(change(again, { Memo: 'A. Wrong. Theirs. Mine. More.' }));
  stored.Memo += ' Latest.';
  await changing.save(again);
  expect(stored.Memo).toBe('A. Theirs. Mine. More. Latest.');

  // Nothing has arrived of the first try, though a text without its end, or without anything, is a part of the old one.
  for (const Memo of ['A. Theirs.', '']) {
    const read = (await getContactById('F1C1'))!;
    const emptying = startSaving<typeof contact>();
    firm().next('UpdateContacts', () => Promise.reject());
    await emptying.save(change(read, { Memo }));
    await emptying.save(change(read, { Memo }));
    expect(stored.Memo).toBe(Memo);
  }

  // The app writes markup as the browser does, and others in their own ways.
  stored.Memo = '<P>R&D<BR/>A</P>';
  const read = (await getContactById('F1C1'))!;
  stored.Memo = '<P>R&D<BR/>A</P><P>Theirs</P>';
  await startSaving<typeof read>().save(change(read, { Memo: '<p>R&amp;D<br>A, mine</p>' }));
  expect(stored.Memo).toBe('<p>R&amp;D<br>A, mine</p><p>Theirs</p>');

  // Both have begun a new first line, of which the browser makes a block.
  stored.Memo = 'A';
  const plain = (await getContactById('F1C1'))!;
  stored.Memo = 'Theirs<div>A</div>';
  await startSaving<typeof plain>().save(change(plain, { Memo: 'Mine<div>A</div>' }));
  expect(stored.Memo).toBe('Theirs<div>Mine<div>A</div></div>');
});

test('who has changed the same words as somebody else decides, and colleagues go on meanwhile', async () => {
  const stored = firm().records.contacts.find(({ ContactID }) => ContactID === 'F1C1')!;
  const begin = async () => {
    stored.Memo = '<p>Same</p><p>Old</p>';
    const read = (await getContactById('F1C1'))!;
    stored.Memo = '<p>First</p><p>Same</p><p>Theirs</p>';
    const saved = startSaving<typeof read>().save(change(read, { Memo: '<p>Same</p><p>Mine</p>' }));
    await expect.poll(() => messages.value.length).toBe(1);
    // Nobody finds the difference in long notes.
    expect(messages.value[0]!.text).toMatch(/“Theirs”.*“Mine”$/);
    expect(messages.value[0]!.text).not.toMatch(/Same|First/);
    return { saved, answer: messages.value[0]!.answer };
  };
  for (const [button, Memo] of [
    ['both', '<p>First</p><p>Same</p><p>Theirs<br>Mine</p>'],
    ['own', '<p>First</p><p>Same</p><p>Mine</p>'],
    ['other', '<p>First</p><p>Same</p><p>Theirs</p>'],
  ] as const) {
    const { saved, answer } = await begin();
    Object.assign(stored, { Memo: `<p>Latest</p>${stored.Memo}`, Phone: button });
    answer(button);
    expect(await saved).toMatchObject({ success: true, data: { Phone: button } });
    expect(stored).toMatchObject({ Memo: `<p>Latest</p>${Memo}`, Phone: button });
  }

  // What they change in the same place is asked about once more, also if only the order of the lines differs.
  const { saved, answer } = await begin();
  stored.Memo = '<p>First</p><p>Mine</p><p>Same</p>';
  answer('own');
  await expect
    .poll(() => messages.value[0]?.text)
    .toMatch(/“First<br>Mine<br>Same”.*“First<br>Same<br>Mine”$/);
  messages.value[0]!.answer('cancel');
  await expect(saved).rejects.toThrow();
  expect(stored.Memo).toBe('<p>First</p><p>Mine</p><p>Same</p>');
});
