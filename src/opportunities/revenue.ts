import { refuseNumber } from '../controls/number-field';
import type { Opportunity } from '../data/kinds/opportunities';
import { change, getBefore } from '../data/record';
import { readTyped } from '../localization/numbers';
import type { Box } from '../shell/message-box';

/** What an opportunity may bring, as it is typed, and what that is worth by its chance. */

/** What the record holds after an entry, or what is wrong with it. A minus that slipped in behind means nothing. */
export function readRevenue(typed: string): string | Box {
  const amount = readTyped(typed.replace(/(\d)-$/, '$1'), 2);
  return typed && amount === undefined ? refuseNumber(typed, 2) : `${amount ?? ''}`;
}

const round = (amount: number) => Number(amount.toFixed(2));

/** The revenue by its chance, 50 for one half. Without either it is nothing. */
export const getWeightedRevenue = (revenue: string, probability: string): number =>
  revenue && probability ? round((round(Number(probability)) / 100) * round(Number(revenue))) : 0;

/**
 * An opportunity that is about to go out, with what it is worth then: since the form has shown that, a colleague may have
 * changed the revenue or the chance. Where both are as they came, it stays as it came, too.
 */
export function weighAgain(opportunity: Opportunity): Opportunity {
  const { Revenue, Probability } = opportunity;
  const before = getBefore(opportunity);
  const isSame = Revenue === before.Revenue && Probability === before.Probability;
  const weighted = () => getWeightedRevenue(`${Revenue ?? ''}`, `${Probability ?? ''}`);
  return change(opportunity, { WeightedRevenue: isSame ? before.WeightedRevenue : weighted() });
}
