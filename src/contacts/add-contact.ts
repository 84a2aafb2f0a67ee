import { read } from '../data/back-end';
import { type Contact, contactKind, createContact } from '../data/kinds/contacts';
import { text } from '../localization/text';
import { type AddKind, addRecord } from '../records/add-record';
import { openContact } from './contact-details';
import { contactFields } from './contact-fields';
import { contactForm } from './contact-form';
import { drawContact } from './contact-row';

const { names, email } = contactFields;

const newContact: AddKind<Contact> = {
  name: 'contacts',
  views: { first: 'addContact', similar: 'contactduplicates' },
  description: ['crm.contacts.new.AddContactHeader', 'crm.contacts.new.AddContactSub'],
  telling: ['FirstName', 'LastName', 'EMail', 'Company'].map(
    name => [...names, ...email].find(field => field.name === name)!,
  ),
  enough: 2,
  form: contactForm,
  create: createContact,
  findSimilar(draft) {
    const [FirstName, LastName, Email, ClientID] = ['FirstName', 'LastName', 'EMail', 'ClientID'].map(
      name => draft.get(name).value,
    );
    return read(
      contactKind,
      'GetDuplicateContacts',
      { FirstName, LastName, Email, ClientID, Page: 1 },
      text('crm.contacts.duplicates.maskingMessage'),
    );
  },
  draw: drawContact,
  open: openContact,
};

export const addContact = () => addRecord(newContact);
