import type { Contact } from '../data/kinds/contacts';
import type { FormKind } from '../records/record-form';
import { ContactDraft } from './contact-draft';
import { contactFields } from './contact-fields';

const { names, notes, business, home, email, phones } = contactFields;

export const contactForm: FormKind<Contact> = {
  view: 'editContactDetails',
  area: 'Contacts',
  texts: {
    add: 'crm.contacts.new.AddContact',
    edit: 'crm.contacts.fields.EditContact',
    erase: 'crm.contacts.fields.DeleteContact',
  },
  groups: [
    { fields: names },
    { fields: notes },
    { fields: business },
    { title: 'crm.contacts.fields.HomeOther', fields: home },
    { fields: email },
    { fields: phones },
  ],
  mainField: 'LastName',
  getId: ({ ContactID }) => ContactID,
  customList: 'ContactCustomTabFields',
  createDraft: contact => new ContactDraft(contact),
  back: { create: 'tarvik.common.Back', update: 'tarvik.common.Cancel', erase: 'tarvik.common.Cancel' },
};
