import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { createRecordList } from '../records/record-list';
import { showVersion1400Features } from '../shell/feature-gates';
import { addContact } from './add-contact';
import { openContact } from './contact-details';
import { drawContact } from './contact-row';

const getSearchType = {
  active: () => 'ACTIVEALL',
  mine: () => (showVersion1400Features() ? 'ACTIVEMY' : 'MY'),
  all: () => 'ALL',
};

export const contactList = createRecordList<Contact>({
  view: 'contactlist',
  area: 'Contacts',
  title: 'common.systemLabel.Contacts',
  load: (filter, page, option) =>
    read(contactKind, 'GetContacts', { filter, page, searchType: getSearchType[option]() }),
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
