import { signal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { keyOf, type Tracked } from '../data/record';
import { text } from '../localization/text';
import { settings } from '../shell/settings';

/** The rows that a list shows: those of its own last search, as many pages as were asked for. */
export class Rows<R extends Tracked> {
  /** Absent until the first page has come. */
  readonly pages = signal<readonly (readonly R[])[] | undefined>(undefined);
  private sought = '';
  private latest = 0;

  constructor(private readonly load: (filter: string, page: number) => Promise<R[]>) {}

  search(filter = this.sought): Promise<void> {
    this.sought = filter.trim();
    return this.loadPage(1);
  }

  more = () => this.loadPage((this.pages.value?.length ?? 0) + 1);

  /** A page that fails to come leaves the rows as they are, and so does one that was overtaken by a later search. */
  private async loadPage(page: number): Promise<void> {
    const request = ++this.latest;
    const rows = await this.load(this.sought, page);
    if (request !== this.latest) return;
    this.pages.value = page === 1 ? [rows] : [...this.pages.value!, rows];
  }
}

/** Drawn once: further pages leave it as it is. */
function Page<R extends Tracked>({ rows, draw }: { rows: readonly R[]; draw: (row: R) => ComponentChild }) {
  return useMemo(
    () => (
      <ul>
        {rows.map(row => (
          <li key={keyOf(row)}>{draw(row)}</li>
        ))}
      </ul>
    ),
    [rows, draw],
  );
}

export function RowList<R extends Tracked>(props: {
  rows: Rows<R>;
  /** One and the same function for all drawings, so that pages are drawn once. */
  draw: (row: R) => ComponentChild;
  empty: string;
}) {
  const pages = props.rows.pages.value ?? [];
  const isEmpty = pages.length > 0 && pages[0]!.length === 0;
  // A last page that is just full can't be told from others: the next one is empty then.
  const isFull = (pages.at(-1)?.length ?? 0) >= settings.pageSize;
  return (
    <div class="rows">
      {isEmpty && <p class="empty">{props.empty}</p>}
      {pages.map((page, i) => (
        <Page key={i} rows={page} draw={props.draw} />
      ))}
      {isFull && (
        <Button item="more" look="link" onClick={props.rows.more}>
          {text('common.MoreRecord')}
        </Button>
      )}
    </div>
  );
}
