/*
 * Describes the fields of the activity form as data, and decides which of them show and under what
 * rules. getFields builds them in groups from the way in and the types at hand; designGroups
 * passes each through designField and then adapts it to the edition. While the form is open the
 * fields work on its ActivityDraft: some hand it to a picker, others read the whole activity from
 * it. The times also ask it for the type and the reminder to know whether they show.
 */
import { toPlainLine } from '../../data/notes';
import { isNew } from '../../data/record';
import { ChoiceField, toOptions } from '../../fields/choice-field';
import { type DesignedField, designField, type Editing, type Field } from '../../fields/field';
import { drawPicked } from '../../fields/picked';
import { SwitchField } from '../../fields/types';
import { cut, type TextKey, text } from '../../localization/text';
import type { About } from '../../records/about';
import { notesField } from '../../records/notes-field';
import { editAttendees } from '../attendees/attendee-screen';
import { AttendeeLine, getOwnerName } from '../attendees/attendees';
import type { ActivityDraft } from './activity-draft';
import {
  mayPick,
  pickClient,
  pickContact,
  pickOpportunity,
  pickProject,
  pickSubject,
  pickVendor,
} from './activity-pickers';
import { getSort } from './new-activity';
import { getReminder, ReminderField, showReminder } from './reminder';
import { changeHours, momentField } from './time-fields';
import { setAllDay } from './times';
import { isTask, readType, TypeField, type Types } from './type-field';

/**
 * The attendees and the pickers need what only this draft has: attend and the two lists of people.
 * That holds because ActivityForm draws these groups on an ActivityDraft.
 */
interface ActivityEditing extends Editing {
  draft: ActivityDraft;
}

/**
 * A picker writes its choice into the draft itself and resolves to nothing, so the field can't
 * tell a choice from a list that was left. Pickers that don't care for the way in simply leave out
 * the second parameter.
 */
type PickInto = (draft: ActivityDraft, about?: About) => Promise<void>;

const toggle = (name: string, label: TextKey, element: string): Field => ({
  name,
  label,
  element: { label: element, control: element },
  type: 'checkbox',
});

/**
 * The keys of the choices are the codes that the activity stores, and the values are what the user
 * reads. Changing a key therefore changes data, not only the form. The options stand in the order
 * in which they are written.
 */
const choice = (
  name: string,
  label: TextKey,
  element: string,
  choices: Readonly<Record<string, TextKey>>,
): Field => ({
  name,
  label,
  element,
  edit(editing) {
    const options = Object.entries(choices).map(([code, key]) => [code, text(key)] as const);
    return <ChoiceField {...editing} options={toOptions(options)} />;
  },
});

/** Whoever made an activity here owns it, so the firm's words for the owner hold for both. */
const owner = (name: string, label: TextKey): Field => ({
  name,
  label,
  element: 'Owner',
  // The name comes from the activity as it is edited, with its present attendees, and not from a
  // value under this field's name. There is none to edit, so the field is fixed.
  showDraft: (draft: ActivityDraft) => getOwnerName(draft.read()),
  isFixed: () => true,
  needsNothing: (draft: ActivityDraft) => getOwnerName(draft.read()) !== '',
});

const attendees = (about: About | undefined): Field => ({
  name: 'Attendees',
  label: 'crm.calendarandactivity.fields.ContactsAndEmployeeAttendees',
  element: { label: '', control: 'grdAttendees' },
  showDraft: (draft: ActivityDraft) => <AttendeeLine activity={draft.read()} />,
  edit(editing: ActivityEditing) {
    const { draft } = editing;
    // The screen works on what read gives, and the draft changes only when it comes back with a
    // result. Leaving it without one keeps the attendees as they were.
    const pick = async () => {
      const edited = await editAttendees(draft.read(), about);
      if (edited) draft.attend(edited);
    };
    return drawPicked(editing, pick, <AttendeeLine activity={draft.read()} />);
  },
  // One person in either list is enough. Contacts alone will do here; whether an activity may be
  // without an employee is for the form to check on saving.
  needsNothing: ({ employees, contacts }: ActivityDraft) =>
    employees.value.length + contacts.value.length > 0,
});

const allDay: Field = {
  ...toggle('AllDayEventInd', 'crm.calendarandactivity.fields.AllDay', 'chkAllDay'),
  // Only switching it on changes the hours. Switching it off leaves the times as they then are.
  edit: editing => (
    <SwitchField {...editing} onChange={isOn => isOn && changeHours(editing.draft, setAllDay)} />
  ),
};

const reminder: Field = {
  name: 'Reminder',
  label: 'crm.calendarandactivity.fields.Reminder',
  element: { label: 'chkReminder', control: 'chkReminder' },
  showDraft: showReminder,
  edit: editing => <ReminderField {...editing} />,
  needsNothing: draft => getReminder(draft) !== undefined,
};

const notes: Field = {
  ...notesField('Activities', {
    name: 'Notes',
    label: 'crm.calendarandactivity.fields.Notes',
    element: { label: 'txtNotes', control: 'txtNotes' },
  }),
  // The markup goes first, so the limit of 100 counts text that the user reads, and no tag is cut
  // in two.
  show: html => cut(toPlainLine(html), 100),
};

