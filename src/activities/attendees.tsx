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

/** Who attends: the client's and the vendor's main contacts, the other contacts, the owner, and the rest of us. */
export function getAttendees({ EMActivity, ContactActivity }: Activity): Attendee[] {
  const main = ContactActivity.filter(isPrimary);
  return [
    ...main.filter(({ Type }) => Type !== 'V'),
    ...main.filter(({ Type }) => Type === 'V'),
    ...ContactActivity.filter(contact => !isPrimary(contact)),
    ...EMActivity.filter(isOwner),
    ...EMActivity.filter(employee => !isOwner(employee)),
  ];
}

/** The names in one line; a star marks the owner and the main contacts. A tap on a contact opens it. */
export const AttendeeLine = (props: { activity: Activity; openContact?: (id: string) => void }) => (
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
