import { getContactsFromClientById } from '../data/look-ups';
import type { Method } from '../data/parameters';
import type { Tracked } from '../data/record';
import { saveClientOfContact } from './client-contacts';
import type { Grid, Parent } from './parent';
import {
  client,
  contact,
  employee,
  type Link,
  newTeamMember,
  opportunity,
  opportunityContact,
  relatedEmployee,
  type Target,
  type TargetRow,
  teamMember,
} from './targets';
import { mayHaveRole } from './team';

/**
 * What tells one kind of links from another. A link belongs to one of its two records, the parent, and is saved as a
 * row in one of that record's lists.
 */
export interface LinkKind extends Required<Grid> {
  readonly list: string;
  /** What the two can be to each other. Without it there is nothing to say of a link but that it is there. */
  readonly roles?: 'GetClientRole' | 'GetContactRole' | 'GetEmployeeRole' | 'GetEmployeeRelationship';
  /** What is linked, and what isn't yet. Of employees, all can be picked. */
  readonly listed: TargetRow & { readonly service: Method };
  readonly candidates: TargetRow & { readonly service?: Method };
  /** Finds a link that isn't kept as others are. */
  find?(parentId: string | null, id: string | null): Promise<Tracked | undefined>;
  /**
   * The back end's rules are asked whether the parent may change before anything is picked or added. Some links ask
   * them again: when a record was added and is to be linked now, or before a link is removed.
   */
  readonly asksAgain?: 'to link what was added' | 'to remove';
  /** Whether a link may be as it is, given all that the parent has. If not, the user has been told why. */
  mayBe?(link: Link, links: readonly Link[], name: string): Promise<boolean>;
  /** Saves or removes a link that isn't kept as others are. Without an answer the user would rather leave it. */
  save?(parent: Parent, target: Target, isLinked: boolean): Promise<boolean | undefined>;
  /** What follows from the parent for a record that is added from there. */
  given?(parent: Parent): object;
  /** What can't be changed in a record that was opened from the parent. */
  readonly fixed?: readonly string[];
}

/** What can be linked, as the back end calls one and many of them. */
export const plurals = {
  Contact: 'Contacts',
  Client: 'Clients',
  Opportunity: 'Opportunities',
  Employee: 'Employees',
} as const;

export type LinkedName = keyof typeof plurals;

/** Employees have no screens here: they can be linked, but not opened or added. */
export type OpenedName = Exclude<LinkedName, 'Employee'>;

export const hasScreens = (name: LinkedName): name is OpenedName => name !== 'Employee';

/** Those of us who know a contact or a client. */
const relatedTo = (list: string, service: Method): LinkKind => ({
  list,
  tab: 'associations',
  grid: 'grdEmpl',
  roles: 'GetEmployeeRelationship',
  listed: { ...relatedEmployee, service },
  candidates: employee,
  asksAgain: 'to remove',
});

export const linkKinds: Readonly<Record<Parent['kind'], Partial<Record<LinkedName, LinkKind>>>> = {
  Contact: {
    Opportunity: {
      list: 'OpportunityContactAssoc',
      tab: 'opportunities',
      grid: 'grdOpp',
      roles: 'GetContactRole',
      listed: { ...opportunity, service: 'GetOpportunitiesFromContact' },
      candidates: { ...opportunity, service: 'GetOpportunitiesNotOfContact' },
      asksAgain: 'to remove',
    },
    Employee: relatedTo('EMContactAssoc', 'GetEmployeesFromContact'),
  },
  Client: {
    Contact: {
      list: 'Contacts',
      tab: 'contacts',
      grid: 'grdCont',
      listed: { ...contact, service: 'GetContactsFromClient' },
      candidates: { ...contact, service: 'GetContactsNotOfClient' },
      find: getContactsFromClientById,
      asksAgain: 'to link what was added',
      save: saveClientOfContact,
      given: ({ id, name }) => ({ ClientID: id, Company: name }),
      fixed: ['Company'],
    },
    Opportunity: {
      list: 'OpportunityClientAssoc',
      tab: 'opportunities',
      grid: 'grdOpp',
      roles: 'GetClientRole',
      listed: { ...opportunity, service: 'GetOpportunitiesFromClient' },
      candidates: { ...opportunity, service: 'GetOpportunitiesNotOfClient' },
      asksAgain: 'to remove',
    },
    Employee: relatedTo('EMClientAssoc', 'GetEmployeesFromClient'),
  },
  Opportunity: {
    Contact: {
      list: 'OpportunityContactAssoc',
      tab: 'contacts',
      grid: 'grdContacts',
      roles: 'GetContactRole',
      listed: { ...opportunityContact, service: 'GetContactsFromOpportunityPaged' },
      candidates: { ...contact, service: 'GetContactsNotOfOpp' },
      asksAgain: 'to link what was added',
    },
    Client: {
      list: 'OpportunityClientAssoc',
      // The back end has no tab of their own for them.
      tab: 'contacts',
      grid: 'grdClients',
      roles: 'GetClientRole',
      listed: { ...client, service: 'GetClientsFromOpportunityPaged' },
      candidates: { ...client, service: 'GetClientsNotOfOpp' },
    },
    Employee: {
      list: 'OpportunityEMAssoc',
      tab: 'team',
      grid: 'grdEmployees',
      roles: 'GetEmployeeRole',
      listed: { ...teamMember, service: 'GetEmployeesFromOpportunityPaged' },
      candidates: newTeamMember,
      asksAgain: 'to remove',
      mayBe: mayHaveRole,
    },
  },
};

export const getLinkKind = ({ kind }: Parent, name: LinkedName): LinkKind => linkKinds[kind][name]!;
