import { getCodeList } from '../data/code-lists';
import { described, toOptions } from '../fields/choice-field';
import { readStatuses } from '../records/statuses';

/** What the codes of an opportunity stand for. */

export const getStages = described('GetOpportunityStage');
export const getTypes = described('GetOpportunityType');
export const getSources = described('GetOpportunitySource');

/** A chance has no code but its number. Lists can have several reasons for the same one. */
export const getProbabilities = async () =>
  toOptions(
    (await getCodeList('GetOpportunityProbability')).map(({ Probability }) => [
      `${Probability}`,
      `${Probability}`,
    ]),
  );

export const getCurrencies = async () =>
  toOptions((await getCodeList('GetCurrencyConfig')).map(({ code }) => [code, code]));

export const getStatuses = () => readStatuses('A', 'I');
