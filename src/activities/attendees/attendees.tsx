import { Button } from '../../controls/button';
import type { Activity } from '../../data/kinds/activities';
import { byDisplayName, getDisplayName } from '../../localization/names';

/** One of us, and somebody else, at an activity. */
export type Employee = Activity['EMActivity'][number];
export type Guest = Activity['ContactActivity'][number];
export type Attendee = Employee | Guest;

/** Whether it is the owner or a main contact. */
export const isFirst = (attendee: Attendee) =>
  'ContactID' in attendee ? attendee.PrimaryInd === 'Y' : attendee.Owner === 'Y';

/** Of a contact who is gone nothing is left to be read. */
export const getNamed = <Person extends Attendee>(attendees: Person[]) => attendees.filter(getDisplayName);

/** The name, with a star if it is one of the first. */
export const getMarkedName = (attendee: Attendee) =>
  getDisplayName(attendee) + (isFirst(attendee) ? '*' : '');

export const getOwnerName = ({ EMActivity }: Activity) => {
  const owner = EMActivity.find(isFirst);
  return owner ? getDisplayName(owner) : '';
};

/** The main contacts: those of the client, then those of the vendor. */
export function getMainContacts({ ContactActivity }: Activity) {
  const main = ContactActivity.filter(isFirst);
  return [...main.filter(({ Type }) => Type !== 'V'), ...main.filter(({ Type }) => Type === 'V')];
}

/** Who attends: the main contacts, the other contacts, the owner, and the rest of us. */
export const getAttendees = (activity: Activity): Attendee[] => [
  ...getMainContacts(activity),
  ...activity.ContactActivity.filter(contact => !isFirst(contact)).sort(byDisplayName),
  ...activity.EMActivity.filter(isFirst),
  ...activity.EMActivity.filter(employee => !isFirst(employee)).sort(byDisplayName),
];

/** The names in one line; a star marks the owner and the main contacts. A tap on a contact opens it. */
export const AttendeeLine = (props: { activity: Activity; openContact?: (id: string) => unknown }) => (
  <>
    {getNamed(getAttendees(props.activity)).flatMap((attendee, i) => {
      const { openContact } = props;
      const contactId = 'ContactID' in attendee ? attendee.ContactID : null;
      const name = getMarkedName(attendee);
      return [
        i > 0 && ', ',
        contactId && openContact ? (
          <Button item="attendeesInfoLink" look="link" onClick={() => openContact(contactId)}>
            {name}
          </Button>
        ) : (
          name
        ),
      ];
    })}
  </>
);
