/*
 * Takes opportunities through search, reading, editing, creation and deletion, and compares the
 * screen with what reached the firm. openOpportunity and pick do the walking, row and details read
 * the page, and sent reads the requests from the firm's journal. app.firm.records holds the firm's
 * data, which a test changes before it opens a record or reads after a save. refuse builds an
 * answer for firm.next that turns one call down, after which the same step is tried again.
 */
import { expect, test } from 'vitest';
import { configuration } from '../gateway/data/configuration.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

/**
 * A plain string matches a part of the button's name in either case, so several rows may fit and
 * the first one is taken.
 */
const row = (app: App, name: string | RegExp) => app.page.getByRole('button', { name }).first();
const details = (app: App) => app.view('opportunityDetails').innerText();
/**
 * Gives back a function, so a new Response is made when the call comes. The refusal lies in
 * success: false, while the HTTP status is still 200.
 */
const refuse = (message: string) => () => Response.json({ d: { success: false, data: [], message } });

/** What each save of an opportunity sent. */
const sent = (app: App, service = 'UpdateOpportunities') =>
  app.firm.journal
    .filter(call => call.service === service)
    .map(call => (call.body.data as Record<string, never>[])[0]!);

/**
 * Returns as soon as the details view is there. Its lines may still be filling in, so callers poll
 * details for the text they need.
 */
async function openOpportunity(app: App, name: string): Promise<void> {
  await app.open('menuItemOpportunities');
  await app.field('query').fill(name);
  await app.field('query').press('Enter');
  await row(app, name).click();
  await app.sees('opportunityDetails');
}

/** Picks a row of the list that a field opens. */
async function pick(app: App, item: string, name: string): Promise<void> {
  await app.tap(item);
  await app.field('searchQuery').fill(name);
  await app.field('searchQuery').press('Enter');
  // The name has to begin the row, so a row that only mentions it further on is not picked. It
  // goes into the pattern as it is and must not contain characters with a meaning there.
  await row(app, new RegExp(`^${name}`)).click();
}

test('mine, found or opened last: a list keeps its rows while one of them is open', async () => {
  const app = await openMainView();
  await app.open('menuItemOpportunities');
  await expect.poll(() => app.view('opportunityList').innerText()).toContain('type the Pursuit name');
  await app.tap('mineButton');
  await row(app, 'Quay Tower').waitFor();
  // Taken once a row shows, so the last request is the one that mineButton caused.
  const asked = app.firm.journal.filter(({ service }) => service === 'GetOpportunities').at(-1)!;
  expect(asked.body).toMatchObject({ searchType: 'ACTIVE|MY', filter: '' });
  await row(app, 'Harbor Row Ice Rink').click();
  await expect.poll(() => details(app)).toContain('Probability');
  // Probability has already shown by now, so the missing Revenue is not just a view that is still
  // loading.
  expect(await details(app)).not.toContain('Revenue');
  await app.tap('backButton');
  await row(app, 'Quay Tower').waitFor();
  await app.tap('recentButton');
  const rows = app.view('opportunityList').getByRole('listitem');
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('Harbor Row Ice Rink')]);
});

test('a code that has left its list stands for itself, and what reads as nothing has no line until it is chosen', async () => {
  const app = await openMainView();
  const opportunity = app.firm.records.opportunities.find(({ Name }) => Name === 'Warehouse 9 Lofts')!;
  // A blank, null and a paragraph with only a hard space all read as nothing, so Stage, Type and
  // Description get no line. Status is different: its blank shows as Inactive.
  const nothing = { Stage: ' ', OpportunityType: null, Description: '<p>&nbsp;</p>', Status: ' ' };
  Object.assign(opportunity, { ...nothing, Source: 'ZZ' });
  await app.open('menuItemOpportunities');
  await app.tap('allButton');
  await openOpportunity(app, 'Warehouse 9 Lofts');
  await expect.poll(() => details(app)).toMatch(/Source\s+ZZ\s+Status\s+Inactive/);
  expect(await details(app)).not.toMatch(/Stage|Type|Description/);
  await app.tap('edit');
  // The list has to offer ZZ although it is no longer one of the firm's codes. Otherwise saving
  // another field would change the source as well.
  await expect.poll(() => app.field('Source').locator('option:checked').innerText()).toBe('ZZ');
  await app.field('OpportunityType').selectOption('Masterplan');
  await app.tap('save');
  await expect.poll(() => details(app)).toMatch(/Type\s+Masterplan\s+Source\s+ZZ/);
});

