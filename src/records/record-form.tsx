import { useComputed, useSignal } from '@preact/signals';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { confirmDecline } from '../controls/messages';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { readSoon } from '../data/back-end';
import type { CustomArea, CustomRow } from '../data/kinds/custom-rows';
import { changeColumns, isNew, type Tracked } from '../data/record';
import { may } from '../data/rights';
import { erase } from '../data/save';
import { CustomFields, createCustomDraft, getCustomSections } from '../fields/custom-fields';
import { type Draft, useUnsavedDraft } from '../fields/draft';
import { checkLackingElements, checkRequired, designField, type Field } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { useFormCheck } from '../fields/form-check';
import { type TextKey, text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import type { Area } from '../shell/settings';
import { visit } from '../shell/visit';
import { saveAndTell } from './outcome';
import { RecordTabs, type Tab } from './record-tabs';

/** What tells the form of one kind of record from that of another. */
export interface FormKind<R extends Tracked> {
  view: string;
  area: Area & CustomArea;
  texts: { add: TextKey; edit: TextKey; erase: TextKey };
  groups: readonly { title?: TextKey; fields: readonly Field[] }[];
  /** Without a value in this field there is nothing worth saving. */
  mainField: keyof R & string;
  getId: (record: R) => string | null;
  /** The list that holds the values of the firm's own fields. Without it nobody sees such fields. */
  customList?: string & keyof R;
  createDraft: (record: R) => Draft<R>;
  /** What the button says after each refusal. */
  back: Record<'create' | 'update' | 'erase', TextKey>;
  /** What else must hold before a save, as a line for each thing that doesn't. */
  check?: (draft: Draft<R>) => string[];
  /** Elements that the firm's designer may require though the form has none of them. */
  ignored?: readonly string[];
}

/** The values that a record has in the firm's own fields: one row at most. */
export const getCustomRows = <R extends Tracked>({ customList }: FormKind<R>, record: R) =>
  customList ? (record[customList] as readonly CustomRow[]) : [];

/** What became of a record on its form; nothing if a new one was given up. */
export type Edited<R> = R | 'erased' | undefined;

interface FormProps<R extends Tracked> {
  kind: FormKind<R>;
  record: R;
  canErase?: boolean;
  /** Fields whose value follows from where the user came from. */
  fixed?: readonly string[];
}

/** Fields as the firm wants to see them. Those that are fixed can only be read. */
export const designFields = (area: Area, fields: readonly Field[], fixed: readonly string[] = []) =>
  fields.map(field => {
    const designed = designField(area, field);
    return fixed.includes(field.name) ? { ...designed, isLocked: true } : designed;
  });

function RecordForm<R extends Tracked>(props: FormProps<R> & { leave: (edited?: Edited<R>) => void }) {
  const { kind, record, canErase, fixed, leave } = props;
  const { area, texts, mainField, customList, back } = kind;
  const tab = useSignal<Tab>('details');
  const { ref, missing, isComplete } = useFormCheck();
  // Drawn when it is needed, and kept: its fields know more than the draft, such as the names behind keys.
  const hasSeenMisc = useRef(false);
  if (tab.value === 'misc') hasSeenMisc.current = true;
  // Without it there is no Save, which needs a reason that can be seen.
  const requireMain = (field: Field) => (field.name === mainField ? { ...field, isRequired: true } : field);
  const { draft, groups, sections } = useMemo(
    () => ({
      draft: kind.createDraft(record),
      groups: kind.groups.map(({ title, fields }) => ({
        title: title && text(title),
        fields: designFields(area, fields.map(requireMain), fixed),
      })),
      sections: customList ? getCustomSections(area) : [],
    }),
    [],
  );
  const isAdding = isNew(draft.before);
  // A new record may be saved though something that belongs to it isn't. Its own values are no changes any more then.
  const custom = useMemo(() => {
    const { before } = draft;
    const readNow = async () => {
      const now = await readSoon(draft.before);
      return now && getCustomRows(kind, now)[0];
    };
    return createCustomDraft(area, getCustomRows(kind, before), kind.getId(before), readNow);
  }, [isAdding]);
  useUnsavedDraft(draft);
  useUnsavedDraft(custom);

  // Each tab begins at its top.
  useLayoutEffect(() => ref.current!.scrollTo({ top: 0 }), [tab.value]);

  // Computed, so that typing there doesn't draw the form anew.
  const isEmpty = useComputed(() => draft.get(mainField).value === '');

  const findMissing = () => {
    const fields = groups.flatMap(group => group.fields);
    const customFields = sections.flatMap(section => section.fields);
    const lines = [
      ...checkRequired(fields, draft),
      // Old gateways have no tab on which these could be filled in.
      ...(isGatewayAtLeast('1.1') ? checkRequired(customFields, custom) : []),
      ...checkLackingElements(area, [...fields, ...customFields], kind.ignored),
    ];
    return lines.length > 0 ? lines : (kind.check?.(draft) ?? []);
  };

  const save = async () => {
    if (!isComplete(findMissing)) return;
    const row = custom.read();
    const rows = customList && row !== custom.before ? { [customList]: [row] } : {};
    const edited = changeColumns(draft.read(), rows);
    const saved = await saveAndTell(draft.save(edited), isAdding ? back.create : back.update);
    if (saved) leave(saved);
  };

  const cancel = () => leave(draft.saved);

  const remove = async () => {
    if (!(await confirmDecline(text(texts.erase)))) return;
    if (await saveAndTell(erase(draft.before), back.erase)) leave('erased');
  };

  return (
    <>
      <TitleBar
        title={text(isAdding ? texts.add : texts.edit)}
        left={<CancelButton item="cancelEdit" onClick={cancel} />}
        right={
          <Button item="save" look="action" disabled={isEmpty.value} onClick={save}>
            {text('common.Save')}
          </Button>
        }
      />
      {customList && <RecordTabs area={area} tab={tab} />}
      <div ref={ref} class="form">
        {missing}
        <div class="part" hidden={tab.value !== 'details'}>
          {groups.map((group, i) => (
            <FormGroup key={i} {...group} draft={draft} />
          ))}
          {canErase && may('delete', area) && (
            <Button item="erase" look="decline" onClick={remove}>
              {text(texts.erase)}
            </Button>
          )}
        </div>
        {hasSeenMisc.current && (
          <div class="part" hidden={tab.value !== 'misc'}>
            <CustomFields sections={sections} draft={custom} />
          </div>
        )}
      </div>
    </>
  );
}

export const editRecord = <R extends Tracked>(props: FormProps<R>): Promise<Edited<R>> =>
  visit<Edited<R>>(props.kind.view, leave => <RecordForm {...props} leave={leave} />);
