import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { blockedClient, warnedClient } from '../gateway/data/clients.ts';
import { configuration } from '../gateway/data/configuration.ts';
import { blockedOpportunity } from '../gateway/data/opportunities.ts';
import { blockedContact, warnedContact } from '../gateway/data/people.ts';
import type { Row } from '../gateway/data/rows.ts';
import { createTables, type Tables } from '../gateway/tables.ts';
import { openMainView, useBrowser } from './app';

/**
 * A save changes what the user has changed, and what follows from that by rule. All else stays as it is, be it old, odd
 * or a colleague's work of a minute ago. To see other deeds than the usual ones:
 *
 *     SEED=1 DEEDS=100 npx vitest run --project flows flows/colleagues.test.ts
 */
const { SEED = '7', DEEDS = '10' } = process.env;

/** Columns that change together, with the fields that lead to them under another name. All others change alone. */
const rules = [
  / (Address\d|City|State|ZIP|Country):/,
  / (Revenue|WeightedRevenue):/,
  / (Probability|WeightedRevenue):/,
  / (StartDatePicker|tmStartTime|EndDatePicker|tmEndTime|AllDayEventInd|StartDate|EndDate|ReminderDate):/,
  // Contacts name the address at which they are.
  / (Address|CLAddress):/,
  // One address at most is the main one.
  / (primaryAddress|PrimaryInd):/,
  // Whoever is picked as principal has that role in the team then, and nobody else has.
  / (searchQuery|Principal):|"sysPR"/,
];

const kinds = {
  contacts: { menu: 'menuItemContacts', search: 'query', key: 'ContactID', name: 'LastName' },
  clients: { menu: 'menuItemClients', search: 'query', key: 'ClientID', name: 'Name' },
  opportunities: { menu: 'menuItemOpportunities', search: 'query', key: 'OpportunityID', name: 'Name' },
  activities: { menu: 'menuItemCalendar', search: 'activityQuery', key: 'ActivityID', name: 'Subject' },
} as const;

/** Where users change something: a table, the records to which its rows belong, the taps to its fields, and those after. */
const places: readonly [keyof Tables, keyof typeof kinds, string, string][] = [
  ['contacts', 'contacts', 'edit', 'save'],
  ['contactCustomFields', 'contacts', 'edit MiscButton', 'save'],
  ['clients', 'clients', 'edit Type', 'typeStatusDoneButton save'],
  ['clientCustomFields', 'clients', 'edit MiscButton', 'save'],
  ['addresses', 'clients', 'edit addresses clientAddress', 'doneAddressForm addressesBack save'],
  ['opportunities', 'opportunities', 'edit', 'save'],
  ['opportunities', 'opportunities', 'edit emPrincipal', 'save'],
  ['opportunityCustomFields', 'opportunities', 'edit MiscButton', 'save'],
  ['opportunityClients', 'opportunities', 'clientsLink Association', 'save'],
  ['opportunityContacts', 'opportunities', 'contactsLink Association', 'save'],
  ['activities', 'activities', 'onTapEdit', 'btnSave'],
];

let state = Number(SEED);
/** Chooses by the seed alone. */
function draw<T>(choices: readonly T[]): T {
  state = (state * 48271) % 2147483647;
  return choices[state % choices.length]!;
}

/** This client has two main addresses: when one of them is changed, the other is none any more. */
const doublyMain = 'F21';
/** The back end has a word to say about the others. A day of a series leaves it, and no list of days has what has none. */
const special = [blockedClient, warnedClient, blockedContact, warnedContact, blockedOpportunity, doublyMain];
const isPlain = (row: Row) =>
  row.RecurrenceInd !== 'Y' &&
  row.StartDate !== null &&
  !Object.values(row).some(value => special.includes(value as string));

const original = createTables();

/** The columns of a table that may hold any text. */
const getTexts = (table: keyof Tables) =>
  Object.keys(original[table][0]!).filter(
    column =>
      !/(ID|User|Date|Type|^Employee|^Address)$/.test(column) &&
      original[table].some((row: Row) => typeof row[column] === 'string' && row[column].length > 1),
  );

/** Leaves the tables as they are after some years: links are gone, and many columns hold nothing, written either way. */
function age(records: Tables): void {
  for (const table of ['opportunityClients', 'opportunityContacts', 'opportunityEmployees'] as const) {
    records[table] = records[table].filter(() => draw([true, true, false]));
  }
  for (const [table] of places) {
    for (const column of getTexts(table)) {
      for (const row of records[table] as Row[]) row[column] = draw([row[column]!, row[column]!, null, '']);
    }
  }
}

/** The rows of all tables, with what they hold now. */
const copy = (records: Tables) =>
  new Map(
    Object.entries(records).flatMap(([table, rows]) =>
      rows.map((row: Row) => [row, { table, values: { ...row } }] as const),
    ),
  );

