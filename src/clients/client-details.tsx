import { ChevronField } from '../controls/line-fields';
import type { Client } from '../data/kinds/clients';
import { readCode } from '../fields/choice-field';
import { designField } from '../fields/field';
import { DesignedLines } from '../fields/field-group';
import { clientLinks } from '../links/record-links';
import { sayElement } from '../localization/designer';
import { cut, text } from '../localization/text';
import { drawAddress, PlaceLine } from '../records/address-text';
import { type DetailsKind, openRecord } from '../records/details-screen';
import type { Origin } from '../records/origin';
import { phoneFields } from './address-form';
import { showAddresses } from './client-addresses';
import { getStatuses } from './client-codes';
import { addressField, clientForm, clientNotes } from './client-form';
import { formatTown, getMainAddress } from './client-row';
import { standingFields } from './client-standing';

function Head({ client }: { client: Client }) {
  const number = cut(client.Client ?? '', 12);
  const status = readCode(client.Status, getStatuses());
  return (
    <header class="head">
      <h2>{client.Name}</h2>
      <p>
        {sayElement('Clients', 'lblClient', 'crm.commonfields.Number', number)}{' '}
        {formatTown(getMainAddress(client.claddress))}
      </p>
      <p>{sayElement('Clients', 'lblStatus', 'crm.commonfields.Status', status)}</p>
    </header>
  );
}

function Addresses({ client }: { client: Client }) {
  const address = getMainAddress(client.claddress);
  const { caption, isHidden } = designField('Clients', addressField);
  // An address without a name is none that a client would tell.
  if (isHidden || !address?.Address) return null;
  return (
    <fieldset>
      <PlaceLine item="clientDetailsBusinessFull" label={caption} place={address}>
        {drawAddress(address)}
      </PlaceLine>
      <ChevronField
        item="clientDetailsBusiness"
        label={text('crm.clients.fields.Address.AddressList')}
        onClick={() => showAddresses(client)}
      />
    </fieldset>
  );
}

/** Name, number and status stand in the head. */
const marketAndRelationship = standingFields.filter(
  ({ name }) => name === 'Type' || name === 'CurrentStatus',
);

export const clientDetails: DetailsKind<Client> = {
  view: 'clientDetails',
  title: 'crm.clients.fields.ClientInfo',
  form: clientForm,
  notes: clientNotes,
  draw: client => (
    <>
      <Head client={client} />
      <DesignedLines area="Clients" fields={phoneFields} record={getMainAddress(client.claddress) ?? {}} />
      <DesignedLines area="Clients" fields={marketAndRelationship} record={client} />
    </>
  ),
  drawMore: client => <Addresses client={client} />,
  links: clientLinks,
};

export const openClient = (client: Client, origin: Origin) => openRecord(clientDetails, client, origin);
