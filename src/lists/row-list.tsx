import { signal } from '@preact/signals';
import { Check } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useEffect, useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { getTouch } from '../controls/touch';
import { type ReadRows, readUnseen } from '../data/back-end';
import { offset } from '../data/dates';
import { getReadingTime, hasChangedSince, isOld } from '../data/freshness';
import { text } from '../localization/text';
import { awakening } from '../shell/awakening';
import { begin } from '../shell/load-mask';
import { settings } from '../shell/settings';
import { onSight } from './on-sight';

/** Sends one page of the rows that match a text; the first page is number 1. */
export type Load<R> = (sought: string, page: number, readBy?: ReadRows) => Promise<R[]>;

/** The rows that a list shows: those of its own last search, as many pages as were asked for. */
export class Rows<R> {
  /** Absent until the first page has come. */
  readonly pages = signal<readonly (readonly R[])[] | undefined>(undefined);
  /** What stands in the search field, and what the rows were found by. */
  readonly typed = signal('');
  readonly sought = signal<string | undefined>(undefined);
  /** A last page that is just full can't be told from others: the next one is empty then. */
  readonly hasMore = signal(false);
  /** Rows that belong here have failed to come. */
  readonly hasFailed = signal(false);
  private latest = 0;
  /** What was asked for last, unless that failed. */
  private asked: string | undefined;
  private readAt = 0;
  private isClosed = false;

  constructor(
    private readonly load: Load<R>,
    /** Some services send everything at once. */
    private readonly isPaged = true,
  ) {}

  async search(): Promise<void> {
    if (this.isClosed) return;
    const sought = this.typed.value.trim();
    // Who sees more of the same keeps their place.
    await this.loadPages(sought, 1, sought === this.sought.value ? this.pages.value?.length : 1);
  }

  /**
   * Reads again what shows, as far as the user has come, since they have changed something. If that fails, the row that
   * they have changed goes: it would pass for a true one.
   */
  renew = async (changed?: R): Promise<void> => {
    try {
      await this.loadPages(this.sought.value ?? '', 1, this.pages.value?.length);
    } catch (failure) {
      if (changed) this.remove(row => row === changed);
      this.hasFailed.value = true;
      throw failure;
    }
  };

  /**
   * Reads again what shows while the user goes on: no tap may wait for it. They hear nothing of it, and if it fails the
   * rows stay.
   */
  refresh = async (haveChanged = false): Promise<void> => {
    const { latest, pages, sought } = this;
    const before = pages.value;
    if (!before || sought.value === undefined || !(haveChanged || isOld(this.readAt))) return;
    const readAt = getReadingTime();
    const found = await this.readPages(sought.value, 1, before.length, readUnseen).catch(() => undefined);
    // What the user does meanwhile counts, and what they have saved isn't in these rows.
    const isSame = latest === this.latest && before === pages.value && !hasChangedSince(readAt);
    if (found && isSame && !getTouch()?.isHeld) this.show(found, 1, readAt);
  };

  /** Whether these rows are those for what was typed, or those are on their way. */
  areCurrent = () => this.asked === this.typed.value.trim();

  /** From now on a text finds other rows. Those on show stay until these have come, or have failed to. */
  outdate(): void {
    this.sought.value = undefined;
    this.asked = undefined;
    this.hasFailed.value = false;
  }

  /** The list has gone: a search that is about to begin doesn't. */
  close(): void {
    this.isClosed = true;
  }

  more = () => this.loadPages(this.sought.value ?? '', (this.pages.value?.length ?? 0) + 1);

  private readPages = (sought: string, first: number, last: number, readBy?: ReadRows) =>
    Promise.all(Array.from({ length: last - first + 1 }, (_, i) => this.load(sought, first + i, readBy)));

  private show(pages: readonly R[][], first: number, readAt: number): void {
    // Further pages don't bring back a row that has gone.
    if (first === 1) {
      this.readAt = readAt;
      this.hasFailed.value = false;
    }
    this.hasMore.value = this.isPaged && pages.at(-1)!.length >= settings.pageSize;
    this.pages.value = [...(this.pages.value ?? []).slice(0, first - 1), ...pages];
  }

