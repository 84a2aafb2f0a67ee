import { signal } from '@preact/signals';
import { Check } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { getTouch } from '../controls/touch';
import { text } from '../localization/text';
import { begin } from '../shell/load-mask';
import { settings } from '../shell/settings';

/** Sends one page of the rows that match a text; the first page is number 1. */
export type Load<R> = (sought: string, page: number) => Promise<R[]>;

/** The rows that a list shows: those of its own last search, as many pages as were asked for. */
export class Rows<R> {
  /** Absent until the first page has come. */
  readonly pages = signal<readonly (readonly R[])[] | undefined>(undefined);
  /** What stands in the search field, and what the rows were found by. */
  readonly typed = signal('');
  readonly sought = signal<string | undefined>(undefined);
  /** A last page that is just full can't be told from others: the next one is empty then. */
  readonly hasMore = signal(false);
  /** What was asked for last has failed to come. */
  readonly hasFailed = signal(false);
  private latest = 0;
  /** What was asked for last, unless that failed. */
  private asked: string | undefined;
  /** Something has changed since the rows came: they would pass for true ones. */
  private areOutdated = false;
  private isClosed = false;

  constructor(
    private readonly load: Load<R>,
    /** Some services send everything at once. */
    private readonly isPaged = true,
  ) {}

  async search(): Promise<void> {
    if (this.isClosed) return;
    await this.loadPages(this.typed.value.trim(), 1);
  }

  /** Reads again what shows, as far as the user has come: something has changed. */
  reload = () => {
    this.areOutdated = true;
    return this.loadPages(this.sought.value ?? '', 1, this.pages.value?.length || 1);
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

  /** A further page that fails to come leaves the rows as they are, and so does one that a later search has overtaken. */
  private async loadPages(sought: string, first: number, last = first): Promise<void> {
    const request = ++this.latest;
    this.asked = sought;
    let pages: R[][];
    try {
      pages = await Promise.all(
        Array.from({ length: last - first + 1 }, (_, i) => this.load(sought, first + i)),
      );
    } catch (failure) {
      if (request === this.latest) this.fail();
      throw failure;
    }
    if (request !== this.latest) return;
    if (first === 1) this.areOutdated = false;
    this.hasFailed.value = false;
    this.sought.value = sought;
    this.hasMore.value = this.isPaged && pages.at(-1)!.length >= settings.pageSize;
    this.pages.value = [...(this.pages.value ?? []).slice(0, first - 1), ...pages];
  }

  private fail(): void {
    this.hasFailed.value = true;
    if (this.asked === this.sought.value && !this.areOutdated) return;
    // Rows of another search would pass for those of this one.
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

/** Drawn once, as long as its rows are the same: further pages leave it as it is. */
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
    [rows],
  );
}

export function RowList<R>(props: RowProps<R> & { rows: Rows<R>; empty: string }) {
  const { rows, empty, ...row } = props;
  const pages = rows.pages.value ?? [];
  const hasFailed = rows.hasFailed.value;
  const isEmpty = pages.length > 0 && pages[0]!.length === 0;
  const list = useRef<HTMLDivElement>(null);
  // Other rows are read from the top.
  useLayoutEffect(() => list.current!.scrollTo({ top: 0 }), [rows, rows.sought.value]);
  return (
    <div ref={list} class="rows">
      {isEmpty && <p class="empty">{empty}</p>}
      {pages.map((page, i) => (
        <Page key={i} rows={page} {...row} />
      ))}
      {/* A new row may stand there alone. */}
      {hasFailed && rows.sought.value === undefined && (
        <p class="empty">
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
