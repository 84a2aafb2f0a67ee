import { expect, test } from 'vitest';
import { configuration, design } from '../gateway/data/configuration.ts';
import { loseAnswer } from '../gateway/firm.ts';
import { type App, openMainView, useBrowser } from './app';

useBrowser();

const lists = {
  Contacts: 'contactlist',
  Clients: 'clientlist',
  Opportunities: 'opportunityList',
};

async function open(app: App, kind: keyof typeof lists, name: string): Promise<void> {
  await app.open(`menuItem${kind}`);
  await app.sees(lists[kind]);
  await app.field('query').fill(name);
  await app.field('query').press('Enter');
  await app.page.getByRole('button', { name }).first().click();
  await app.item('btnMenu').waitFor();
}

/** Picks something from the record's menu, and then from the list that this opens. */
async function associate(app: App, name: string, sought: string): Promise<void> {
  await app.tap('btnMenu');
  await app.tap(`associate${name}`);
  await app.field('searchQuery').fill(sought);
  await app.field('searchQuery').press('Enter');
  await app.page.getByRole('button', { name: sought }).click();
}

const rowOf = (app: App, name: string) =>
  app.page.getByRole('listitem').filter({ has: app.page.getByRole('button', { name }) });

/** Opens the link itself, from the list of what is linked. */
const openLink = (app: App, name: string) => rowOf(app, name).getByLabel('Association').click();

/** What the saves of a kind have said so far of a list of links. */
const sentLinks = (app: App, kind: keyof typeof lists, list: string, ...fields: string[]) =>
  app.firm.journal
    .filter(({ service }) => service === `Update${kind}`)
    .flatMap(({ body }) => (body.data as Record<string, Record<string, unknown>[]>[])[0]![list]!)
    .map(link => ['transType', ...fields].map(field => link[field]));

const refuse = (message: string) => () => Response.json({ d: { success: false, data: [], message } });

test('an opportunity is linked with a role, which changes, and goes again', async () => {
  const app = await openMainView();
  await open(app, 'Contacts', 'Eleanor Brightwater');
  await associate(app, 'Opportunity', 'Canopy Load Study');
  await app.tap('associationDetails');
  await app.sees('opportunityDetails');
  await app.tap('backButton');
  await app.field('Role').selectOption('Decides');
  await app.tap('save');
  await app.sees('contactDetails');

  await app.tap('opportunitiesLink');
  await openLink(app, 'Canopy Load Study');
  // The back end's own code, whatever letters it has.
  await app.field('Role').selectOption('Neighbor');
  const description = 'Signs & pays,\nvia Ann <ann@host.example>';
  await app.field('RoleDescription').fill(description);
  await app.tap('save');
  await openLink(app, 'Canopy Load Study');
  await expect.poll(() => app.field('RoleDescription').inputValue()).toBe(description);
  await app.tap('removeAssociation');
  await app.tap('cancel');
  await app.tap('removeAssociation');
  await app.tap('confirm');
  await app.sees('opportunitiesFromContact');
  await rowOf(app, 'Canopy Load Study').waitFor({ state: 'detached' });
  expect(sentLinks(app, 'Contacts', 'OpportunityContactAssoc', 'Role', 'RoleDescription')).toEqual([
    ['I', 'DEC', ''],
    ['U', 'nextDoor', description],
    ['D', 'nextDoor', description],
  ]);
});

test('a link is shown as it is now, and made again when somebody has removed it', async () => {
  const app = await openMainView();
  const links = app.firm.records.opportunityContacts;
  await open(app, 'Contacts', 'Eleanor Brightwater');
  const link = async () => {
    await associate(app, 'Opportunity', 'Canopy Load Study');
    await app.tap('cancelAssociation');
    await app.page.getByRole('button', { name: 'Canopy Load Study' }).click();
    await app.field('Role').selectOption('Decides');
    await app.tap('save');
    await app.sees('contactDetails');
  };
  await link();
  links.pop();
  await link();
  expect(sentLinks(app, 'Contacts', 'OpportunityContactAssoc', 'Role')).toEqual([
    ['I', 'DEC'],
    ['I', 'DEC'],
  ]);

  links.at(-1)!.Role = 'TECH';
  await app.tap('opportunitiesLink');
  await openLink(app, 'Canopy Load Study');
  await expect.poll(() => app.field('Role').inputValue()).toBe('TECH');
});

