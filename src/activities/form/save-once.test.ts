/*
 * Loses the answer to a save twice, once when an activity is created and once when it is updated,
 * and checks that the next save sends only what is left. Both halves work on the same activity, so
 * the second builds on the contacts that the first has stored.
 */
import { expect, test } from 'vitest';
import { getContactById, onGetEmployeesLookup } from '../../data/look-ups';
import { change } from '../../data/record';
import { useFirm } from '../../testing';
import { addContact, removeContact } from '../attendees/primary-contacts';
import { createActivity } from './new-activity';
import { saveOnce } from './save-once';

const firm = useFirm();

const loseAnswer = (service: string) =>
  firm().next(service, async proceed => {
    // The request is carried out first, so its effects stay although the caller sees only an
    // error.
    await proceed();
    throw new Error('The line is dead');
  });

test('a save whose answer was lost is carried on by the next one', async () => {
  const invite = async (activity: typeof added, id: string) =>
    addContact(activity, (await getContactById(id))!);
  const getInvited = () =>
    firm()
      .records.activityContacts.filter(({ ActivityID }) => ActivityID === added.ActivityID)
      .map(({ ContactID, PrimaryInd }) => `${ContactID} ${PrimaryInd}`);

  const added = createActivity(await onGetEmployeesLookup('00101'));
  const first = await invite(added, 'F1C1');
  loseAnswer('CreateActivities');
  expect(await saveOnce(first)).toMatchObject({ success: false });
  // This draft still counts as new. Only what saveOnce remembers under its ActivityID makes the
  // next save an update, which must also take out F1C1, stored by the lost one.
  const other = await invite(removeContact(first, first.ContactActivity[0]!), 'F1C2');
  const { success, data: saved } = await saveOnce(change(other, { Location: 'Pier 4' }));
  expect([success, saved.Location, getInvited()]).toEqual([true, 'Pier 4', ['F1C2 Y']]);

  const third = await invite(saved, 'F1C3');
  loseAnswer('UpdateActivities');
  await saveOnce(third);
  await saveOnce(await invite(third, 'F1C4'));
  // F1C3 arrived with the lost update, so only the row of F1C4 may go out.
  const { ContactActivity } = (firm().journal.at(-1)!.body.data as (typeof added)[])[0]!;
  expect(ContactActivity).toMatchObject([{ transType: 'I', ContactID: 'F1C4' }]);
  expect(getInvited()).toEqual(['F1C2 Y', 'F1C3 N', 'F1C4 N']);
});
