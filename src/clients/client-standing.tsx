import { codedField } from '../fields/choice-field';
import type { Draft } from '../fields/draft';
import { joinFields } from '../fields/joint-fields';
import { cut, text } from '../localization/text';
import { getNumberField, RecordNumberField } from '../records/record-number';
import { showMessage } from '../shell/message-box';
import { getClientRelationships, getClientTypes, getStatuses } from './client-codes';
import type { ClientDraft } from './client-draft';
import { formatClientNumber, getSampleNumber, isClientNumber } from './client-number';

/** A number that the firm wouldn't write so gives way to the one before. */
function acceptNumber(own: Draft, draft: Draft): boolean {
  const number = own.get('Client');
  if (!own.isChanged('Client') || isClientNumber(number.value)) return true;
  const sample = [number.value, getSampleNumber()];
  void showMessage({ text: text('crm.commonfields.messages.AutoNumberFormatError', sample) });
  number.value = draft.get('Client').value;
  return false;
}

/** What a client is to the firm: its market, number, relationship and status. They are changed together. */
export const standingFields = joinFields({
  view: 'clientTypeStatus',
  items: { cancel: 'cancelEditTypeStatus', done: 'typeStatusDoneButton' },
  area: 'Clients',
  title: draft =>
    `${text((draft as ClientDraft).isStored ? 'common.Edit' : 'common.Add')} ${cut(text('common.systemLabel.Client'), 12)}`,
  fields: [
    codedField('Type', 'crm.clients.fields.Market', 'Type', getClientTypes),
    {
      name: 'Client',
      label: 'crm.commonfields.Number',
      element: 'Client',
      isFixed: () => getNumberField('Client').isLocked,
      edit: editing => (
        <RecordNumberField {...editing} rules={getNumberField('Client')} format={formatClientNumber} />
      ),
    },
    codedField('CurrentStatus', 'crm.clients.fields.Relationship', 'CurrStatus', getClientRelationships),
    codedField('Status', 'crm.commonfields.Status', 'Status', async () => getStatuses()),
  ],
  accept: acceptNumber,
});
