import { signal } from '@preact/signals';
import { useEffect, useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import { makeRequestCrm } from '../data/request';
import { text } from '../localization/text';
import { settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';

interface Contact {
  ContactID: string;
  FirstName: string | null;
  MiddleName: string | null;
  LastName: string | null;
  Title: string | null;
  Company: string | null;
}

const pages = signal<readonly Contact[][]>([]);
const filter = signal('');

/** The tap that leaves the field does its own work first: the busy mask would catch it. */
const searchDelay = 500;

async function loadPage(page: number): Promise<void> {
  const lastFirst = settings.SortName === 2;
  const rows = await makeRequestCrm<Contact[]>('GetContacts', {
    sessionID: settings.sessionID,
    filter: filter.value.trim(),
    order: lastFirst ? 'LastName, FirstName' : 'FirstName, LastName',
    searchType: 'ACTIVEALL',
    page,
    pagesize: settings.pageSize,
  });
  pages.value = page === 1 ? [rows] : [...pages.value, rows];
}

const Row = ({ contact }: { contact: Contact }) => (
  <li>
    <b>{[contact.FirstName, contact.MiddleName, contact.LastName].filter(Boolean).join(' ')}</b>
    <small>{[contact.Title, contact.Company].filter(Boolean).join(' at ')}</small>
  </li>
);

/** Drawn once: further pages leave it as it is. */
const Page = ({ contacts }: { contacts: readonly Contact[] }) =>
  useMemo(
    () => (
      <ul>
        {contacts.map(contact => (
          <Row key={contact.ContactID} contact={contact} />
        ))}
      </ul>
    ),
    [contacts],
  );

function ContactList() {
  useEffect(() => {
    void loadPage(1);
  }, []);
  const isFull = pages.value.at(-1)?.length === settings.pageSize;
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
          filter.value = event.currentTarget.value;
          setTimeout(() => loadPage(1), searchDelay);
        }}
      />
      <div class="rows">
        {pages.value.map((page, i) => (
          <Page key={i} contacts={page} />
        ))}
        {isFull && (
          <Button item="more" look="link" onClick={() => loadPage(pages.value.length + 1)}>
            {text('common.MoreRecord')}
          </Button>
        )}
      </div>
    </>
  );
}

export const contactList: Screen = { view: 'contactlist', draw: () => <ContactList /> };
