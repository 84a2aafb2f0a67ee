import { defineKind, derived, flags, texts } from '../kind';
import type { RecordOf } from '../record';

/** An address is one thing: parts of two would lead nowhere. */
export const place = [
  'Address1',
  'Address2',
  'Address3',
  'Address4',
  'City',
  'State',
  'ZIP',
  'Country',
] as const;

/** An address of a client, known by its name: "Main", "Head office". */
export const addressKind = defineKind({
  service: 'CLAddress',
  together: [place],
  columns: {
    ...texts('ClientID', 'Address'),
    /** The name under which the back end finds an address that is being renamed. */
    _originalValues: derived(({ Address = null }) => ({ Address }), true),
    ...texts(...place),
    ...texts('Phone', 'FAX', 'EMail', 'PhoneFormat', 'FaxFormat', 'TaxCountryCode', 'TaxRegistrationNumber'),
    ...flags('PrimaryInd', 'Billing'),
    ...texts('Accounting', 'Addressee', 'CreateUser', 'CreateDate', 'ModUser', 'ModDate', 'CLAddressID'),
  },
});

export type Address = RecordOf<typeof addressKind>;
