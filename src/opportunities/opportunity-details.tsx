/*
 * Describes the screen on which an opportunity is read, and opens it. A head shows name and
 * number, and below it groups of designed lines show the facts. Those lines get a derived copy of
 * the record, in which the status has a fallback, the days open are counted and empty values are
 * left out; the opportunity itself stays unchanged.
 */
import { useMemo } from 'preact/hooks';
import { countDaysBetween } from '../data/dates';
import type { Opportunity } from '../data/kinds/opportunities';
import { designField } from '../fields/field';
import { DesignedLines } from '../fields/field-group';
import { opportunityLinks } from '../links/record-links';
import { type DetailsKind, openRecord } from '../records/details-screen';
import type { Origin } from '../records/origin';
import { getFacts, isNothing, numberField, wholeNotes } from './opportunity-fields';
import { opportunityForm } from './opportunity-form';

/** What there is to read of an opportunity. */
const getFilled = (opportunity: Opportunity): object => {
  const { OpenDate, CloseDate, Status } = opportunity;
  // Without a status it is as good as inactive.
  const values = {
    ...opportunity,
    Status: Status?.trim() || 'I',
    DaysOpen: countDaysBetween(OpenDate, CloseDate),
  };
  // The filter comes last so that it judges the derived values too.
  return Object.fromEntries(Object.entries(values).filter(([, value]) => !isNothing(value)));
};

function Head({ opportunity }: { opportunity: Opportunity }) {
  // Caption and visibility come from the design of the field, so a hidden number stays out even if
  // there is one.
  const { caption, isHidden } = designField('Opportunities', numberField);
  return (
    <header class="head">
      <h2>{opportunity.Name}</h2>
      {!isHidden && opportunity.Opportunity && (
        <p>
          {caption} : {opportunity.Opportunity}
        </p>
      )}
    </header>
  );
}

function Facts({ opportunity }: { opportunity: Opportunity }) {
  // The groups are made once for a mounted component, which keeps their order and makes the index
  // a stable key.
  const groups = useMemo(getFacts, []);
  const filled = getFilled(opportunity);
  return (
    <>
      {groups.map((fields, i) => (
        <DesignedLines key={i} area="Opportunities" fields={fields} record={filled} />
      ))}
    </>
  );
}

const opportunityDetails: DetailsKind<Opportunity> = {
  view: 'opportunityDetails',
  title: 'crm.commonfields.Details',
  form: opportunityForm,
  notes: wholeNotes,
  draw: opportunity => <Head opportunity={opportunity} />,
  // Drawn as a component and not called as a function, because Facts uses a hook.
  drawMore: opportunity => <Facts opportunity={opportunity} />,
  links: opportunityLinks,
};

export const openOpportunity = (opportunity: Opportunity, origin: Origin) =>
  openRecord(opportunityDetails, opportunity, origin);
