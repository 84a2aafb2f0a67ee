import type { Contact } from '../data/kinds/contacts';
import { formatCompany, formatContactName } from '../localization/names';
import { cut } from '../localization/text';

/** A contact in a list: the name, and who that is. People who are no longer there are grey. */
export function drawContact(contact: Contact) {
  const look = contact.ContactStatus === 'I' ? 'inactive' : undefined;
  return (
    <>
      <b class={look}>{formatContactName(contact)}</b>
      <small class={look}>{cut(formatCompany(contact.Title, contact.Company), 40)}</small>
    </>
  );
}