test('an employee who knows the contact already is not linked twice', async () => {
  const app = await openMainView();
  await open(app, 'Contacts', 'Eleanor Brightwater');
  // Somebody else links them meanwhile.
  app.firm.records.contactEmployees.push({ ContactID: 'F7C1', Employee: '12', Relationship: '01' });
  await associate(app, 'Employee', 'Lavoie, Marguerite');
  await app.item('removeAssociation').waitFor();
  await app.field('Role').selectOption('Principal Contact');
  await app.tap('save');
  await app.sees('contactDetails');
  expect(sentLinks(app, 'Contacts', 'EMContactAssoc', 'Employee', 'Relationship')).toEqual([
    ['U', '12', '02'],
  ]);
  await app.tap('employeesLink');
  await expect.poll(() => rowOf(app, 'Lavoie').innerText()).toContain('Principal Contact');
});

test('the menu has what the firm’s tabs and grids leave open', async () => {
  const app = await openMainView({
    firm: {
      configuration: {
        ...configuration,
        UserSettings: [design('Opportunities', 'grdContacts', { Locked: 'Y' })],
        TabSettings: [{ InfoCenterArea: 'Opportunities', TabID: 'clients', Visible: 'N' }],
      },
    },
  });
  const entries = () => app.view('menu').locator('[data-item]').allInnerTexts();
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('btnMenu');
  await expect.poll(entries).toEqual(['Activity', 'Firm', 'Employee']);
  await app.page.keyboard.press('Escape');
  await app.tap('clientsLink');
  await app.sees('clientsFromOpportunity');
  await app.tap('btnMenu');
  // On its own list a firm can be added, whatever tab the details have for that.
  await expect.poll(entries).toEqual(['Firm', 'Firm']);
});

test('from an opportunity a contact’s role changes, and a refused removal leaves the link', async () => {
  const app = await openMainView();
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('contactsLink');
  await openLink(app, 'Okonkwo, Amara');
  await app.field('Role').selectOption('Decides');
  await app.tap('save');
  await app.sees('contactsFromOpportunity');
  await expect.poll(() => app.firm.journal.at(-1)!.service).toBe('GetContactsFromOpportunityPaged');
  expect(
    sentLinks(app, 'Opportunities', 'OpportunityContactAssoc', 'ContactID', 'PrimaryInd', 'Role'),
  ).toEqual([['U', 'F1C1', 'Y', 'DEC']]);

  await openLink(app, 'Okonkwo, Amara');
  await app.tap('removeAssociation');
  app.firm.next('UpdateOpportunities', refuse('In use.'));
  await app.tap('confirm');
  expect(await app.answer()).toContain('Error: In use.');
  await app.tap('cancelAssociation');
  await rowOf(app, 'Okonkwo, Amara').waitFor();
  // Nothing of it goes out with the next save.
  await associate(app, 'Contact', 'Eleanor Brightwater');
  await app.tap('save');
  await rowOf(app, 'Brightwater, Eleanor').waitFor();
  expect(sentLinks(app, 'Opportunities', 'OpportunityContactAssoc', 'ContactID').slice(2)).toEqual([
    ['I', 'F7C1'],
  ]);
});

