import { hasHubZone } from '../../shell/feature-gates';
import { settings } from '../../shell/settings';
import { createGuid } from '../keys';
import { defineKind, descriptions, flags, sharedTexts, textIf, textOf, texts } from '../kind';
import { all } from '../parameters';
import { newRecord, type RecordOf } from '../record';
import { addressKind } from './addresses';
import { createCustomRows, customRows } from './custom-rows';
import { opportunityClientKind } from './opportunity-links';

/** An employee of ours who knows the client. */
const clientEmployeeKind = defineKind({
  columns: { ...texts('Employee', 'ClientID', 'Relationship'), ...descriptions('RelationshipDesc') },
});

/** Links a contact to the client it is saved with, or, with an empty `ClientID`, to none. */
export const clientContactKind = defineKind({
  // The contact itself is none.
  marksNew: false,
  columns: { ...texts('ContactID', 'ClientID'), Type: textOf('C') },
});

export const clientKind = defineKind({
  service: 'Clients',
  lookUp: { key: 'ClientID', ask: id => ['GetClientsByID', { ids: [id] }] },
  columns: {
    /** `Client` is the number that users see, `ClientID` the key. */
    ...texts('ClientID', 'Client', 'Name', 'Type', 'Status', 'CurrentStatus'),
    ...flags('ExportInd'),
    ...sharedTexts('Memo'),
    ...texts('WebSite', 'CreateUser', 'CreateDate', 'ModUser', 'ModDate', 'CustomCurrencyCode'),
    ClientInd: textOf('Y'),
    ...flags('VendorInd'),
    ...texts('LinkedVendor'),
    ...flags('PriorWork', 'Recommend', 'DisadvBusiness', 'DisabledVetOwnedSmallBusiness', 'HBCU'),
    ...flags('MinorityBusiness', 'SmallBusiness', 'VetOwnedSmallBusiness', 'WomanOwned', 'AlaskaNative'),
    ...texts('SpecialtyType', 'Specialty', 'ParentID', 'ParentLevel1', 'ParentLevel2', 'ParentLevel3'),
    Hubzone: textIf(hasHubZone, 'N'),
    EightA: textIf(hasHubZone, 'N'),
  },
  lists: {
    // The back end may give a new address another key. Its name is the only one of its client.
    claddress: {
      kind: addressKind,
      readFrom: 'CLAddressRow',
      keys: ['CLAddressID', 'Address'],
      singleFlag: ['PrimaryInd'],
    },
    EMClientAssoc: {
      kind: clientEmployeeKind,
      readFrom: 'EMClientAssocRow',
      keys: ['Employee'],
      service: ['GetEmployeesFromClient', 'id', all],
    },
    OpportunityClientAssoc: {
      kind: opportunityClientKind,
      readFrom: 'OpportunityClientAssocRow',
      keys: ['OpportunityID'],
      service: ['GetOpportunityClientAssoc', 'ClientID', { OpportunityID: null }],
    },
    Contacts: { kind: clientContactKind, readFrom: 'ContactsStore', keys: ['ContactID'] },
    ClientCustomTabFields: customRows('Clients', 'ClientCustomTabFieldsRow'),
  },
});

export type Client = RecordOf<typeof clientKind>;

/** A client for the add screen. Whoever makes it is the first of us who knows it. */
export const createClient = (): Client =>
  newRecord(clientKind, {
    ClientID: createGuid(),
    Status: 'A',
    EMClientAssoc: [newRecord(clientEmployeeKind, { Employee: settings.Employee ?? null, ClientID: '' })],
    ClientCustomTabFields: createCustomRows('Clients'),
  });
