import { Plus } from 'lucide-preact';
import { Button } from '../controls/button';
import { ChevronField } from '../controls/line-fields';
import { BackButton, TitleBar } from '../controls/title-bar';
import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { change, isNew, keyOf } from '../data/record';
import { may } from '../data/rights';
import { DesignedLines } from '../fields/field-group';
import { text } from '../localization/text';
import { drawAddress, PlaceLine } from '../records/address-text';
import { saveAndTell } from '../records/outcome';
import { visit } from '../shell/visit';
import { editAddress, isPrimary, phoneFields } from './address-form';
import { type ClientDraft, withMainAddress } from './client-draft';

/** Every client has a list of addresses, each with a name of its own, and one of them is its main one. */

/** The main address comes first. */
const sort = (addresses: readonly Address[]) => [
  ...addresses.filter(isPrimary),
  ...addresses.filter(address => !isPrimary(address)),
];

/** Puts an address among the others. There is one main address at most. */
function withAddress(addresses: readonly Address[], address: Address): Address[] {
  const isKnown = addresses.some(other => keyOf(other) === keyOf(address));
  return (isKnown ? addresses : [...addresses, address]).map(other => {
    if (keyOf(other) === keyOf(address)) return address;
    return isPrimary(address) && isPrimary(other) ? change(other, { PrimaryInd: 'N' }) : other;
  });
}

const getCaption = (address: Address) =>
  [address.Address || address.Address1, isPrimary(address) && text('crm.clients.fields.Address.Primary')]
    .filter(Boolean)
    .join(' - ');

const AddressRows = (props: { addresses: readonly Address[]; open: (address: Address) => void }) => (
  <>
    {props.addresses.length > 0 && (
      <fieldset class="links">
        {sort(props.addresses).map(address => (
          <ChevronField
            key={keyOf(address)}
            item="clientAddress"
            label={getCaption(address)}
            onClick={() => props.open(address)}
          />
        ))}
      </fieldset>
    )}
    <p class="hint">
      {text(
        props.addresses.length > 0
          ? 'crm.clients.fields.Address.messages.AddressListDesc'
          : 'crm.clients.fields.Address.messages.AddressListDescNoAddress',
      )}
    </p>
  </>
);

const showAddress = (address: Address) =>
  visit('clientAddressInfo', back => (
    <>
      <TitleBar
        title={text('crm.commonfields.Address')}
        left={<BackButton item="addressBack" onClick={back} />}
      />
      <div class="form">
        <fieldset>
          <PlaceLine item="clientAddress" label={text('crm.commonfields.Address')} place={address}>
            {drawAddress(address)}
          </PlaceLine>
        </fieldset>
        <DesignedLines area="Clients" fields={phoneFields} record={address} />
      </div>
    </>
  ));

/** Shows the addresses of a client, to be looked at. */
export const showAddresses = ({ claddress }: Client) =>
  visit('clientAddressList', back => (
    <>
      <TitleBar
        title={text('crm.clients.fields.Address.ClientAddress')}
        left={<BackButton item="addressesBack" onClick={back} />}
      />
      <div class="form">
        <AddressRows addresses={claddress} open={showAddress} />
      </div>
    </>
  ));

/** The addresses after one has gone. Who was the main one before it is so again. */
function withoutAddress({ addresses, formerMain }: ClientDraft, address: Address): readonly Address[] {
  const others = addresses.value.filter(other => other !== address);
  if (!isPrimary(address)) return others;
  const [heir] = formerMain.flatMap(key => others.find(({ CLAddressID }) => CLAddressID === key) ?? []);
  const marked = others.map(other => (other === heir ? change(other, { PrimaryInd: 'Y' }) : other));
  // Where the back end knows any of them, that is settled when the client is saved.
  return [address, ...others].every(isNew) ? withMainAddress(marked) : marked;
}

/** An address that the back end may know goes at once; all other changes wait for the client to be saved. */
async function remove(draft: ClientDraft, address: Address): Promise<void> {
  const { addresses, isStored } = draft;
  const remaining = withoutAddress(draft, address);
  if (!isStored) {
    addresses.value = remaining;
    return;
  }
  const saving = draft.save(change(draft.before, { claddress: remaining }));
  const saved = await saveAndTell(saving, 'tarvik.common.Back');
  if (saved) draft.before = saved;
  // Without an answer it may be gone, and the next save sees to it.
  if (saved || (await saving).isUnanswered) addresses.value = saved?.claddress ?? remaining;
}

function Addresses({ draft, back }: { draft: ClientDraft; back: () => void }) {
  const { addresses } = draft;
  const edit = async (address?: Address) => {
    const others = addresses.value.filter(other => other !== address);
    const clientId = draft.isStored ? draft.before.ClientID : null;
    const edited = await editAddress({ address, others, clientId });
    if (edited === 'erased') await remove(draft, address!);
    else if (edited) {
      const main = addresses.value.find(isPrimary);
      if (main) draft.formerMain.unshift(main.CLAddressID);
      addresses.value = withAddress(addresses.value, edited);
    }
  };
  return (
    <>
      <TitleBar
        title={text('crm.clients.fields.Address.PrimaryAddress')}
        left={<BackButton item="addressesBack" onClick={back} />}
        right={
          may('add', 'Clients') && (
            <Button item="addNewClientAddress" look="icon" label={text('common.Add')} onClick={edit}>
              <Plus />
            </Button>
          )
        }
      />
      <div class="form">
        <AddressRows addresses={addresses.value} open={edit} />
      </div>
    </>
  );
}

/** Has the user add, change and delete the addresses of a client that is on its form. */
export const editAddresses = (draft: ClientDraft) =>
  visit('clientAddressList', back => <Addresses draft={draft} back={back} />);
