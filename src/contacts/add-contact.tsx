import { useMemo } from 'preact/hooks';
import { read } from '../data/back-end';
import { type Contact, contactKind, createContact } from '../data/kinds/contacts';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { text } from '../localization/text';
import { editRecord } from '../records/record-form';
import { FirstScreen, isWanted } from '../records/similar-records';
import { visit } from '../shell/visit';
import { openContact } from './contact-details';
import { ContactDraft } from './contact-draft';
import { contactFields } from './contact-fields';
import { contactForm } from './contact-form';
import { drawContact } from './contact-row';

/** What tells people apart. Two of these are enough to look for somebody who is known already. */
const telling = ['FirstName', 'LastName', 'EMail', 'Company'];

const findSimilar = (draft: ContactDraft) => {
  const [FirstName, LastName, Email, ClientID] = ['FirstName', 'LastName', 'EMail', 'ClientID'].map(
    name => draft.get(name).value,
  );
  return read(
    contactKind,
    'GetDuplicateContacts',
    { FirstName, LastName, Email, ClientID, Page: 1 },
    text('crm.contacts.duplicates.maskingMessage'),
  );
};

function AddContact({ leave }: { leave: (contact?: Contact) => void }) {
  const draft = useMemo(() => new ContactDraft(createContact()), []);
  const fields = useMemo(() => {
    const all = [...contactFields.names, ...contactFields.email];
    return telling.map(name => designField('Contacts', all.find(field => field.name === name)!));
  }, []);
  const next = async () => {
    const similar = {
      view: 'contactduplicates',
      kind: 'contacts',
      records: await findSimilar(draft),
      draw: drawContact,
      open: (contact: Contact) => openContact(contact, 'similar'),
    } as const;
    const contact =
      (await isWanted(similar)) &&
      (await editRecord({ kind: contactForm, record: draft.read(), isNew: true }));
    if (contact && contact !== 'erased') return leave(contact);
    // Even if no answer came, the back end may have saved this one: the next has a key of its own.
    draft.before = createContact();
    draft.reset();
  };
  return (
    <FirstScreen
      title={text('crm.contacts.new.AddContact')}
      description={[text('crm.contacts.new.AddContactHeader'), text('crm.contacts.new.AddContactSub')]}
      canGoOn={telling.filter(name => draft.get(name).value !== '').length >= 2}
      next={next}
      cancel={leave}
    >
      <FormGroup fields={fields} draft={draft} />
    </FirstScreen>
  );
}

/** Adds a contact, unless it turns out to be known. Answers with the new one, if there is any. */
export const addContact = (): Promise<Contact | undefined> =>
  visit<Contact | undefined>('addContact', leave => <AddContact leave={leave} />);
