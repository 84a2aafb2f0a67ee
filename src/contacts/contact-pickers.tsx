import { read, readSaying } from '../data/back-end';
import { type CodeLists, getCodeList } from '../data/code-lists';
import { type Address, addressKind } from '../data/kinds/addresses';
import type { Editing } from '../fields/field';
import { drawPicked } from '../fields/picked';
import { beginsWith, pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { drawAddress } from '../records/address-text';
import { pickClient } from '../records/pick-client';
import type { ContactDraft } from './contact-draft';

type Title = CodeLists['GetContactTitles'];

async function pickTitle({ value, field }: Editing): Promise<void> {
  const titles = await getCodeList('GetContactTitles');
  const title = await pickOne<Pick<Title, 'Title'>>('contactTitle', {
    title: `${text('common.Select')} ${field.caption}`,
    from: { all: titles, matches: beginsWith(({ Title }) => Title) },
    draw: ({ Title }) => <b>{Title}</b>,
    isCurrent: ({ Title }) => Title === value.value,
    empty: text('crm.commonfields.validations.NoMatchingTitle'),
    other: { text: value.value, maxLength: 50, toRow: Title => ({ Title }) },
  });
  if (title) value.value = title.Title ?? '';
}

export const editTitle = (editing: Editing) => drawPicked(editing, () => pickTitle(editing));

/** Clients that turned out to have no addresses. */
const placeless = new Set<string>();

async function readAddresses(ClientID: string): Promise<Address[]> {
  const addresses = await read(
    addressKind,
    'GetCLAddress',
    { ClientID, filter: ClientID },
    readSaying(text('crm.contacts.fields.Address.CheckingExistingAddress')),
  );
  if (addresses.length > 0) placeless.delete(ClientID);
  else placeless.add(ClientID);
  return addresses;
}

/** Where a client's people are found: its primary address, or else any. The later ones win. */
export async function findMainAddress(ClientID: string): Promise<Address | undefined> {
  const addresses = await readAddresses(ClientID);
  return addresses.filter(({ PrimaryInd }) => PrimaryInd === 'Y').at(-1) ?? addresses.at(-1);
}

interface ContactEditing extends Editing {
  draft: ContactDraft;
}

export const editCompany = (editing: ContactEditing) =>
  drawPicked(editing, async () => {
    const client = await pickClient();
    if (!client) return;
    editing.draft.setClient(client);
    editing.draft.setAddress(await findMainAddress(client.ClientID ?? ''));
  });

export const drawBusinessAddress = ({ address }: ContactDraft) => address.value && drawAddress(address.value);

/** Nobody can say at which of no addresses a contact works. */
export function hasNoPlaces(draft: ContactDraft): boolean {
  const clientId = draft.get('ClientID').peek();
  return !clientId || placeless.has(clientId);
}

export const editBusinessAddress = (editing: ContactEditing) => {
  const { draft } = editing;
  const pick = async () => {
    const clientId = draft.get('ClientID').value;
    if (!clientId) return;
    const address = await pickOne<Address>('cLAddress', {
      title: text('crm.contacts.fields.Address.SelectAddress'),
      from: { all: await readAddresses(clientId) },
      draw: drawAddress,
      isCurrent: ({ Address }) => Address === draft.address.value?.Address,
      empty: 'No Addresess Found',
    });
    if (address) draft.setAddress(address);
  };
  // Without the address itself its name says nothing.
  return drawPicked(editing, pick, drawBusinessAddress(draft) ?? null);
};
