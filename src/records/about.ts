import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Opportunity } from '../data/kinds/opportunities';

interface WayIn {
  /** Whether the user was on the record's details, or in the list of its activities. */
  readonly from: 'details' | 'list';
  /** What the CRM-only edition has in place of activities of all types. */
  readonly type: '' | 'Touchpoint' | 'Milestone';
}

/** The record from which an activity was opened or started: the activity is about it, and stays so. */
export type About = WayIn &
  (
    | { readonly kind: 'Contact'; readonly record: Contact }
    | { readonly kind: 'Client'; readonly record: Client }
    | { readonly kind: 'Opportunity'; readonly record: Opportunity }
  );
