import type { Activity } from '../../data/kinds/activities';
import { isNew } from '../../data/record';
import type { About } from '../../records/about';
import { type Attendee, isFirst } from './attendees';

/** What can be done with somebody who attends. */
interface Rights {
  /** The primary contact, or the owner. */
  readonly canBeFirst: boolean;
  readonly canBeRemoved: boolean;
}

interface Facts {
  readonly isFirst: boolean;
  /** Works for the activity's client. */
  readonly isOfClient: boolean;
  /** Whether the way in began at this contact, and whether it began at one of a vendor. */
  readonly isOrigin: boolean;
  readonly isFromVendor: boolean;
}

type Rule = (facts: Facts) => readonly [canBeFirst: boolean, canBeRemoved: boolean];
/** For the contacts of clients and of vendors. */
type Rules = Readonly<Record<'C' | 'V', Rule>>;

const all: Rule = () => [true, true];

/** By the record that the activity is about. It stays about that, and so does who stands for it. */
const rules: Readonly<Record<About['kind'], Readonly<Record<'adding' | 'editing', Rules>>>> = {
  Contact: {
    adding: {
      C: ({ isFirst, isFromVendor }) => [isFromVendor, isFromVendor || !isFirst],
      V: ({ isFirst }) => [false, isFirst],
    },
    editing: { C: ({ isFirst, isOrigin }) => [true, !isFirst && !isOrigin], V: all },
  },
  Client: {
    adding: { C: ({ isOfClient }) => [isOfClient, true], V: ({ isFirst }) => [false, isFirst] },
    editing: { C: ({ isOfClient }) => [isOfClient, true], V: () => [false, true] },
  },
  Opportunity: {
    adding: { C: ({ isFirst }) => [true, !isFirst], V: all },
    editing: { C: all, V: all },
  },
};

export function getRights(person: Attendee, activity: Activity, about?: About): Rights {
  if (!('ContactID' in person)) return { canBeFirst: !isFirst(person), canBeRemoved: true };
  const origin = about?.kind === 'Contact' ? about.record : undefined;
  const mode = isNew(activity) ? 'adding' : 'editing';
  const rule = about ? rules[about.kind][mode][person.Type === 'V' ? 'V' : 'C'] : all;
  const [canBeFirst, canBeRemoved] = rule({
    isFirst: isFirst(person),
    isOfClient: person.ClientID === activity.ClientID,
    isOrigin: person.ContactID === origin?.ContactID,
    isFromVendor: origin?.Type === 'V',
  });
  return { canBeFirst: canBeFirst && !isFirst(person), canBeRemoved };
}
