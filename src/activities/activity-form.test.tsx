import { beforeEach, expect, test, vi } from 'vitest';
import { read } from '../data/back-end';
import { calendarKind } from '../data/kinds/activities';
import { settings } from '../shell/settings';
import { showScreen, useFirm } from '../testing';
import { editActivity } from './activity-form';

const firm = useFirm();
beforeEach(() => {
  settings.IsTarvikCRM = false;
  showScreen(() => null);
});

const item = <E extends HTMLElement>(name: string) =>
  vi.waitUntil(() => document.querySelector<E>(`[data-item="${name}"]`));
const tap = async (name: string) => (await item(name)).click();

/** Changes a field as the phone's own picker does. */
async function pick(name: string, value: string) {
  const field = await item<HTMLInputElement | HTMLSelectElement>(name);
  field.value = value;
  field.dispatchEvent(new Event('change', { bubbles: true }));
}

/** What a service got last. */
const sent = (service: string) =>
  (
    firm()
      .journal.filter(call => call.service === service)
      .at(-1)?.body.data as Record<string, unknown>[]
  )?.[0];

const findEntry = async (subject: string) =>
  (await read(calendarKind, 'GetCalendar')).find(({ Subject }) => Subject === subject)!;

test('an entry of the calendar is saved whole, and those who attend are not invited again', async () => {
  const stored = firm().records.activities.find(({ Subject }) => Subject === 'Public roof: client review')!;
  const before = { ...stored };
  const edited = editActivity(await findEntry('Public roof: client review'));
  await pick('StartDatePicker', '2026-12-30');
  await pick('Priority', 'High');
  await tap('btnSave');
  expect(await edited).toMatchObject({ ActivityID: before.ActivityID, Priority: 'High', ContactID: 'F1C1' });
  expect(sent('UpdateActivities')).toMatchObject({ transType: 'U', EMActivity: [], ContactActivity: [] });
});
