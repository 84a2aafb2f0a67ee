import { expect, test } from 'vitest';
import { getClientById, getContactById } from '../data/look-ups';
import { useFirm } from '../testing';
import { ContactDraft } from './contact-draft';

const firm = useFirm();

test('a vendor’s contact that gets a client is the client’s, whatever colleagues do meanwhile', async () => {
  const stored = firm().records.contacts.find(({ Type }) => Type === 'V')!;
  const draft = new ContactDraft((await getContactById(stored.ContactID as string))!);
  draft.setClient((await getClientById('F7'))!);
  stored.Title = 'Chief Estimator';
  await draft.save(draft.read());
  expect(stored).toMatchObject({ ClientID: 'F7', Type: 'C', Title: 'Chief Estimator' });
});
