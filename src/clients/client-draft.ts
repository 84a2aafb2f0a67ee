import { signal } from '@preact/signals';
import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { change, isNew } from '../data/record';
import { Draft } from '../fields/draft';

/** A client on its form, with its addresses. */
export class ClientDraft extends Draft<Client> {
  readonly addresses = signal<readonly Address[]>(this.before.claddress);

  /** Whether the back end knows the client already. */
  get isStored(): boolean {
    return !isNew(this.before);
  }

  override read(): Client {
    return change(super.read(), { claddress: this.addresses.value });
  }
}
