/*
 * Lets a client's contacts be listed, linked, added and unlinked. Picking an existing contact,
 * adding a new one and the action on a listed one all lead to editContactLink, whose form saves or
 * removes the link through setClient. The link itself is nothing but the client key of the
 * contact, so removing it means saving an empty key. The functions answer with booleans that tell
 * their callers whether something came of it.
 */
import { Link2 } from 'lucide-preact';
import { read, update } from '../data/back-end';
import { type Client, clientContactKind } from '../data/kinds/clients';
import { type Contact, contactKind } from '../data/kinds/contacts';
import { getContactsFromClientById } from '../data/look-ups';
import { change, markChanged, readRecord } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { pickOne } from '../lists/pick-one';
import { getFullName } from '../localization/names';
import { text } from '../localization/text';
import { getKind, openByKey } from '../records/known-kinds';
import { saveAndTell } from '../records/outcome';
import { checkIfCU16, showVersion1200Features } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { editLink } from './link-form';
import type { LinkList } from './link-list';
import { getGridDesign, type LinkAction, type LinkParent } from './link-parent';

/** The people who work for a client. A contact has one client, so there is nothing to say about their link. */

const grid = { grid: 'grdCont', tab: 'contacts' };

/** Gives a contact another client, or with an empty one none. Newer back ends want to hear it of the client. */
async function setClient(parent: LinkParent<Client>, contact: Contact, ClientID: string): Promise<boolean> {
  const client = parent.record.value;
  // The workflow is asked about the client even where the contact is what gets saved. A no ends
  // here, before anything is written.
  if (!(await checkWorkFlow(client))) return false;
  // The row holds the new key from the start, so there is no later change to it that would mark
  // it; markChanged does that where the row is sent with the client.
  const row = readRecord(clientContactKind, { ContactID: contact.ContactID, ClientID });
  const changed = checkIfCU16()
    ? change(client, { Contacts: [...client.Contacts, markChanged(row)] })
    : change(contact, { ClientID });
  // Both ways end in the same update, of the client or of the contact. An undefined outcome counts
  // as not saved.
  return (await saveAndTell(update<Client | Contact>(changed), 'tarvik.common.Back')) !== undefined;
}

/** A contact that leaves another client for this one does so only with the user's yes. */
async function mayLeave({ id }: LinkParent, contact: Contact): Promise<boolean> {
  const { ClientID, Company } = contact;
  // Nobody is asked about a contact without a client, or one that is this client's already, since
  // it leaves no one.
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
  // Anything but a yes keeps the contact where it is.
  return answer === 'yes';
}

async function editContactLink(parent: LinkParent<Client>, contact: Contact): Promise<boolean> {
  // Whether the link exists is asked of the back end each time the form opens, not taken from the
  // contact at hand, which may come from a list or have just been added. Finding none makes the
  // form one for a new link.
  const linked = await getContactsFromClientById(parent.id ?? '', contact.ContactID);
  return editLink({
    view: 'contactAssociationFormClient',
    between: [
      [text('common.systemLabel.Client'), parent.name],
      [text('common.systemLabel.Contact'), getFullName(contact)],
    ],
    picked: { kind: 'Contact', id: contact.ContactID },
    isNew: !linked,
    isLocked: getGridDesign('Clients', grid).isLocked,
    // The question comes first: after a no, setClient isn't called and the save answers false.
    save: async () => (await mayLeave(parent, contact)) && setClient(parent, contact, parent.id ?? ''),
    // Removing asks no such question, since the contact goes to no other client.
    remove: () => setClient(parent, contact, ''),
  });
}

async function linkContact(parent: LinkParent<Client>): Promise<boolean> {
  const contact = await pickOne<Contact>('contactsNotOfClient', {
    title: text('common.systemLabel.Contacts'),
    from: {
      load: (filter, page) =>
        read(contactKind, 'GetContactsNotOfClient', { id: parent.id, searchType: 'ALL', filter, page }),
      isTapSpent: true,
    },
    draw: getKind('Contact').draw,
    empty: text('crm.contacts.list.NoResult'),
    // Picking a contact doesn't link it yet. It opens the form, and the form's answer decides
    // whether the pick is accepted.
    accept: contact => editContactLink(parent, contact),
  });
  return contact !== undefined;
}

/** The new contact is the client's from the start. Its link is shown, so that the user sees so and may undo it. */
async function addLinkedContact(parent: LinkParent<Client>): Promise<boolean> {
  const { record, id, name } = parent;
  const contact = await getKind('Contact').add({ ClientID: id, Company: name });
  // The form needs the key of the new contact and a yes from the workflow. Without either it is
  // skipped, and its own answer isn't used.
  if (contact?.ContactID && (await checkWorkFlow(record.value))) await editContactLink(parent, contact);
  // True means that a contact was added, even if its link was not shown or was undone in the form.
  return contact !== undefined;
}

/**
 * Both actions and the list below spread the same grid, which ties them to one grid and tab; a
 * change there moves all three.
 */
export const contactActions: readonly LinkAction<Client>[] = [
  {
    ...grid,
    header: 'CreateNew',
    item: 'createContact',
    text: 'common.systemLabel.Contact',
    adds: 'Contacts',
    run: addLinkedContact,
  },
  {
    ...grid,
    header: 'AssociateExisting',
    item: 'associateContact',
    text: 'common.systemLabel.Contact',
    run: linkContact,
  },
];

/**
 * The feature gate is read when the list is made, and without it the rows have no action to open
 * the form of their link.
 */
export const contactLinks = (parent: LinkParent<Client>): LinkList<Contact> => ({
  ...grid,
  item: 'contactsLink',
  title: text('common.systemLabel.Contacts'),
  view: 'contactsFromClient',
  load: page => read(contactKind, 'GetContactsFromClient', { id: parent.id, page }),
  draw: getKind('Contact').draw,
  empty: text('crm.contacts.list.NoResult'),
  open: ({ ContactID }) => openByKey('Contact', ContactID, 'linkList', ['Company']),
  action: showVersion1200Features()
    ? { icon: <Link2 />, label: 'Association', change: contact => editContactLink(parent, contact) }
    : undefined,
});
