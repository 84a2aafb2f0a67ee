import type { Contact } from '../data/kinds/contacts';
import { DesignedLines } from '../fields/field-group';
import { contactLinks } from '../links/record-links';
import { getElementCaption, sayElement } from '../localization/designer';
import { formatCompany } from '../localization/names';
import { text } from '../localization/text';
import { drawAddress, PlaceLine } from '../records/address-text';
import { formatAddress, hasStreet } from '../records/addresses';
import { type DetailsKind, openRecord } from '../records/details-screen';
import type { Origin } from '../records/origin';
import { contactFields, showStatus } from './contact-fields';
import { contactForm } from './contact-form';

function Head({ contact }: { contact: Contact }) {
  const { FirstName, MiddleName, LastName, PreferredName, Title, Company, ContactStatus } = contact;
  return (
    <header class="head">
      <h2>{[FirstName, MiddleName, LastName].filter(Boolean).join(' ')}</h2>
      <p>{formatCompany(Title, Company)}</p>
      {PreferredName && (
        <p>
          {getElementCaption('Contacts', 'lblPreferred', 'crm.contacts.fields.Preferred')}{' '}
          {getElementCaption('Clients', 'lblName', 'crm.commonfields.Name')}
          {text('crm.contacts.fields.Is')} <b>{PreferredName}</b>
        </p>
      )}
      <p>{sayElement('Contacts', 'lblStatus', 'crm.commonfields.Status', showStatus(ContactStatus))}</p>
    </header>
  );
}

function Addresses({ contact }: { contact: Contact }) {
  const business = contact.claddress[0];
  if (!business && !hasStreet(contact)) return null;
  return (
    <fieldset>
      {business && (
        <PlaceLine
          item="contactDetailsBusiness"
          label={text('crm.contacts.fields.Business')}
          place={business}
        >
          {drawAddress(business)}
        </PlaceLine>
      )}
      {hasStreet(contact) && (
        <PlaceLine item="homeaddressview" label={text('crm.contacts.fields.HomeOther')} place={contact}>
          {formatAddress(contact).map((line, i) => (
            <small key={i}>{line}</small>
          ))}
        </PlaceLine>
      )}
    </fieldset>
  );
}

export const contactDetails: DetailsKind<Contact> = {
  view: 'contactDetails',
  title: 'common.systemLabel.Contact',
  form: contactForm,
  notes: contactFields.notes[0],
  draw: contact => (
    <>
      <Head contact={contact} />
      <DesignedLines area="Contacts" fields={contactFields.phones} record={contact} />
      <DesignedLines area="Contacts" fields={contactFields.email} record={contact} />
    </>
  ),
  drawMore: contact => <Addresses contact={contact} />,
  links: contactLinks,
};

export const openContact = (contact: Contact, origin: Origin, fixed?: readonly string[]) =>
  openRecord(contactDetails, contact, origin, fixed);
