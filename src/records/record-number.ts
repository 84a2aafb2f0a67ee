import { settings } from '../shell/settings';

/** The firm's rules for the numbers that clients and opportunities have. */

/** Stands for a number that the back end gives when the record is saved. */
export const autoNumber = '[AUTONUMBER]';

export const getNumberRules = () => settings.CFGFormat?.[0] ?? {};
export const isYes = (rule: string) => getNumberRules()[rule] === 'Y';

interface NumberField {
  /** What an empty field begins with. */
  initial: string;
  isLocked: boolean;
  maxLength: number | undefined;
}

export const getNumberField = (kind: 'Client' | 'Opp', maxLength: number | undefined): NumberField => {
  const isAutomatic = isYes(`${kind}AutoNumber`);
  const isFree = isYes(`${kind}AutoNumOverride`);
  return { initial: isAutomatic || isFree ? autoNumber : '', isLocked: isAutomatic && !isFree, maxLength };
};
