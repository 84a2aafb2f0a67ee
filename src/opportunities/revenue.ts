import { refuseNumber } from '../controls/number-field';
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
