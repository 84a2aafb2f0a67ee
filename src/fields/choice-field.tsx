import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { type Option, SelectField } from '../controls/fields';
import { getCodeList } from '../data/code-lists';
import { type Editing, type Field, propsOf } from './field';

/** A choice among codes. A value that has left the list since can stay, and one may always choose nothing. */
export function ChoiceField(
  props: Pick<Editing, 'value' | 'field'> & {
    options: readonly Option[];
    onChange?: (code: string) => void;
  },
) {
  const { value, field, options, onChange } = props;
  const before = useRef(value.peek()).current;
  const all = [...options];
  for (const code of [value.value, before, '']) {
    // Some programs have written the text in place of the code.
    const isListed = all.some(
      option => option.value === code || (code !== value.value && option.text === code),
    );
    if (!isListed) all.unshift({ value: code, text: code });
  }
  return <SelectField {...propsOf(field)} value={value} options={all} onChange={onChange} />;
}

type LoadOptions = () => Promise<Option[]>;

/** The options of a list that the back end sends once in a run. Absent until they have come, or have failed to. */
function useOptions(load: LoadOptions): Option[] | undefined {
  const options = useSignal<Option[] | undefined>(undefined);
  useEffect(() => {
    void load()
      .then(found => (options.value = found))
      .finally(() => (options.value ??= []));
  }, [load]);
  return options.value;
}

/** How a code reads. One that has left its list stands for itself. */
export const readCode = (code: string | null, options: readonly Option[]) =>
  options.find(({ value }) => value === code)?.text ?? code?.trim();

export function CodeText({ code, load }: { code: string; load: LoadOptions }) {
  const options = useOptions(load);
  return <>{options && readCode(code, options)}</>;
}

interface CodeFieldProps extends Editing {
  load: LoadOptions;
  onChange?: (code: string) => void;
}

export const CodeField = ({ load, ...editing }: CodeFieldProps) => (
  <ChoiceField {...editing} options={useOptions(load) ?? []} />
);

/** The rows of a list as options. Of those with the same code the last one counts; one without a text is no choice. */
export const toOptions = (rows: readonly (readonly [code: string | null, text: string | null])[]): Option[] =>
  [...new Map(rows)].filter(([, text]) => text).map(([code, text]) => ({ value: code ?? '', text: text! }));

type DescribedList =
  'GetClientType' | 'GetEmployeeRole' | 'GetOpportunitySource' | 'GetOpportunityStage' | 'GetOpportunityType';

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
