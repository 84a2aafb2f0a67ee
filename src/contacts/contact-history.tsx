import type { Signal } from '@preact/signals';
import { removeHtmlRoleDescription } from '../controls/markup';
import { read } from '../data/back-end';
import { type Activity, activityKind } from '../data/kinds/activities';
import type { Contact } from '../data/kinds/contacts';
import { type Project, projectKind } from '../data/kinds/staff';
import { getLocaleNativeShortDateString } from '../localization/dates';
import { cut, text } from '../localization/text';
import { openLinkList } from '../records/link-list';
import { showVersion1600Features } from '../shell/feature-gates';
import { settings } from '../shell/settings';

/** What has been done with a contact. */

const loadActivities = (id: string | null, page: number) =>
  settings.IsTarvikCRM && showVersion1600Features()
    ? read(activityKind, 'GetActivitiesFromContactByActivityType', {
        ...{ id, activityType: 'Touchpoint' },
        ...{ order: 'StartDate_D|Subject|Notes', page },
      })
    : read(activityKind, 'GetActivitiesFromContact', { id, page });

const drawActivity = ({ StartDate, Subject, Notes }: Activity) => (
  <>
    <b>{Subject}</b>
    <small>{getLocaleNativeShortDateString(StartDate)}</small>
    <small>{cut(removeHtmlRoleDescription(Notes), 45)}</small>
  </>
);

export function activityLinks({ value: { ContactID } }: Signal<Contact>) {
  // The CRM-only edition has another name for them.
  const title = text(
    settings.IsTarvikCRM ? 'crm.commonfields.Touchpoints' : 'crm.commonfields.grids.Activities',
  );
  return {
    item: 'contactInfoActivity',
    label: title,
    grid: 'grdActivity',
    tab: 'activities',
    open: () =>
      openLinkList<Activity>({
        view: 'contactActivityList',
        title,
        load: page => loadActivities(ContactID, page),
        draw: drawActivity,
        empty: text(
          settings.IsTarvikCRM
            ? 'crm.commonfields.grids.records.NoLinkedTouchpoints'
            : 'crm.commonfields.grids.records.NoLinkedActivities',
        ),
      }),
  };
}

export const projectLinks = ({ value: { ContactID } }: Signal<Contact>) => ({
  item: 'contactInfoProjects',
  label: text('common.systemLabel.WBS1s'),
  grid: 'grdProj',
  tab: 'projects',
  open: () =>
    openLinkList<Project>({
      view: 'contactProjectList',
      title: text('common.systemLabel.WBS1s'),
      load: page => read(projectKind, 'GetProjectsFromContact', { id: ContactID, page }),
      draw: ({ Name, WBS1 }) => (
        <>
          <b>{Name}</b>
          <small>{WBS1}</small>
        </>
      ),
      empty: text('crm.commonfields.grids.records.NoLinkedWBS1s'),
    }),
});
