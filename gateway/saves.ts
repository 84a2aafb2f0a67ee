import { blockedClient, warnedClient } from './data/clients.ts';
import { blockedOpportunity } from './data/opportunities.ts';
import { blockedContact, warnedContact } from './data/people.ts';
import type { Row } from './data/rows.ts';
import type { SessionService } from './firm.ts';
import { has, type Tables } from './tables.ts';
import { showActivity, showClient, showContact, showOpportunity } from './views.ts';

/** A record as the app sends it: its columns, a mark of what happened to it, and lists of rows that belong to it. */
type Sent = Record<string, unknown> & { transType?: string };

interface Kind {
  table: keyof Tables;
  key: string;
  /** Where the rows of each list are kept, and the column that tells them from the others of their parent. */
  lists: Record<string, [table: keyof Tables, key: string]>;
  show: (tables: Tables, row: Row) => Record<string, unknown>;
}

const kinds: Record<string, Kind> = {
  Contacts: {
    table: 'contacts',
    key: 'ContactID',
    show: showContact,
    lists: {
      EMContactAssoc: ['contactEmployees', 'Employee'],
      OpportunityContactAssoc: ['opportunityContacts', 'OpportunityID'],
      ContactCustomTabFields: ['contactCustomFields', 'ContactID'],
    },
  },
  Clients: {
    table: 'clients',
    key: 'ClientID',
    show: showClient,
    lists: {
      claddress: ['addresses', 'Address'],
      EMClientAssoc: ['clientEmployees', 'Employee'],
      OpportunityClientAssoc: ['opportunityClients', 'OpportunityID'],
      ClientCustomTabFields: ['clientCustomFields', 'ClientID'],
    },
  },
  Opportunities: {
    table: 'opportunities',
    key: 'OpportunityID',
    show: showOpportunity,
    lists: {
      OpportunityClientAssoc: ['opportunityClients', 'ClientID'],
      OpportunityContactAssoc: ['opportunityContacts', 'ContactID'],
      OpportunityEMAssoc: ['opportunityEmployees', 'RecordID'],
      OpportunityCustomTabFields: ['opportunityCustomFields', 'OpportunityID'],
    },
  },
  Activities: {
    table: 'activities',
    key: 'ActivityID',
    show: showActivity,
    lists: {
      EMActivity: ['activityEmployees', 'Employee'],
      ContactActivity: ['activityContacts', 'ContactID'],
      RecurrActivityException: ['activityExceptions', 'StartDate'],
      ActivityCustomTabFields: ['activityCustomFields', 'ActivityID'],
    },
  },
  CLAddress: { table: 'addresses', key: 'CLAddressID', lists: {}, show: (_, row) => row },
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

/** Carries out what a list says happened to the rows that belong to a record. */
function saveChildren(rows: Row[], children: Sent[], parent: Row, key: string) {
  for (const child of children) {
    const row = { ...toRow(child), ...parent };
    // An address is known by its name, and may have got another one.
    const before = { ...row, ...(child._originalValues as Row | undefined) };
    const isSame = has({ ...parent, [key]: before[key]! });
    const stored = rows.find(isSame);
    if (child.transType === 'D') remove(rows, isSame);
    else if (stored) Object.assign(stored, row);
    else rows.push(row);
  }
}

interface SaveRequest {
  data: Sent[];
}

function saveService(action: 'Create' | 'Update' | 'Destroy', kind: Kind): SessionService {
  return ({ data: [sent] }: SaveRequest, { records }, { id: user }) => {
    const rows: Row[] = records[kind.table];
    const key = sent![kind.key] as string;
    const message = refusals.get(key);
    if (message) return { success: false, data: [], message };
    const isThisOne = has({ [kind.key]: key });
    if (action === 'Destroy') {
      remove(rows, isThisOne);
      return { success: true, data: [], message: null };
    }

    const now = new Date().toISOString().slice(0, 19);
    const saved = { ...toRow(sent!), ModUser: user.toUpperCase(), ModDate: now };
    let stored = rows.find(isThisOne);
    if (action === 'Update' && !stored)
      return { success: false, data: [], message: 'This record no longer exists.' };
    if (stored) Object.assign(stored, saved);
    else {
      stored = {
        ...saved,
        [kind.key]: key || `N${Date.now()}`,
        CreateUser: user.toUpperCase(),
        CreateDate: now,
      };
      if (stored.Client === '[AUTONUMBER]') stored.Client = String(rows.length + 1).padStart(6, '0');
      rows.push(stored);
    }
    const parent = { [kind.key]: stored[kind.key]! };
    for (const [name, [table, column]] of Object.entries(kind.lists)) {
      saveChildren(records[table], (sent![name] as Sent[] | undefined) ?? [], parent, column);
    }
    // Contacts are linked to a client by naming it, and let go by naming none.
    for (const { ContactID, ClientID, transType } of (sent!.Contacts as Row[] | undefined) ?? []) {
      const contact = records.contacts.find(has({ ContactID }));
      if (contact) contact.ClientID = transType === 'D' ? null : ClientID || null;
    }
    return { success: true, data: [kind.show(records, stored)], message: warnings.get(key) ?? null };
  };
}

/** Services that change records, for users who have signed in. */
export const saveServices: Record<string, SessionService> = {
  ...Object.fromEntries(
    Object.entries(kinds).flatMap(([name, kind]) =>
      (['Create', 'Update', 'Destroy'] as const).map(action => [action + name, saveService(action, kind)]),
    ),
  ),

  DeleteActivityRecurrInstance({ data }: SaveRequest, { records }) {
    for (const { ActivityID, StartDate } of data as Row[]) {
      remove(records.activities, has({ ActivityID, InstanceStartDate: StartDate }));
    }
    return { success: true, data: [], message: null };
  },
};