  /** A further page that fails to come leaves the rows as they are, and so does one that a later search has overtaken. */
  private async loadPages(sought: string, first: number, last = first): Promise<void> {
    const request = ++this.latest;
    const readAt = getReadingTime();
    this.asked = sought;
    try {
      const pages = await this.readPages(sought, first, last);
      if (request !== this.latest) return;
      this.sought.value = sought;
      this.show(pages, first, readAt);
    } catch (failure) {
      if (request === this.latest && sought !== this.sought.value) this.clear();
      throw failure;
    }
  }

  /** Rows of another search would pass for those of this one. */
  private clear(): void {
    this.hasFailed.value = true;
    this.pages.value = undefined;
    this.hasMore.value = false;
    this.sought.value = undefined;
    this.asked = undefined;
  }

  /** Puts a row that the user has just made before all others, where it may stand already. */
  add(isMeant: (row: R) => boolean, row: R): void {
    const [first = [], ...others] = (this.pages.value ?? []).map(page =>
      page.filter(other => !isMeant(other)),
    );
    this.pages.value = [[row, ...first], ...others];
  }

  remove(isMeant: (row: R) => boolean): void {
    this.pages.value = this.pages.value?.map(page =>
      page.some(isMeant) ? page.filter(row => !isMeant(row)) : page,
    );
  }

  /** Changes rows without asking for them again. Pages without such a row stay as they are drawn. */
  replace(isMeant: (row: R) => boolean, row: R): void {
    this.pages.value = this.pages.value?.map(page =>
      page.some(isMeant) ? page.map(other => (isMeant(other) ? row : other)) : page,
    );
  }
}

interface RowProps<R> {
  draw: (row: R) => ComponentChild;
  /** Tells the row that is marked. */
  isCurrent?: (row: R) => boolean;
  /** Without it the rows are only there to be read. */
  onPick?: (row: R) => void;
  /** A second thing to do with a row, with a button of its own. */
  action?: { icon: ComponentChild; label: string; onClick: (row: R) => void };
}

/** Drawn once, as long as its rows and the clock are the same: further pages leave it as it is. */
function Page<R>(props: RowProps<R> & { rows: readonly R[] }) {
  const { rows, draw, isCurrent, onPick, action } = props;
  // A tap does what the latest drawing of the list says.
  const latest = useRef(props);
  latest.current = props;
  return useMemo(
    () => (
      <ul>
        {rows.map((row, i) => (
          <li key={i}>
            <button
              type="button"
              disabled={!onPick}
              aria-current={isCurrent?.(row)}
              onClick={() => getTouch()?.isSpent || begin(() => latest.current.onPick!(row))}
            >
              {draw(row)}
              {isCurrent?.(row) && <Check />}
            </button>
            {action && (
              <button
                type="button"
                aria-label={action.label}
                onClick={() => begin(() => latest.current.action!.onClick(row))}
              >
                {action.icon}
              </button>
            )}
          </li>
        ))}
      </ul>
    ),
    [rows, offset.value],
  );
}

interface ListProps<R> extends RowProps<R> {
  rows: Rows<R>;
  empty: string;
  /** Reads them again where they may have changed while nobody looked. */
  refresh?: () => unknown;
}

export function RowList<R>(props: ListProps<R>) {
  const { rows, empty, refresh, ...row } = props;
  const pages = rows.pages.value ?? [];
  const hasFailed = rows.hasFailed.value;
  const isEmpty = pages.length > 0 && pages[0]!.length === 0 && !hasFailed;
  const list = useRef<HTMLDivElement>(null);
  // Other rows are read from the top.
  useLayoutEffect(() => list.current!.scrollTo({ top: 0 }), [rows, rows.sought.value]);
  useEffect(() => refresh && onSight(list.current!, refresh), [refresh, awakening.value]);
  return (
    <div ref={list} class="rows">
      {isEmpty && <p class="empty">{empty}</p>}
      {pages.map((page, i) => (
        <Page key={i} rows={page} {...row} />
      ))}
      {hasFailed && (
        <p class="failed">
          <Button item="tryAgain" onClick={() => rows.search()}>
            Try again
          </Button>
        </p>
      )}
      {rows.hasMore.value && (
        <Button item="more" look="link" onClick={rows.more}>
          {text('common.MoreRecord')}
        </Button>
      )}
    </div>
  );
}
