import type { Signal } from '@preact/signals';
import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Opportunity } from '../data/kinds/opportunities';
import type { Links } from '../records/details-screen';
import { contactLinks as contactsOf } from './client-contacts';
import { asClientParent } from './client-parent';
import { asContactParent } from './contact-parent';
import { employeeLinks } from './employee-links';
import { activityLinks, projectLinks } from './history-links';
import { LinkRows } from './link-list';
import { LinkMenu } from './link-menu';
import { opportunityLinks as opportunitiesOf } from './opportunity-links';

export function contactLinks(record: Signal<Contact>): Links {
  const parent = asContactParent(record);
  const lists = [activityLinks, projectLinks, opportunitiesOf, employeeLinks].map(get => get(parent));
  return { menu: <LinkMenu parent={parent} />, rows: <LinkRows parent={parent} lists={lists} /> };
}

export function clientLinks(record: Signal<Client>): Links {
  const parent = asClientParent(record);
  const lists = [
    contactsOf(parent),
    ...[activityLinks, projectLinks, opportunitiesOf, employeeLinks].map(get => get(parent)),
  ];
  return { menu: <LinkMenu parent={parent} />, rows: <LinkRows parent={parent} lists={lists} /> };
}

/** Nothing can be linked to opportunities yet. */
export const opportunityLinks = (_: Signal<Opportunity>): Links => ({ menu: null, rows: null });
