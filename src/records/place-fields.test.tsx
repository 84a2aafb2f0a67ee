import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { createContact } from '../data/kinds/contacts';
import { Draft } from '../fields/draft';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { showScreen } from '../testing';
import { placeFields } from './place-fields';

test('the lines of an address are told apart by those who only hear them, and written as names', async () => {
  const draft = new Draft(createContact());
  const fields = placeFields('Contacts').map(field => designField('Contacts', field));
  showScreen(() => <FormGroup fields={fields} draft={draft} />);
  await page.getByRole('textbox', { name: 'Street', exact: true }).fill('1 College Green');
  await page.getByRole('textbox', { name: 'Street 3' }).fill('Room 7');
  expect(draft.read()).toMatchObject({ Address1: '1 College Green', Address2: null, Address3: 'Room 7' });
  const field = page.getByRole('textbox', { name: 'Street 3' });
  await expect.element(field).toHaveAttribute('autocapitalize', 'words');
  await expect.element(field).toHaveAttribute('autocorrect', 'off');
  expect(document.querySelectorAll('.field > span')[2]!.textContent).toBe('Street');
});
