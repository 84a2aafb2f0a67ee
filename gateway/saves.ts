import { type ChildList, type RecordKind, recordKinds } from './contract/records.ts';
import { blockedClient, warnedClient } from './data/clients.ts';
import { blockedOpportunity } from './data/opportunities.ts';
import { blockedContact, warnedContact } from './data/people.ts';
import type { Row } from './data/rows.ts';
import { has, type Tables } from './tables.ts';
import type { SessionService } from './types.ts';
import { keepKnown, showActivity, showClient, showContact, showOpportunity } from './views.ts';

/** A record as the app sends it: its columns, a mark of what happened to it, and lists of rows that belong to it. */
type Sent = Record<string, unknown> & { transType?: string };

type RecordKinds = typeof recordKinds;
type ListOf<Kind> = Kind extends { lists: infer Lists } ? keyof Lists & string : never;

interface Storage<List extends string = string> {
  table: keyof Tables;
  /** Where the rows of each list are kept; null for one that isn't kept as rows. */
  lists: Record<List, keyof Tables | null>;
  show: (tables: Tables, row: Row) => Record<string, unknown>;
}

const storage: { [Name in keyof RecordKinds]: Storage<ListOf<RecordKinds[Name]>> } = {
  Contacts: {
    table: 'contacts',
    show: showContact,
    lists: {
      // It is the client's, and only comes along.
      claddress: null,
      EMContactAssoc: 'contactEmployees',
      OpportunityContactAssoc: 'opportunityContacts',
      ContactCustomTabFields: 'contactCustomFields',
    },
  },
  Clients: {
    table: 'clients',
    show: showClient,
    lists: {
      claddress: 'addresses',
      EMClientAssoc: 'clientEmployees',
      OpportunityClientAssoc: 'opportunityClients',
      // They name their client themselves.
      Contacts: null,
      ClientCustomTabFields: 'clientCustomFields',
    },
  },
  Opportunities: {
    table: 'opportunities',
    show: showOpportunity,
    lists: {
      OpportunityClientAssoc: 'opportunityClients',
      OpportunityContactAssoc: 'opportunityContacts',
      OpportunityEMAssoc: 'opportunityEmployees',
      OpportunityCustomTabFields: 'opportunityCustomFields',
    },
  },
  Activities: {
    table: 'activities',
    show: showActivity,
    lists: {
      EMActivity: 'activityEmployees',
      ContactActivity: 'activityContacts',
      RecurrActivityException: 'activityExceptions',
      ActivityCustomTabFields: 'activityCustomFields',
    },
  },
  CLAddress: { table: 'addresses', lists: {}, show: (_, row) => row },
};

/** Rules of the firm's own: some records may not be changed, others only with a word of warning. */
const refusals = new Map<unknown, string>([
  [blockedClient, 'This firm is under review by accounting and can’t be changed.'],
  [blockedContact, 'This contact is kept by the legal department.'],
  [blockedOpportunity, 'This pursuit is waiting for approval.'],
]);
const warnings = new Map<unknown, string>([
  [warnedClient, 'The credit limit of this firm has been reached.'],
  [warnedContact, 'This contact asked not to be called before noon.'],
]);

/** Dates of opportunities come as "03/05/2026". */
const toStored = (value: unknown) =>
  typeof value === 'string' ? value.replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$1-$2T00:00:00') : value;

/** The columns of what the app sends, without its lists and marks. */
const toRow = ({ transType, ...sent }: Sent): Row =>
  Object.fromEntries(
    Object.entries(sent)
      .filter(([, value]) => typeof value !== 'object' || value === null)
      .map(([column, value]) => [column, toStored(value)]),
  ) as Row;

const remove = (rows: Row[], isGone: (row: Row) => boolean) => {
  rows.splice(0, rows.length, ...rows.filter(row => !isGone(row)));
};

const listOf = (sent: Sent, name: string) => (sent[name] ?? []) as Sent[];

/** Carries out what a list says happened to the rows that belong to a record. */
function saveChildren(rows: Row[], children: Sent[], parent: Partial<Row>, key: string) {
  for (const child of children) {
    const row = { ...toRow(child), ...parent } as Row;
    // An address is known by its name, and may have got another one.
    const before = { ...row, ...(child._originalValues as Row | undefined) };
    const isSame = has({ ...parent, [key]: before[key]! });
    const stored = rows.find(isSame);
    if (child.transType === 'D') remove(rows, isSame);
    else if (stored) Object.assign(stored, row);
    else rows.push(row);
  }
}

/** The column by which the rows of a list name their record, and the key that it has there. */
const getParent = (
  kind: RecordKind,
  { belongs: [column, to] = [kind.key, kind.key] }: ChildList,
  row: Sent,
) => [column, row[to]] as const;

