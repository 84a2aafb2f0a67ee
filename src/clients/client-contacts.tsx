/*
 * Links contacts to a client and takes them off again, by changing the one client that a contact
 * names. contactLinks opens the list of linked contacts, and associateContact offers to pick
 * another. Both can lead to editContactLink, whose form saves and removes through setClient, the
 * one place here that writes.
 */
import { Link2 } from 'lucide-preact';
import { read, update } from '../data/back-end';
import type { Client } from '../data/kinds/clients';
import { clientContactKind } from '../data/kinds/clients';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { getContactsFromClientById } from '../data/look-ups';
import { change, markChanged, readRecord } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { pickOne } from '../lists/pick-one';
import { getFullName } from '../localization/names';
import { text } from '../localization/text';
import { getKind } from '../records/known-kinds';
import { editLink } from '../records/link-form';
import { openLinkList } from '../records/link-list';
import type { LinkParent } from '../records/link-parent';
import { type Association, canLink, isGridLocked } from '../records/links';
import { saveAndTell } from '../records/outcome';
import { checkIfCU16, showVersion1200Features } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';

/** The people who work for a client. A contact has one client, so there is nothing to say about their link. */

const grid = { grid: 'grdCont', tab: 'contacts' };

/** Gives a contact another client, or with an empty one none. Newer back ends want to hear it of the client. */
async function setClient(parent: LinkParent<Client>, contact: Contact, ClientID: string): Promise<boolean> {
  const client = parent.record.value;
  if (!(await checkWorkFlow(client))) return false;
  const row = readRecord(clientContactKind, { ContactID: contact.ContactID, ClientID });
  // Where checkIfCU16 holds, the client is saved with one more row in Contacts, marked as changed;
  // otherwise the contact itself is saved with its new ClientID. Unlinking takes the same road
  // with an empty ClientID.
  const changed = checkIfCU16()
    ? change(client, { Contacts: [...client.Contacts, markChanged(row)] })
    : change(contact, { ClientID });
  // Without a record back the save didn't succeed, and the answer is false.
  return (await saveAndTell(update<Client | Contact>(changed), 'tarvik.common.Back')) !== undefined;
}

/** A contact that leaves another client for this one does so only with the user's yes. */
async function mayLeave({ id }: LinkParent, contact: Contact): Promise<boolean> {
  const { ClientID, Company } = contact;
  // A contact without a client, or already with this one, gives nothing up, so nobody is asked.
  if (!ClientID || ClientID === id) return true;
  const names = ['', getFullName(contact), `${ClientID} - ${Company}`];
  const answer = await showMessage({
    title: text('common.login.TarvikOstrel'),
    text: text('crm.clients.associations.ContactAlreadyAssociated', names),
    buttons: [
      { id: 'yes', text: 'Yes' },
      { id: 'no', text: 'No' },
    ],
  });
  // Anything but a tap on Yes counts as no.
  return answer === 'yes';
}

async function editContactLink(parent: LinkParent<Client>, contact: Contact): Promise<boolean> {
  // A contact found among this client's makes the form one for an existing link; otherwise it is
  // for a new one.
  const linked = await getContactsFromClientById(parent.id ?? '', contact.ContactID);
  return editLink({
    view: 'contactAssociationFormClient',
    between: [
      [text('common.systemLabel.Client'), parent.name],
      [text('common.systemLabel.Contact'), getFullName(contact)],
    ],
    isNew: !linked,
    isLocked: isGridLocked('Clients', grid.grid),
    // The question comes before the save: after a No, setClient doesn't run and save answers
    // false.
    save: async () => (await mayLeave(parent, contact)) && setClient(parent, contact, parent.id ?? ''),
    remove: () => setClient(parent, contact, ''),
  });
}

async function linkContact(parent: LinkParent<Client>): Promise<boolean> {
  // Checked before the list opens, so the user doesn't pick a contact in vain; setClient checks
  // again when saving.
  if (!(await checkWorkFlow(parent.record.value))) return false;
  const contact = await pickOne<Contact>('contactsNotOfClient', {
    title: text('common.systemLabel.Contacts'),
    from: {
      load: (filter, page) =>
        read(contactKind, 'GetContactsNotOfClient', { id: parent.id, searchType: 'ALL', filter, page }),
      isTapSpent: true,
    },
    draw: getKind('Contact').draw,
    empty: text('crm.contacts.list.NoResult'),
    accept: contact => editContactLink(parent, contact),
  });
  return contact !== undefined;
}

export const associateContact = (parent: LinkParent<Client>): Association => ({
  item: 'associateContact',
  text: text('common.systemLabel.Contact'),
  isOffered: canLink('Clients', grid),
  link: () => linkContact(parent),
});

export const contactLinks = (parent: LinkParent<Client>) => ({
  ...grid,
  item: 'contactsLink',
  label: text('common.systemLabel.Contacts'),
  open: () =>
    openLinkList<Contact>({
      view: 'contactsFromClient',
      title: text('common.systemLabel.Contacts'),
      load: page => read(contactKind, 'GetContactsFromClient', { id: parent.id, page }),
      draw: getKind('Contact').draw,
      empty: text('crm.contacts.list.NoResult'),
      open: async contact => {
        const { find, open } = getKind('Contact');
        // The contact is looked up by its ID; if find has none, the details open with the list's
        // own row.
        const whole = (await find(contact.ContactID)) ?? contact;
        // Compares by identity: true means that the details gave back something other than the
        // object they were opened with.
        return (await open(whole, 'linked', ['Company'])) !== whole;
      },
      action: showVersion1200Features()
        ? { icon: <Link2 />, label: 'Association', change: contact => editContactLink(parent, contact) }
        : undefined,
      associate: associateContact(parent),
    }),
});