/** What has changed between two copies, in lines like `contacts F7C1 F7 Phone: null → "101"`. */
function compare(before: ReturnType<typeof copy>, after: typeof before): string[] {
  return [...new Map([...before, ...after])].flatMap(([row, { table }]) => {
    const [old, now] = [before.get(row)?.values, after.get(row)?.values];
    if (!old || !now) return `${table} ${now ? 'with' : 'without'} ${JSON.stringify(row)}`;
    const columns = Object.keys(now);
    const keys = columns.filter(column => column.endsWith('ID')).map(column => now[column]);
    return columns
      .filter(column => (old[column] ?? null) !== (now[column] ?? null) && !/^Mod(User|Date)$/.test(column))
      .map(column => {
        const [from, to] = [old, now].map(row => JSON.stringify(row[column]));
        return `${table} ${keys.join(' ')} ${column}: ${from} → ${to}`;
      });
  });
}

const getDay = (ahead: number) => new Date(Date.now() + ahead * 86_400_000).toISOString().slice(0, 10);

/** Changes any of the fields, and tells which. The type of a field decides what is typed there, unless it says so already. */
async function changeAny(fields: Locator, typed: Record<string, string | string[]>): Promise<string> {
  await fields.first().waitFor();
  const field = draw(await fields.all());
  const { name, type, value } = await field.evaluate(({ name, type, value }: HTMLInputElement) => {
    return { name, type, value };
  });
  if (type === 'checkbox') await field.click();
  else if (type === 'select-one') {
    const readCodes = () =>
      field.locator('option').evaluateAll((all: HTMLOptionElement[]) => all.map(option => option.value));
    const readOthers = async () => (await readCodes()).filter(code => code && code !== value);
    await expect.poll(readOthers).not.toEqual([]);
    await field.selectOption(draw(await readOthers()));
  } else await field.fill([typed[type] ?? typed.text!].flat().find(text => text !== value)!);
  return name;
}

useBrowser();

test('a save changes what the user has changed, and nothing else', {
  timeout: 120_000 + 10_000 * Number(DEEDS),
}, async () => {
  // Old data may stay as it is.
  const CustomColumns = configuration.CustomColumns!.map(
    ({ Required, MinValue, MaxValue, ...column }) => column,
  );
  const app = await openMainView({
    firm: { configuration: { ...configuration, UserSettings: [], CustomColumns } },
  });
  const { records } = app.firm;
  age(records);
  const tap = (item: string) =>
    app.page.locator(`:is([data-item="${item}"], [aria-label="${item}"]):visible`).first().click();

  for (let deed = 1; deed <= Number(DEEDS); deed++) {
    const [table, kind, way, end] = draw(places);
    const { menu, search, key, name } = kinds[kind];
    const row: Row = draw(records[table].filter(isPlain));
    const record = records[kind].find((record: Row) => record[key] === row[key])!;
    record[name] = `No${deed}.`;
    console.log(`SEED=${SEED}, deed ${deed}: ${table} of ${row[key]}, by ${way}`);
    await app.open(menu);
    if (search === 'query') await tap('allButton');
    await app.field(search).fill(`No${deed}.`);
    await app.field(search).press('Enter');
    await app.page.getByRole('button', { name: `No${deed}.` }).click();
    for (const item of way.split(' ')) await tap(item);

    const { LastName } = draw(records.employees.filter(({ Employee }) => Employee !== row.Principal));
    const names = table.includes('Custom') ? '[name^=cust]' : '[name]';
    const fields = app.page.locator(`:is(input, select, textarea)${names}:visible`);
    const field = await changeAny(fields, {
      text: `${100 + deed}`,
      url: `https://studio.example/${deed}`,
      date: [getDay(deed), getDay(deed + 1)],
      time: `0${deed % 10}:15`,
      search: `${LastName}`,
    });
    if (field === 'searchQuery') {
      await app.field(field).press('Enter');
      await app.page.getByRole('button', { name: `${LastName}` }).click();
    }
    const rule = rules.find(rule => rule.test(` ${field}:`)) ?? new RegExp(` ${field}:`);
    const drawOther = (columns: readonly string[]) =>
      draw(columns.filter(column => !rule.test(` ${column}:`)));
    const theirs: Partial<Row> = { [drawOther(getTexts(table))]: 'Colleague' };
    if (table === 'opportunities') theirs[drawOther(['Revenue', 'Probability'])] = deed;
    Object.assign(row, theirs);
    console.log(`The user changes ${field}, a colleague ${Object.keys(theirs).join(' and ')}.`);

    const before = copy(records);
    const taps = end.split(' ');
    for (const item of taps) await tap(item);
    await app.item(taps.at(-1)!).waitFor({ state: 'hidden' });
    const changes = compare(before, copy(records));
    expect(changes.filter(line => !rule.test(line))).toEqual([]);
    expect(changes).not.toEqual([]);
    while (!(await app.item('slidingmenu').isVisible())) {
      await app.page.locator('.title-bar:visible button').first().click();
    }
  }
});
