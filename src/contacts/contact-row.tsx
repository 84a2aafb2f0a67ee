import type { Contact } from '../data/kinds/contacts';
import { formatCompany, formatContactName } from '../localization/names';
import { cut } from '../localization/text';

/** A contact in a list: the name, and who that is. Those who aren't known to be there still are grey. */
export function drawContact(contact: Contact) {
  const look = contact.ContactStatus === 'A' ? undefined : 'inactive';
  return (
    <>
      <b class={look}>{formatContactName(contact)}</b>
      <small class={look}>{cut(formatCompany(contact.Title, contact.Company), 40)}</small>
    </>
  );
}
