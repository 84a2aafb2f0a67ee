import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { cut } from '../localization/text';

/** Of several primary addresses the last one counts. */
const getPrimaryAddress = (addresses: readonly Address[]): Address | undefined =>
  addresses.filter(({ PrimaryInd }) => PrimaryInd === 'Y').at(-1);

/** Where a client is to be found: its primary address, or else the first one. */
export const getMainAddress = (addresses: readonly Address[]) => getPrimaryAddress(addresses) ?? addresses[0];

/** "Boston, MA" */
export const formatTown = (address: Address | undefined) =>
  address ? [address.City ?? '', address.State].filter(part => part !== null && part !== '').join(', ') : '';

/** A client in a list: its name, number and town. Those that aren't active are grey. */
export function drawClient(client: Client) {
  const look = client.Status === 'A' ? undefined : 'inactive';
  return (
    <>
      <b class={look}>{cut(client.Name ?? '', 40)}</b>
      <small class={look}>
        {[cut(client.Client ?? '', 20), formatTown(getPrimaryAddress(client.claddress))]
          .filter(Boolean)
          .join(' · ')}
      </small>
    </>
  );
}