test('revenue and its chance make the weighted revenue, and days keep their order', async () => {
  const app = await openMainView();
  await openOpportunity(app, 'Warehouse 9 Lofts');
  await app.tap('edit');
  await app.field('Revenue').fill('$');
  await app.tap('save');
  expect(await app.answer()).toContain("'$' is not a valid entry");
  expect(await app.field('Revenue').inputValue()).toBe('');
  await app.field('Revenue').fill('150.5');
  // Leaving the field formats the amount and works out the weighted revenue: 150.50 at a
  // probability of 50 gives 75.25.
  await app.field('Revenue').press('Tab');
  expect(await app.field('Revenue').inputValue()).toBe('150.50');
  await expect.poll(() => app.item('WeightedRevenue').innerText()).toContain('75.25');

  await app.tap('CloseDate');
  // The opportunity opens on 10 June 2026, so a day in January is refused and the field emptied.
  // 20 June is accepted and makes 10 days open.
  await app.field('CloseDate').fill('2026-01-31');
  expect(await app.answer()).toContain('Close date cannot be less than the open date!');
  expect(await app.field('CloseDate').inputValue()).toBe('');
  await app.field('CloseDate').fill('2026-06-20');
  await expect.poll(() => app.item('DaysOpen').innerText()).toContain('10');
  await app.tap('DoneDateRange');
  await app.tap('OpenDate');
  // With both days emptied Done is disabled, and Cancel brings the earlier range back. The save
  // below therefore still sends 06/10/2026 and 06/20/2026.
  await app.field('OpenDate').fill('');
  await app.field('CloseDate').fill('');
  expect(await app.item('DoneDateRange').isDisabled()).toBe(true);
  await app.tap('CancelDateRange');
  // The firm closes what was saved.
  app.firm.next('GetUpdateSecurity', () => Response.json({ d: false }));
  await app.tap('save');
  await expect.poll(() => details(app)).toMatch(/Weighted\s+Revenue\s+75\.25/);
  await app.item('edit').waitFor({ state: 'detached' });
  expect(sent(app).at(-1)).toMatchObject({
    Revenue: 150.5,
    Probability: 50,
    WeightedRevenue: 75.25,
    OpenDate: '06/10/2026',
    CloseDate: '06/20/2026',
    EstStartDate: expect.stringMatching(/^\d\d\/01\/20/),
    OpportunityClientAssoc: [],
    OpportunityContactAssoc: [],
    OpportunityEMAssoc: [],
  });
});

test('another client asks who owns the opportunity, and Cancel leaves all as it was', async () => {
  const app = await openMainView();
  // This and team read the firm's records at each call, so the same function shows the links
  // before and after a save.
  const linked = () =>
    app.firm.records.opportunityClients
      .filter(({ OpportunityID }) => OpportunityID === 'P2')
      .map(({ ClientID, Role, PrimaryInd }) => [ClientID, Role, PrimaryInd]);
  const team = () =>
    app.firm.records.opportunityEmployees
      .filter(({ OpportunityID }) => OpportunityID === 'P2')
      .map(({ Employee, Role }) => `${Employee}=${Role}`);
  await openOpportunity(app, 'Warehouse 9 Lofts');
  await app.tap('edit');
  // Unless it is known who owns it now, nobody else can.
  app.firm.next('GetOpportunityClientAssoc', () => Promise.reject());
  await pick(app, 'clName', 'Northgate');
  await app.answer('cancel');
  expect(await app.item('clName').innerText()).toContain('Alder & Quay');
  // The failed answer served one call, so now the present owner can be looked up and the question
  // about the role appears.
  await pick(app, 'clName', 'Northgate');
  expect(await app.answer('yes')).toContain("Would you like to assign the 'Owner' role to this Firm");
  await expect.poll(() => app.item('ctName').innerText()).not.toContain(',');
  await app.tap('cancelEdit');
  await expect.poll(() => details(app)).toContain('Alder & Quay');

  await app.tap('edit');
  await pick(app, 'emPrincipal', 'Okafor');
  await app.tap('save');
  await app.sees('opportunityDetails');
  // The yes given before Cancel must leave no trace: after a save that changed only the principal,
  // F1 is still the one linked client and the owner.
  expect(linked()).toEqual([['F1', 'sysOwner', 'Y']]);
  // Employee 00101 stays in the team with a blank role, and exactly one member holds sysPR after
  // the change.
  expect(team()).toEqual(expect.arrayContaining(['00101= ']));
  expect(team().filter(member => member.endsWith('=sysPR'))).toHaveLength(1);

  await app.tap('edit');
  await pick(app, 'clName', 'Northgate');
  await app.answer('no');
  await app.tap('save');
  await expect.poll(() => details(app)).toContain('Northgate');
  // With no as the answer, F9 is linked without a role and F1 remains the owner, but F1 loses its
  // primary mark and F9 does not get it.
  expect(linked()).toEqual([
    ['F1', 'sysOwner', 'N'],
    ['F9', '', 'N'],
  ]);
});

