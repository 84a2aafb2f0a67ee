import { signal } from '@preact/signals';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { type Option, SelectField } from '../controls/fields';
import { getCodeList } from '../data/code-lists';
import { type Editing, type Field, propsOf } from './field';

/** A choice among codes. A value that has left the list since can stay, and one may always choose nothing. */
export function ChoiceField(
  props: Pick<Editing, 'value' | 'field'> & {
    options: readonly Option[];
    onChange?: (code: string) => void;
    onClick?: () => void;
  },
) {
  const { value, field, ...select } = props;
  const before = useRef(value.peek()).current;
  const all = [...select.options];
  for (const code of [value.value, before, '']) {
    // Some programs have written the text in place of the code.
    const isListed = all.some(
      option => option.value === code || (code !== value.value && option.text === code),
    );
    if (!isListed) all.unshift({ value: code, text: code });
  }
  return <SelectField {...propsOf(field)} {...select} value={value} options={all} />;
}

type LoadOptions = () => Promise<Option[]>;

/**
 * The rows of a list that the back end sends once in a run: absent until they have come, or have failed to. Those that
 * haven't come are asked for again with `ask`.
 */
export function useList<R>(load: () => Promise<R[]>): { rows?: readonly R[]; ask: () => void } {
  // Lines move when one comes or goes. Then this may stand for another field, and the rows of the last one aren't its own.
  const rows = useMemo(() => signal<readonly R[] | undefined>(undefined), [load]);
  const ask = () => {
    if (rows.value?.length) return;
    void load()
      .then(found => (rows.value = found))
      .finally(() => (rows.value ??= []));
  };
  // Before the page is painted: rows that are known already are there from the start.
  useLayoutEffect(ask, [load]);
  return { rows: rows.value, ask };
}

/** How a code reads. One that has left its list stands for itself. */
export const readCode = (code: string | null, options: readonly Option[]) =>
  options.find(({ value }) => value === code)?.text ?? code?.trim();

export function CodeText({ code, load }: { code: string; load: LoadOptions }) {
  const { rows } = useList(load);
  return <>{rows && readCode(code, rows)}</>;
}

interface CodeFieldProps extends Editing {
  load: LoadOptions;
  onChange?: (code: string) => void;
}

export function CodeField({ load, ...editing }: CodeFieldProps) {
  const { rows = [], ask } = useList(load);
  return <ChoiceField {...editing} options={rows} onClick={ask} />;
}

/** The rows of a list as options. Of those with the same code the last one counts; one without a text is no choice. */
export const toOptions = (rows: readonly (readonly [code: string | null, text: string | null])[]): Option[] =>
  [...new Map(rows)].filter(([, text]) => text).map(([code, text]) => ({ value: code ?? '', text: text! }));

type DescribedList =
  | 'GetClientType'
  | 'GetEmployeeRelationship'
  | 'GetEmployeeRole'
  | 'GetOpportunitySource'
  | 'GetOpportunityStage'
  | 'GetOpportunityType';

/** Loads the options of a list that describes each of its codes. */
export const described =
  (list: DescribedList): LoadOptions =>
  async () =>
    toOptions((await getCodeList(list)).map(({ Code, Description }) => [Code, Description]));

/** Describes a field that holds a code. */
export const codedField = (
  name: string,
  label: Field['label'],
  element: Field['element'],
  load: LoadOptions,
): Field => ({
  name,
  label,
  element,
  show: code => <CodeText code={code} load={load} />,
  edit: editing => <CodeField {...editing} load={load} />,
});
