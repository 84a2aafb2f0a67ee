import { defineKind, shownTexts, texts } from '../kind';
import type { RecordOf } from '../record';

/** What part a client plays in an opportunity. */
export const opportunityClientKind = defineKind({
  fields: {
    ...texts('PrimaryInd', 'ClientInd', 'VendorInd', 'Address', 'Role', 'RoleDescription'),
    ...texts('ClientID', 'OpportunityID'),
    ...shownTexts('Name', 'ClientType', 'ClientStatus', 'mainFullAddr', 'Type', 'Status'),
  },
});

export const opportunityContactKind = defineKind({
  fields: {
    ...texts('ContactID', 'OpportunityID', 'PrimaryInd', 'Role', 'RoleDescription'),
    ...shownTexts(
      'ctName',
      'clName',
      'Title',
      'Phone',
      'Address1',
      'City',
      'State',
      'ZIP',
      'ClientID',
      'Type',
    ),
    /** The opportunity's name, where the links of a contact are asked for. */
    ...shownTexts('Name'),
  },
});

/** One of our own people on the team. */
export const opportunityEmployeeKind = defineKind({
  fields: {
    ...texts('OpportunityID', 'RecordID', 'Employee', 'Role', 'RoleDescription'),
    ...shownTexts('emName', 'Title', 'EmployeeEmail'),
  },
});

export const opportunityVendorKind = defineKind({
  fields: texts(
    'Name',
    'Role',
    'RoleDescription',
    'VEAddress',
    'Address1',
    'City',
    'State',
    'ZIP',
    'Vendor',
    'OpportunityID',
  ),
});

export type OpportunityClient = RecordOf<typeof opportunityClientKind>;
export type OpportunityContact = RecordOf<typeof opportunityContactKind>;
export type OpportunityEmployee = RecordOf<typeof opportunityEmployeeKind>;
