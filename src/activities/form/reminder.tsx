/*
 * Reads, shows and changes the reminder of an activity, which a draft holds in three fields: a
 * switch, a number and a unit. The field's dialog works on a signal of its own, and the draft
 * changes only once the user has answered.
 */
import { signal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { Slots } from '../../controls/slots';
import type { Draft } from '../../fields/draft';
import type { Editing } from '../../fields/field';
import { drawPicked } from '../../fields/picked';
import { text } from '../../localization/text';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { showMessage } from '../../shell/message-box';

/** How long before its start the back end reminds of an activity, in the fields of the record. */
export type Reminder = Readonly<Record<'ReminderUnit' | 'ReminderMinHrDay', string>>;

/**
 * The number is a string, as the slots and the draft use it; a new activity converts it with
 * `Number`.
 */
export const usualReminder: Reminder = { ReminderUnit: '15', ReminderMinHrDay: 'Minutes' };

/** Minutes, where a record names no unit. */
export const getUnit = (unit: string | null) => unit || usualReminder.ReminderMinHrDay;

/**
 * Each name is also that of a draft field, so what is picked can be written back by name.
 */
const slots = [
  { name: 'ReminderUnit', title: 'Number', values: Array.from({ length: 60 }, (_, i) => String(i + 1)) },
  { name: 'ReminderMinHrDay', title: 'Unit', values: ['Minutes', 'Hours', 'Days'] },
];

export function getReminder(draft: Draft): Reminder | undefined {
  const [isOn, ReminderUnit, ReminderMinHrDay] = ['ReminderInd', 'ReminderUnit', 'ReminderMinHrDay'].map(
    name => draft.get(name).value,
  );
  // A number left over from a reminder that was switched off does not count.
  if (isOn !== 'Y' || !ReminderUnit) return undefined;
  return { ReminderUnit, ReminderMinHrDay: getUnit(ReminderMinHrDay!) };
}

/**
 * Without a reminder only the switch changes to N; number and unit stay in the draft, where
 * `getReminder` ignores them.
 */
export function setReminder(draft: Draft, reminder: Partial<Reminder> | undefined): void {
  draft.get('ReminderInd').value = reminder ? 'Y' : 'N';
  for (const [name, value] of Object.entries(reminder ?? {})) draft.get(name).value = value;
}

/**
 * Gives "15 Minutes", for example, or an empty string when no reminder is set.
 */
export function showReminder(draft: Draft): string {
  const { ReminderUnit, ReminderMinHrDay } = getReminder(draft) ?? {};
  return [ReminderUnit, ReminderMinHrDay].filter(Boolean).join(' ');
}

export function ReminderField(editing: Editing) {
  const { draft, field } = editing;
  // A ref outlasts renders, so the warning comes once for as long as the field is mounted.
  const isWarned = useRef(false);
  const pick = async () => {
    if (isGatewayAtLeast('1.6') && !isWarned.current) {
      await showMessage({ text: text('crm.commonfields.messages.DeviceReminderWarningMessage') });
      isWarned.current = true;
    }
    // With no reminder set, the slots open at 15 minutes.
    const picked = signal<Partial<Reminder>>(getReminder(draft) ?? usualReminder);
    const answer = await showMessage({
      title: field.caption,
      text: '',
      buttons: [
        { id: 'done', text: text('tarvik.common.Done') },
        { id: 'clear', text: text('tarvik.picker.Clear') },
        { id: 'cancel', text: text('tarvik.common.Cancel') },
      ],
      content: () => <Slots slots={slots} value={picked} />,
    });
    // Clear passes undefined, which switches the reminder off; Cancel leaves the draft alone.
    if (answer !== 'cancel') setReminder(draft, answer === 'done' ? picked.value : undefined);
  };
  return drawPicked(editing, pick, showReminder(draft));
}
