import { Circle, CircleCheck } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { ChevronField, ReadOnlyField } from '../../controls/line-fields';
import type { Activity } from '../../data/kinds/activities';
import { isBlank } from '../../fields/field-group';
import { editNotes, getNotesTitle } from '../../fields/notes-editor';
import { type TextKey, text } from '../../localization/text';
import type { About } from '../../records/about';
import { openByKey } from '../../records/known-kinds';
import { showWholeNotes } from '../../records/notes-field';
import { settings } from '../../shell/settings';
import { AttendeeLine, getAttendees, getNamed } from '../attendees/attendees';
import { getUnit } from '../form/reminder';
import { readType } from '../form/type-field';
import { type DesignArea, getCaption, isHidden, type ShownActivity } from './design';

/** Something that the details of an activity tell, if the activity has it. */
interface ActivityLine {
  readonly item: string;
  /** Absent where the value says it all. */
  readonly label?: TextKey | (() => TextKey);
  /** What the firm's screen designer calls it: that gives it its caption. */
  readonly element?: string;
  /**
   * The elements that hide it where such an activity is designed: firms design the calendar's entries apart. Without
   * them its own element hides it, for all activities at once.
   */
  readonly hiddenBy?: readonly string[];
  /** For what the CRM-only edition has it, which knows touchpoints and milestones; otherwise for neither. */
  readonly crmOnly?: 'Touchpoint' | 'both';
  /** Whether it takes more than one line. */
  readonly isLong?: boolean;
  show(activity: Activity, about?: About): ComponentChild;
  /** Where a tap leads, if it leads anywhere. */
  open?(activity: Activity, about?: About): (() => unknown) | undefined;
}

/** Opens a record that the activity names, unless the activity was opened from there. */
const leadTo =
  (kind: 'Client' | 'Opportunity'): ActivityLine['open'] =>
  ({ [`${kind}ID` as const]: id }, about) =>
    id && about?.kind !== kind ? () => openByKey(kind, id, 'linkList') : undefined;

const fields = 'crm.calendarandactivity.fields';

/** With whom. */
export const peopleLines: readonly ActivityLine[] = [
  {
    item: 'clientInfo',
    label: 'common.systemLabel.Client',
    element: 'lblClient',
    crmOnly: 'Touchpoint',
    show: ({ ClientName }) => ClientName,
    open: leadTo('Client'),
  },
  {
    item: 'vendorInfo',
    label: 'common.systemLabel.Vendor',
    element: 'lblVendor',
    show: ({ VendorName }) => VendorName,
  },
  {
    item: 'empContactInfo',
    label: () => (settings.IsTarvikCRM ? `${fields}.Attendees` : `${fields}.ContactsAndEmployeeAttendees`),
    hiddenBy: ['grdContacts', 'grdAttendees'],
    crmOnly: 'Touchpoint',
    isLong: true,
    show: (activity, about) =>
      getNamed(getAttendees(activity)).length > 0 && (
        <p>
          <AttendeeLine
            activity={activity}
            openContact={about?.kind === 'Contact' ? undefined : id => openByKey('Contact', id, 'linkList')}
          />
        </p>
      ),
  },
];

/** What it is, and what it is about. */
export const matterLines: readonly ActivityLine[] = [
  {
    item: 'typeInfo',
    label: `${fields}.Type`,
    element: 'lblType',
    hiddenBy: ['lblType'],
    show: readType,
  },
  {
    item: 'completionInfo',
    hiddenBy: ['chkComplete'],
    show: ({ CompletionInd }) => (
      <span class="state">
        {CompletionInd === 'Y' ? <CircleCheck /> : <Circle />}
        {text(CompletionInd === 'Y' ? `${fields}.Completed` : `${fields}.NotCompleted`)}
      </span>
    ),
  },
  {
    item: 'priorityInfo',
    label: `${fields}.Priority`,
    element: 'lblPriority',
    hiddenBy: ['lblPriority'],
    show: ({ Priority }) => Priority,
  },
  {
    item: 'opportunityInfo',
    label: 'common.systemLabel.Opportunity',
    element: 'lblOpp',
    crmOnly: 'both',
    show: ({ OppName }) => OppName,
    open: leadTo('Opportunity'),
  },
  {
    item: 'projectInfo',
    label: 'common.systemLabel.WBS1',
    element: 'lblProj',
    show: ({ ProjName }) => ProjName,
  },
  {
    item: 'reminderInfo',
    label: `${fields}.Reminder`,
    element: 'chkReminder',
    show: ({ ReminderInd, ReminderUnit, ReminderMinHrDay }) =>
      ReminderInd === 'Y' &&
      ReminderUnit !== null &&
      `${ReminderUnit} ${getUnit(ReminderMinHrDay)} ${text('common.Before')}`,
  },
];

export const notesLine: ActivityLine = {
  item: 'notesInfo',
  label: 'crm.commonfields.Notes',
  element: 'txtNotes',
  crmOnly: 'both',
  show: ({ Notes }) => showWholeNotes(Notes),
  open:
    ({ Notes }) =>
    () =>
      editNotes({ title: getNotesTitle('Activities'), html: Notes ?? '', isEditable: () => false }),
};

function isShown({ element, hiddenBy, crmOnly }: ActivityLine, area: DesignArea, about?: About): boolean {
  if (settings.IsTarvikCRM && crmOnly !== 'both' && (!crmOnly || crmOnly !== about?.sort)) return false;
  return hiddenBy ? !isHidden(area, ...hiddenBy) : !isHidden('Activity', element!);
}

interface LinesProps extends ShownActivity {
  lines: readonly ActivityLine[];
}

function getLabel({ element, label }: ActivityLine, area: DesignArea): string {
  const key = typeof label === 'function' ? label() : label;
  return (element && getCaption(area, element)) || (key ? text(key) : '');
}

/** Those lines that have something to tell. */
export function ActivityLines({ lines, activity, about, area }: LinesProps) {
  const drawn = lines.flatMap(line => {
    const { item, isLong } = line;
    const children = isShown(line, area, about) && line.show(activity, about);
    if (isBlank(children)) return [];
    const onClick = line.open?.(activity, about);
    const props = { key: item, item, isLong, label: getLabel(line, area), children };
    return [onClick ? <ChevronField {...props} onClick={onClick} /> : <ReadOnlyField {...props} />];
  });
  return drawn.length > 0 ? <fieldset>{drawn}</fieldset> : null;
}
