import { useEffect } from 'preact/hooks';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import { read } from '../data/back-end';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { RowList, Rows } from '../lists/row-list';
import { SearchField } from '../lists/search-field';
import { formatCompany, formatContactName } from '../localization/names';
import { text } from '../localization/text';
import { settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';
import { openContact } from './contact-details';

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
      <SearchField name="query" item="mainsearch" rows={rows} />
      <RowList rows={rows} draw={drawRow} onPick={openContact} empty={text('crm.contacts.list.NoResult')} />
    </>
  );
}

export const contactList: Screen = { view: 'contactlist', draw: () => <ContactList /> };
