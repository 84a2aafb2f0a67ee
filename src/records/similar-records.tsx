import type { ComponentChild, ComponentChildren } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { TitleBar } from '../controls/title-bar';
import { RowList, Rows } from '../lists/row-list';
import { text } from '../localization/text';
import { visit } from '../shell/visit';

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
  message: string;
  records: readonly R[];
  draw: (record: R) => ComponentChild;
  open: (record: R) => Promise<unknown>;
  addNew: string;
}

function SimilarRecords<R>({ similar, answer }: { similar: Similar<R>; answer: (isNew: boolean) => void }) {
  const { message, records, draw, open, addNew } = similar;
  const rows = useMemo(() => new Rows(async () => [...records], false), [records]);
  useEffect(() => void rows.search(), [rows]);
  const onPick = useMemo(() => (record: R) => void open(record), [open]);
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
        {message}
      </p>
      <RowList rows={rows} draw={draw} onPick={onPick} empty="" />
      <Button item="createNew" look="action" onClick={() => answer(true)}>
        {addNew}
      </Button>
    </>
  );
}

/** Shows the records that are like a new one. Answers whether the user wants the new one all the same. */
export const showSimilar = <R,>(similar: Similar<R>): Promise<boolean> =>
  visit<boolean>(similar.view, answer => <SimilarRecords similar={similar} answer={answer} />);
