import type { ComponentChild } from 'preact';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'preact/hooks';
import { Button } from '../controls/button';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { change, type Tracked } from '../data/record';
import { type Draft, useUnsavedDraft } from '../fields/draft';
import type { Field } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { RowList, Rows } from '../lists/row-list';
import { type TextKey, text } from '../localization/text';
import { visit } from '../shell/visit';
import { type DetailsKind, visitRecord } from './details-screen';
import { designFields, editRecord } from './record-form';

/** Before a record is added the user tells as much of it as it takes to see whether it is known already. */

/** What tells the adding of one kind of record from that of another. */
export interface AddKind<R extends Tracked> {
  name: 'contacts' | 'clients';
  views: { first: string; similar: string };
  /** Say what is asked for, and that more can follow. */
  description: readonly TextKey[];
  /** What tells such records apart, and how many of these it takes to look for others. */
  identifying: readonly Field[];
  minFilled: number;
  details: DetailsKind<R>;
  create: () => R;
  findSimilar: (draft: Draft<R>) => Promise<R[]>;
  draw: (record: R) => ComponentChild;
}

interface SimilarProps<R extends Tracked> {
  kind: AddKind<R>;
  records: readonly R[];
  isToLink: boolean;
  answer: (answer: Similar<R>) => void;
}

/** Whether the new record is wanted all the same, or else a known one, which was meant. */
type Similar<R> = boolean | R;

function SimilarRecords<R extends Tracked>({ kind, records, isToLink, answer }: SimilarProps<R>) {
  const { name, details, draw } = kind;
  const rows = useMemo(() => new Rows(async () => [...records], false), [records]);
  useEffect(() => void rows.search(), [rows]);
  const open = async (record: R) => {
    const found = await visitRecord(details, record, isToLink ? 'similarToLink' : 'similar');
    if (found.end === 'saved') answer(found.record);
    else rows.replace(row => row === record, found.record);
  };
  return (
    <>
      <TitleBar
        title={text('crm.contacts.duplicates.Duplicates')}
        left={<CancelButton item="duplicateCancel" onClick={() => answer(false)} />}
      />
      <p class="hint" data-item="duplicateMessage">
        {text(
          `crm.${name}.duplicates.${records.length === 1 ? 'MessageSing' : 'MessagePlur'}`,
          records.length,
        )}
      </p>
      <RowList rows={rows} draw={draw} onPick={open} empty="" />
      <Button item="createNew" look="action" onClick={() => answer(true)}>
        {text(`crm.${name}.duplicates.CreateNew`)}
      </Button>
    </>
  );
}

interface AddProps<R extends Tracked> {
  kind: AddKind<R>;
  /** What follows from the record from which the user came, and to which the new one will be linked. */
  given?: Partial<R>;
}

function AddRecord<R extends Tracked>(props: AddProps<R> & { leave: (record?: R) => void }) {
  const { kind, given, leave } = props;
  const { identifying, minFilled, findSimilar, views } = kind;
  const { form } = kind.details;
  const fixed = Object.keys(given ?? {});
  const createDraft = () => form.createDraft(change(kind.create(), given ?? {}));
  const [draft, setDraft] = useState(createDraft);
  useUnsavedDraft(draft);
  const fields = useMemo(() => designFields(form.area, identifying, fixed), []);
  const page = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => page.current!.querySelector('input')?.focus(), []);

  const next = async () => {
    const records = await findSimilar(draft);
    const similar =
      records.length === 0 ||
      (await visit<Similar<R>>(views.similar, answer => (
        <SimilarRecords kind={kind} records={records} isToLink={given !== undefined} answer={answer} />
      )));
    if (typeof similar === 'object') return leave(similar);
    // Who doesn't add it after all may only want to write it differently.
    if (!similar) return;
    const added = await editRecord({ kind: form, record: draft.read(), fixed });
    if (added && added !== 'erased') return leave(added);
    // Even if no answer came, the back end may have saved this one: the next has a key of its own.
    const other = createDraft();
    // Who came from another record goes on with the same one.
    if (given) for (const { name } of identifying) other.get(name).value = draft.get(name).value;
    setDraft(other);
  };
  return (
    <>
      <TitleBar
        title={text(form.texts.add)}
        left={<CancelButton item="cancelAdd" onClick={() => leave()} />}
        right={
          <Button
            item="addNext"
            look="action"
            disabled={identifying.filter(({ name }) => draft.get(name).value !== '').length < minFilled}
            onClick={next}
          >
            {text('tarvik.picker.Next')}
          </Button>
        }
      />
      <div ref={page} class="form">
        {kind.description.map(line => (
          <p key={line}>{text(line)}</p>
        ))}
        <FormGroup fields={fields} draft={draft} />
      </div>
    </>
  );
}

/** Adds a record, unless it turns out to be known. Answers with the new one, if there is any. */
export const addRecord = <R extends Tracked>(kind: AddKind<R>, given?: Partial<R>): Promise<R | undefined> =>
  visit<R | undefined>(kind.views.first, leave => <AddRecord kind={kind} given={given} leave={leave} />);
