import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { createContact } from '../data/kinds/contacts';
import type { CustomRow } from '../data/kinds/custom-rows';
import { getContactById } from '../data/look-ups';
import { change, writeRecord } from '../data/record';
import { save } from '../data/save';
import { messages } from '../shell/message-box';
import { type CustomColumn, settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { showScreen, useFirm } from '../testing';
import { CustomFields, CustomLines, createCustomDraft, getCustomSections } from './custom-fields';
import { checkRequired } from './field';

const firm = useFirm();

/** What a section shows, as "label: value". */
const linesOf = () =>
  [...document.querySelectorAll('.custom .field')].map(line => {
    const [label, value] = ['span', 'output'].map(part => line.querySelector(part)!.textContent);
    return `${label}: ${value}`;
  });

async function readRow(id: string): Promise<CustomRow> {
  const contact = await getContactById(id);
  return contact!.ContactCustomTabFields[0]!;
}

async function openForm(id: string) {
  const row = await readRow(id);
  const draft = createCustomDraft('Contacts', [row], id);
  showScreen(() => (
    <div class="form">
      <CustomFields sections={getCustomSections('Contacts')} draft={draft} />
    </div>
  ));
  return { row, draft };
}

test('every type reads as people write it', async () => {
  const row = await readRow('F7C1');
  showScreen(() => <CustomLines sections={getCustomSections('Contacts')} row={row} />);
  await expect.poll(linesOf).toEqual([
    // The firm's designer calls it so, locks the badge and hides the balance.
    'Known As: Ellie',
    'Best Reached By: Phone',
    'Badge: B-0042',
    'Visits a Year: 7',
    'Budget: 1,234,567.50',
    'Credit Limit: 250,000.00',
    'Holiday Card: Yes',
    'First Met: 3/5/2024',
    'Last Tour: 3/5/2024',
    'Project Page: https://studio.example/brightwater',
    'Façade: Terracotta',
    'Lunch: Anything <spicy>',
    'History: Met at the library opening...',
    'Coordinates: 42.36,-71.05',
    'Owner: Larkspur University',
    'Studio: Boston Healthcare',
    'Assistant: Demir, Yusuf',
    'Tour Guide: Noor Haddad',
    'Showcase: Quay Tower',
    'Surveyor: Zephyr Wind Testing',
    'Met At: Waterfront Symposium',
    'Introduction: Firm Profile',
    'First Lead: Library Board',
    'Scanner: Laser Scanner',
    'Zone: North',
    'Booked To: Consultants',
    `Latest Pursuit: ${firm().records.opportunities[0]!.Name}`,
    'Permit: CR-2024-03: Crane Over Public Way',
  ]);
  expect(document.querySelector('.custom a')!.getAttribute('href')).toBe(
    'https://studio.example/brightwater',
  );
});

test('values that make no sense are shown as they are, and no script address can be opened', async () => {
  const row = await readRow('F7C2');
  showScreen(() => <CustomLines sections={getCustomSections('Contacts')} row={row} />);
  await expect.poll(linesOf).toEqual(
    expect.arrayContaining([
      // It was never set.
      'Holiday Card: No',
      'First Met: ',
      'Project Page: javascript:alert(1)//http://x',
      'Surveyor: gone',
      'History: ',
    ]),
  );
  expect(document.querySelector('.custom a')).toBeNull();
});

test('a form that nobody touches sends everything back as it came', async () => {
  const { row, draft } = await openForm('F7C1');
  await expect.element(page.getByText('Crane Over Public Way')).toBeVisible();
  for (const field of document.querySelectorAll<HTMLElement>('input, select')) {
    field.focus();
    field.blur();
  }
  expect(draft.read()).toBe(row);
});

test('what the user changes is written as the back end wants it', async () => {
  const { row, draft } = await openForm('F7C1');
  await page.getByLabelText('Known As').fill('Nell');
  await page.getByLabelText('Best Reached By').selectOptions('Letter');
  await page.getByLabelText('Budget').fill('99,5');
  await page.getByLabelText('Holiday Card').click();
  await page.getByLabelText('First Met').fill('2025-12-31');
  await page.getByLabelText('Last Tour').fill('');
  const { custGoesBy, custChannel, custBudget, custCard, custMet, custTour, custFacade } = draft.read();
  expect([custGoesBy, custChannel, custBudget, custCard]).toEqual(['Nell', '03', '99.50', 'N']);
  expect([custMet, custTour]).toEqual(['2025-12-31T00:00:00.000Z', null]);
  // It had left its list, and stays.
  expect(custFacade).toBe('Terracotta');
  expect(row.custGoesBy).toBe('Ellie');
});

test.each([
  ['Visits a Year', '11', 'Maximum  Value is 10'],
  ['Visits a Year', '3', 'Minimum Value is 5'],
  ['Visits a Year', '0', 'Minimum Value is 5'],
  ['Project Page', 'studio.example', 'URL is not valid'],
])('%s: %s is refused', async (label, typed, message) => {
  const { draft } = await openForm('F7C1');
  const field = page.getByLabelText(label);
  await field.fill(typed);
  (document.activeElement as HTMLElement).blur();
  await expect.poll(() => messages.value[0]?.text).toBe(message);
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect.element(field).toHaveValue('');
  const { custVisits, custPage } = draft.read();
  expect([custVisits, custPage]).toContain(label === 'Project Page' ? '' : null);
});

test('a record is picked from a list of its kind, and its key is kept', async () => {
  const { draft } = await openForm('F7C1');
  await page.getByRole('button', { name: 'Surveyor' }).click();
  await page.getByText('Acorn Arborists').click();
  // What was picked is heard, too.
  await expect.element(page.getByRole('button', { name: 'Surveyor Acorn Arborists' })).toBeVisible();
  await page.getByRole('button', { name: 'Owner' }).click();
  await page.getByRole('button', { name: 'More...' }).click();
  await page.getByText('Quillfeather Hotels').click();
  expect(draft.read()).toMatchObject({ custSurveyor: '100', custOwner: 'F12' });
});

test.each([
  ['Surveyor', 'Clearwell Lighting Design', { custSurveyor: 'V2' }],
  ['Zone', 'South', { custZone: 'South' }],
  ['Permit', 'Street Closure', { custPermit: 'PM3' }],
])('the list of a %s goes on with its second page', async (name, third, picked) => {
  onTestFinished(() => {
    settings.pageSize = 25;
  });
  settings.pageSize = 2;
  const { draft } = await openForm('F7C1');
  await page.getByRole('button', { name }).click();
  await page.getByRole('button', { name: 'More...' }).click();
  await page.getByText(third).click();
  expect(draft.read()).toMatchObject(picked);
});

test('a record of a long list is searched for', async () => {
  const { draft } = await openForm('F7C1');
  await page.getByRole('button', { name: 'Tour Guide' }).click();
  await expect.element(page.getByText('Tap search and type the Employee name')).toBeVisible();
  await page.getByRole('searchbox').fill('wrona');
  await page.getByRole('heading', { name: 'Tour Guide' }).click();
  await page.getByText('Wrona, Tomasz').click();
  await expect.element(page.getByRole('button', { name: 'Tour Guide' })).toHaveTextContent('Tomasz Wrona');
  expect(draft.read().custGuide).toBe('00007');
});

test('who leaves a list without a pick keeps the record there was', async () => {
  const { draft } = await openForm('F7C1');
  await page.getByRole('button', { name: 'Permit' }).click();
  await expect.element(page.getByRole('heading', { name: 'Building Permits' })).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  expect(draft.read().custPermit).toBe('PM2');
});

test('a list that is only a proposal takes other texts', async () => {
  const { draft } = await openForm('F7C1');
  await page.getByRole('button', { name: 'Lunch' }).click();
  await expect.element(page.getByLabelText('Other')).toHaveValue('Anything <spicy>');
  await page.getByText('Soup').click();
  await expect.element(page.getByRole('button', { name: 'Lunch' })).toHaveTextContent('Soup');
  expect(draft.read().custLunch).toBe('Soup');
});

test('old gateways lack some look-ups, and let nobody write other choices', async () => {
  setServerVersion('1.1.0.0');
  await openForm('F7C1');
  await expect.element(page.getByLabelText('Lunch')).toHaveRole('combobox');
  await expect.element(page.getByRole('button', { name: 'Owner' })).toBeVisible();
  expect(page.getByRole('button', { name: 'Surveyor' }).elements()).toEqual([]);

  settings.CustomColumns = settings.CustomColumns!.filter(({ DataType }) => DataType === 'vendor');
  expect(getCustomSections('Contacts').flatMap(({ fields }) => fields)).toMatchObject([{ isHidden: true }]);
});

test('a memo is edited on a screen of its own', async () => {
  const { draft } = await openForm('F7C1');
  const memo = page.getByRole('button', { name: 'History' });
  await memo.click();
  await page.getByRole('textbox', { name: 'History' }).fill('Likes <timber>');
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.element(memo).toHaveTextContent('Likes <timber>');
  expect(draft.read().custHistory).toBe('<p>Likes &lt;timber&gt;</p>');
});

test('choices that have not come are asked for again with a tap on their field', async () => {
  const channel = settings.CustomColumns!.find(({ Name }) => Name === 'custChannel')!;
  // As in a new configuration: for the former one they may have come.
  settings.CustomColumns = [{ ...channel }];
  firm().next('GetUDFDropDowns', () => Response.json({ d: null }));
  await openForm('F16C1');
  const field = page.getByLabelText('Best Reached By');
  await expect.poll(() => firm().journal.at(-1)!.service).toBe('GetUDFDropDowns');
  await field.click();
  await expect.element(field).toHaveTextContent('Phone');
});

test('what must be filled in is told by its caption; switches never are missing', async () => {
  const { draft } = await openForm('F16C1');
  const fields = getCustomSections('Contacts').flatMap(section => section.fields);
  expect(checkRequired(fields, draft)).toEqual(['Best Reached By is required']);
  draft.get('custChannel').value = '02';
  expect(checkRequired(fields, draft)).toEqual([]);
});

test('a new record begins with the defaults of its day, also those that no screen shows', () => {
  vi.setSystemTime(new Date(2026, 11, 31, 23, 30));
  const [row] = createContact().ContactCustomTabFields;
  vi.useRealTimers();
  expect(row).toMatchObject({
    custOrigin: 'Made on the way',
    custMet: '2026-12-31T00:00:00.000Z',
    custCard: 'Y',
    custBadge: null,
  });
});

test('a new configuration brings new columns, and none leaves no rows', async () => {
  const column = { InfoCenterArea: 'Contacts', Label: 'New', DataType: 'string' } as CustomColumn;
  settings.CustomColumns = [{ ...column, Name: 'custNew' }];
  const before = await getContactById('F7C1');
  expect(before!.ContactCustomTabFields[0]).toEqual(expect.objectContaining({ custNew: null }));
  expect(before!.ContactCustomTabFields[0]).not.toHaveProperty('custGoesBy');
  settings.CustomColumns = undefined;
  expect(writeRecord(createContact())).toMatchObject({ ContactCustomTabFields: [] });
});

test('a record that was read before the firm’s latest column came takes a value for it, and loses none', async () => {
  const contact = (await getContactById('F1C1'))!;
  const column = { ...settings.CustomColumns!.find(({ Name }) => Name === 'custOrigin')!, Name: 'custLater' };
  firm().options.configuration.CustomColumns = settings.CustomColumns = [...settings.CustomColumns!, column];
  const draft = createCustomDraft('Contacts', contact.ContactCustomTabFields, contact.ContactID);
  draft.get('custLater').value = 'Signs';
  const stored = firm().records.contactCustomFields.find(({ ContactID }) => ContactID === 'F1C1')!;
  const before = { ...stored };
  await save(change(contact, { ContactCustomTabFields: [draft.read()] }));
  expect(stored).toEqual({ ...before, custLater: 'Signs' });
});
