/*
 * Plays through picking an estimated completion day with the date picker of an iPhone. The draft
 * starts on 2090-03-01, so an earlier completion has to bring up a message and a later one must
 * not.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { createOpportunity } from '../data/kinds/opportunities';
import { Draft } from '../fields/draft';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { messages } from '../shell/message-box';
import { pickOnIphone, showScreen } from '../testing';
import { estimateFields } from './date-fields';

test('an iPhone shows today in an empty field, and only what stays there when its picker closes counts', async () => {
  const draft = new Draft(createOpportunity());
  draft.get('EstStartDate').value = '2090-03-01';
  const fields = estimateFields.map(field => designField('Opportunities', field));
  showScreen(() => <FormGroup fields={fields} draft={draft} />);
  await page.getByRole('button', { name: 'Estimated Completion' }).click();
  const day = page.getByLabelText('Estimated Completion').last();
  await expect.element(day).toBeInTheDocument();
  const input = day.element() as HTMLInputElement;

  // Were the passing 2026-01-10 checked as well, it would lie before the start and leave a message
  // behind.
  pickOnIphone(input, '2026-01-10', '2090-03-20');
  expect([input.value, messages.value]).toEqual(['2090-03-20', []]);
  // Its Reset empties the field.
  pickOnIphone(input, '2090-03-21', '');
  await expect.element(day).toHaveValue('');
  // Now the early day is what stays, so the order check empties the field.
  pickOnIphone(input, '2026-01-10');
  expect(messages.value[0]?.text).toContain('cannot be greater than the Estimated Completion');
  expect(input.value).toBe('');
});
