import { signal } from '@preact/signals';
import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { change, getBefore, isNew } from '../data/record';
import { startSaving } from '../data/save';
import { Draft } from '../fields/draft';
import { isPrimary } from './address-form';

/** Has the last of a client's addresses be the main one where none is. */
export const withMainAddress = (addresses: readonly Address[]): readonly Address[] =>
  addresses.some(isPrimary)
    ? addresses
    : addresses.map((address, i) =>
        i === addresses.length - 1 ? change(address, { PrimaryInd: 'Y' }) : address,
      );

/** Whichever address is the main one when a client is saved: another one takes its place if that goes. */
function followMainAddress(client: Client): Client {
  const { claddress: before } = getBefore(client);
  const isOneGone = client.claddress.filter(address => !isNew(address)).length < before.length;
  return isOneGone && before.some(isPrimary)
    ? change(client, { claddress: withMainAddress(client.claddress) })
    : client;
}

/** A client on its form, with its addresses. */
export class ClientDraft extends Draft<Client> {
  readonly addresses = signal<readonly Address[]>(this.before.claddress);
  /** The keys of those that have been the main address on this form, the latest first. */
  readonly formerMain: (string | null)[] = [];

  /** Whether the back end knows the client already. */
  get isStored(): boolean {
    return !isNew(this.before);
  }

  protected override startSaving() {
    return startSaving(followMainAddress);
  }

  override read(): Client {
    return change(super.read(), { claddress: this.addresses.value });
  }
}
