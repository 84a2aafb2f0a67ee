import { signal } from '@preact/signals';
import type { Address } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import { change, isNew, markChanged } from '../data/record';
import { Draft } from '../fields/draft';

/** A client on its form, with its addresses. */
export class ClientDraft extends Draft<Client> {
  readonly addresses = signal<readonly Address[]>(this.before.claddress);

  /** Whether the back end knows the client already. */
  get isStored(): boolean {
    return !isNew(this.before);
  }

  override read(): Client {
    const client = change(super.read(), { claddress: this.addresses.value });
    // The back end may look at what came with a client only if that has changed itself.
    return this.isStored ? markChanged(client) : client;
  }
}
