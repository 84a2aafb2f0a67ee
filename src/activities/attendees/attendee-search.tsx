/*
 * Finds contacts or employees and adds the one tapped to an activity. Each row found becomes a
 * candidate whose closures know how to test and to extend an activity, so the list, the mark and
 * the tap needn't know which kind of person it is. A tap puts the new activity into the signal
 * passed in, and the marks that read the signal follow.
 */
import { type Signal, useSignal } from '@preact/signals';
import { CircleCheck, CirclePlus } from 'lucide-preact';
import { useEffect, useMemo } from 'preact/hooks';
import { Segments } from '../../controls/segments';
import { read } from '../../data/back-end';
import type { Activity } from '../../data/kinds/activities';
import { type Contact, contactKind } from '../../data/kinds/contacts';
import type { EmployeeLookup } from '../../data/kinds/staff';
import { findEmployeesInOrder } from '../../data/look-ups';
import { RowList, Rows } from '../../lists/row-list';
import { SearchField } from '../../lists/search-field';
import { formatContactName, getDisplayName } from '../../localization/names';
import { text } from '../../localization/text';
import { addEmployee, isAttending } from './owner';
import { addGuest, isInvited } from './primary-contacts';

/** Somebody who can be invited, one of us or not. */
interface Candidate {
  readonly name: string;
  /**
   * Undefined for employees, which leaves out the small text in the row. The check there is for
   * undefined alone, so a contact whose company is null still gets an empty one.
   */
  readonly firm?: string | null;
  readonly attends: (activity: Activity) => boolean;
  /**
   * Gives back the same activity if the person attends already, so a second tap adds nobody twice.
   */
  readonly invite: (activity: Activity) => Activity;
}

/** Contacts are listed by the names by which one calls them. */
const fromContact = (contact: Contact): Candidate => ({
  name: formatContactName({
    FirstName: contact.PreferredName || contact.FirstName,
    MiddleName: null,
    LastName: contact.LastName,
  }),
  firm: contact.Company,
  attends: activity => isInvited(activity, contact),
  invite: activity => addGuest(activity, contact),
});

const fromEmployee = (employee: EmployeeLookup): Candidate => ({
  name: getDisplayName(employee),
  attends: activity => isAttending(activity, employee.Employee),
  invite: activity => addEmployee(activity, employee),
});

const searches = {
  Contacts: async (filter: string, page: number) =>
    (await read(contactKind, 'GetContacts', { filter, page })).map(fromContact),
  Employee: async (filter: string, page: number) =>
    (await findEmployeesInOrder(filter, page)).map(fromEmployee),
};

/** It alone is drawn anew when somebody has been invited. */
const Mark = ({ activity, candidate }: { activity: Signal<Activity>; candidate: Candidate }) =>
  candidate.attends(activity.value) ? (
    <CircleCheck role="img" aria-label="Attends" class="mark" />
  ) : (
    <CirclePlus class="mark" />
  );

/** Finds people, and invites those who are tapped. */
export function AttendeeSearch({ activity }: { activity: Signal<Activity> }) {
  const whom = useSignal<keyof typeof searches>('Contacts');
  // The closure looks up the chosen segment each time it runs. Hence one instance serves both
  // kinds, and the empty dependency list doesn't tie it to the first choice.
  const rows = useMemo(() => new Rows((sought, page) => searches[whom.value](sought, page)), []);
  const draw = (candidate: Candidate) => (
    <>
      <b>{candidate.name}</b>
      {candidate.firm !== undefined && <small>{candidate.firm}</small>}
      <Mark activity={activity} candidate={candidate} />
    </>
  );
  const invite = (candidate: Candidate) => {
    // Starts from what the signal holds at the tap, so several taps in a row build on one another.
    activity.value = candidate.invite(activity.value);
  };
  // Fills the list before anything is typed. The void matters: an effect may return only a cleanup
  // function, not a promise.
  useEffect(() => void rows.search(), [rows]);
  const names = {
    Contacts: text('common.systemLabel.Contacts'),
    Employee: text('common.systemLabel.Employees'),
  };
  return (
    <>
      <Segments
        segments={[
          { value: 'Contacts', item: 'contactSegBtn', text: names.Contacts },
          { value: 'Employee', item: 'employeeSegBtn', text: names.Employee },
        ]}
        value={whom.value}
        onChoose={chosen => {
          // The choice has to be set before the search starts, because the search function reads
          // it.
          whom.value = chosen as keyof typeof searches;
          rows.outdate();
          void rows.search();
        }}
      />
      <SearchField
        name="contactEmpAttendeeSearch"
        item="contactEmpAttendeeSearch"
        label={`${text('common.Search')} ${names[whom.value]}`}
        rows={rows}
      />
      <RowList
        rows={rows}
        draw={draw}
        onPick={invite}
        empty={text('crm.calendarandactivity.attendees.msg.NoMatchingContactOrEmployee')}
      />
    </>
  );
}
