import { confirm } from '../controls/messages';
import { type Client, clientContactKind } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import { getContactById } from '../data/look-ups';
import { change, readRecord, withRead } from '../data/record';
import { type SaveResult, save } from '../data/save';
import { getFullName } from '../localization/names';
import { text } from '../localization/text';
import { saveAndTell } from '../records/outcome';
import { linksContactsByClient } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { mayLinksChange, type Parent } from './parent';
import type { Target } from './targets';

/** A contact that leaves another client for this one does so only with the user's yes. */
async function mayLeave(contact: Contact): Promise<boolean> {
  const { ClientID, Company } = contact;
  if (!ClientID) return true;
  const names = ['', getFullName(contact), `${ClientID} - ${Company}`];
  return confirm(text('crm.clients.associations.ContactAlreadyAssociated', names));
}

const isSaved = async (saving: Promise<SaveResult<unknown>>) =>
  (await saveAndTell(saving, 'tarvik.common.Back')) !== undefined;

/**
 * A contact works for one client, so it isn't linked to one but gets it, or with an empty key none. Newer back ends
 * want to hear it of the client.
 */
export async function saveClientOfContact(
  parent: Parent<Client>,
  { keys: { ContactID = null } }: Target,
  isLinked: boolean,
): Promise<boolean | undefined> {
  if (!(await mayLinksChange(parent))) return false;
  // Read as late as can be: one that somebody else has moved meanwhile stays where it is now.
  const contact = await getContactById(ContactID);
  if (!contact) {
    await showMessage({ text: text('common.NoDataFound') });
    return true;
  }
  if ((contact.ClientID === parent.id) === isLinked) return true;
  if (isLinked && !(await mayLeave(contact))) return undefined;
  const ClientID = isLinked ? parent.id : '';
  if (!linksContactsByClient()) {
    // Who worked for a vendor before is the client's now.
    return isSaved(save(change(contact, { ClientID, ...(isLinked && { Type: 'C' }) })));
  }
  const row = readRecord(clientContactKind, { ContactID, ClientID: contact.ClientID });
  const client = withRead(parent.record.value, 'Contacts', [row]);
  return isSaved(save(change(client, { Contacts: [change(row, { ClientID })] })));
}
