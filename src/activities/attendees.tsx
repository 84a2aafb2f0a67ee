import { Button } from '../controls/button';
import type { Activity } from '../data/kinds/activities';
import { getDisplayName } from '../localization/names';

type Attendee = Activity['EMActivity'][number] | Activity['ContactActivity'][number];

const isOwner = (attendee: Attendee) => 'Owner' in attendee && attendee.Owner === 'Y';

const isPrimary = (attendee: Attendee) => 'PrimaryInd' in attendee && attendee.PrimaryInd === 'Y';

export const getOwnerName = ({ EMActivity }: Activity) => {
  const owner = EMActivity.find(isOwner);
  return owner ? getDisplayName(owner) : '';
};

/** The main contacts: those of the client, then those of the vendor. */
export function getMainContacts({ ContactActivity }: Activity) {
  const main = ContactActivity.filter(isPrimary);
  return [...main.filter(({ Type }) => Type !== 'V'), ...main.filter(({ Type }) => Type === 'V')];
}

const byName = (one: Attendee, other: Attendee) => getDisplayName(one).localeCompare(getDisplayName(other));

/** Who attends: the main contacts, the other contacts, the owner, and the rest of us. */
export const getAttendees = (activity: Activity): Attendee[] => [
  ...getMainContacts(activity),
  ...activity.ContactActivity.filter(contact => !isPrimary(contact)).sort(byName),
  ...activity.EMActivity.filter(isOwner),
  ...activity.EMActivity.filter(employee => !isOwner(employee)).sort(byName),
];

/** The names in one line; a star marks the owner and the main contacts. A tap on a contact opens it. */
export const AttendeeLine = (props: { activity: Activity; openContact?: (id: string) => unknown }) => (
  <>
    {getAttendees(props.activity).flatMap((attendee, i) => {
      const { openContact } = props;
      const contactId = 'ContactID' in attendee ? attendee.ContactID : null;
      const name = `${getDisplayName(attendee)}${isOwner(attendee) || isPrimary(attendee) ? '*' : ''}`;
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
