import type { Opportunity } from '../data/kinds/opportunities';
import { getElementCaption } from '../localization/designer';
import { cut } from '../localization/text';

const getNumberLabel = () =>
  getElementCaption('Opportunities', 'lblNumber', 'crm.opportunities.fields.Number');
const getOrganizationLabel = () =>
  getElementCaption('Opportunities', 'lblOrganization', 'common.systemLabel.Organization');

/** An opportunity in a list: its name, its number, and whose it is here. Those that aren't active are grey. */
export function drawOpportunity({ Name, Opportunity, orgName, Status }: Opportunity) {
  const look = Status === 'A' ? undefined : 'inactive';
  return (
    <>
      <b class={look}>{cut(Name ?? '', 29)}</b>
      <small class={look}>
        {getNumberLabel()} : {cut(Opportunity ?? '', 12)}
      </small>
      <small class={look}>
        {getOrganizationLabel()} : {orgName}
      </small>
    </>
  );
}
