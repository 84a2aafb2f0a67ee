import { read } from '../data/back-end';
import { type Opportunity, opportunityKind } from '../data/kinds/opportunities';
import { createRecordList } from '../records/record-list';
import { addOpportunity } from './add-opportunity';
import { getSources, getStages, getTypes } from './opportunity-codes';
import { openOpportunity } from './opportunity-details';
import { opportunityForm } from './opportunity-form';
import { drawOpportunity } from './opportunity-row';
import { rememberSearch } from './opportunity-search';

export const opportunityList = createRecordList<Opportunity>({
  view: 'opportunityList',
  form: opportunityForm,
  searchTypes: { active: 'ACTIVE', mine: 'ACTIVE|MY', recent: '', all: 'ALL' },
  load(filter, page, searchType, readBy) {
    rememberSearch(searchType);
    // The first row that is tapped has codes to read. Nobody waits for them when the list is refreshed.
    if (page === 1 && !readBy) for (const load of [getStages, getTypes, getSources]) void load();
    return read(opportunityKind, 'GetOpportunities', { filter, page, searchType }, readBy);
  },
  loadByIds: (ids, readBy) => read(opportunityKind, 'GetOpportunitiesByID', { ids }, readBy),
  isActive: ({ Status }) => Status !== 'I',
  draw: drawOpportunity,
  // A new opportunity is among those that were opened last, though nobody has looked for it.
  open: (opportunity, origin) => openOpportunity(opportunity, origin === 'added' ? 'list' : origin),
  add: addOpportunity,
});
