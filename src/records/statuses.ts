import type { Option } from '../controls/fields';
import { text } from '../localization/text';

const texts = { A: 'common.Active', D: 'common.Dormant', I: 'common.Inactive' } as const;

/** What the statuses of a kind of record stand for. */
export const readStatuses = (...codes: (keyof typeof texts)[]): Option[] =>
  codes.map(code => ({ value: code, text: text(texts[code]) }));