test('a new opportunity is saved before those who are linked to it, and both refusals keep what was typed', async () => {
  const app = await openMainView({
    firm: { configuration: { ...configuration, MultiCurrencyEnabled: 'True' } },
  });
  await app.open('menuItemOpportunities');
  // Makes the recent list the one to come back to, where the new opportunity has to be the only
  // row at the end.
  await app.tap('recentButton');
  await app.tap('add');
  await app.field('Name').fill('Lighthouse Café');
  await expect.poll(() => app.field('CustomCurrencyCode').inputValue()).toBe('USD');
  await pick(app, 'clName', 'Northgate');
  await pick(app, 'ctName', 'Ingrid Solberg');
  await pick(app, 'emPrincipal', 'Halvorsen');
  app.firm.next('CreateOpportunities', refuse('Not today.'));
  await app.tap('save');
  expect(await app.answer()).toContain('Error: Not today.');
  // This save creates the opportunity and fails at the links. The next one must only send the
  // links again: two create calls in all, one refused and one accepted.
  app.firm.next('UpdateOpportunities', refuse('Who is Northgate?'));
  await app.tap('save');
  expect(await app.answer()).toContain('Error: Who is Northgate?');
  await expect.poll(() => app.item('clName').innerText()).toContain('Northgate');
  await app.tap('save');
  await app.sees('opportunityDetails');
  for (const name of ['Lighthouse Café', 'Northgate', 'Solberg', 'Halvorsen']) {
    await expect.poll(() => details(app)).toContain(name);
  }

  const created = sent(app, 'CreateOpportunities');
  expect(created).toHaveLength(2);
  // The links are left out of the create call because they need the OpportunityID, which exists
  // only once the opportunity does. They follow in the update with transType 'I'.
  expect(created[1]).toMatchObject({ Status: 'A', OpportunityClientAssoc: [], OpportunityEMAssoc: [] });
  const { OpportunityID } = app.firm.records.opportunities.at(-1)!;
  const owner = { OpportunityID, Role: 'sysOwner', PrimaryInd: 'Y', transType: 'I' };
  expect(sent(app).at(-1)).toMatchObject({
    OpportunityClientAssoc: [{ ...owner, ClientID: 'F9' }],
    OpportunityContactAssoc: [owner],
    OpportunityEMAssoc: [{ OpportunityID, Employee: '00101', Role: 'sysPR', transType: 'I' }],
  });

  await app.tap('backButton');
  const rows = app.view('opportunityList').getByRole('listitem');
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('Lighthouse Café')]);
});

test('a deleted opportunity is gone from the list, a refused one stays', async () => {
  const app = await openMainView();
  await openOpportunity(app, 'Robot Test Barn');
  await app.tap('edit');
  app.firm.next('DestroyOpportunities', refuse('It has a budget.'));
  await app.tap('erase');
  await app.tap('confirm');
  expect(await app.answer()).toContain('Error: It has a budget.');
  // After the refusal the edit form is still open, so the deletion can be tried again from the
  // same place, and again it has to be confirmed.
  await app.tap('erase');
  await app.tap('confirm');
  await app.sees('opportunityList');
  await row(app, 'Robot Test Barn').waitFor({ state: 'detached' });
});