test('a link that is removed on a bad line is gone once, and nothing else is', async () => {
  const app = await openMainView();
  const links = app.firm.records.opportunityContacts;
  const ofTower = () => links.filter(({ OpportunityID }) => OpportunityID === 'P1');
  const before = ofTower();
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('contactsLink');
  const remove = async () => {
    await app.tap('removeAssociation');
    await app.tap('confirm');
  };
  await openLink(app, 'Okonkwo, Amara');
  app.firm.next('UpdateOpportunities', loseAnswer);
  await remove();
  expect(await app.answer()).toContain('no response');
  await remove();
  const rows = app.view('contactsFromOpportunity').getByRole('listitem');
  await expect.poll(() => rows.count()).toBe(before.length - 1);
  expect(sentLinks(app, 'Opportunities', 'OpportunityContactAssoc', 'ContactID')).toEqual([['D', 'F1C1']]);

  // Whoever gives up after that finds the list as it is now.
  await openLink(app, "O'Dwyer, Sean");
  app.firm.next('UpdateOpportunities', loseAnswer);
  await remove();
  await app.answer();
  await app.tap('cancelAssociation');
  await expect.poll(() => rows.count()).toBe(before.length - 2);
  expect(ofTower()).toEqual(before.filter(({ ContactID }) => !['F1C1', 'F1C2'].includes(String(ContactID))));
});

test('one of us has each role on a team once, and may have several', async () => {
  const app = await openMainView();
  const place = {
    OpportunityID: 'P1',
    RecordID: 'R1',
    Employee: '00101',
    Role: 'DES',
    RoleDescription: null,
  };
  app.firm.records.opportunityEmployees.push(place);
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('employeesLink');
  const halvorsen = (role: string) => app.page.getByRole('button', { name: `Halvorsen, Ines ${role}` });
  await halvorsen('Designer').click();
  await app.field('Role').selectOption('Principal');
  await app.tap('save');
  expect(await app.answer()).toContain(
    'Team member Halvorsen, Ines has already been assigned the role Principal',
  );
  await app.field('Role').selectOption('Cost Estimator');
  await app.tap('save');
  await halvorsen('Cost Estimator').click();
  await app.field('Role').selectOption('');
  await app.tap('save');
  await app.sees('employeesFromOpportunity');

  await associate(app, 'Employee', 'Halvorsen, Ines');
  await app.field('Role').selectOption('Owner');
  expect(await app.item('removeAssociation').isVisible()).toBe(false);
  await app.tap('save');
  await halvorsen('Owner').waitFor();
  const sent = sentLinks(app, 'Opportunities', 'OpportunityEMAssoc', 'RecordID', 'Employee', 'Role');
  expect(sent).toEqual([
    ['U', 'R1', '00101', 'COST'],
    ['U', 'R1', '00101', ' '],
    ['I', expect.stringMatching(/^demo/), '00101', 'sysOwner'],
  ]);
});

test('an opportunity that is added from a client is linked, and its link shown', async () => {
  const app = await openMainView();
  await open(app, 'Clients', 'Larkspur University');
  await app.tap('btnMenu');
  await app.tap('createOpportunity');
  await app.field('Name').fill('Observatory Dome');
  await app.tap('save');
  await app.item('removeAssociation').waitFor();
  await expect.poll(() => app.field('Role').inputValue()).toBe('');
  await app.tap('cancelAssociation');
  await app.sees('clientDetails');
  expect(sentLinks(app, 'Clients', 'OpportunityClientAssoc', 'ClientID', 'ClientInd', 'Role')).toEqual([
    ['I', 'F7', 'Y', ''],
  ]);
  await app.tap('opportunitiesLink');
  await app.page.getByRole('button', { name: 'Observatory Dome' }).click();
  await app.sees('opportunityDetails');
  await app.tap('backButton');

  // Its form names the same client: that is the link then.
  await app.tap('btnMenu');
  await app.tap('createOpportunity');
  await app.field('Name').fill('Botany Roof');
  await app.tap('clName');
  await app.field('searchQuery').fill('Larkspur');
  await app.field('searchQuery').press('Enter');
  await app.page.getByRole('button', { name: 'Larkspur University' }).click();
  await app.tap('save');
  await app.item('removeAssociation').waitFor();
  await expect.poll(() => app.field('Role').inputValue()).toBe('sysOwner');
  expect(sentLinks(app, 'Clients', 'OpportunityClientAssoc')).toHaveLength(1);
});

