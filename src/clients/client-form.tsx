import type { Client } from '../data/kinds/clients';
import type { Editing, Field } from '../fields/field';
import { drawPicked } from '../fields/picked';
import { text } from '../localization/text';
import { drawAddress } from '../records/address-text';
import { notesField } from '../records/notes-field';
import type { FormKind } from '../records/record-form';
import { requestNumber } from '../records/record-number';
import { isAddressRequired } from './address-form';
import { editAddresses } from './client-addresses';
import { ClientDraft } from './client-draft';
import { getMainAddress } from './client-row';
import { standingFields } from './client-standing';

interface ClientEditing extends Editing {
  draft: ClientDraft;
}

export const clientNotes = notesField('Clients');

function drawMainAddress({ addresses }: ClientDraft) {
  const address = getMainAddress(addresses.value);
  return address && drawAddress(address);
}

/** The draft has them apart from its texts, so this name is no field of the record. */
export const addressField: Field = {
  name: 'addresses',
  label: 'crm.commonfields.Address',
  element: { label: 'lblAddress', control: 'txtAddrDesc' },
  showDraft: (draft: ClientDraft) => drawMainAddress(draft),
  edit(editing: ClientEditing) {
    const shown = drawMainAddress(editing.draft) ?? text('crm.clients.fields.Address.AddAddress');
    return drawPicked(editing, () => editAddresses(editing.draft), shown);
  },
  needsNothing: draft => (draft as ClientDraft).addresses.value.length > 0,
};

/** Elements of the address form: what is required there is checked there. */
const addressElements = [
  'txtCity',
  'txtState',
  'txtZip',
  'txtCountry',
  'txtAddress1',
  'txtAddress2',
  'txtAddress3',
  'txtAddress4',
  'txtPhone',
  'txtFax',
  'chkPrimary',
  'txtDescription',
];

export const clientForm: FormKind<Client> = {
  view: 'editClientDetails',
  area: 'Clients',
  texts: {
    add: 'crm.clients.new.AddClient',
    edit: 'crm.clients.fields.EditClient',
    erase: 'crm.clients.fields.DeleteClient',
  },
  groups: [
    {
      fields: [
        { name: 'Name', type: 'name', label: 'crm.commonfields.Name', element: 'Name', maxLength: 100 },
      ],
    },
    { fields: standingFields },
    { fields: [clientNotes] },
    { fields: [addressField] },
  ],
  mainField: 'Name',
  getId: ({ ClientID }) => ClientID,
  customList: 'ClientCustomTabFields',
  createDraft: client => new ClientDraft(requestNumber(client, 'Client', 'Client')),
  back: { create: 'tarvik.common.Cancel', update: 'tarvik.common.Back', erase: 'tarvik.common.Back' },
  check: draft =>
    isAddressRequired() && (draft as ClientDraft).addresses.value.length === 0
      ? [text('crm.commonfields.validations.requiredAddress')]
      : [],
  ignored: addressElements,
};
