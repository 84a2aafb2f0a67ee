import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { cut } from '../localization/text';

/** Of several primary addresses the last one counts. */
const getPrimaryAddress = (addresses: readonly Address[]): Address | undefined =>
  addresses.filter(({ PrimaryInd }) => PrimaryInd === 'Y').at(-1);

/** Where a client is to be found: its primary address, or else the first one. */
export const getMainAddress = (addresses: readonly Address[]) => getPrimaryAddress(addresses) ?? addresses[0];

/** "Boston, MA", or ", MA" where no city is known. */
export const formatTown = (address: Address | undefined, separator = ', ') =>
  (address?.City ?? '') + (address?.State ? separator + address.State : '');

const lookOf = ({ Status }: Client) => (Status === 'A' ? undefined : 'inactive');

const drawName = (client: Client) => <b class={lookOf(client)}>{cut(client.Name ?? '', 40)}</b>;

const join = (...parts: string[]) => parts.filter(Boolean).join(' · ');

/** A client in a list: its name, number and town. Those that aren't active are grey. */
export const drawClient = (client: Client) => (
  <>
    {drawName(client)}
    <small class={lookOf(client)}>
      {join(cut(client.Client ?? '', 20), formatTown(getPrimaryAddress(client.claddress)))}
    </small>
  </>
);

/** The same among similar ones, which the user tells apart by number and town: those are whole and clear. */
export const drawSimilarClient = (client: Client) => (
  <>
    {drawName(client)}
    <small>{join(client.Client ?? '', formatTown(getPrimaryAddress(client.claddress), ' , '))}</small>
  </>
);
