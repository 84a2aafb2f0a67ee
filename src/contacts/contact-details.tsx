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
import { saveAndTell } from '../records/outcome';
import { visit } from '../shell/visit';
import { contactFields } from './contact-fields';
import { editContact } from './contact-form';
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

function ContactDetails({ record, back }: { record: Signal<Contact>; back: () => void }) {
  const contact = record.value;
  const mayEdit = useMayEdit('Contacts', contact.ContactID);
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
    const edited = await editContact({ contact, canErase: true });
    if (edited === 'erased') back();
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
      back={back}
      onEdit={mayEdit ? edit : undefined}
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
    </DetailsScreen>
  );
}

/** Shows a contact until the user goes back. */
export async function openContact(contact: Contact): Promise<void> {
  if (checkRolesIfNoAccess('Contacts')) return;
  const record = signal(contact);
  await visit('contactDetails', back => <ContactDetails record={record} back={back} />, 'slideUp');
}
