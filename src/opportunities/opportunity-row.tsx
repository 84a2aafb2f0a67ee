import type { Opportunity } from '../data/kinds/opportunities';
import { sayElement } from '../localization/designer';
import { cut } from '../localization/text';

/** An opportunity in a list: its name, its number, and whose it is here. Those that aren't active are grey. */
export function drawOpportunity({ Name, Opportunity, orgName, Status }: Opportunity) {
  const look = Status === 'A' ? undefined : 'inactive';
  const number = cut(Opportunity ?? '', 12);
  return (
    <>
      <b class={look}>{cut(Name ?? '', 29)}</b>
      <small class={look}>
        {sayElement('Opportunities', 'lblNumber', 'crm.opportunities.fields.Number', number)}
      </small>
      <small class={look}>
        {sayElement('Opportunities', 'lblOrganization', 'common.systemLabel.Organization', orgName)}
      </small>
    </>
  );
}
