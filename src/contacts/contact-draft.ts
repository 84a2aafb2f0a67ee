import { signal } from '@preact/signals';
import { type Address, place } from '../data/kinds/addresses';
import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import { change, isNew } from '../data/record';
import { Draft } from '../fields/draft';
import { settings } from '../shell/settings';

/** A contact on its form, with the client that it works for and the client's address at which it does. */
export class ContactDraft extends Draft<Contact> {
  readonly address = signal(this.before.claddress[0]);

  constructor(contact: Contact) {
    super(contact);
    // A new one begins with the country.
    if (isNew(contact)) this.get('Country').value ||= settings.DefaultCountry ?? '';
    else this.suggest('Country', settings.DefaultCountry ?? '');
  }

  setClient({ ClientID, Name }: Client): void {
    this.get('ClientID').value = ClientID ?? '';
    this.get('Company').value = Name ?? '';
    // Who worked for a vendor before is the client's now.
    this.get('Type').value = 'C';
    // Addresses belong to their client.
    this.setAddress(undefined);
  }

  setAddress(address: Address | undefined): void {
    this.get('CLAddress').value = address?.Address ?? '';
    this.address.value = address;
  }

  override read(): Contact {
    // Who fills in a place means the country, too, that the form has filled in.
    const hasPlace = place.some(name => name !== 'Country' && this.isChanged(name) && this.get(name).peek());
    return change(super.read(), {
      claddress: this.address.value ? [this.address.value] : [],
      ...(hasPlace && { Country: this.get('Country').peek() }),
    });
  }
}
