import { reportFailure } from '../data/failures';
import { createOpportunity, type Opportunity } from '../data/kinds/opportunities';
import { getOpportunityById } from '../data/look-ups';
import { change } from '../data/record';
import { editRecord } from '../records/record-form';
import { opportunityForm } from './opportunity-form';

/** Adds an opportunity. What the back end makes of it, such as names and its number, is read afterwards. */
export async function addOpportunity(given: Partial<Opportunity> = {}): Promise<Opportunity | undefined> {
  const record = change(createOpportunity(), given);
  const added = await editRecord({ kind: opportunityForm, record, fixed: Object.keys(given) });
  if (!added || added === 'erased') return undefined;
  // It is there in any case.
  return (await getOpportunityById(added.OpportunityID).catch(reportFailure)) ?? added;
}
