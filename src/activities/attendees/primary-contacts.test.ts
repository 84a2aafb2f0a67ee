/*
 * Checks the changes to contacts, client and vendor in a short notation. A text is parsed into an
 * activity, one act is applied, and the result is written back as text to be compared, so a case
 * reads as before, act and after. The last test runs the same acts through a draft and looks at
 * the rows that a save would send.
 */
import { expect, test } from 'vitest';
import { type Activity, activityKind } from '../../data/kinds/activities';
import { clientKind } from '../../data/kinds/clients';
import { contactKind } from '../../data/kinds/contacts';
import { lookupKind } from '../../data/kinds/staff';
import { getBefore, readRecord, rebase, writeRecord } from '../../data/record';
import { ActivityDraft } from '../form/activity-draft';
import {
  addGuest,
  bringsOther,
  makePrimary,
  removeContact,
  setClient,
  setContact,
  setVendor,
} from './primary-contacts';

/** "ann@X" works for the client X, "vic@/V" for the vendor V, "sam@" for nobody. A star marks a primary contact. */
function readPerson(text: string) {
  // In "vic@/V*" the groups are the id, the slash, the firm and the star. "sam@" has an empty
  // firm, which becomes a null ClientID, but the type is still that of a client's contact.
  const [, ContactID, vendor, firm, star] = /^(\w+)@(\/?)(\w*)(\*?)$/.exec(text)!;
  const party = vendor ? { Type: 'V', Vendor: firm } : { Type: 'C', ClientID: firm || null };
  const names = { FirstName: ContactID, LastName: 'Lee', FirstLast: `${ContactID} Lee` };
  return {
    ActivityID: 'A1',
    ContactID,
    ...names,
    ...party,
    Company: firm && `${firm} Inc.`,
    PrimaryInd: star ? 'Y' : 'N',
  };
}

const contact = (text: string) => readRecord(contactKind, readPerson(text));

/** "X ann, -: ann@X* bob@Y": the client X with its primary contact, no vendor, and who attends. */
function read(text: string): Activity {
  // A dash matches outside the groups, so "X ann, -: ann@X*" leaves the vendor and its contact
  // undefined. What follows the colon is split at blanks, and nothing there means no guests.
  const [, ClientID, ContactID, Vendor, ContactIDForVendor, guests] =
    /^(?:-|(\w+))(?: (\w+))?, (?:-|(\w+))(?: (\w+))?: ?(.*)$/.exec(text)!;
  return readRecord(activityKind, {
    ActivityID: 'A1',
    ClientID,
    ContactID,
    Vendor,
    ContactIDForVendor,
    ClientName: ClientID && `${ClientID} Inc.`,
    ContactName: ContactID && `${ContactID} Lee`,
    VendorName: Vendor && `${Vendor} Inc.`,
    ActivityContactsRow: guests!.split(' ').filter(Boolean).map(readPerson),
  });
}

function write(activity: Activity): string {
  // Also asserts that the name fits the id: X requires "X Inc.", and no id requires an empty name.
  // Thus each case checks, too, that both were changed together.
  const party = (...[id, name, main]: (string | null)[]) => {
    expect(name ?? '').toBe(id ? `${id} Inc.` : '');
    return [id || '-', main].filter(Boolean).join(' ');
  };
  const { ClientID, ClientName, ContactID, ContactName, Vendor, VendorName, ContactIDForVendor } = activity;
  // Only the client's contact has a name on the activity; for the vendor's there is just the id.
  expect(ContactName ?? '').toBe(ContactID ? `${ContactID} Lee` : '');
  const guests = activity.ContactActivity.map(({ ContactID: id, Type, ClientID, Vendor, PrimaryInd }) =>
    [id, '@', Type === 'V' ? `/${Vendor}` : (ClientID ?? ''), PrimaryInd === 'Y' ? '*' : ''].join(''),
  );
  const client = party(ClientID, ClientName, ContactID);
  return `${client}, ${party(Vendor, VendorName, ContactIDForVendor)}: ${guests.join(' ')}`;
}

/**
 * Guests are compared by identity when one is removed or made primary, so this has to be the
 * object within the activity, not a copy.
 */
const guestOf = (activity: Activity, id: string) =>
  activity.ContactActivity.find(({ ContactID }) => ContactID === id)!;
const client = (ClientID: string) => readRecord(clientKind, { ClientID, Name: `${ClientID} Inc.` });
/**
 * The description equals the company of the vendor's people, by which setVendor recognizes them.
 */
const vendor = (Key: string) => readRecord(lookupKind, { Key, Desc: `${Key} Inc.` });

const acts: Record<string, (activity: Activity, what: string) => Activity> = {
  add: (activity, who) => addGuest(activity, contact(who)),
  primary: (activity, id) => makePrimary(activity, guestOf(activity, id)),
  remove: (activity, id) => removeContact(activity, guestOf(activity, id)),
  client: (activity, id) => setClient(activity, client(id)),
  vendor: (activity, id) => setVendor(activity, vendor(id)),
  contact: (activity, who) => setContact(activity, contact(who)),
};

