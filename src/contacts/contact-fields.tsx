import type { Contact } from '../data/kinds/contacts';
import { ChoiceField, readCode } from '../fields/choice-field';
import type { Editing, Field } from '../fields/field';
import type { TextKey } from '../localization/text';
import { notesField } from '../records/notes-field';
import { placeFields } from '../records/place-fields';
import { readStatuses } from '../records/statuses';
import type { ContactDraft } from './contact-draft';
import {
  drawBusinessAddress,
  editBusinessAddress,
  editCompany,
  editTitle,
  hasNoPlaces,
} from './contact-pickers';

/** What makes a contact a contact: the groups of fields of which the details and the form consist. */

type Column = keyof Contact & string;

const name = (name: Column, label: TextKey, element: string, maxLength: number): Field => ({
  name,
  label,
  element,
  maxLength,
  type: 'name',
});

const phone = (name: Column, label: TextKey, element: string): Field => ({
  name,
  label,
  element,
  type: 'phone',
  maxLength: 24,
});

const getStatuses = () => readStatuses('A', 'I');

export const showStatus = (status: string | null) => readCode(status, getStatuses());

const editStatus = (editing: Editing) => <ChoiceField {...editing} options={getStatuses()} />;

export const contactFields = {
  names: [
    name('FirstName', 'crm.contacts.fields.FirstName', 'First', 25),
    name('MiddleName', 'crm.contacts.fields.MiddleName', 'Middle', 30),
    name('LastName', 'crm.contacts.fields.LastName', 'Last', 30),
    name('PreferredName', 'crm.contacts.fields.Preferred', 'Preferred', 60),
    { name: 'Title', label: 'crm.contacts.fields.Title', element: 'Title', edit: editTitle },
    {
      name: 'Company',
      label: 'common.systemLabel.Client',
      element: { label: '', control: 'txtClient' },
      edit: editCompany,
    },
    {
      name: 'ContactStatus',
      label: 'crm.commonfields.Status',
      element: 'Status',
      show: showStatus,
      edit: editStatus,
    },
  ],
  notes: [notesField('Contacts')],
  /** The client's address at which the contact works. */
  business: [
    {
      name: 'CLAddress',
      label: 'crm.contacts.fields.Business',
      element: { label: '', control: 'txtDescription' },
      showDraft: (draft: ContactDraft) => drawBusinessAddress(draft),
      edit: editBusinessAddress,
      needsNothing: hasNoPlaces,
    },
  ],
  home: placeFields('Contacts'),
  email: [
    { name: 'EMail', type: 'email', label: 'crm.contacts.fields.Email', element: 'Email', maxLength: 50 },
  ],
  phones: [
    phone('Phone', 'crm.contacts.fields.BusPhone', 'Phone'),
    phone('Fax', 'crm.contacts.fields.BusFax', 'Fax'),
    phone('CellPhone', 'crm.contacts.fields.Mobile', 'Mobile'),
    phone('HomePhone', 'crm.contacts.fields.Home', 'Home'),
    phone('Pager', 'crm.contacts.fields.Pager', 'Pager'),
  ],
} as const satisfies Record<string, readonly Field[]>;
