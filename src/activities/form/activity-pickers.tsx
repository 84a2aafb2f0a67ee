/*
 * Lets the user pick what an activity is about, and writes the choice into its draft. Each picker
 * opens a list, waits, and changes nothing when it is left without a choice. Client, vendor and
 * contact also touch who attends, so they go through a changed copy that draft.attend takes over;
 * subject, opportunity and project just fill in fields. Apart from that, mayPick tells the form
 * which of these fields the way in has fixed.
 */
import { read } from '../../data/back-end';
import { getActivitySubjects } from '../../data/code-lists';
import { reportFailure } from '../../data/failures';
import { type Contact, contactKind } from '../../data/kinds/contacts';
import { type Opportunity, opportunityKind } from '../../data/kinds/opportunities';
import { type Lookup, type Project, projectKind } from '../../data/kinds/staff';
import { findVendors } from '../../data/look-ups';
import { Refused } from '../../data/reply';
import { contains, pickOne } from '../../lists/pick-one';
import { text } from '../../localization/text';
import type { About } from '../../records/about';
import { getKind } from '../../records/known-kinds';
import { pickClient as askForClient } from '../../records/pick-client';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { setClient, setContact, setVendor } from '../attendees/primary-contacts';
import type { ActivityDraft } from './activity-draft';

/** What an activity is about, as its form has it picked. */

type Linked = 'ClientName' | 'VendorName' | 'ContactName' | 'OppName' | 'ProjName';

/** The fields that follow from the record at which the way in began, and stay so. */
function getFixed(about: About, isNew: boolean): readonly Linked[] {
  // An opportunity fixes only itself. Its client can still be changed.
  if (about.kind === 'Client') return ['ClientName'];
  if (about.kind === 'Opportunity') return ['OppName'];
  // Whatever isn't marked V counts as a client's contact, also one without a type.
  if (about.record.Type !== 'V') return ['ContactName', 'ClientName'];
  // At a vendor's contact the user may still say for which client a new activity is. Once it is
  // stored, that is fixed as well.
  return isNew ? ['ContactName', 'VendorName'] : ['ContactName', 'VendorName', 'ClientName'];
}

/**
 * Fields that can't be linked, such as Subject, are never fixed here, and without a way in nothing
 * is. The comparison by some lets any name be asked for, where includes would accept only a linked
 * one.
 */
export const mayPick = (field: string, about: About | undefined, isNew: boolean): boolean =>
  !about || !getFixed(about, isNew).some(name => name === field);

/** Without those of the firm the user can still write one. */
const getSubjects = (isMilestone: boolean) =>
  getActivitySubjects(isMilestone).catch(async failure => {
    // Only a refusal by the back end becomes an empty list. Any other failure goes on to the
    // caller, and no list opens.
    if (!(failure instanceof Refused)) throw failure;
    // Awaited, so that the message is read before the list comes up.
    await reportFailure(failure);
    return [];
  });

export async function pickSubject(draft: ActivityDraft, about?: About): Promise<void> {
  // Milestones have subjects of their own. Without a way in those of the other activities are
  // asked for.
  const subjects = await getSubjects(about?.sort === 'Milestone');
  const subject = draft.get('Subject').value;
  const picked = await pickOne<{ Subject: string }>('taskActivitySubjectLookup', {
    title: text('crm.calendarandactivity.SelectSubject'),
    from: { all: subjects, matches: contains(({ Subject }) => Subject) },
    draw: ({ Subject }) => <b>{Subject}</b>,
    isCurrent: ({ Subject }) => Subject === subject,
    empty: text('crm.calendarandactivity.msg.NoResultSubject'),
    other: {
      text: subject,
      maxLength: 255,
      // An empty text gives no row, so a subject can be replaced here but not emptied.
      toRow: Subject => (Subject ? { Subject } : undefined),
    },
  });
  if (picked) draft.fill({ Subject: picked.Subject });
}

export async function pickClient(draft: ActivityDraft): Promise<void> {
  const client = await askForClient(text('common.systemLabel.Client'));
  // The draft is read only after the choice, so the copy starts from its present state and not
  // from that before the list opened.
  if (client) draft.attend(setClient(draft.read(), client));
}

export async function pickVendor(draft: ActivityDraft): Promise<void> {
  const vendor = await pickOne<Lookup>('taskActivityVendorLookup', {
    title: text('common.systemLabel.Vendor'),
    from: { load: findVendors },
    draw: ({ Desc }) => <b>{Desc}</b>,
    empty: text('crm.commonfields.list.NoResultVendor'),
  });
  if (vendor) draft.attend(setVendor(draft.read(), vendor));
}

/** Who adds an activity to a client or an opportunity looks among the people of the client. */
function findContacts(draft: ActivityDraft, about: About | undefined) {
  // Older gateways are asked for all contacts. So it is at a contact, whose way in has already
  // fixed the field.
  const isOfClient = about && about.kind !== 'Contact' && isGatewayAtLeast('1.2');
  // The client picked on the form goes before the one of the way in: with F3 in the draft and F1
  // in the record, F3 is used. An empty ClientID falls through to the record, and if that has none
  // either, the search is among all contacts. This is settled once, when the list opens, and then
  // holds for each page and filter.
  const id = isOfClient && (draft.get('ClientID').value || about.record.ClientID);
  return (filter: string, page: number) =>
    id
      ? read(contactKind, 'GetContactsFromClientWithFilter', { id, searchType: 'ALL', filter, page })
      : read(contactKind, 'GetContacts', { filter, page });
}

export async function pickContact(draft: ActivityDraft, about?: About): Promise<void> {
  const contact = await pickOne<Contact>('taskActivityContactLookup', {
    title: text('common.systemLabel.Contact'),
    from: { load: findContacts(draft, about) },
    draw: getKind('Contact').draw,
    empty: text('crm.contacts.list.NoResult'),
  });
  // As with the client, the contact isn't just a name to fill in: setContact returns a copy, from
  // which attend takes the people and the linked fields together.
  if (contact) draft.attend(setContact(draft.read(), contact));
}

export async function pickOpportunity(draft: ActivityDraft): Promise<void> {
  const opportunity = await pickOne<Opportunity>('taskActivityOpportunityLookup', {
    title: text('common.systemLabel.Opportunity'),
    from: { load: (filter, page) => read(opportunityKind, 'GetOpportunities', { filter, page }) },
    draw: ({ Name }) => <b>{Name}</b>,
    empty: text('crm.opportunities.list.NoResult'),
  });
  // The ID and the name go in together, so that the form can't show one opportunity and save
  // another.
  if (opportunity) draft.fill({ OpportunityID: opportunity.OpportunityID, OppName: opportunity.Name });
}

export async function pickProject(draft: ActivityDraft): Promise<void> {
  const project = await pickOne<Project>('taskActivityProjectLookup', {
    title: text('common.systemLabel.WBS1'),
    from: { load: (filter, page) => read(projectKind, 'GetProjects', { filter, page }) },
    draw: ({ Name, WBS1 }) => (
      <>
        <b>{Name}</b>
        <small>{WBS1}</small>
      </>
    ),
    empty: text('crm.commonfields.messages.NoMatching') + text('common.systemLabel.WBS1'),
  });
  if (!project) return;
  const { WBS1, Name: ProjName } = project;
  // Phases and tasks belong to their project.
  const isOther = WBS1 !== draft.get('WBS1').value;
  // Picking the same project again keeps its phase and task: from 2020-0015.00 to itself, 01 and
  // 02 stay. Another number sets both to a single blank.
  draft.fill({ WBS1, ProjName, ...(isOther && { WBS2: ' ', WBS3: ' ' }) });
}
