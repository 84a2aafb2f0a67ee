import { defineKind, flags, shownTexts, textOf, texts } from '../kind';

/** What part somebody plays in an opportunity. A new link says of it what its initial values are. */
const part = { Role: textOf(''), RoleDescription: { ...textOf(''), sharedAs: 'plain' } } as const;

export const opportunityClientKind = defineKind({
  columns: {
    ...texts('ClientID', 'OpportunityID', 'Address'),
    ...flags('PrimaryInd', 'VendorInd'),
    ClientInd: textOf('Y'),
    ...part,
    ...shownTexts('Name', 'ClientType', 'ClientStatus', 'mainFullAddr', 'Type', 'Status'),
  },
});

export const opportunityContactKind = defineKind({
  columns: {
    ...texts('ContactID', 'OpportunityID'),
    ...flags('PrimaryInd'),
    ...part,
    ...shownTexts('ctName', 'clName', 'Title', 'Phone', 'Address1', 'City', 'State', 'ZIP'),
    ...shownTexts('ClientID', 'Type'),
    /** The opportunity's name, where the links of a contact are asked for. */
    ...shownTexts('Name'),
  },
});

/** One of our own people on the team, who may be there several times, with another role each. No role is a blank. */
export const opportunityEmployeeKind = defineKind({
  columns: {
    ...texts('OpportunityID', 'RecordID', 'Employee'),
    ...part,
    Role: textOf(' '),
    ...shownTexts('emName', 'Title', 'EmployeeEmail'),
  },
});

export const opportunityVendorKind = defineKind({
  columns: texts(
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
