import type { ComponentChild } from 'preact';
import { useEffect, useMemo, useRef } from 'preact/hooks';
import { isStillIn } from '../controls/fields';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { getTouch } from '../controls/touch';
import { text } from '../localization/text';
import { useUnsaved } from '../shell/unsaved';
import { visit } from '../shell/visit';
import { type Load, RowList, Rows } from './row-list';
import { SearchField } from './search-field';

/** The back end is searched when the user leaves the field; rows that are at hand follow each letter. */
type Source<R> =
  | { load: Load<R>; isPaged?: boolean; isTapSpent?: boolean }
  | { all: readonly R[]; matches?: (row: R, sought: string) => boolean };

export interface Choice<R> {
  title: string;
  from: Source<R>;
  draw: (row: R) => ComponentChild;
  /** Tells the row that holds now. */
  isCurrent?: (row: R) => boolean;
  /** Said when there are no rows; it may depend on what was sought. */
  empty: string | ((sought: string) => string);
  /** What happens to a picked row before the list goes. If the answer is no, the user picks another one. */
  accept?: (row: R) => Promise<boolean>;
  /**
   * Lets the user write what the list doesn't have, beginning with the text that holds now. A text that gives no row is
   * none to be taken.
   */
  other?: { text: string; maxLength?: number; toRow: (text: string) => R | undefined };
}

/** Finds rows by how one of their texts begins, or by any part of it. Capitals don't matter. */
export const beginsWith =
  <R,>(textOf: (row: R) => string | null) =>
  (row: R, sought: string) =>
    (textOf(row) ?? '').toLowerCase().startsWith(sought.toLowerCase());

export const contains =
  <R,>(textOf: (row: R) => string | null) =>
  (row: R, sought: string) =>
    (textOf(row) ?? '').toLowerCase().includes(sought.toLowerCase());

function OtherField<R>(props: NonNullable<Choice<R>['other']> & { answer: (row: R) => void }) {
  const { maxLength, toRow, answer } = props;
  const field = useRef<HTMLInputElement>(null);
  useUnsaved(() => field.current!.value, []);
  const take = ({ value }: HTMLInputElement) => {
    const row = toRow(value.trim());
    if (row) answer(row);
  };
  return (
    <label class="field other">
      <span>{text('crm.commonfields.Other')}</span>
      <input
        ref={field}
        name="titleOther"
        data-item="lookupOtherTitle"
        enterKeyHint="done"
        defaultValue={props.text}
        maxLength={maxLength}
        onBlur={event => {
          const { currentTarget } = event;
          // Who taps a row or Cancel has thought better of it.
          const isMeant = currentTarget.value.trim() !== props.text && !getTouch()?.element.closest('button');
          if (isMeant && !isStillIn(event)) take(currentTarget);
        }}
        onKeyDown={event => {
          if (event.key !== 'Enter') return;
          // It would press what has the focus when the list has gone: the button that opened it.
          event.preventDefault();
          // Also what hasn't changed: who wants no title at all leaves the field empty.
          take(event.currentTarget);
          event.currentTarget.blur();
        }}
      />
    </label>
  );
}

function PickOne<R>({ choice, answer }: { choice: Choice<R>; answer: (row?: R) => void }) {
  const { title, from, draw, isCurrent, empty, other } = choice;
  const isListed = isCurrent && 'all' in from && from.all.some(isCurrent);
  const rows = useMemo(
    () =>
      'load' in from
        ? new Rows(from.load, from.isPaged)
        : new Rows(async sought => from.all.filter(row => from.matches?.(row, sought) ?? true), false),
    [from],
  );
  const field = useRef<HTMLInputElement>(null);
  const start = async () => {
    await rows.search();
    // Where nothing is listed unasked, the user has come to search. The list may still be on its way in.
    if (rows.pages.value?.[0]?.length === 0) field.current?.focus({ preventScroll: true });
  };
  useEffect(() => void start(), [rows]);
  const close = (row?: R) => {
    rows.close();
    answer(row);
  };
  const pick = async (row: R) => {
    if (!choice.accept || (await choice.accept(row))) close(row);
  };
  return (
    <>
      <TitleBar title={title} right={<CancelButton item="backCancel" onClick={() => close()} />} />
      {'load' in from ? (
        <SearchField
          ref={field}
          name="searchQuery"
          item="searchQuery"
          rows={rows}
          isTapSpent={from.isTapSpent}
        />
      ) : (
        from.matches && <SearchField name="searchQuery" item="searchQuery" rows={rows} isAtHand />
      )}
      {other && <OtherField {...other} text={isListed ? '' : other.text} answer={close} />}
      <RowList
        rows={rows}
        draw={draw}
        isCurrent={isCurrent}
        onPick={pick}
        empty={typeof empty === 'string' ? empty : empty(rows.sought.value ?? '')}
      />
    </>
  );
}

/** Has the user pick a row of a list on a screen of its own. Without an answer the user has changed their mind. */
export const pickOne = <R,>(view: string, choice: Choice<R>): Promise<R | undefined> =>
  visit<R | undefined>(view, answer => <PickOne choice={choice} answer={answer} />);
