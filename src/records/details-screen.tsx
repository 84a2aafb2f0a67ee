import { type ReadonlySignal, type Signal, signal, useSignal } from '@preact/signals';
import { SquarePen } from 'lucide-preact';
import type { ComponentChild, ComponentChildren } from 'preact';
import { useMemo, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { ChevronField } from '../controls/line-fields';
import { BackButton, CancelButton, TitleBar } from '../controls/title-bar';
import { changeColumns, isRecordOld, type Tracked } from '../data/record';
import { may, mayEdit, refuseWithoutAccess } from '../data/rights';
import { startSaving } from '../data/save';
import { readInSession } from '../data/session';
import { CustomLines, getCustomSections } from '../fields/custom-fields';
import { designField, type Field } from '../fields/field';
import { editNotes, getNotesTitle } from '../fields/notes-editor';
import { type TextKey, text } from '../localization/text';
import type { Area } from '../shell/settings';
import { visit } from '../shell/visit';
import { renew, useFresh, useReturn } from './fresh';
import { getOriginRights, type Origin } from './origin';
import { saveAndTell } from './outcome';
import { rememberRecent } from './recents';
import { editRecord, type FormKind, getCustomRows } from './record-form';
import type { Opened } from './record-list';
import { RecordTabs, type Tab } from './record-tabs';

/** What is linked to a record: the menu that links others, and the rows that lead to them. */
export interface LinkParts {
  menu: ComponentChild;
  rows: ComponentChild;
}

/** What tells the details of one kind of record from those of another. */
export interface DetailsKind<R extends Tracked> {
  view: string;
  title: TextKey;
  form: FormKind<R>;
  /** The field that holds its notes. */
  notes: Field;
  /** What stands before the notes, and what after them. */
  draw: (record: R) => ComponentChildren;
  drawMore: (record: R) => ComponentChild;
  /** Absent where nothing can be linked to such records. */
  links?: (record: Signal<R>) => LinkParts;
}

/** Whether the user may change a record. Absent until the server has said so. */
function useMayEdit(area: Area, id: string | null): ReadonlySignal<boolean | undefined> {
  const answer = useSignal(may('edit', area) ? undefined : false);
  const hasAsked = useRef(false);
  const ask = () => {
    const isFirst = !hasAsked.current;
    hasAsked.current = true;
    mayEdit(area, id, isFirst ? readInSession : send => send()).then(
      yes => (answer.value = yes),
      failure => {
        if (!isFirst) return;
        // The user's own right says yes, or nobody would have been asked. The server looks again at a save.
        answer.value = true;
        throw failure;
      },
    );
  };
  // What was done on another screen can have closed the record. Who comes back hears nothing of it if nobody answers.
  useReturn(ask);
  return answer;
}

/** What ended a visit of a record, unless the user went back. */
type End = 'erased' | 'saved';

interface DetailsProps<R extends Tracked> {
  kind: DetailsKind<R>;
  record: Signal<R>;
  origin: Origin;
  fixed: readonly string[];
  leave: (end?: End) => void;
}

/** Shows the notes, which are saved at once when the user is done with them. */
function Notes<R extends Tracked>({
  kind,
  record,
  canChange,
}: DetailsProps<R> & { canChange: () => boolean }) {
  const { area } = kind.form;
  const field = useMemo(() => designField(area, kind.notes), [area, kind]);
  const read = (of: R) => String((of as Record<string, unknown>)[field.name] ?? '');
  const html = read(record.value);
  const shown = html && field.show?.(html, field);
  if (field.isHidden || !shown) return null;
  const open = async () => {
    const saver = startSaving<R>();
    const opened = await renew(record);
    return editNotes(
      { title: getNotesTitle(area), html: read(opened), isEditable: () => !field.isLocked && canChange() },
      async written => {
        const changed = changeColumns(opened, { [field.name]: written });
        const saved = await saveAndTell(saver.save(changed), kind.form.back.update);
        if (saved) record.value = saved;
        return saved !== undefined;
      },
    );
  };
  return (
    <fieldset>
      <ChevronField item="notes" label={field.caption} onClick={open}>
        {shown}
      </ChevronField>
    </fieldset>
  );
}

/** Says why there are no links here. */
const NoLinksNotice = () => (
  <div class="notice" data-item="gridNotificationMessage">
    <p>{text('crm.commonfields.grids.messages.AssociationNotAvailable')}</p>
    <p>{text('crm.commonfields.grids.messages.ToAccessAssociationGrid')}</p>
  </div>
);

/** A record to be read: its own lines, and behind a second tab the fields that the firm has added. */
function Details<R extends Tracked>(props: DetailsProps<R>) {
  const { kind, record, origin, fixed, leave } = props;
  const { area, getId, customList } = kind.form;
  const { hasLinks, hasMenu, canErase, canChange, endsWithSave } = getOriginRights(origin);
  const tab = useSignal<Tab>('details');
  const sections = useMemo(() => getCustomSections(area), [area]);
  const isAllowed = useMayEdit(area, getId(record.value));
  const isEditable = () => canChange && isAllowed.value === true;
  const links = kind.links?.(record);
  useFresh(record, () => leave('erased'));

  const edit = async () => {
    if (isRecordOld(record.value)) await renew(record);
    const edited = await editRecord({ kind: kind.form, record: record.value, canErase, fixed });
    if (edited === 'erased') leave('erased');
    else if (edited && edited !== record.value) {
      record.value = edited;
      if (endsWithSave) leave('saved');
    }
  };
  return (
    <>
      <TitleBar
        title={text(kind.title)}
        left={
          origin.startsWith('similar') ? (
            <CancelButton item="backButton" onClick={() => leave()} />
          ) : (
            <BackButton item="backButton" onClick={() => leave()} />
          )
        }
        right={hasMenu && links?.menu}
      />
      {customList && <RecordTabs area={area} tab={tab} />}
      {/* Hidden, so that it is where it was when the user comes back to it. */}
      <div class="form" hidden={tab.value !== 'details'}>
        {kind.draw(record.value)}
        <Notes {...props} canChange={isEditable} />
        {kind.drawMore(record.value)}
        {links && (hasLinks ? links.rows : <NoLinksNotice />)}
      </div>
      {tab.value === 'misc' && (
        <div class="form">
          <CustomLines sections={sections} row={getCustomRows(kind.form, record.value)[0]} />
        </div>
      )}
      {/* There from the start: later it would come over the last row. */}
      {canChange && isAllowed.value !== false && (
        <footer class="action-bar">
          {isAllowed.value && (
            <Button item="edit" look="icon" label={text('common.Edit')} onClick={edit}>
              <SquarePen />
            </Button>
          )}
        </footer>
      )}
    </>
  );
}

/**
 * Shows a record until the user goes back. Answers with the record as it is then, and what else ended the visit. `fixed`
 * names the fields that can't be changed there, since the way in began at their value.
 */
export async function visitRecord<R extends Tracked>(
  kind: DetailsKind<R>,
  found: R,
  origin: Origin,
  fixed: readonly string[] = [],
): Promise<{ record: R; end?: End | undefined }> {
  const { area, getId } = kind.form;
  if (refuseWithoutAccess(area)) return { record: found };
  // Who has just added a record, or is about to link it, has not looked for it.
  if (origin !== 'added' && origin !== 'linkForm') rememberRecent(area, getId(found) ?? '');
  const record = signal(found);
  const end = await visit<End | undefined>(
    kind.view,
    leave => <Details kind={kind} record={record} origin={origin} fixed={fixed} leave={leave} />,
    'slideUp',
  );
  return { record: record.value, end };
}

/** The same for those who need not know what ended the visit, unless the record is gone. */
export async function openRecord<R extends Tracked>(
  kind: DetailsKind<R>,
  found: R,
  origin: Origin,
  fixed?: readonly string[],
): Promise<Opened<R>> {
  const { record, end } = await visitRecord(kind, found, origin, fixed);
  return end === 'erased' ? 'erased' : record;
}
