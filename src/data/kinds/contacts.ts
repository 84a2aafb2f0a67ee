import { settings } from '../../shell/settings';
import { createGuid } from '../keys';
import {
  defineKind,
  derived,
  descriptions,
  flags,
  type Row,
  sharedTexts,
  shownTexts,
  textOf,
  texts,
} from '../kind';
import { all } from '../parameters';
import { newRecord, type RecordOf } from '../record';
import { addressKind, place } from './addresses';
import { createCustomRows, customRows } from './custom-rows';
import { opportunityContactKind } from './opportunity-links';

/** A contact that is made here has its key before the back end knows it. */
const contactKey = ({ ContactID = 'new' }: Row) =>
  ContactID === 'new' ? createGuid() : (ContactID as string);

/** An employee of ours who knows the contact. */
export const contactEmployeeKind = defineKind({
  columns: {
    ...texts('Employee', 'ContactID', 'Relationship'),
    ...descriptions('RelationshipDesc'),
    ...shownTexts('CreateUser', 'CreateDate', 'ModUser', 'ModDate'),
  },
});

export const contactKind = defineKind({
  service: 'Contacts',
  // The name of the service alone tells that a contact is new.
  marksNew: false,
  givenKey: 'ContactID',
  lookUp: { key: 'ContactID', ask: id => ['GetContactsByID', { ids: [id] }] },
  together: [['ClientID', 'Company', 'CLAddress', 'claddress', 'Type'], place],
  columns: {
    ContactID: derived(contactKey, true),
    ...texts('ClientID'),
    ...shownTexts('Company'),
    /** The name of the client's address at which the contact works. */
    ...texts('CLAddress', 'Vendor'),
    ...shownTexts('VendorName'),
    ...texts('VEAddress'),
    /** "C" for a client's contact, "V" for a vendor's. */
    Type: textOf('C'),
    ...texts(
      'LastName',
      'FirstName',
      'MiddleName',
      'Salutation',
      'Suffix',
      'Title',
      'PreferredName',
      'Addressee',
    ),
    ...texts(...place),
    ...texts('Phone', 'Fax', 'Pager', 'CellPhone', 'HomePhone', 'EMail'),
    ...texts('PhoneFormat', 'FaxFormat', 'PagerFormat', 'CellPhoneFormat', 'HomePhoneFormat'),
    ...sharedTexts('Memo'),
    ...flags('MailingAddress', 'Billing', 'PrimaryInd'),
    ContactStatus: textOf('A'),
    ...texts('CreateUser', 'CreateDate', 'ModUser', 'ModDate', 'CustomCurrencyCode'),
    Source: textOf('VoduzaDAZ'),
  },
  lists: {
    /** At most one: the client's address that `CLAddress` names. */
    claddress: { kind: addressKind, readFrom: 'CLAddressRow', isShown: true },
    EMContactAssoc: {
      kind: contactEmployeeKind,
      readFrom: 'EMContactAssocRow',
      keys: ['Employee'],
      service: ['GetEmployeesFromContact', 'id', all],
    },
    OpportunityContactAssoc: {
      kind: opportunityContactKind,
      readFrom: 'OpportunityContactAssocRow',
      keys: ['OpportunityID'],
      service: ['GetOpportunityContactAssoc', 'ContactID', { OpportunityID: null }],
    },
    ContactCustomTabFields: customRows('Contacts', 'ContactCustomTabFieldsRow'),
  },
});

export type Contact = RecordOf<typeof contactKind>;

/** A contact for the add screen. Whoever makes it is the first of us who knows it. */
export const createContact = (): Contact =>
  newRecord(contactKind, {
    EMContactAssoc: [newRecord(contactEmployeeKind, { Employee: settings.Employee ?? null, ContactID: '' })],
    ContactCustomTabFields: createCustomRows('Contacts'),
  });
