/*
 * Describes the lists of activities and projects that belong to a contact or a client. Neither
 * list has an `open`, so their rows can only be read. The service is named after the parent's
 * kind, and for activities it also depends on the edition and the server version.
 */
import { removeHtmlRoleDescription } from '../controls/markup';
import { read } from '../data/back-end';
import { type Activity, activityKind } from '../data/kinds/activities';
import { type Project, projectKind } from '../data/kinds/staff';
import { getLocaleNativeShortDateString } from '../localization/dates';
import { cut, text } from '../localization/text';
import { showVersion1600Features } from '../shell/feature-gates';
import { settings } from '../shell/settings';
import type { LinkList } from './link-list';
import type { LinkParent } from './link-parent';

/** What has been done with a contact or a client. */

const loadActivities = ({ kind, id }: LinkParent, page: number) =>
  settings.IsTarvikCRM && showVersion1600Features()
    ? read(activityKind, `GetActivitiesFrom${kind}ByActivityType`, {
        ...{ id, activityType: 'Touchpoint' },
        ...{ order: 'StartDate_D|Subject|Notes', page },
      })
    : read(activityKind, `GetActivitiesFrom${kind}`, { id, page });

/**
 * The notes are stripped before they are cut, so the limit of 45 applies to what is left to read
 * and not to the raw notes.
 */
const drawActivity = ({ StartDate, Subject, Notes }: Activity) => (
  <>
    <b>{Subject}</b>
    <small>{getLocaleNativeShortDateString(StartDate)}</small>
    <small>{cut(removeHtmlRoleDescription(Notes), 45)}</small>
  </>
);

/**
 * The title and the text for an empty list follow the edition alone; the choice of service in
 * loadActivities needs the version as well.
 */
export function activityLinks(parent: LinkParent): LinkList<Activity> {
  // The CRM-only edition has another name for them.
  const isCrmOnly = settings.IsTarvikCRM;
  return {
    item: 'activitiesLink',
    title: text(isCrmOnly ? 'crm.commonfields.Touchpoints' : 'crm.commonfields.grids.Activities'),
    grid: parent.activityGrid,
    tab: 'activities',
    view: `activitiesFrom${parent.kind}`,
    // Edition and version are looked at again with each page. For a client, the plain case asks
    // GetActivitiesFromClient, the other GetActivitiesFromClientByActivityType.
    load: page => loadActivities(parent, page),
    draw: drawActivity,
    empty: text(
      isCrmOnly
        ? 'crm.commonfields.grids.records.NoLinkedTouchpoints'
        : 'crm.commonfields.grids.records.NoLinkedActivities',
    ),
  };
}

/**
 * Takes the kind and id once, when the list is built. The grid has the same name for both kinds of
 * parent, unlike that of activities, which the parent has to supply.
 */
export const projectLinks = ({ kind, id }: LinkParent): LinkList<Project> => ({
  item: 'projectsLink',
  title: text('common.systemLabel.WBS1s'),
  grid: 'grdProj',
  tab: 'projects',
  view: `projectsFrom${kind}`,
  load: page => read(projectKind, `GetProjectsFrom${kind}`, { id, page }),
  draw: ({ Name, WBS1 }) => (
    <>
      <b>{Name}</b>
      <small>{WBS1}</small>
    </>
  ),
  empty: text('crm.commonfields.grids.records.NoLinkedWBS1s'),
});
