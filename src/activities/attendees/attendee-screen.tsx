import { type Signal, signal, useSignal } from '@preact/signals';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { Button } from '../../controls/button';
import { CancelButton, TitleBar } from '../../controls/title-bar';
import type { Activity } from '../../data/kinds/activities';
import { keyOf } from '../../data/record';
import { getFieldDesign } from '../../localization/designer';
import { type TextKey, text } from '../../localization/text';
import type { About } from '../../records/about';
import { useUnsaved } from '../../shell/unsaved';
import { visit } from '../../shell/visit';
import { AttendeeCard } from './attendee-card';
import { AttendeeSearch } from './attendee-search';
import { type Attendee, getAttendees, getMarkedName } from './attendees';

/** As the form calls it. */
const getCaption = (label: string, key: TextKey) =>
  getFieldDesign('Activity', { label }).caption ?? text(key);

const Party = ({ item, label, name }: { item: string; label: string; name: string | null }) => (
  <p data-item={item}>
    <small>{label}</small>
    <span>{name}</span>
  </p>
);

/** A name comes into sight when it is new, and when it has got its star. */
function Name({ person, open }: { person: Attendee; open: () => void }) {
  const line = useRef<HTMLLIElement>(null);
  const name = getMarkedName(person);
  useLayoutEffect(() => line.current!.scrollIntoView({ block: 'nearest' }), [name]);
  return (
    <li ref={line}>
      <Button item="attendee" onClick={open}>
        {name}
      </Button>
    </li>
  );
}

interface ScreenProps {
  activity: Signal<Activity>;
  about: About | undefined;
  leave: (isDone: boolean) => void;
}

function AttendeeScreen({ activity, about, leave }: ScreenProps) {
  const person = useSignal<Attendee | undefined>(undefined);
  const names = useRef<HTMLUListElement>(null);
  useLayoutEffect(() => names.current!.scrollTo({ top: 0 }), []);
  useUnsaved(() => activity.value, []);
  const { ClientID, ClientName, VendorName } = activity.value;
  return (
    <>
      <TitleBar
        title={text('crm.calendarandactivity.fields.Attendees')}
        left={<CancelButton item="btnCancelAttendees" onClick={() => leave(false)} />}
        right={
          <Button item="btnSaveAttendees" look="action" onClick={() => leave(true)}>
            {text('tarvik.common.Done')}
          </Button>
        }
      />
      <div class="attendees">
        <div class="parties">
          <Party
            item="calendaractivityclientname"
            label={getCaption('lblClient', 'common.systemLabel.Client')}
            name={ClientID && ClientName}
          />
          <Party
            item="calendaractivityvendorname"
            label={getCaption('lblVendor', 'common.systemLabel.Vendor')}
            name={VendorName}
          />
        </div>
        <ul
          ref={names}
          data-item="contactEmpList"
          aria-label={text('crm.calendarandactivity.fields.ContactsAndEmployeeAttendees')}
        >
          {getAttendees(activity.value).map(attendee => (
            <Name
              key={keyOf(attendee)}
              person={attendee}
              open={() => {
                person.value = attendee;
              }}
            />
          ))}
        </ul>
      </div>
      <AttendeeSearch activity={activity} />
      {person.value && (
        <AttendeeCard
          activity={activity}
          person={person.value}
          about={about}
          close={() => (person.value = undefined)}
        />
      )}
    </>
  );
}

/** Has the user say who attends. Answers with the activity as it is then, unless the user cancels. */
export async function editAttendees(activity: Activity, about?: About): Promise<Activity | undefined> {
  const copy = signal(activity);
  const isDone = await visit<boolean>('editCalendarTaskActivityAttendees', leave => (
    <AttendeeScreen activity={copy} about={about} leave={leave} />
  ));
  return isDone ? copy.value : undefined;
}
