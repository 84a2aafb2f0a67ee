import { type Signal, signal } from '@preact/signals';
import { Plus } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useEffect } from 'preact/hooks';
import { Button } from '../controls/button';
import { Segments } from '../controls/segments';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import type { ReadRows } from '../data/back-end';
import { reportFailure } from '../data/failures';
import { getReadingTime, hasChangedSince } from '../data/freshness';
import type { Tracked } from '../data/record';
import { may } from '../data/rights';
import { RowList, Rows } from '../lists/row-list';
import { SearchField } from '../lists/search-field';
import { type TextKey, text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';
import type { Origin } from './origin';
import { forgetRecent, getRecentIds } from './recents';
import type { FormKind } from './record-form';

/** What became of a record that was opened from a list. */
export type Opened<R> = R | 'erased';

interface Option {
  readonly text: TextKey;
  /** Whether it shows its rows before the user has searched for anything. */
  readonly isFull?: boolean;
  /** Whether records that aren't active any more are among them. */
  readonly hasInactive?: boolean;
}

/** By what users look for records. */
const options = {
  active: { text: 'common.Active' },
  mine: { text: 'crm.commonfields.Mine', isFull: true },
  recent: { text: 'crm.commonfields.Recent', isFull: true, hasInactive: true },
  all: { text: 'crm.commonfields.All', hasInactive: true },
} satisfies Record<string, Option>;

type OptionName = keyof typeof options;

/** The options that a list has, in their order, with what the service calls them. The device knows the recent ones. */
type SearchTypes = Readonly<Partial<Record<OptionName, string>>>;

/** Old gateways don't tell active records from others. */
const oldSearchTypes: SearchTypes = { all: 'ALL', mine: 'MY', recent: '' };

/** What tells the list of one kind of record from that of another. */
export interface ListKind<R extends Tracked> {
  view: string;
  form: FormKind<R>;
  searchTypes: SearchTypes;
  /** Asks for one page of the rows that match. */
  load: (filter: string, page: number, searchType: string, readBy?: ReadRows) => Promise<R[]>;
  loadByIds: (ids: string[], readBy?: ReadRows) => Promise<R[]>;
  isActive: (record: R) => boolean;
  draw: (record: R) => ComponentChild;
  open: (record: R, origin: Origin) => Promise<Opened<R>>;
  /** Answers with the new record, if there is one. */
  add: () => Promise<R | undefined>;
}

/** The records of a kind, as a user looks for them: by a text, by whose they are, or by what was open last. */
class RecordList<R extends Tracked> {
  private readonly searchTypes: SearchTypes;
  readonly options: readonly OptionName[];
  readonly option: Signal<OptionName>;
  readonly rows: Rows<R>;
  readonly recent: Rows<R>;

  constructor(readonly kind: ListKind<R>) {
    this.searchTypes = isGatewayAtLeast('1.4') ? kind.searchTypes : oldSearchTypes;
    this.options = Object.keys(this.searchTypes) as OptionName[];
    this.option = signal(this.options[0]!);
    this.rows = new Rows((filter, page, readBy) =>
      kind.load(filter, page, this.searchTypes[this.option.value]!, readBy),
    );
    this.recent = new Rows((_, __, readBy) => this.loadRecent(readBy), false);
  }

  /** The back end sends them in any order, and not those that are gone. */
  private async loadRecent(readBy?: ReadRows): Promise<R[]> {
    const ids = getRecentIds(this.kind.form.area);
    return ids.length > 0 ? this.sortRecent(await this.kind.loadByIds(ids, readBy)) : [];
  }

  /** In the order in which they were opened. */
  private sortRecent = (records: readonly R[]): R[] =>
    getRecentIds(this.kind.form.area).flatMap(id =>
      records.filter(record => this.kind.form.getId(record) === id),
    );

  /** Nothing is asked for until the user wants to see something; from then on each option shows its rows. */
  choose = (chosen: string): void => {
    const { option, rows, recent } = this;
    option.value = chosen as OptionName;
    const list = chosen === 'recent' ? recent : rows;
    list.outdate();
    const { isFull }: Option = options[option.value];
    if (isFull || rows.pages.value || rows.typed.value) void list.search();
  };

  private isSameAs =
    (record: R) =>
    (row: R): boolean =>
      this.kind.form.getId(row) === this.kind.form.getId(record);

  /** The rows under the option that the user has chosen. */
  get shown(): Rows<R> {
    return this.option.value === 'recent' ? this.recent : this.rows;
  }

  /** Which records were opened last changes without a save. */
  refresh = (): Promise<void> => this.shown.refresh(this.shown === this.recent);

  open = async (record: R, origin: Origin = 'list'): Promise<void> => {
    const { kind, option, rows, recent } = this;
    const isSame = this.isSameAs(record);
    const begun = getReadingTime();
    const opened = await kind.open(record, origin);
    if (opened === 'erased') {
      forgetRecent(kind.form.area, kind.form.getId(record) ?? '');
      for (const list of [rows, recent]) list.remove(isSame);
      if (option.value !== this.options[0]) rows.outdate();
      option.value = this.options[0]!;
      await rows.search();
      return;
    }
    for (const list of [rows, recent]) list.replace(isSame, opened);
    recent.pages.value = recent.pages.value?.map(this.sortRecent);
    const { hasInactive }: Option = options[option.value];
    if (!kind.isActive(opened) && !hasInactive && isGatewayAtLeast('1.4')) {
      // It would be gone from where only active records are listed.
      option.value = 'all';
      await rows.renew();
    } else if (origin !== 'added' && !hasChangedSince(begun)) {
      // What the user has just added or changed stays where they have left it.
      void this.shown.refresh();
    }
  };

  add = async (): Promise<void> => {
    const record = await this.kind.add();
    if (!record) return void this.refresh();
    // It is there, whatever becomes of the others.
    if (this.shown.sought.value !== undefined) await this.shown.renew().catch(reportFailure);
    // Without a key it can be found, but not opened.
    if (!this.kind.form.getId(record)) return;
    for (const list of [this.rows, this.recent]) list.add(this.isSameAs(record), record);
    await this.open(record, 'added');
  };
}

function RecordListView<R extends Tracked>({ list }: { list: RecordList<R> }) {
  const { kind, option, shown: rows } = list;
  const { area } = kind.form;
  const texts = `crm.${area.toLowerCase() as Lowercase<typeof area>}.list` as const;
  const isRecent = option.value === 'recent';
  const { SortName } = settings;
  // The back end sorts, so another order of names needs other rows.
  useEffect(() => {
    if (rows.pages.value) void rows.search();
  }, [SortName]);
  return (
    <>
      <TitleBar title={text(`common.systemLabel.${area}`)} left={<SlidingMenuButton />} />
      <Segments
        segments={list.options.map(value => ({
          value,
          item: `${value}Button`,
          text: text(options[value].text),
        }))}
        value={option.value}
        onChoose={list.choose}
      />
      {rows.pages.value || rows.hasFailed.value || isRecent ? (
        <RowList
          rows={rows}
          draw={kind.draw}
          onPick={list.open}
          refresh={list.refresh}
          empty={text(`${texts}.${isRecent ? 'NoRecent' : 'NoResult'}`)}
        />
      ) : (
        <p class="empty">{text(`${texts}.ListDescription`)}</p>
      )}
      <footer class="search-bar">
        <SearchField name="query" item="mainsearch" rows={list.rows} disabled={isRecent} />
        {may('add', area) && (
          <Button item="add" look="icon" label={text('common.Add')} onClick={list.add}>
            <Plus />
          </Button>
        )}
      </footer>
    </>
  );
}

/** The list of a kind as a top-level screen. */
export function createRecordList<R extends Tracked>(kind: ListKind<R>): Screen {
  // Made when it is first drawn: the gateway's version is known by then.
  let list: RecordList<R> | undefined;
  return {
    view: kind.view,
    draw: () => {
      list ??= new RecordList(kind);
      return <RecordListView list={list} />;
    },
    onReturn: () => void list?.refresh(),
  };
}
