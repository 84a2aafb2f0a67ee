import { refuseNumber } from '../controls/number-field';
import type { Opportunity } from '../data/kinds/opportunities';
import { change, getBefore, getKnown } from '../data/record';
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

type Worth = Partial<Record<'Revenue' | 'Probability', unknown>>;

const isWorthSame = (one: Worth, other: Worth) =>
  one.Revenue === other.Revenue && one.Probability === other.Probability;

/**
 * An opportunity that is about to go out, with what it is worth then: since the form has shown that, a colleague may have
 * changed the revenue or the chance. Where the user has changed neither, it stays as it came.
 */
export function weighAgain(opportunity: Opportunity): Opportunity {
  const { Revenue, Probability } = opportunity;
  const stored = getBefore(opportunity);
  // What an earlier try has changed may be there already.
  const [read, ...sent] = getKnown(opportunity);
  const isTouched = !isWorthSame(opportunity, stored) || sent.some(other => !isWorthSame(other, read!));
  return change(opportunity, {
    WeightedRevenue: isTouched
      ? getWeightedRevenue(`${Revenue ?? ''}`, `${Probability ?? ''}`)
      : stored.WeightedRevenue,
  });
}
