import type { Signal } from '@preact/signals';
import { ChevronField } from '../controls/line-fields';
import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Opportunity } from '../data/kinds/opportunities';
import { getFullName } from '../localization/names';
import type { LinkParts } from '../records/details-screen';
import { openList } from './link-list-screen';
import { getLinkLists } from './link-lists';
import { LinkMenu } from './link-menu';
import { getGridDesign, type Parent } from './parent';

/** Lead from a record's details to what is linked to it. */
function LinkRows({ parent }: { parent: Parent }) {
  const shown = getLinkLists(parent)
    .map(list => ({ list, ...getGridDesign(parent, list) }))
    .filter(({ isHidden }) => !isHidden);
  return shown.length > 0 ? (
    <fieldset class="links">
      {shown.map(({ list, caption = list.title }) => (
        <ChevronField
          key={list.item}
          item={list.item}
          label={caption}
          onClick={() => openList({ parent, list })}
        />
      ))}
    </fieldset>
  ) : null;
}

const showList = (parent: Parent, name: string) =>
  openList({ parent, list: getLinkLists(parent).find(list => list.name === name)! });

const linksOf = (parent: Parent): LinkParts => ({
  menu: <LinkMenu parent={parent} then={({ name, endsInList }) => endsInList && showList(parent, name)} />,
  rows: <LinkRows parent={parent} />,
});

export const contactLinks = (record: Signal<Contact>): LinkParts =>
  linksOf({
    record,
    kind: 'Contact',
    area: 'Contacts',
    id: record.value.ContactID,
    name: getFullName(record.value),
  });

export const clientLinks = (record: Signal<Client>): LinkParts =>
  linksOf({
    record,
    kind: 'Client',
    area: 'Clients',
    id: record.value.ClientID,
    name: record.value.Name ?? '',
  });

export const opportunityLinks = (record: Signal<Opportunity>): LinkParts =>
  linksOf({
    record,
    kind: 'Opportunity',
    area: 'Opportunities',
    id: record.value.OpportunityID,
    name: record.value.Name ?? '',
  });
