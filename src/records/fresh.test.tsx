/*
 * Plays out two overlapping reads of one record through useFresh, with a rename between them, and
 * expects the later name on screen. Each answer is fetched at once but held until released, so the
 * first still carries the old name.
 */
import { type Signal, signal } from '@preact/signals';
import { expect, test } from 'vitest';
import { noteChange } from '../data/freshness';
import type { Contact } from '../data/kinds/contacts';
import { getContactById } from '../data/look-ups';
import { wait } from '../shell/wait';
import { showScreen, until, useFirm } from '../testing';
import { useFresh } from './fresh';

const firm = useFirm();

function Name({ contact }: { contact: Signal<Contact> }) {
  useFresh(contact, () => {});
  return <p>{contact.value.LastName}</p>;
}

test('what was read before a save doesn’t keep what was read after it from the screen', async () => {
  const [stored] = firm().records.contacts;
  const contact = signal((await getContactById(String(stored!.ContactID)))!);
  const releases: (() => void)[] = [];
  for (let i = 0; i < 2; i++) {
    firm().next('GetContactsByID', async proceed => {
      const answer = await proceed();
      await new Promise<void>(resolve => releases.push(resolve));
      return answer;
    });
  }
  // Makes the record count as old, or showing it would start no read.
  noteChange();
  showScreen(() => <Name contact={contact} />);
  await until(() => releases.length === 1);
  stored!.LastName = 'Renamed';
  noteChange();
  document.dispatchEvent(new Event('visibilitychange'));
  await until(() => releases.length === 2);
  // Released in order: were the first answer taken, the signal would no longer hold what the
  // second read began from, and the renamed record would be dropped.
  for (const release of releases) {
    release();
    await wait(50);
  }
  await expect.poll(() => document.querySelector('p')!.textContent).toBe('Renamed');
});
