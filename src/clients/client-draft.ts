import { signal } from '@preact/signals';
import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { change, getBefore, isNew } from '../data/record';
import { startSaving } from '../data/save';
import { Draft } from '../fields/draft';
import { isPrimary } from './address-form';

/** The last of a client's addresses takes the place of the main one, if that is gone. */
export function followMainAddress(
  addresses: readonly Address[],
  before: readonly Address[],
): readonly Address[] {
  const last = addresses.at(-1);
  // Who only takes the mark from an address wants none.
  const isThere = addresses.some(address => isPrimary(address) || isPrimary(getBefore(address)));
  return !last || isThere || !before.some(isPrimary)
    ? addresses
    : [...addresses.slice(0, -1), change(last, { PrimaryInd: 'Y' })];
}

/** A client on its form, with its addresses. */
export class ClientDraft extends Draft<Client> {
  readonly addresses = signal<readonly Address[]>(this.before.claddress);

  /** Whether the back end knows the client already. */
  get isStored(): boolean {
    return !isNew(this.before);
  }

  protected override startSaving() {
    return startSaving<Client>(client => {
      const { claddress: before } = getBefore(client);
      return change(client, { claddress: followMainAddress(client.claddress, before) });
    });
  }

  override read(): Client {
    return change(super.read(), { claddress: this.addresses.value });
  }
}
