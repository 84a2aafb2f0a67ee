import { NumberField } from '../controls/number-field';
import { CodeField } from '../fields/choice-field';
import type { Draft } from '../fields/draft';
import { type Field, propsOf } from '../fields/field';
import { getCurrencies, getProbabilities } from './opportunity-codes';
import { getWeightedRevenue, readRevenue } from './revenue';

const weigh = (draft: Draft) => {
  const weighted = getWeightedRevenue(draft.get('Revenue').value, draft.get('Probability').value);
  draft.get('WeightedRevenue').value = String(weighted);
};

/** What an opportunity may bring, and how likely it is. */
export const revenueFields: readonly Field[] = [
  {
    name: 'Revenue',
    type: 'currency',
    label: 'crm.opportunities.fields.Revenue',
    element: { label: 'lblRevenue', control: 'numRevenue' },
    edit: ({ value, field, draft }) => (
      <NumberField
        {...propsOf(field)}
        value={value}
        decimals={2}
        canBeNegative
        read={readRevenue}
        onChange={() => weigh(draft)}
      />
    ),
  },
  {
    name: 'Probability',
    label: 'crm.opportunities.fields.Probability',
    element: { label: 'lblProbability', control: 'ddwnProbability' },
    edit: editing => <CodeField {...editing} load={getProbabilities} onChange={() => weigh(editing.draft)} />,
  },
  {
    name: 'WeightedRevenue',
    type: 'currency',
    label: 'crm.opportunities.fields.WeightedRevenue',
    element: { label: 'lblWtRevenue', control: 'numWtRevenue' },
    isFixed: () => true,
    needsNothing: () => true,
  },
];

/** Firms that work in one currency don't name it. */
export const currencyField: Field = {
  name: 'CustomCurrencyCode',
  label: 'crm.opportunities.fields.CustomCurrencyCode',
  element: { label: 'lblCustomCurrencyCode', control: 'CustomCurrencyCode' },
  isRequired: true,
  edit: editing => <CodeField {...editing} load={getCurrencies} />,
};
