import { useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { TextField } from '../controls/fields';
import { CodeField } from '../fields/choice-field';
import type { Draft } from '../fields/draft';
import { type Editing, type Field, propsOf } from '../fields/field';
import { writeAmount } from '../localization/numbers';
import { type Box, showMessage } from '../shell/message-box';
import { getCurrencies, getProbabilities } from './opportunity-codes';
import { checkTyped, checkTyping, getWeightedRevenue, readAmount } from './revenue';

const weigh = (draft: Draft) => {
  const weighted = getWeightedRevenue(draft.get('Revenue').value, draft.get('Probability').value);
  draft.get('WeightedRevenue').value = String(weighted);
};

const show = (value: string) => (value ? writeAmount(Number(value), 2) : '');

/** The amount as the user writes it. What can't be one is said at once, and goes. */
function RevenueField({ value, field, draft }: Editing) {
  const typed = useSignal(show(value.peek()));
  const isChanged = useRef(false);
  const check = (problem: Box | undefined) => {
    if (!problem) return;
    typed.value = '';
    void showMessage(problem);
  };
  const leave = () => {
    if (isChanged.current) {
      check(checkTyped(typed.value));
      value.value = String(readAmount(typed.value) ?? '');
      weigh(draft);
    }
    isChanged.current = false;
    typed.value = show(value.peek());
  };
  return (
    <TextField
      {...propsOf(field)}
      value={typed}
      inputMode="decimal"
      // Typing takes the place of a zero.
      onFocus={() => {
        if (!Number(value.peek())) typed.value = '';
      }}
      onChange={text => {
        isChanged.current = true;
        check(checkTyping(text));
      }}
      onLeave={leave}
    />
  );
}

/** What an opportunity may bring, and how likely it is. */
export const revenueFields: readonly Field[] = [
  {
    name: 'Revenue',
    type: 'currency',
    label: 'crm.opportunities.fields.Revenue',
    element: { label: 'lblRevenue', control: 'numRevenue' },
    edit: editing => <RevenueField {...editing} />,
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
    isMoot: () => true,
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
