/*
 * Takes drafts through `save` and looks at both ends: the answer that comes back and the request
 * that the firm's journal noted. The two differ on purpose, as a day reads `2026-03-05T00:00:00`
 * in the answer but goes out as `03/05/2026`.
 */
import { expect, test } from 'vitest';
import { read } from '../data/back-end';
import { activityKind } from '../data/kinds/activities';
import { getOpportunityById } from '../data/look-ups';
import { save } from '../data/save';
import { useFirm } from '../testing';
import { Draft } from './draft';

const firm = useFirm();

const fill = (draft: Draft, values: Record<string, string>) => {
  for (const [name, value] of Object.entries(values)) draft.get(name).value = value;
};
/**
 * The newest request only, and of its data the first record. So it has to be read after the save
 * it is about and before anything else is sent.
 */
const sent = () => (firm().journal.at(-1)!.body.data as Record<string, unknown>[])[0]!;

test('what a form hands over as texts is saved as numbers, days and times', async () => {
  const opportunity = new Draft((await getOpportunityById('P1'))!);
  fill(opportunity, {
    Revenue: '1234.5',
    Probability: '',
    OpenDate: '2026-03-05T00:00:00.000Z',
    CloseDate: '',
  });
  // No nullable fields were named for this draft, so `read()` itself turns no emptied text into
  // null.
  const saved = await save(opportunity.read());
  expect(saved).toMatchObject({ success: true, data: { Revenue: 1234.5, OpenDate: '2026-03-05T00:00:00' } });
  expect(sent()).toMatchObject({
    Revenue: 1234.5,
    Probability: null,
    OpenDate: '03/05/2026',
    CloseDate: null,
  });
  // Dates that nobody touched came in another form than services take.
  expect(sent().EstStartDate).toMatch(/^\d\d\/01\/\d{4}$/);

  const [first] = await read(activityKind, 'GetActivities');
  const activity = new Draft(first!);
  fill(activity, { ReminderUnit: '15', StartDate: '2026-03-05T09:30:00Z', PrivateInd: 'Y' });
  expect(await save(activity.read())).toMatchObject({ success: true, data: { PrivateInd: 'Y' } });
  expect(sent()).toMatchObject({ ReminderUnit: 15, StartDate: '2026-03-05T09:30:00.000' });
});
