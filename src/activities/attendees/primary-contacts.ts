import { type Activity, activityContactKind } from '../../data/kinds/activities';
import type { Client } from '../../data/kinds/clients';
import type { Contact } from '../../data/kinds/contacts';
import type { Lookup } from '../../data/kinds/staff';
import { change, newRecord } from '../../data/record';
import { getFullName } from '../../localization/names';
import { type Guest, isFirst } from './attendees';

/**
 * An activity is with one client and one vendor at most. Of the people of either who attend, one is the primary
 * contact, whom the activity names, too. Each function gives the activity as it is then.
 */
const parties = {
  C: { id: 'ClientID', name: 'ClientName', contact: 'ContactID' },
  V: { id: 'Vendor', name: 'VendorName', contact: 'ContactIDForVendor' },
} as const;

type Party = keyof typeof parties;

const partyOf = ({ Type }: Guest): Party | undefined => (Type === 'C' || Type === 'V' ? Type : undefined);

const setPrimary = (guest: Guest, isIt: boolean) =>
  isIt === isFirst(guest) ? guest : change(guest, { PrimaryInd: isIt ? 'Y' : 'N' });

const getName = (guest?: Guest) => guest?.FirstLast || guest?.Name || '';

/** Back ends write the name of the contact in their own order. On a form it is the one that a pick would give. */
export function nameContact(activity: Activity): Activity {
  const named = activity.ContactActivity.find(({ ContactID }) => ContactID === activity.ContactID);
  return named ? change(activity, { ContactName: getName(named) }) : activity;
}

/** Has one of a party's people be its primary contact, or nobody. */
function choosePrimary(activity: Activity, party: Party, chosen: Guest | undefined): Activity {
  return change(activity, {
    ContactActivity: activity.ContactActivity.map(guest =>
      partyOf(guest) === party ? setPrimary(guest, guest === chosen) : guest,
    ),
    [parties[party].contact]: chosen?.ContactID ?? '',
    ...(party === 'C' && { ContactName: getName(chosen), ContactTitle: chosen?.Title ?? '' }),
  });
}

/** Whether the activity is with another client or vendor as soon as this is the primary contact. */
export function bringsOther(activity: Activity, guest: Guest): boolean {
  const party = partyOf(guest);
  if (!party) return false;
  const { id } = parties[party];
  return (activity[id] ?? '') !== (guest[id] ?? '');
}

export function makePrimary(activity: Activity, guest: Guest): Activity {
  const party = partyOf(guest);
  if (!party) return activity;
  const chosen = choosePrimary(activity, party, guest);
  if (!bringsOther(activity, guest)) return chosen;
  const { id, name } = parties[party];
  return change(chosen, { [id]: guest[id] ?? '', [name]: guest[id] ? guest.Company : '' });
}

const isSame =
  ({ ContactID }: Contact) =>
  (guest: Guest) =>
    guest.ContactID === ContactID;

export const isInvited = ({ ContactActivity }: Activity, contact: Contact) =>
  ContactActivity.some(isSame(contact));

function createGuest({ ActivityID }: Activity, contact: Contact): Guest {
  const { ContactID, FirstName, LastName, EMail, Title, Phone, CellPhone } = contact;
  const { Type, ClientID, Company, Vendor, VendorName } = contact;
  const FirstLast = getFullName(contact);
  const LastFirst = [LastName, FirstName].filter(Boolean).join(', ');
  return newRecord(activityContactKind, {
    ActivityID,
    ContactID,
    PrimaryInd: 'N',
    Name: FirstLast,
    FirstLast,
    LastFirst,
    Email: EMail,
    Title,
    Phone,
    CellPhone,
    Type,
    ClientID,
    Company,
    Vendor,
    VendorName,
  });
}

/** The first one of a client is the primary contact, and brings the client along where there is none. */
export function addGuest(activity: Activity, contact: Contact): Activity {
  if (isInvited(activity, contact)) return activity;
  const guest = createGuest(activity, contact);
  const added = change(activity, { ContactActivity: [...activity.ContactActivity, guest] });
  const party = partyOf(guest);
  if (!party || activity.ContactActivity.some(other => partyOf(other) === party && isFirst(other)))
    return added;
  const { id, name } = parties[party];
  const isFree = !activity[id] && !activity[name];
  return isFree || activity[id] === guest[id] ? makePrimary(added, guest) : added;
}

export function addPrimary(activity: Activity, contact: Contact): Activity {
  const guest = createGuest(activity, contact);
  return makePrimary(change(activity, { ContactActivity: [...activity.ContactActivity, guest] }), guest);
}

/** The activity stays with the client, though nobody is its primary contact any more. */
export function removeContact(activity: Activity, guest: Guest): Activity {
  const party = partyOf(guest);
  const left = activity.ContactActivity.filter(other => other !== guest);
  const changed = change(activity, { ContactActivity: left });
  return party && isFirst(guest) ? choosePrimary(changed, party, undefined) : changed;
}

/** Those of the new party who attend already come first: the one who is primary, or else the first of them. */
function setParty(
  activity: Activity,
  party: Party,
  [id, name]: [id: string | null, name: string | null],
  belongs: (guest: Guest) => boolean,
): Activity {
  const guests = activity.ContactActivity.filter(guest => partyOf(guest) === party);
  const its = guests.filter(belongs);
  const primary = its.find(isFirst) ?? its[0];
  const chosen = primary || guests.some(isFirst) ? choosePrimary(activity, party, primary) : activity;
  return change(chosen, { [parties[party].id]: id, [parties[party].name]: name });
}

export const setClient = (activity: Activity, { ClientID, Name }: Client) =>
  setParty(activity, 'C', [ClientID, Name], guest => guest.ClientID === ClientID);

export const setVendor = (activity: Activity, { Key, Desc }: Lookup) =>
  setParty(activity, 'V', [Key, Desc], guest => guest.Company === Desc);

/** Has a contact be the only one, and the activity be with the contact's client. */
export function setContact(activity: Activity, contact: Contact): Activity {
  const attending = activity.ContactActivity.find(isSame(contact));
  const guest = setPrimary(attending ?? createGuest(activity, contact), true);
  const { ClientID, Company } = contact;
  return change(activity, {
    ContactActivity: [guest],
    ContactID: guest.ContactID,
    ContactName: getFullName(contact),
    ContactTitle: contact.Title,
    ...(ClientID && { ClientID, ClientName: Company }),
  });
}