// In the case of "vendor W", wim is the only guest from W Inc., so the star goes from vic to wim
// and the client's side stays. If nobody of the new client attends, as with cid from Y and "client
// X", the old star and the contact are cleared. But eve stays the contact in "Y eve, -: ", since
// no guest has a star to lose.
test.each([
  // The first one brings the client along; those of others change nothing.
  ['-, -: ', 'add ann@X', 'X ann, -: ann@X*'],
  ['X ann, -: ann@X*', 'add bob@X', 'X ann, -: ann@X* bob@X'],
  ['X, -: ', 'add cid@Y', 'X, -: cid@Y'],
  ['X, -: cid@Y', 'add ann@X', 'X ann, -: cid@Y ann@X*'],
  ['-, -: ', 'add sam@', '- sam, -: sam@*'],
  ['- sam, -: sam@*', 'add ann@X', '- sam, -: sam@* ann@X'],
  ['X ann, -: ann@X*', 'add ann@X', 'X ann, -: ann@X*'],
  ['X ann, -: ann@X*', 'add vic@/V', 'X ann, V vic: ann@X* vic@/V*'],
  ['-, W: ', 'add vic@/V', '-, W: vic@/V'],

  ['X ann, V vic: ann@X* bob@X vic@/V*', 'primary bob', 'X bob, V vic: ann@X bob@X* vic@/V*'],
  ['X ann, V vic: ann@X* cid@Y vic@/V*', 'primary cid', 'Y cid, V vic: ann@X cid@Y* vic@/V*'],
  ['X ann, -: ann@X* sam@', 'primary sam', '- sam, -: ann@X sam@*'],
  ['X ann, V vic: ann@X* vic@/V* wim@/W', 'primary wim', 'X ann, W wim: ann@X* vic@/V wim@/W*'],

  // Who has no primary contact is still the client.
  ['X ann, -: ann@X* bob@X', 'remove ann', 'X, -: bob@X'],
  ['X ann, -: ann@X* bob@X', 'remove bob', 'X ann, -: ann@X*'],
  ['X, V vic: vic@/V*', 'remove vic', 'X, V: '],

  ['Y bob, V vic: ann@X bob@Y* vic@/V*', 'client X', 'X ann, V vic: ann@X* bob@Y vic@/V*'],
  ['X bob, -: ann@X bob@X*', 'client X', 'X bob, -: ann@X bob@X*'],
  ['Y, -: ann@X bob@X cid@Y', 'client X', 'X ann, -: ann@X* bob@X cid@Y'],
  ['Y cid, -: cid@Y*', 'client X', 'X, -: cid@Y'],
  ['Y eve, -: ', 'client X', 'X eve, -: '],
  ['X ann, V vic: ann@X* vic@/V* wim@/W', 'vendor W', 'X ann, W wim: ann@X* vic@/V wim@/W*'],

  ['X ann, V vic: ann@X* vic@/V*', 'contact cid@Y', 'Y cid, V vic: cid@Y*'],
  ['X ann, -: ann@X*', 'contact sam@', 'X sam, -: sam@*'],
])('%s / %s / %s', (before, act, after) => {
  const [name, what] = act.split(' ');
  expect(write(acts[name!]!(read(before), what!))).toBe(after);
});

// Compares the firm of each guest with that of the activity, empty and null being equal. Sam works
// for nobody, which differs from X, so making sam primary would clear the client.
test('whoever would change the client or vendor can be told before', () => {
  const activity = read('X ann, V vic: ann@X* bob@X cid@Y sam@ vic@/V* wim@/W');
  const others = activity.ContactActivity.filter(guest => bringsOther(activity, guest));
  expect(others.map(({ ContactID }) => ContactID)).toEqual(['cid', 'sam', 'wim']);
});

/** What happens to the rows when the activity is saved. */
const sent = (activity: Activity) =>
  (writeRecord(rebase(activity, getBefore(activity))).ContactActivity as Record<string, string>[]).map(
    ({ transType, ContactID, PrimaryInd }) => `${transType} ${ContactID} ${PrimaryInd}`,
  );

// The rows sent depend on the difference from what was read at first, not on the number of acts.
// Ann comes back as primary, because X has no other primary contact by then, and so equals the row
// taken out. Eve was never stored, so inviting and removing her leaves nothing to send.
test('who was taken out and is invited again is neither deleted nor inserted', () => {
  const draft = new ActivityDraft(read('X ann, -: ann@X* bob@X'));
  const attend = (act: string, what: string) => draft.attend(acts[act]!(draft.read(), what));
  attend('remove', 'ann');
  expect(sent(draft.read())).toEqual(['D ann Y']);
  attend('add', 'ann@X');
  expect(sent(draft.read())).toEqual([]);
  attend('add', 'eve@X');
  attend('remove', 'eve');
  expect(sent(draft.read())).toEqual([]);
  attend('contact', 'bob@X');
  expect(sent(draft.read())).toEqual(['U bob Y', 'D ann Y']);
  attend('contact', 'cid@Y');
  attend('contact', 'eve@Y');
  // Cid was only in the draft and leaves no trace. Bob is deleted with the stored N, although he
  // was primary in between.
  expect(sent(draft.read())).toEqual(['I eve Y', 'D ann Y', 'D bob N']);
  expect(draft.read()).toMatchObject({ ClientID: 'Y', ContactID: 'eve', ContactName: 'eve Lee' });
});
