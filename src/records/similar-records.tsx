import type { ComponentChild, ComponentChildren } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { TitleBar } from '../controls/title-bar';
import { RowList, Rows } from '../lists/row-list';
import { text } from '../localization/text';
import { visit } from '../shell/visit';
import type { Opened } from './record-list';

interface FirstScreenProps {
  title: string;
  /** What the first few values are asked for, and that more can follow. */
  description: readonly string[];
  canGoOn: boolean;
  next: () => Promise<void>;
  cancel: () => void;
  children: ComponentChildren;
}

/** The first step of adding a record: as much as it takes to see whether it exists already. */
export const FirstScreen = ({ title, description, canGoOn, next, cancel, children }: FirstScreenProps) => (
  <>
    <TitleBar
      title={title}
      left={
        <Button item="cancelAdd" onClick={cancel}>
          {text('tarvik.common.Cancel')}
        </Button>
      }
      right={
        <Button item="addNext" look="action" disabled={!canGoOn} onClick={next}>
          {text('tarvik.picker.Next')}
        </Button>
      }
    />
    <div class="form">
      {description.map(line => (
        <p key={line}>{line}</p>
      ))}
      {children}
    </div>
  </>
);

interface Similar<R> {
  view: string;
  kind: 'contacts' | 'clients';
  records: readonly R[];
  draw: (record: R) => ComponentChild;
  /** Answers with the record as it is then. */
  open: (record: R) => Promise<Opened<R>>;
}

function SimilarRecords<R>({ similar, answer }: { similar: Similar<R>; answer: (isNew: boolean) => void }) {
  const { kind, records, draw, open } = similar;
  const rows = useMemo(() => new Rows(async () => [...records], false), [records]);
  useEffect(() => void rows.search(), [rows]);
  const onPick = useMemo(
    () => async (record: R) => {
      const opened = await open(record);
      if (opened !== 'erased') rows.replace(row => row === record, opened);
    },
    [open, rows],
  );
  return (
    <>
      <TitleBar
        title={text('crm.contacts.duplicates.Duplicates')}
        left={
          <Button item="duplicateCancel" onClick={() => answer(false)}>
            {text('tarvik.common.Cancel')}
          </Button>
        }
      />
      <p class="hint" data-item="duplicateMessage">
        {text(
          `crm.${kind}.duplicates.${records.length === 1 ? 'MessageSing' : 'MessagePlur'}`,
          records.length,
        )}
      </p>
      <RowList rows={rows} draw={draw} onPick={onPick} empty="" />
      <Button item="createNew" look="action" onClick={() => answer(true)}>
        {text(`crm.${kind}.duplicates.CreateNew`)}
      </Button>
    </>
  );
}

/** Whether a record is to be added though there are others like it. Without any there is nothing to ask. */
export const isWanted = async <R,>(similar: Similar<R>): Promise<boolean> =>
  similar.records.length === 0 ||
  visit<boolean>(similar.view, answer => <SimilarRecords similar={similar} answer={answer} />);
