import { type Signal, signal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { ChevronField, ReadOnlyField } from '../controls/fields';
import { removeHtmlRoleDescription } from '../controls/markup';
import { update } from '../data/back-end';
import type { Contact } from '../data/kinds/contacts';
import { change } from '../data/record';
import { checkRolesIfNoAccess } from '../data/rights';
import { PageLink } from '../fields/detail-line';
import { designField, type Field } from '../fields/field';
import { Lines } from '../fields/field-group';
import { editNotes, getNotesTitle } from '../fields/notes-editor';
import { stringLabelReplace } from '../localization/designer';
import { formatCompany } from '../localization/names';
import { cut, type TextKey, text } from '../localization/text';
import { formatAddress, getMapLink, type Place } from '../records/addresses';
import { DetailsScreen, useMayEdit } from '../records/details-screen';
import { AssociateMenu } from '../records/link-list';
import { LinkRows, NoLinksNotice } from '../records/links';
import { getFreedom, type Origin } from '../records/origin';
import { saveAndTell } from '../records/outcome';
import { rememberRecent } from '../records/recent-ids';
import type { Opened } from '../records/record-list';
import { visit } from '../shell/visit';
import { associateEmployee, employeeLinks } from './contact-employees';
import { contactFields } from './contact-fields';
import { editContact } from './contact-form';
import { activityLinks, projectLinks } from './contact-history';
import { associateOpportunity, opportunityLinks } from './contact-opportunities';
import { drawAddress } from './contact-pickers';

const getCaption = (area: string, element: string, key: TextKey) =>
  stringLabelReplace(area, element, text(key));

function Head({ contact }: { contact: Contact }) {
  const { FirstName, MiddleName, LastName, PreferredName, Title, Company, ContactStatus } = contact;
  const status = ContactStatus === 'A' ? 'Active' : ContactStatus === 'I' ? 'Inactive' : '';
  return (
    <header class="head" data-item="nameview">
      <h2>{[FirstName, MiddleName, LastName].filter(Boolean).join(' ')}</h2>
      <p>{formatCompany(Title, Company)}</p>
      {PreferredName && (
        <p>
          {getCaption('Contacts', 'lblPreferred', 'crm.contacts.fields.Preferred')}{' '}
          {getCaption('Clients', 'lblName', 'crm.commonfields.Name')}
          {text('crm.contacts.fields.Is')} <b>{PreferredName}</b>
        </p>
      )}
      <p>
        {getCaption('Contacts', 'lblStatus', 'crm.commonfields.Status')} : {status}
      </p>
    </header>
  );
}

const hasStreet = ({ Address1, Address2, Address3, Address4 }: Place) =>
  Boolean(Address1 || Address2 || Address3 || Address4);

function Addresses({ contact }: { contact: Contact }) {
  const business = contact.claddress[0];
  if (!business && !hasStreet(contact)) return null;
  return (
    <fieldset>
      {business && (
        <ReadOnlyField item="contactDetailsBusiness" label={text('crm.contacts.fields.Business')}>
          <PageLink to={getMapLink(business)}>{drawAddress(business)}</PageLink>
        </ReadOnlyField>
      )}
      {hasStreet(contact) && (
        <ReadOnlyField item="homeaddressview" label={text('crm.contacts.fields.HomeOther')}>
          <PageLink to={getMapLink(contact)}>
            {formatAddress(contact).map((line, i) => (
              <small key={i}>{line}</small>
            ))}
          </PageLink>
        </ReadOnlyField>
      )}
    </fieldset>
  );
}

interface ContactDetailsProps {
  record: Signal<Contact>;
  origin: Origin;
  leave: (isErased: boolean) => void;
}

function ContactDetails({ record, origin, leave }: ContactDetailsProps) {
  const contact = record.value;
  const { hasLinks, hasMenu, canErase, canChange } = getFreedom(origin);
  const mayEdit = useMayEdit('Contacts', contact.ContactID) && canChange;
  const { phones, email, notes } = useMemo(() => {
    const design = (fields: readonly Field[]) => fields.map(field => designField('Contacts', field));
    return {
      phones: design(contactFields.phones),
      email: design(contactFields.email),
      notes: design(contactFields.notes)[0]!,
    };
  }, []);
  const preview = cut(removeHtmlRoleDescription(contact.Memo), 63);

  const edit = async () => {
    const edited = await editContact({ contact, canErase });
    if (edited === 'erased') leave(true);
    else if (edited) record.value = edited;
  };

  const openNotes = () =>
    editNotes(
      {
        title: getNotesTitle('Contacts'),
        html: contact.Memo ?? '',
        isEditable: mayEdit && !notes.isLocked,
      },
      async html => {
        const saved = await saveAndTell(() => update(change(contact, { Memo: html })));
        if (saved) record.value = saved;
        return saved !== undefined;
      },
    );

  return (
    <DetailsScreen
      area="Contacts"
      title={text('common.systemLabel.Contact')}
      customRow={contact.ContactCustomTabFields[0]}
      back={() => leave(false)}
      onEdit={mayEdit ? edit : undefined}
      menu={
        hasMenu && <AssociateMenu associations={[associateEmployee(record), associateOpportunity(record)]} />
      }
    >
      <Head contact={contact} />
      <Lines fields={phones} record={contact} />
      <Lines fields={email} record={contact} />
      {!notes.isHidden && preview && (
        <fieldset>
          <ChevronField item="contactDetailsNotes" label={notes.caption} onClick={openNotes}>
            {preview}
          </ChevronField>
        </fieldset>
      )}
      <Addresses contact={contact} />
      {hasLinks ? (
        <LinkRows
          area="Contacts"
          rows={[activityLinks, projectLinks, opportunityLinks, employeeLinks].map(links => links(record))}
        />
      ) : (
        <NoLinksNotice />
      )}
    </DetailsScreen>
  );
}

/** Shows a contact until the user goes back. Answers with the contact as it is then. */
export async function openContact(contact: Contact, origin: Origin): Promise<Opened<Contact>> {
  if (checkRolesIfNoAccess('Contacts')) return contact;
  if (origin !== 'added') rememberRecent('recentContactIds', contact.ContactID);
  const record = signal(contact);
  const isErased = await visit<boolean>(
    'contactDetails',
    leave => <ContactDetails record={record} origin={origin} leave={leave} />,
    'slideUp',
  );
  return isErased ? 'erased' : record.value;
}