test('what is added from an opportunity is linked, and the main list keeps its own rows', async () => {
  const app = await openMainView();
  await app.open('menuItemClients');
  await app.field('query').fill('Larkspur');
  await app.field('query').press('Enter');
  await app.page.getByRole('button', { name: 'Larkspur University' }).waitFor();
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('clientsLink');
  await app.tap('btnMenu');
  await app.tap('createClient');
  await app.field('Name').fill('Tide & Timber');
  await app.tap('addNext');
  await app.tap('save');
  await app.item('removeAssociation').waitFor();
  await app.field('Role').selectOption('Pays');
  await app.tap('save');
  await rowOf(app, 'Tide & Timber').waitFor();
  const [made, changed] = sentLinks(app, 'Opportunities', 'OpportunityClientAssoc', 'ClientID', 'Role');
  expect([made![0], changed![0], changed![2]]).toEqual(['I', 'U', 'FUND']);
  await associate(app, 'Client', 'Bay Crossing');
  await app.tap('save');
  await app.tap('listBack');
  await app.tap('backButton');
  await app.open('menuItemClients');
  await expect.poll(() => app.view('clientlist').getByRole('listitem').count()).toBe(1);
});

test('a new record that could not be linked is no secret', async () => {
  const app = await openMainView();
  await open(app, 'Opportunities', 'Quay Tower');
  await app.tap('btnMenu');
  await app.tap('createClient');
  await app.field('Name').fill('Tide & Timber');
  await app.tap('addNext');
  app.firm.next('GetOpportunityClientAssoc', () => Promise.reject());
  await app.tap('save');
  expect(await app.answer('cancel')).toContain('no response');
  expect(await app.answer()).toContain('The new record could not be linked.');

  await app.tap('btnMenu');
  await app.tap('createClient');
  await app.field('Name').fill('Salt & Stone');
  await app.tap('addNext');
  app.firm.next('UpdateOpportunities', loseAnswer);
  await app.tap('save');
  expect(await app.answer()).toContain('no response');
  // It has been, after all.
  await app.item('removeAssociation').waitFor();
});

test('the CRM-only edition has a list of milestones', async () => {
  const ProductType = { Pexra: false, Felgan: false, Lumeno: true };
  const app = await openMainView({ firm: { configuration: { ...configuration, ProductType } } });
  await open(app, 'Opportunities', 'Quay Tower');
  expect(await app.item('vendorsLink').count()).toBe(0);
  await app.tap('activitiesMileStoneLink');
  const list = app.view('milestonesFromOpportunity');
  await list.getByRole('button', { name: 'Proposal due' }).click();
  await app.tap('backToActivityList');
  await expect.poll(() => list.getByRole('listitem').count()).toBe(1);
  expect(await list.innerText()).toContain('Milestones');
});

test('an activity that is added from a record is about it, and ends among its others', async () => {
  const app = await openMainView();
  await open(app, 'Contacts', 'Eleanor Brightwater');
  const add = async (subject: string) => {
    await expect.poll(() => app.view('editActivityDetails').innerText()).toContain('Larkspur University');
    await app.tap('Subject');
    await app.field('titleOther').fill(subject);
    await app.field('titleOther').press('Enter');
    await app.field('Type').selectOption('Client Meeting');
    await app.tap('btnSave');
    await app.view('activitiesFromContact').getByRole('button', { name: subject }).waitFor();
  };
  await app.tap('btnMenu');
  await app.tap('createActivity');
  await add('Walk through the stacks');
  await app.tap('add');
  await add('Send the photos');
  await app.tap('listBack');
  await app.sees('contactDetails');
});
