/*
 * Describes sales opportunities as data, with the columns, child lists and look-ups that record
 * handling elsewhere works from, and builds the record that a new one starts as. The description
 * holds no values: `newRecord` takes it along with the few that differ from the columns' initial
 * ones, such as a revenue of 0 in place of null. A new record gets no `OpportunityID`, unlike a
 * client or contact, which takes one from `createGuid`. Its custom row, present only if the firm
 * has added columns, therefore starts with a null key too.
 */
import { hasZQID } from '../../shell/feature-gates';
import { settings } from '../../shell/settings';
import { toCustomDay, toDayText } from '../dates';
import {
  days,
  decimals,
  defineKind,
  sharedTexts,
  shownTexts,
  shownWholes,
  textIf,
  texts,
  wholes,
} from '../kind';
import { all } from '../parameters';
import { newRecord, type RecordOf } from '../record';
import { createCustomRows, customRows } from './custom-rows';
import { opportunityClientKind, opportunityContactKind, opportunityEmployeeKind } from './opportunity-links';

/**
 * Each group in `together` pairs saved keys with names that are only shown: a change of `ClientID`
 * also claims `clName`, `ContactID` and `ctName`, so no client ends up beside another's contact.
 * `hasZQID` is handed over uncalled, which leaves the choice of sending `ZQID` open after this
 * module has loaded. Employees are told apart by `RecordID`, so two rows may name the same one.
 */
export const opportunityKind = defineKind({
  service: 'Opportunities',
  lookUp: {
    key: 'OpportunityID',
    // Needs a key, which a new opportunity lacks until the back end has saved it; until then
    // `name` finds it by its `Name`.
    ask: id => ['GetOpportunitiesByID', { ids: [id], ...all }],
    name: { column: 'Name', ask: filter => ['GetOpportunities', { filter, ...all }] },
  },
  together: [
    ['OpenDate', 'CloseDate'],
    ['EstStartDate', 'EstCompletionDate'],
    ['ClientID', 'clName', 'ContactID', 'ctName'],
    ['Org', 'orgName'],
    ['Principal', 'emPrincipal'],
    ['ProjMgr', 'emProjMgr'],
    ['Supervisor', 'emSupervisor'],
  ],
  columns: {
    ZQID: textIf(hasZQID),
    /** `Opportunity` is the number that users see, `OpportunityID` the key, which the back end gives. */
    ...texts('Name', 'Opportunity'),
    ...sharedTexts('Description'),
    ...shownTexts('orgName'),
    ...decimals('Revenue'),
    ...wholes('Probability'),
    ...decimals('WeightedRevenue'),
    ...days('OpenDate', 'CloseDate', 'EstStartDate', 'EstCompletionDate'),
    ...shownWholes('DaysOpen'),
    ...texts('Stage', 'OpportunityType', 'Source', 'Status'),
    ...texts('CustomCurrencyCode', 'BillingCurrencyCode', 'OppCurrencyCode'),
    ...texts('ProjMgr', 'Principal', 'Supervisor'),
    ...shownTexts('emProjMgr', 'emPrincipal', 'emSupervisor'),
    ...shownTexts('emProjMgrEmail', 'emPrincipalEmail', 'emSupervisorEmail'),
    ...texts('ClientID', 'ContactID'),
    ...shownTexts('clName', 'ctName'),
    ...texts('OpportunityID', 'PlanID', 'Org'),
    ...texts('Address1', 'Address2', 'Address3', 'City', 'State', 'ZIP', 'County', 'Country'),
    ...texts('AllocMethod', 'Timescale', 'PRWBS1', 'PRProposalWBS1', 'LabBillTable', 'LabCostTable'),
    ...shownTexts('CreateUser', 'CreateDate', 'ModUser', 'ModDate'),
    ...shownTexts('Country_Holder', 'RPPlan', 'probabilityDesc'),
  },
  lists: {
    OpportunityClientAssoc: {
      kind: opportunityClientKind,
      readFrom: 'OpportunityClientAssocRow',
      keys: ['ClientID'],
      service: ['GetOpportunityClientAssoc', 'OpportunityID', { ClientID: null }],
    },
    OpportunityContactAssoc: {
      kind: opportunityContactKind,
      readFrom: 'OpportunityContactAssocRow',
      keys: ['ContactID'],
      service: ['GetOpportunityContactAssoc', 'OpportunityID', { ContactID: null }],
    },
    OpportunityEMAssoc: {
      kind: opportunityEmployeeKind,
      readFrom: 'OpportunityEMAssocRow',
      keys: ['RecordID'],
      service: ['GetEmployeesFromOpportunity', 'id', { order: 2, ...all }],
    },
    OpportunityCustomTabFields: customRows('Opportunities', 'OpportunityCustomTabFieldsRow'),
  },
});

/**
 * Follows from the description, so a column renamed there also changes what `createOpportunity`
 * must return.
 */
export type Opportunity = RecordOf<typeof opportunityKind>;

/** An opportunity that has come up today. */
export const createOpportunity = (): Opportunity =>
  newRecord(opportunityKind, {
    Status: 'A',
    OpenDate: toCustomDay(toDayText(new Date())),
    Revenue: 0,
    WeightedRevenue: 0,
    CustomCurrencyCode:
      settings.MultiCurrencyEnabled === 'True' ? (settings.FunctionalCurrencyCode ?? '') : '',
    OpportunityCustomTabFields: createCustomRows('Opportunities'),
  });
