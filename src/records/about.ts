import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Opportunity } from '../data/kinds/opportunities';

/** What an activity is called: the CRM-only edition has touchpoints and milestones in place of all others. */
export type ActivitySort = 'Activity' | 'Touchpoint' | 'Milestone';

/** The record from which an activity was opened or started: the activity is about it, and stays so. */
export type About = { readonly sort: ActivitySort } & (
  | { readonly kind: 'Contact'; readonly record: Contact }
  | { readonly kind: 'Client'; readonly record: Client }
  | { readonly kind: 'Opportunity'; readonly record: Opportunity }
);
