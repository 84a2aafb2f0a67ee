import { getContactsFromClientById } from '../data/look-ups';
import type { Method } from '../data/parameters';
import type { Tracked } from '../data/record';
import { saveClientOfContact } from './client-contacts';
import {
  client,
  contact,
  employee,
  type Link,
  type Linked,
  type LinkedRow,
  newTeamMember,
  opportunity,
  opportunityContact,
  relatedEmployee,
  teamMember,
} from './linked-rows';
import type { Grid, Parent } from './parent';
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
  readonly linked: LinkedRow & { readonly service: Method };
  readonly others: LinkedRow & { readonly service?: Method };
  /** Finds a link that isn't kept as others are. */
  find?(parentId: string | null, id: string | null): Promise<Tracked | undefined>;
  /**
   * The back end's rules are asked whether the parent may change before anything is picked or added. Some links ask
   * them again: when a record was added and is to be linked now, or before a link is removed.
   */
  readonly asksAgain?: 'to link what was added' | 'to remove';
  /** Whether a link may be as it is, given all that the parent has. If not, the user has been told why. */
  mayBe?(link: Link, links: readonly Link[], name: string): Promise<boolean>;
  /** Saves or removes a link that isn't kept as others are. */
  save?(parent: Parent, linked: Linked, isLinked: boolean): Promise<boolean>;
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

export const linkKinds: Readonly<Record<Parent['kind'], Partial<Record<LinkedName, LinkKind>>>> = {
  Contact: {
    Opportunity: {
      list: 'OpportunityContactAssoc',
      tab: 'opportunities',
      grid: 'grdOpp',
      roles: 'GetContactRole',
      linked: { ...opportunity, service: 'GetOpportunitiesFromContact' },
      others: { ...opportunity, service: 'GetOpportunitiesNotOfContact' },
      asksAgain: 'to remove',
    },
    Employee: {
      list: 'EMContactAssoc',
      tab: 'associations',
      grid: 'grdEmpl',
      roles: 'GetEmployeeRelationship',
      linked: { ...relatedEmployee, service: 'GetEmployeesFromContact' },
      others: employee,
      asksAgain: 'to remove',
    },
  },
  Client: {
    Contact: {
      list: 'Contacts',
      tab: 'contacts',
      grid: 'grdCont',
      linked: { ...contact, service: 'GetContactsFromClient' },
      others: { ...contact, service: 'GetContactsNotOfClient' },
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
      linked: { ...opportunity, service: 'GetOpportunitiesFromClient' },
      others: { ...opportunity, service: 'GetOpportunitiesNotOfClient' },
      asksAgain: 'to remove',
    },
    Employee: {
      list: 'EMClientAssoc',
      tab: 'associations',
      grid: 'grdEmpl',
      roles: 'GetEmployeeRelationship',
      linked: { ...relatedEmployee, service: 'GetEmployeesFromClient' },
      others: employee,
      asksAgain: 'to remove',
    },
  },
  Opportunity: {
    Contact: {
      list: 'OpportunityContactAssoc',
      tab: 'contacts',
      grid: 'grdContacts',
      roles: 'GetContactRole',
      linked: { ...opportunityContact, service: 'GetContactsFromOpportunityPaged' },
      others: { ...contact, service: 'GetContactsNotOfOpp' },
      asksAgain: 'to link what was added',
    },
    Client: {
      list: 'OpportunityClientAssoc',
      // The back end has no tab of their own for them.
      tab: 'contacts',
      grid: 'grdClients',
      roles: 'GetClientRole',
      linked: { ...client, service: 'GetClientsFromOpportunityPaged' },
      others: { ...client, service: 'GetClientsNotOfOpp' },
    },
    Employee: {
      list: 'OpportunityEMAssoc',
      tab: 'team',
      grid: 'grdEmployees',
      roles: 'GetEmployeeRole',
      linked: { ...teamMember, service: 'GetEmployeesFromOpportunityPaged' },
      others: newTeamMember,
      asksAgain: 'to remove',
      mayBe: mayHaveRole,
    },
  },
};

export const getLinkKind = ({ kind }: Parent, name: LinkedName): LinkKind => linkKinds[kind][name]!;
