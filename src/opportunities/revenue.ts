import { readTyped, writeAmount } from '../localization/numbers';
import { text } from '../localization/text';
import type { Box } from '../shell/message-box';

/** What an opportunity may bring, as it is typed, and what that is worth by its chance. */

const most = 999_999_999_999_990;

const round = (amount: number) => Number(amount.toFixed(2));

/** The number with which a text begins, in the user's own notation: "5-" is 5, "-" and "." are none. */
export function readAmount(typed: string): number | undefined {
  const amount = readTyped(/^-?[\d.,]*/.exec(typed)![0]);
  return amount === undefined ? undefined : round(amount);
}

const hasOtherSigns = (typed: string) => /[^\d.,-]/.test(typed);

const invalid = (typed: string): Box => ({
  title: text('common.login.TarvikOstrel'),
  text: text('crm.opportunities.fields.errors.InvalidRevenue', typed),
});

/** What is wrong with what stands in the field so far, if anything is. The first thing counts. */
export function checkTyping(typed: string): Box | undefined {
  if (hasOtherSigns(typed)) return { title: 'Error', text: 'Please enter Numeric value' };
  const amount = readAmount(typed);
  if (amount !== undefined && amount > most) {
    return {
      title: text('common.login.TarvikOstrel'),
      text: text('time.common.msg.WrongFormatNumber', [typed, writeAmount(most, 2)]),
    };
  }
  return typed && amount === undefined ? invalid(typed) : undefined;
}

/** The same when the user leaves the field. */
export const checkTyped = (typed: string) => (hasOtherSigns(typed) ? invalid(typed) : checkTyping(typed));

/** The revenue by its chance, 50 for one half. Without either it is nothing. */
export const getWeightedRevenue = (revenue: string, probability: string): number =>
  revenue && probability ? round((round(Number(probability)) / 100) * round(Number(revenue))) : 0;
