import { useMemo } from 'preact/hooks';
import { read } from '../data/back-end';
import { type Contact, contactKind, createContact } from '../data/kinds/contacts';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { text } from '../localization/text';
import { editRecord } from '../records/record-form';
import { FirstScreen, showSimilar } from '../records/similar-records';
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

/** Whether the contact is to be added though there are others like it. */
async function isWanted(similar: readonly Contact[]): Promise<boolean> {
  if (similar.length === 0) return true;
  const isOne = similar.length === 1;
  return showSimilar({
    view: 'contactduplicates',
    message: text(`crm.contacts.duplicates.${isOne ? 'MessageSing' : 'MessagePlur'}`, similar.length),
    records: similar,
    draw: drawContact,
    open: contact => openContact(contact, 'similar'),
    addNew: text('crm.contacts.duplicates.CreateNew'),
  });
}

function AddContact({ leave }: { leave: (contact?: Contact) => void }) {
  const draft = useMemo(() => new ContactDraft(createContact()), []);
  const fields = useMemo(() => {
    const all = [...contactFields.names, ...contactFields.email];
    return telling.map(name => designField('Contacts', all.find(field => field.name === name)!));
  }, []);
  const next = async () => {
    if (!(await isWanted(await findSimilar(draft)))) return draft.reset();
    const contact = await editRecord({ kind: contactForm, record: draft.read(), isNew: true });
    if (contact && contact !== 'erased') leave(contact);
    else draft.reset();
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
