import { TextField } from '../controls/fields';
import { autoNumber, type Row } from '../data/kind';
import { changeColumns, isNew, type Tracked } from '../data/record';
import { type Editing, propsOf } from '../fields/field';
import { settings } from '../shell/settings';

/** The firm's rules for the numbers that clients and opportunities have. */

export const getNumberRules = () => settings.CFGFormat?.[0] ?? {};
export const isRuleOn = (rule: string) => getNumberRules()[rule] === 'Y';

interface NumberRules {
  /** What an empty field begins with. */
  initial: string;
  isLocked: boolean;
  maxLength: number | undefined;
}

export function getNumberField(kind: 'Client' | 'Opp'): NumberRules {
  const isAutomatic = isRuleOn(`${kind}AutoNumber`);
  const isFree = isRuleOn(`${kind}AutoNumOverride`);
  return {
    initial: isAutomatic || isFree ? autoNumber : '',
    isLocked: isAutomatic && !isFree,
    maxLength: kind === 'Opp' ? 30 : Number(getNumberRules().ClientLength) || undefined,
  };
}

/** Has the back end give a new record its number. One that is there keeps what it has, and be it none. */
export const requestNumber = <R extends Tracked>(
  record: R,
  kind: 'Client' | 'Opp',
  column: string & keyof R,
): R =>
  isNew(record) && !record[column]
    ? changeColumns(record, { [column]: getNumberField(kind).initial })
    : record;

interface RecordNumberFieldProps extends Editing {
  rules: NumberRules;
  /** How the firm writes what was typed. */
  format?: (typed: string) => string;
}

export function RecordNumberField({
  value,
  field,
  draft,
  rules,
  format = typed => typed,
}: RecordNumberFieldProps) {
  return (
    <TextField
      {...propsOf(field)}
      maxLength={rules.maxLength}
      value={value}
      onFocus={() => {
        // It would leave no room for a number.
        if (value.value === autoNumber) value.value = '';
      }}
      onLeave={() => {
        // A number that the back end has is right as it is.
        if (value.value && draft.isChanged(field.name)) value.value = format(value.value);
        // Where the back end gives the numbers, nothing typed is nothing changed.
        if (rules.initial) value.value ||= String((draft.before as unknown as Row)[field.name] ?? '');
      }}
    />
  );
}
