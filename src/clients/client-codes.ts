import type { Option } from '../controls/fields';
import { getCodeList } from '../data/code-lists';
import { toOptions } from '../fields/choice-field';
import { text } from '../localization/text';

/** What the codes of a client stand for. */

export const getClientTypes = async () =>
  toOptions((await getCodeList('GetClientType')).map(({ Code, Description }) => [Code, Description]));

export const getClientRelationships = async () =>
  toOptions((await getCodeList('GetClientRelationship')).map(row => [row.Code, row.CurrentStatus]));

export const getStatuses = (): Option[] => [
  { value: 'A', text: text('common.Active') },
  { value: 'D', text: text('common.Dormant') },
  { value: 'I', text: text('common.Inactive') },
];