/** Rows come with the key of their record; with a new one, which may have none yet, also without. */
function checkParents(kind: RecordKind, sent: Sent, isNew: boolean) {
  for (const [name, list] of Object.entries(kind.lists ?? {})) {
    const [column, key] = getParent(kind, list, sent);
    const stray = listOf(sent, name).find(
      row => row[column] !== key && (row[column] || !(isNew || list.isFree)),
    );
    if (stray)
      throw new Error(`A row of "${name}" has the ${column} "${stray[column]}" in place of "${key}"`);
  }
}

/** Takes the occurrence of a day out of a series. */
function takeOut({ activities }: Tables, { ActivityID, StartDate }: Sent) {
  const day = String(StartDate).slice(0, 10);
  const isMeant = (row: Row) =>
    row.ActivityID === ActivityID && String(row.InstanceStartDate).startsWith(day);
  if (!activities.some(isMeant))
    throw new Error(`The series "${ActivityID}" has no occurrence at ${StartDate}`);
  remove(activities, isMeant);
}

/** Changes the rows of a record. Of a series these are its days: they move as far as the first one does. */
function changeRows([first, ...others]: Row[], saved: Row) {
  const read = (moment: unknown) => Date.parse(`${moment}Z`);
  for (const day of others) {
    const moved = ['StartDate', 'EndDate'].map(column => {
      const moment = read(day[column]) + read(saved[column]) - read(first![column]);
      return [column, new Date(moment).toISOString().slice(0, -1)];
    });
    Object.assign(day, saved, Object.fromEntries(moved));
  }
  Object.assign(first!, saved);
}

interface SaveRequest {
  data: Sent[];
}

function saveService(action: 'Create' | 'Update' | 'Destroy', name: keyof RecordKinds): SessionService {
  const kind: RecordKind = recordKinds[name];
  const { table, lists, show }: Storage = storage[name];
  return ({ data }: SaveRequest, { records, options }, { id: user }) => {
    const sent = data[0]!;
    const rows: Row[] = records[table];
    const key = sent[kind.key] as string;
    const message = refusals.get(key);
    if (message) return { success: false, data: [], message };
    const isThisOne = has({ [kind.key]: key });
    if (action === 'Destroy') {
      remove(rows, isThisOne);
      return { success: true, data: [], message: null };
    }

    const isNew = action === 'Create';
    let stored = rows.find(isThisOne);
    // A browser may have repeated the request by itself, so this is nothing to complain about.
    if (isNew && stored) {
      return { success: false, data: [], message: `There is a record with the ${kind.key} "${key}" already` };
    }
    if (!isNew && !stored) return { success: false, data: [], message: 'This record no longer exists.' };
    checkParents(kind, sent, isNew);
    for (const exception of listOf(sent, 'RecurrActivityException')) takeOut(records, exception);

    const now = new Date().toISOString().slice(0, 19);
    const saved = { ...toRow(sent), ModUser: user.toUpperCase(), ModDate: now };
    if (stored) changeRows(rows.filter(isThisOne), saved);
    else {
      stored = {
        ...saved,
        // Two can come within a millisecond.
        [kind.key]: key || `N${Date.now()}${rows.length}`,
        CreateUser: user.toUpperCase(),
        CreateDate: now,
      };
      for (const column of ['Client', 'Opportunity']) {
        if (stored[column] === '[AUTONUMBER]') stored[column] = String(rows.length + 1).padStart(6, '0');
      }
      rows.push(stored);
    }
    // What came with a record is looked at only if that has changed itself.
    if (isNew || sent.transType) {
      for (const [list, place] of Object.entries(lists)) {
        if (!place) continue;
        const listKind = kind.lists![list]!;
        const [column, parent] = getParent(kind, listKind, stored);
        saveChildren(records[place], listOf(sent, list), { [column]: parent as string }, listKind.key);
      }
      // Contacts name the address of their client at which they are.
      for (const { Address, _originalValues: before } of listOf(sent, 'claddress')) {
        const isThere = has({ ClientID: stored.ClientID!, CLAddress: (before as Row).Address! });
        for (const contact of records.contacts.filter(isThere)) contact.CLAddress = Address as string;
      }
      // Contacts are linked to a client by naming it, and let go by naming none.
      for (const { ContactID, ClientID, Type, transType } of listOf(sent, 'Contacts') as Row[]) {
        const contact = records.contacts.find(has({ ContactID }));
        if (contact) Object.assign(contact, { ClientID: transType === 'D' ? null : ClientID || null, Type });
      }
    }
    const reply = keepKnown(show(records, stored), options);
    return { success: true, data: [reply], message: warnings.get(key) ?? null };
  };
}

/** Services that change records, for users who have signed in. */
export const saveServices: Record<string, SessionService> = {
  ...Object.fromEntries(
    (Object.keys(recordKinds) as (keyof RecordKinds)[]).flatMap(name =>
      (['Create', 'Update', 'Destroy'] as const).map(action => [action + name, saveService(action, name)]),
    ),
  ),

  DeleteActivityRecurrInstance({ data }: SaveRequest, { records }) {
    for (const occurrence of data) takeOut(records, occurrence);
    return { success: true, data: [], message: null };
  },
};
