import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { leaveField, TextField } from '../controls/fields';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { CodeField, CodeText } from '../fields/choice-field';
import { checkRequired, designField, type Editing, type Field, propsOf } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { MissingLines } from '../fields/missing-lines';
import { drawPicked } from '../fields/picked';
import { cut, text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { visit } from '../shell/visit';
import { getClientRelationships, getClientTypes, getStatuses } from './client-codes';
import type { ClientDraft } from './client-draft';
import {
  autoNumber,
  checkValidSpecialChar,
  formatClientNumber,
  getClientNumberField,
  getSampleNumber,
} from './client-number';

/** What a client is to the firm: its market, number, relationship and status. They are changed together. */

const coded = (name: string, label: Field['label'], element: string, load: typeof getClientTypes): Field => ({
  name,
  label,
  element,
  show: code => <CodeText code={code} load={load} />,
  edit: editing => <CodeField {...editing} load={load} />,
});

function NumberField({ value, field, draft }: Editing) {
  const { initial, maxLength } = getClientNumberField();
  return (
    <TextField
      {...propsOf(field)}
      maxLength={maxLength}
      value={value}
      onFocus={() => {
        // It would leave no room for a number.
        if (value.value === autoNumber) value.value = '';
      }}
      onLeave={() => {
        // A number that the back end has is right as it is.
        if (draft.isChanged('Client')) value.value = formatClientNumber(value.value);
        value.value ||= initial;
      }}
    />
  );
}

const standing: readonly Field[] = [
  coded('Type', 'crm.clients.fields.Market', 'Type', getClientTypes),
  {
    name: 'Client',
    label: 'crm.commonfields.Number',
    element: 'Client',
    edit: editing => <NumberField {...editing} />,
  },
  coded('CurrentStatus', 'crm.clients.fields.Relationship', 'CurrStatus', getClientRelationships),
  coded('Status', 'crm.commonfields.Status', 'Status', async () => getStatuses()),
];

function Standing({ draft, leave }: { draft: ClientDraft; leave: () => void }) {
  const missing = useSignal<readonly string[]>([]);
  const { own, fields } = useMemo(
    () => ({
      // What is typed here counts only when the user is done.
      own: draft.copy(standing.map(({ name }) => name)),
      fields: standing.map(field => {
        const designed = designField('Clients', field);
        const isLocked = field.name === 'Client' && getClientNumberField().isLocked;
        return { ...designed, isLocked: designed.isLocked || isLocked };
      }),
    }),
    [],
  );
  const done = () => {
    leaveField();
    missing.value = checkRequired(fields, own);
    if (missing.value.length > 0) return;
    const number = own.get('Client');
    if (own.isChanged('Client') && !checkValidSpecialChar(number.value)) {
      const sample = [number.value, getSampleNumber()];
      void showMessage({ text: text('crm.commonfields.messages.AutoNumberFormatError', sample) });
      number.value = draft.get('Client').value;
      return;
    }
    for (const { name } of standing) draft.get(name).value = own.get(name).value;
    leave();
  };
  return (
    <>
      <TitleBar
        title={`${text(draft.isStored ? 'common.Edit' : 'common.Add')} ${cut(text('common.systemLabel.Client'), 12)}`}
        left={<CancelButton item="cancelEditTypeStatus" onClick={leave} />}
        right={
          <Button item="typeStatusDoneButton" look="action" onClick={done}>
            {text('tarvik.common.Done')}
          </Button>
        }
      />
      <div class="form">
        <MissingLines lines={missing.value} />
        <FormGroup fields={fields} draft={own} />
      </div>
    </>
  );
}

/** On the client's form these fields can be read; a tap on any of them opens the form in which they are changed. */
export const standingFields: readonly Field[] = standing.map(field => ({
  ...field,
  edit: editing =>
    drawPicked(
      editing,
      () =>
        visit('clientTypeStatus', leave => <Standing draft={editing.draft as ClientDraft} leave={leave} />),
      field.show?.(editing.value.value, editing.field),
    ),
}));
