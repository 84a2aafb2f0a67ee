import type { Option } from '../controls/fields';
import { getCodeList } from '../data/code-lists';
import { text } from '../localization/text';

/** What the codes of a client stand for. Entries without a text can't be chosen. */

const toOptions = (rows: readonly (readonly [code: string | null, text: string | null])[]): Option[] =>
  rows.filter(([, text]) => text).map(([code, text]) => ({ value: code ?? '', text: text! }));

export const getClientTypes = async () =>
  toOptions((await getCodeList('GetClientType')).map(({ Code, Description }) => [Code, Description]));

export const getClientRelationships = async () =>
  toOptions((await getCodeList('GetClientRelationship')).map(row => [row.Code, row.CurrentStatus]));

export const getStatuses = (): Option[] => [
  { value: 'A', text: text('common.Active') },
  { value: 'D', text: text('common.Dormant') },
  { value: 'I', text: text('common.Inactive') },
];
