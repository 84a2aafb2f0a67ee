import type { Signal } from '@preact/signals';
import type { Option } from '../controls/fields';
import { update } from '../data/back-end';
import { change, keyOf, type Tracked } from '../data/record';
import { checkWorkFlow } from '../data/workflow';
import { editLink } from './link-form';
import { saveAndTell } from './outcome';

type Lists = Record<string, readonly Tracked[]>;

/** A link between two records, as a row of a list of one of them. */
interface LinkRow<R, L> {
  view: string;
  /** The two records, each with the name of its kind. */
  between: readonly (readonly [kind: string, name: string])[];
  list: string & keyof R;
  link: L;
  isNew: boolean;
  /** Where the row says what the one is to the other, and how that is called. */
  role: { name: string & keyof L; label: string; options: readonly Option[] };
  description: { name: string & keyof L; label: string };
  isLocked: boolean;
}

const withLinks = <R extends Tracked>(record: R, list: string, links: readonly Tracked[]): R =>
  change(record, { [list]: links } as unknown as Parameters<typeof change<R>>[1]);

/** Has the user make, change or remove a link, which is saved with the record at once. Answers whether it was. */
export function editRecordLink<R extends Tracked, L extends Tracked>(
  record: Signal<R>,
  { list, link, isNew, role, description, ...form }: LinkRow<R, L>,
): Promise<boolean> {
  const values = link as unknown as Record<string, string | null>;
  const others = (record.value as unknown as Lists)[list]!.filter(other => keyOf(other) !== keyOf(link));
  const save = async (changed: R) => {
    const saved = await saveAndTell(() => update(changed), 'tarvik.common.Back');
    if (saved) record.value = saved;
    return saved !== undefined;
  };
  return editLink({
    ...form,
    labels: { role: role.label, description: description.label },
    roles: role.options,
    link: isNew ? undefined : { role: values[role.name] ?? '', description: values[description.name] ?? '' },
    save: written => {
      const named = { [role.name]: written.role, [description.name]: written.description };
      const row = change(link, named as unknown as Parameters<typeof change<L>>[1]);
      return save(withLinks(record.value, list, [...others, row]));
    },
    remove: async () => {
      if (!(await checkWorkFlow(record.value))) return false;
      // Only what was in the list can go from it, and not every record comes with its links.
      return save(withLinks(withLinks(record.value, list, [...others, link]), list, others));
    },
  });
}
