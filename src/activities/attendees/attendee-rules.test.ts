import { expect, test } from 'vitest';
import { activityKind } from '../../data/kinds/activities';
import { clientKind } from '../../data/kinds/clients';
import { contactKind } from '../../data/kinds/contacts';
import { opportunityKind } from '../../data/kinds/opportunities';
import { newRecord, readRecord } from '../../data/record';
import type { About } from '../../records/about';
import { getRights } from './attendee-rules';

const from = { sort: 'Activity' } as const;
const ofClient = { ContactID: 'ann', Type: 'C', ClientID: 'X' };
const ofVendor = { ContactID: 'vic', Type: 'V', Vendor: 'V' };
const ways: Record<string, About | undefined> = {
  nowhere: undefined,
  contact: { ...from, kind: 'Contact', record: readRecord(contactKind, ofClient) },
  vendor: { ...from, kind: 'Contact', record: readRecord(contactKind, ofVendor) },
  client: { ...from, kind: 'Client', record: readRecord(clientKind, { ClientID: 'X' }) },
  opportunity: { ...from, kind: 'Opportunity', record: readRecord(opportunityKind, {}) },
};

/** Primary or not, of the activity's client, of another one, and of a vendor; the owner, and another one of us. */
const people = {
  ContactActivity: [
    { ...ofClient, PrimaryInd: 'Y' },
    { ...ofClient, ContactID: 'bob', PrimaryInd: 'N' },
    { ...ofClient, ContactID: 'cid', ClientID: 'Y', PrimaryInd: 'N' },
    { ...ofVendor, PrimaryInd: 'Y' },
    { ...ofVendor, ContactID: 'wim', PrimaryInd: 'N' },
  ],
  EMActivity: [
    { Employee: '1', Owner: 'Y' },
    { Employee: '2', Owner: 'N' },
  ],
};
const old = readRecord(activityKind, {
  ClientID: 'X',
  ActivityContactsRow: people.ContactActivity,
  ActivityAttendeesRow: people.EMActivity,
});
const activities = { adding: newRecord(activityKind, { ...old }), editing: old };

/** "P" where somebody can be made primary or owner, "R" where they can be removed. */
test.each([
  ['nowhere', 'adding', 'R  PR PR R  PR   R  PR'],
  ['contact', 'adding', '-  R  R  R  -    R  PR'],
  ['vendor', 'adding', 'R  PR PR R  -    R  PR'],
  ['client', 'adding', 'R  PR R  R  -    R  PR'],
  ['opportunity', 'adding', '-  PR PR R  PR   R  PR'],
  ['nowhere', 'editing', 'R  PR PR R  PR   R  PR'],
  ['contact', 'editing', '-  PR PR R  PR   R  PR'],
  ['client', 'editing', 'R  PR R  R  R    R  PR'],
  ['opportunity', 'editing', 'R  PR PR R  PR   R  PR'],
] as const)('from %s, %s: %s', (way, mode, expected) => {
  const activity = activities[mode];
  const rights = [...activity.ContactActivity, ...activity.EMActivity].map(person => {
    const { canBeFirst, canBeRemoved } = getRights(person, activity, ways[way]);
    return `${canBeFirst ? 'P' : ''}${canBeRemoved ? 'R' : ''}` || '-';
  });
  expect(rights).toEqual(expected.split(/ +/));
});

test('the contact whose activity it is stays', () => {
  const [ann] = readRecord(activityKind, {
    ActivityContactsRow: [{ ...ofClient, PrimaryInd: 'N' }],
  }).ContactActivity;
  expect(getRights(ann!, old, ways.contact)).toEqual({ canBeFirst: true, canBeRemoved: false });
});
