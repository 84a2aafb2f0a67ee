/*
 * Builds the descriptions of the link lists that a contact, a client or an opportunity shows.
 * getLinkLists takes the builders for the parent's kind, calls them in order and drops those that
 * answer undefined. A description holds names and texts, a loader, a way to draw a row and, for
 * some lists, a way to open one; rows are read only when load is called. The gateway's version and
 * the edition are mostly asked while a description is built, so a description must be built anew
 * to follow a change in them.
 */
import { type ReadRows, read } from '../data/back-end';
import { getReadingTime, hasChangedSince } from '../data/freshness';
import type { Kind } from '../data/kind';
import { type Activity, activityKind } from '../data/kinds/activities';
import { getDay } from '../data/kinds/activity-times';
import { opportunityVendorKind } from '../data/kinds/opportunity-links';
import { type Project, projectKind } from '../data/kinds/staff';
import { toPlainLine } from '../data/notes';
import type { Method } from '../data/parameters';
import type { RecordOf, Tracked } from '../data/record';
import { formatDate } from '../localization/dates';
import { cut, text } from '../localization/text';
import type { ActivitySort } from '../records/about';
import { getKind, openByKey } from '../records/known-kinds';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { settings } from '../shell/settings';
import { openLink } from './link-form';
import { getLinkKind, hasScreens, type LinkedName, plurals } from './link-kinds';
import type { LinkList } from './link-list-screen';
import { getAbout, type Parent } from './parent';

/** Older gateways have some services only without pages: they send everything at once. */
function loadFrom<K extends Kind>(kind: K, service: Method, id: string | null) {
  // A name without the ending, such as "GetProjectsFromContact", is asked page by page on any
  // gateway. Only a paged service on a gateway below 1.2 gets past this line.
  if (!service.endsWith('Paged') || isGatewayAtLeast('1.2')) {
    return { load: (page: number, readBy?: ReadRows) => read(kind, service, { id, page }, readBy) };
  }
  // "GetVendorsFromOpportunityPaged" becomes "GetVendorsFromOpportunity". The cast hides the
  // result from the compiler, so a paged service needs a twin of exactly that name.
  const whole = service.replace('Paged', '') as Method;
  return {
    isWhole: true,
    // The page asked for is ignored: a second call would bring the same rows again, not the next
    // ones. Rows beyond 500 aren't asked for.
    load: (_: number, readBy?: ReadRows) => read(kind, whole, { id, page: 1, pagesize: 500 }, readBy),
  };
}

/** The records of a kind that others can be linked to, and that can be linked from here. */
const recordsOf =
  (name: LinkedName) =>
  (parent: Parent): LinkList<Tracked> => {
    const { tab, grid, listed, fixed } = getLinkKind(parent, name);
    const { kind, service, draw, toTarget } = listed;
    // With the plural "Contacts" and a client as the parent, the item is "contactsLink" and the
    // view "contactsFromClient", while the text keys keep the capital.
    const plural = plurals[name];
    // Without a link form, kinds that have screens still open the record itself; the others then
    // have no way to open a row.
    const link = isGatewayAtLeast('1.2')
      ? (row: Tracked) => openLink(parent, name, toTarget(row))
      : undefined;
    return {
      name,
      tab,
      grid,
      draw,
      item: `${plural.toLowerCase()}Link`,
      title: text(`common.systemLabel.${plural}`),
      view: `${plural.toLowerCase()}From${parent.kind}`,
      ...loadFrom(kind, service, parent.id),
      empty: text(`crm.commonfields.grids.records.NoLinked${plural}`),
      ...(hasScreens(name)
        ? {
            // The key column is the name plus "ID", as in "OpportunityID". A kind with screens
            // must give its targets a key of that form, or undefined is passed on here.
            open: row => openByKey(name, toTarget(row).keys[`${name}ID`]!, 'linkList', fixed),
            openLink: link,
          }
        : { open: link }),
    };
  };

const activityPlurals = {
  Activity: 'Activities',
  Touchpoint: 'Touchpoints',
  Milestone: 'Milestones',
} as const;