/** All that an activity can have on its form, in groups. */
function getFields(about: About | undefined, types: Types): readonly (readonly Field[])[] {
  // The name does two jobs: it names the field, and mayPick compares it with the fields that the
  // way in fixes. A linked field renamed here alone could be picked where it should stay fixed.
  const picked = (name: string, label: TextKey, element: string, pick: PickInto): Field => ({
    name,
    label,
    element,
    edit: (editing: ActivityEditing) => drawPicked(editing, () => pick(editing.draft, about)),
    // New or not is asked of the activity as it was when the form opened. It matters at a vendor's
    // contact: the client can be picked while adding, but not when editing.
    isFixed: draft => !mayPick(name, about, isNew(draft.before)),
    // Nobody can fill in what follows from the way in.
    needsNothing: draft => !mayPick(name, about, isNew(draft.before)),
  });
  const subject = picked('Subject', 'crm.calendarandactivity.fields.Subject', 'Subject', pickSubject);
  const type: Field = {
    name: 'Type',
    label: 'crm.calendarandactivity.fields.Type',
    element: 'Type',
    isRequired: true,
    showDraft: (draft: ActivityDraft) => readType(draft.read()),
    edit: editing => <TypeField {...editing} types={types} />,
  };
  // This order is the order on the screen in both editions, since designGroups only hides fields.
  // The list for a touchpoint names OppName before StartDatePicker, yet the date comes first, as
  // its group does.
  return [
    [{ ...subject, isRequired: true }, owner('OwnerName', 'crm.calendarandactivity.fields.Owner')],
    [
      picked('ClientName', 'common.systemLabel.Client', 'Client', pickClient),
      picked('VendorName', 'common.systemLabel.Vendor', 'Vendor', pickVendor),
      picked('ContactName', 'common.systemLabel.Contact', 'Contact', pickContact),
    ],
    [attendees(about)],
    [
      { name: 'Location', label: 'crm.calendarandactivity.fields.Location', element: 'Location' },
      toggle('CompletionInd', 'crm.calendarandactivity.fields.Completed', 'chkComplete'),
    ],
    [
      type,
      choice('Priority', 'crm.calendarandactivity.fields.Priority', 'Priority', {
        High: 'crm.calendarandactivity.High',
        Medium: 'crm.calendarandactivity.Medium',
        Low: 'crm.calendarandactivity.Low',
      }),
    ],
    [
      momentField('startDay', {
        name: 'StartDatePicker',
        label: 'crm.calendarandactivity.fields.StartDate',
        element: { label: 'lblStartDate', control: 'txtStartDateTime' },
      }),
      momentField('startTime', {
        name: 'tmStartTime',
        label: 'crm.calendarandactivity.fields.StartTime',
        element: 'StartTime',
        // A task is due on a day. Its time is that of the reminder.
        isShown: draft => !isTask(types, draft.get('Type').value) || getReminder(draft) !== undefined,
      }),
      momentField('endDay', {
        name: 'EndDatePicker',
        label: 'crm.calendarandactivity.fields.EndDate',
        element: { label: 'lblEndDate', control: 'txtEndDateTime' },
      }),
      momentField('endTime', {
        name: 'tmEndTime',
        label: 'crm.calendarandactivity.fields.EndTime',
        element: 'EndTime',
        // Unlike the start time, this stays away from a task even when it has a reminder.
        isShown: draft => !isTask(types, draft.get('Type').value),
      }),
      allDay,
      reminder,
    ],
    [
      picked('OppName', 'common.systemLabel.Opportunity', 'Opp', pickOpportunity),
      picked('ProjName', 'common.systemLabel.WBS1', 'Proj', pickProject),
    ],
    [
      choice('ShowTimeAs', 'crm.calendarandactivity.fields.ShowTimeAs', 'ShowTime', {
        Free: 'crm.calendarandactivity.Free',
        Busy: 'crm.calendarandactivity.Busy',
        Tentative: 'crm.calendarandactivity.Tentative',
        'Out of the office': 'crm.calendarandactivity.OutOfTheOffice',
      }),
      toggle('PrivateInd', 'crm.calendarandactivity.fields.Private', 'chkPrivate'),
    ],
    [notes],
    [owner('txtCreatedBy', 'crm.commonfields.CreatedBy')],
  ];
}

/** What the CRM-only edition shows of it. The full edition shows all but what stands in for the attendees there. */
const shown = {
  Touchpoint: ['ClientName', 'ContactName', 'OppName', 'StartDatePicker', 'Notes', 'txtCreatedBy'],
  Milestone: ['Subject', 'StartDatePicker', 'Notes', 'txtCreatedBy'],
};
/**
 * These two are hidden rather than left out, so the groups have the same fields in either edition.
 */
const notInFullEdition = ['ContactName', 'txtCreatedBy'];

/** The groups of the form, as the edition and the firm want to see them. */
export function designGroups(about: About | undefined, types: Types): readonly (readonly DesignedField[])[] {
  const sort = getSort(about);
  // Hiding only adds up: what is hidden already stays hidden, whatever the edition would show.
  const adapt = (field: DesignedField): DesignedField => {
    const { name } = field;
    // In the full edition captions and required fields stay as designField gives them.
    if (sort === 'Activity') return { ...field, isHidden: field.isHidden || notInFullEdition.includes(name) };
    // Below, the CRM-only edition sets isRequired anew for every field, over the firm's wish and
    // over getFields. Only the subject of a milestone is then required, under the caption of a
    // milestone. A touchpoint requires nothing, not even the subject or type that getFields marks,
    // which it doesn't show.
    const isTitle = sort === 'Milestone' && name === 'Subject';
    return {
      ...field,
      caption: isTitle ? text('crm.commonfields.Milestone') : field.caption,
      isHidden: field.isHidden || !shown[sort].includes(name),
      isRequired: isTitle,
    };
  };
  return getFields(about, types).map(fields => fields.map(field => adapt(designField('Activity', field))));
}
