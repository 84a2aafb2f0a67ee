import { read, readSaying } from '../data/back-end';
import { type Contact, contactKind, createContact } from '../data/kinds/contacts';
import { change } from '../data/record';
import { text } from '../localization/text';
import { type AddKind, addRecord } from '../records/add-record';
import { contactDetails } from './contact-details';
import { contactFields } from './contact-fields';
import { findMainAddress } from './contact-pickers';
import { drawContact } from './contact-row';

const { names, email } = contactFields;

const newContact: AddKind<Contact> = {
  name: 'contacts',
  views: { first: 'addContact', similar: 'contactduplicates' },
  description: ['crm.contacts.new.AddContactHeader', 'crm.contacts.new.AddContactSub'],
  identifying: ['FirstName', 'LastName', 'EMail', 'Company'].map(
    name => [...names, ...email].find(field => field.name === name)!,
  ),
  minFilled: 2,
  details: contactDetails,
  create: createContact,
  findSimilar(draft) {
    const [FirstName, LastName, Email, ClientID] = ['FirstName', 'LastName', 'EMail', 'ClientID'].map(
      name => draft.get(name).value,
    );
    return read(
      contactKind,
      'GetDuplicateContacts',
      { FirstName, LastName, Email, ClientID, Page: 1 },
      readSaying(text('crm.contacts.duplicates.maskingMessage')),
    );
  },
  draw: drawContact,
};

/** A client that is given brings the address at which its people work. */
export async function addContact(given?: Partial<Contact>): Promise<Contact | undefined> {
  const address = given?.ClientID ? await findMainAddress(given.ClientID) : undefined;
  const create = () =>
    change(createContact(), address ? { CLAddress: address.Address, claddress: [address] } : {});
  return addRecord({ ...newContact, create }, given);
}
