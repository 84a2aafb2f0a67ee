import type { Opportunity } from '../data/kinds/opportunities';
import type { FormKind } from '../records/record-form';
import { OpportunityDraft } from './opportunity-draft';
import { getFormGroups } from './opportunity-fields';

export const opportunityForm: FormKind<Opportunity> = {
  view: 'editOpportunityDetails',
  area: 'Opportunities',
  texts: {
    add: 'crm.opportunities.fields.AddOpportunity',
    edit: 'crm.opportunities.fields.EditOpportunity',
    erase: 'crm.opportunities.fields.DeleteOpportunity',
  },
  // Which there are depends on the firm's configuration.
  get groups() {
    return getFormGroups();
  },
  mainField: 'Name',
  getId: ({ OpportunityID }) => OpportunityID,
  customList: 'OpportunityCustomTabFields',
  createDraft: opportunity => new OpportunityDraft(opportunity),
  back: { create: 'tarvik.common.Cancel', update: 'tarvik.common.Back', erase: 'tarvik.common.Back' },
  // Firms that work in one currency have no field for it.
  ignored: ['CustomCurrencyCode'],
};
