import { useEffect } from 'preact/hooks';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { text } from '../localization/text';
import { RowList, Rows } from '../records/row-list';
import { formatCompany, formatContactName } from '../records/texts';
import { settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';

/** The tap that leaves the field does its own work first: the busy mask would catch it. */
const searchDelay = 500;

const rows = new Rows((filter, page) =>
  read(contactKind, 'GetContacts', { filter, page, searchType: 'ACTIVEALL' }),
);

const drawRow = (contact: Contact) => (
  <>
    <b>{formatContactName(contact)}</b>
    <small>{formatCompany(contact.Title, contact.Company)}</small>
  </>
);

function ContactList() {
  const { SortName } = settings;
  // The back end sorts, so another order needs other rows.
  useEffect(() => {
    void rows.search();
  }, [SortName]);
  return (
    <>
      <TitleBar title={text('common.systemLabel.Contacts')} left={<SlidingMenuButton />} />
      <input
        class="search"
        type="search"
        name="query"
        data-item="mainsearch"
        placeholder={text('common.Search')}
        aria-label={text('common.Search')}
        onChange={event => {
          const { value } = event.currentTarget;
          setTimeout(() => rows.search(value), searchDelay);
        }}
      />
      <RowList rows={rows} draw={drawRow} empty={text('crm.contacts.list.NoResult')} />
    </>
  );
}

export const contactList: Screen = { view: 'contactlist', draw: () => <ContactList /> };
