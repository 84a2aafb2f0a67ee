import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { createRecordList, getSearchType } from '../records/record-list';
import { addContact } from './add-contact';
import { openContact } from './contact-details';
import { drawContact } from './contact-row';

export const contactList = createRecordList<Contact>({
  view: 'contactlist',
  area: 'Contacts',
  title: 'common.systemLabel.Contacts',
  load: (filter, page, option) =>
    read(contactKind, 'GetContacts', { filter, page, searchType: getSearchType(option) }),
  loadByIds: ids => read(contactKind, 'GetContactsByID', { ids }),
  recents: 'recentContactIds',
  getId: ({ ContactID }) => ContactID,
  isActive: ({ ContactStatus }) => ContactStatus !== 'I',
  draw: drawContact,
  open: openContact,
  add: addContact,
  texts: {
    description: 'crm.contacts.list.ListDescription',
    noResult: 'crm.contacts.list.NoResult',
    noRecent: 'crm.contacts.list.NoRecent',
  },
});
