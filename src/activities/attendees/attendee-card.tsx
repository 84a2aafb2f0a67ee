import type { Signal } from '@preact/signals';
import { Button } from '../../controls/button';
import { Modal } from '../../controls/modal';
import type { Activity } from '../../data/kinds/activities';
import { Lines } from '../../fields/field-group';
import { formatCompany, getDisplayName } from '../../localization/names';
import { text } from '../../localization/text';
import type { About } from '../../records/about';
import { showMessage } from '../../shell/message-box';
import { getRights } from './attendee-rules';
import type { Attendee } from './attendees';
import { makeOwner, mayRemoveEmployee, removeEmployee } from './owner';
import { bringsOther, makePrimary, removeContact } from './primary-contacts';
import { getReachFields } from './reach-fields';

/** The primary contact works for the activity's client or vendor, so another one can bring another of those along. */
async function confirmOther(before: Activity, after: Activity, party: 'Client' | 'Vendor'): Promise<boolean> {
  const names = [before, after].map(activity => activity[`${party}Name`] || '""');
  const answer = await showMessage({
    text: text(`crm.calendarandactivity.attendees.msg.Change${party}Warning`, names),
    buttons: [
      { id: `change${party}Attendee`, text: text(`crm.calendarandactivity.attendees.msg.Change${party}`) },
      { id: 'cancelChangeClientAttendee', text: text('tarvik.common.Cancel') },
    ],
    escape: 'cancelChangeClientAttendee',
  });
  return answer === `change${party}Attendee`;
}

async function putFirst(activity: Signal<Activity>, person: Attendee): Promise<void> {
  const before = activity.value;
  if (!('ContactID' in person)) {
    activity.value = makeOwner(before, person);
    return;
  }
  const after = makePrimary(before, person);
  const party = person.Type === 'V' ? 'Vendor' : 'Client';
  if (!bringsOther(before, person) || (await confirmOther(before, after, party))) activity.value = after;
}

function remove(activity: Signal<Activity>, person: Attendee): unknown {
  if ('ContactID' in person) activity.value = removeContact(activity.value, person);
  else if (mayRemoveEmployee(activity.value)) activity.value = removeEmployee(activity.value, person);
  else return showMessage({ text: text('crm.calendarandactivity.attendees.msg.RemoveOwnerErrorMsg') });
}

interface CardProps {
  activity: Signal<Activity>;
  person: Attendee;
  about: About | undefined;
  close: () => void;
}

/** Somebody who attends: how to reach them, and what they are to the activity. */
export function AttendeeCard({ activity, person, about, close }: CardProps) {
  const isContact = 'ContactID' in person;
  const { canBeFirst, canBeRemoved } = getRights(person, activity.value, about);
  const name = getDisplayName(person);
  const act = (work: typeof putFirst | typeof remove) => () => {
    close();
    return work(activity, person);
  };
  return (
    <Modal
      view="contactEmpFloatingPnl"
      class="message-box attendee-card"
      title={name}
      cancel={close}
      isLight
      autofocus
    >
      <h2>{name}</h2>
      <p>{formatCompany(person.Title, isContact ? person.Company : null)}</p>
      <Lines fields={getReachFields()} record={person} />
      <footer>
        <Button item="contactMakePrimaryOwner" look="action" disabled={!canBeFirst} onClick={act(putFirst)}>
          {isContact ? 'Make Primary' : 'Make Owner'}
        </Button>
        <Button
          item="contactRemoveFromActivity"
          look="decline"
          disabled={!canBeRemoved}
          onClick={act(remove)}
        >
          Remove from Activity
        </Button>
      </footer>
    </Modal>
  );
}
