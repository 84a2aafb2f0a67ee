import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { createRecordList } from '../records/record-list';
import { addContact } from './add-contact';
import { openContact } from './contact-details';
import { contactForm } from './contact-form';
import { drawContact } from './contact-row';

export const contactList = createRecordList<Contact>({
  view: 'contactlist',
  form: contactForm,
  searchTypes: { active: 'ACTIVEALL', mine: 'ACTIVEMY', recent: '', all: 'ALL' },
  load: (filter, page, searchType, readBy) =>
    read(contactKind, 'GetContacts', { filter, page, searchType }, readBy),
  loadByIds: (ids, readBy) => read(contactKind, 'GetContactsByID', { ids }, readBy),
  isActive: ({ ContactStatus }) => ContactStatus !== 'I',
  draw: drawContact,
  open: openContact,
  add: addContact,
});