/** The CRM-only edition tells touchpoints from milestones, if the gateway does. */
function activitiesOf(name: ActivitySort, parent: Parent): LinkList<Activity> {
  const { kind, id } = parent;
  const plural = activityPlurals[name];
  // An opportunity's activities can be asked by type from 1.5 on, those of contacts and clients
  // from 1.6 on.
  const hasTypes = kind === 'Opportunity' ? isGatewayAtLeast('1.5') : isGatewayAtLeast('1.6');
  const typed = { id, activityType: name, order: 'StartDate_D|Subject|Notes' };
  return {
    name,
    item: name === 'Milestone' ? 'activitiesMileStoneLink' : 'activitiesLink',
    title: text(plural === 'Activities' ? 'crm.commonfields.grids.Activities' : `crm.commonfields.${plural}`),
    // What hides or locks activities is nothing to milestones.
    ...(name !== 'Milestone' && {
      tab: 'activities',
      grid: kind === 'Contact' ? 'grdActivity' : 'OstrelActivitiesGrid',
    }),
    view: `${plural.toLowerCase()}From${kind}`,
    // For a contact's touchpoints, gateway 1.6 is asked "GetActivitiesFromContactByActivityType"
    // and 1.5 "GetActivitiesFromContact". The latter gets neither type nor order, so before 1.5 an
    // opportunity's milestones and touchpoints come from the same request.
    load: (page, readBy) =>
      name !== 'Activity' && hasTypes
        ? read(activityKind, `GetActivitiesFrom${kind}ByActivityType`, { ...typed, page }, readBy)
        : read(activityKind, `GetActivitiesFrom${kind}`, { id, page }, readBy),
    draw: activity => (
      <>
        <b>{activity.Subject}</b>
        <small>{formatDate(getDay(activity))}</small>
        <small>{cut(toPlainLine(activity.Notes), 45)}</small>
      </>
    ),
    empty: text(`crm.commonfields.grids.records.NoLinked${plural}`),
    // The oldest gateways list a contact's activities only to be read.
    open:
      kind === 'Contact' && !isGatewayAtLeast('1.2')
        ? undefined
        : async activity => {
            // Taken before the activity opens, so that whatever is saved while it is open counts
            // as a change.
            const begun = getReadingTime();
            const opened = await getKind('Activity').open(activity, getAbout(parent, name));
            // True if the activity is gone or a change has moved it to another day. A new subject
            // on the same day gives false.
            return opened === 'erased' || (hasChangedSince(begun) && getDay(opened) !== getDay(activity));
          },
  };
}

const activities = (parent: Parent) => activitiesOf(settings.IsTarvikCRM ? 'Touchpoint' : 'Activity', parent);

const milestones = (parent: Parent) => (settings.IsTarvikCRM ? activitiesOf('Milestone', parent) : undefined);

/**
 * Any parent but a contact gets the service for clients, so this builder fits only those two
 * kinds. Rows have no open: they can only be looked at.
 */
const projects = ({ kind, id }: Parent): LinkList<Project> => ({
  name: 'Project',
  item: 'projectsLink',
  title: text('common.systemLabel.WBS1s'),
  tab: 'projects',
  grid: 'grdProj',
  view: `projectsFrom${kind}`,
  ...loadFrom(projectKind, kind === 'Contact' ? 'GetProjectsFromContact' : 'GetProjectsFromClient', id),
  draw: ({ Name, WBS1 }) => (
    <>
      <b>{Name}</b>
      <small>{WBS1}</small>
    </>
  ),
  empty: text('crm.commonfields.grids.records.NoLinkedWBS1s'),
});

/**
 * The service is that of opportunities whatever the parent's kind, so only their lists may use
 * this.
 */
const vendors = ({ kind, id }: Parent): LinkList<RecordOf<typeof opportunityVendorKind>> | undefined =>
  settings.IsTarvikCRM
    ? undefined
    : {
        name: 'Vendor',
        item: 'vendorsLink',
        title: text('common.systemLabel.Vendors'),
        grid: 'grdVendors',
        view: `vendorsFrom${kind}`,
        ...loadFrom(opportunityVendorKind, 'GetVendorsFromOpportunityPaged', id),
        draw: ({ Name }) => <b>{Name}</b>,
        empty: text('crm.commonfields.grids.records.NoLinkedVendors'),
      };

/** In the order of the details. An edition may not have all of them. */
const lists: Readonly<
  Record<Parent['kind'], readonly ((parent: Parent) => LinkList<unknown> | undefined)[]>
> = {
  Contact: [activities, projects, recordsOf('Opportunity'), recordsOf('Employee')],
  Client: [recordsOf('Contact'), activities, projects, recordsOf('Opportunity'), recordsOf('Employee')],
  Opportunity: [
    vendors,
    recordsOf('Contact'),
    milestones,
    activities,
    recordsOf('Client'),
    recordsOf('Employee'),
  ],
};

/**
 * An opportunity gets five lists in either edition: the full one drops the milestones, the
 * CRM-only one the vendors.
 */
export const getLinkLists = (parent: Parent): LinkList<unknown>[] =>
  lists[parent.kind].map(getList => getList(parent)).filter(list => list !== undefined);
