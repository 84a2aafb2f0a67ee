/*
 * Shows the form for one address of a client and answers with the edited address, 'erased' or
 * nothing. It saves nothing itself: the caller puts the answer among the client's addresses. The
 * typed fields live in a Draft while the main-address toggle is a signal beside it, and done joins
 * the two after checking the required fields and that no other address has the name. How the name
 * field behaves depends on the gateway's version and on whether this is the client's first
 * address.
 */
import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { ToggleField } from '../controls/fields';
import { confirmDecline } from '../controls/messages';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { createGuid } from '../data/keys';
import { type Address, addressKind } from '../data/kinds/addresses';
import { change, newRecord } from '../data/record';
import { may } from '../data/rights';
import { Draft, useUnsavedDraft } from '../fields/draft';
import { checkRequired, designField, type Field } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { useFormCheck } from '../fields/form-check';
import { text } from '../localization/text';
import { placeFields } from '../records/place-fields';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { settings } from '../shell/settings';
import { useUnsaved } from '../shell/unsaved';
import { visit } from '../shell/visit';

export const phoneFields: readonly Field[] = [
  { name: 'Phone', type: 'phone', label: 'crm.commonfields.Phone', element: 'Phone', maxLength: 24 },
  { name: 'FAX', type: 'phone', label: 'crm.commonfields.Fax', element: 'Fax', maxLength: 24 },
];

const nameField: Field = {
  name: 'Address',
  label: 'crm.clients.fields.Address.Description',
  element: 'Description',
  maxLength: 20,
};

const design = (fields: readonly Field[]) => fields.map(field => designField('Clients', field));

/** The first address of a client is called so, until somebody gives it another name. */
const firstName = '<Default>';

/** Whether the firm wants its clients to have an address: it does if anything must be filled in there. */
export const isAddressRequired = () =>
  design([nameField, ...placeFields('Clients'), ...phoneFields]).some(({ isRequired }) => isRequired);

export const isPrimary = ({ PrimaryInd }: Address) => PrimaryInd === 'Y';

/** What a new address says besides what the user types. */
const fixed = {
  Accounting: 'N',
  Billing: 'N',
  Addressee: '',
  PhoneFormat: '',
  TaxCountryCode: '',
  TaxRegistrationNumber: '',
};

type EditedAddress = Address | 'erased' | undefined;

interface AddressFormProps {
  /** Absent for one that is to be added. */
  address: Address | undefined;
  /**
   * Must not include the address being edited, or its own name would count as taken.
   */
  others: readonly Address[];
  /**
   * Null while the client itself has yet to be saved. Only a new address takes it over.
   */
  clientId: string | null;
}

function AddressForm(props: AddressFormProps & { leave: (edited?: EditedAddress) => void }) {
  const { address, others, clientId, leave } = props;
  // A client's first address starts with the toggle on and with the name '<Default>'.
  const isFirst = !address && others.length === 0;
  const { ref, missing, isComplete } = useFormCheck();
  const primary = useSignal(address ? isPrimary(address) : isFirst);
  const { draft, fields, phones } = useMemo(() => {
    const [name, ...place] = design([nameField, ...placeFields('Clients')]);
    // On a gateway below 1.7 the name is locked for an address that exists and for a first one,
    // while a second one starts there without a name. From 1.7 on, only the field's own design
    // locks it.
    const isOld = !isGatewayAtLeast('1.7');
    // Where nobody may write a name, the address still needs one.
    const hasFirstName = isFirst || (name!.isLocked && !isOld);
    const blank = () =>
      newRecord(addressKind, { Address: hasFirstName ? firstName : null, Country: settings.DefaultCountry });
    // Older gateways know an address by its name, which can't change.
    const isNamed = isOld && (address !== undefined || isFirst);
    return {
      draft: new Draft(address ?? blank()),
      fields: [{ ...name!, isLocked: name!.isLocked || isNamed }, ...place],
      phones: design(phoneFields),
    };
  }, []);
  useUnsavedDraft(draft);
  // The toggle is no part of the draft, so its changes are watched separately.
  useUnsaved(() => primary.value, [primary]);
  const name = draft.get('Address');

  // Each failed check leaves the form open with everything typed; only when both pass does leave
  // end it.
  const done = () => {
    if (!isComplete(() => checkRequired([...fields, ...phones], draft))) return;
    // Names are compared without outer spaces and letter case, so ' Office ' clashes with
    // 'office'. An address without a name clashes with nothing, as undefined never equals a
    // string.
    const isSame = (other: string | null) => other?.trim().toLowerCase() === name.value.trim().toLowerCase();
    if (others.some(({ Address }) => isSame(Address))) {
      void showMessage({
        title: `${text('common.Warning')}:`,
        text: text('crm.commonfields.validations.addressTaken', ['', name.value]),
        buttons: [{ id: 'ok', text: text('tarvik.common.Back') }],
      });
      return;
    }
    // A new address gets 'Y' or 'N' in any case. An existing one gets it only when the toggle ends
    // up elsewhere than it began: a main address switched off is written 'N', one left alone has
    // no PrimaryInd among its changes.
    const isSwitched = !address || primary.value !== isPrimary(address);
    const written = change(draft.read(), isSwitched ? { PrimaryInd: primary.value ? 'Y' : 'N' } : {});
    // A new one is made of all that was typed, so that the back end hears the name that it began with.
    const added = { ...written, ...fixed, ClientID: clientId, CLAddressID: createGuid() };
    leave(address ? written : newRecord(addressKind, added));
  };

  // Only answers 'erased', once the user has confirmed; taking the address off the client is up to
  // the caller.
  const remove = async () => {
    if (await confirmDecline(text('crm.clients.fields.Address.DeleteAddress'))) leave('erased');
  };
  return (
    <>
      <TitleBar
        title={text(
          address
            ? 'crm.clients.fields.Address.EditClientAddress'
            : 'crm.clients.fields.Address.AddClientAddress',
        )}
        left={<CancelButton item="cancelAddressForm" onClick={leave} />}
        right={
          <Button item="doneAddressForm" look="action" disabled={name.value.trim() === ''} onClick={done}>
            {text('tarvik.common.Done')}
          </Button>
        }
      />
      <div ref={ref} class="form">
        {missing}
        <FormGroup fields={fields} draft={draft} />
        <FormGroup fields={phones} draft={draft} />
        <fieldset>
          <ToggleField
            name="primaryAddress"
            item="primaryAddressToggle"
            label={text('crm.clients.fields.Address.PrimaryAddress')}
            value={primary}
          />
        </fieldset>
        {address && may('delete', 'Clients') && (
          <Button item="deleteClientAddress" look="decline" onClick={remove}>
            {text('crm.clients.fields.Address.DeleteAddress')}
          </Button>
        )}
      </div>
    </>
  );
}

export const editAddress = (props: AddressFormProps): Promise<EditedAddress> =>
  visit<EditedAddress>('clientAddressForm', leave => <AddressForm {...props} leave={leave} />);
