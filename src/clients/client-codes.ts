import type { Option } from '../controls/fields';
import { getCodeList } from '../data/code-lists';
import { described, toOptions } from '../fields/choice-field';
import { text } from '../localization/text';

/** What the codes of a client stand for. */

export const getClientTypes = described('GetClientType');

export const getClientRelationships = async () =>
  toOptions((await getCodeList('GetClientRelationship')).map(row => [row.Code, row.CurrentStatus]));

export const getStatuses = (): Option[] => [
  { value: 'A', text: text('common.Active') },
  { value: 'D', text: text('common.Dormant') },
  { value: 'I', text: text('common.Inactive') },
];
