import { type Signal, signal } from '@preact/signals';
import { Plus } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useEffect } from 'preact/hooks';
import { Button } from '../controls/button';
import { Segments } from '../controls/segments';
import { SlidingMenuButton } from '../controls/sliding-menu-button';
import { TitleBar } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import { userSecurityCheckButtons } from '../data/rights';
import { countSaves } from '../data/save';
import { RowList, Rows } from '../lists/row-list';
import { SearchField } from '../lists/search-field';
import { type TextKey, text } from '../localization/text';
import { showVersion1400Features } from '../shell/feature-gates';
import { type Area, settings } from '../shell/settings';
import type { Screen } from '../shell/viewport';
import type { Origin } from './origin';
import { forgetRecent, getRecentIds } from './recent-ids';
import type { RecentList } from './recents';

type Option = 'active' | 'mine' | 'recent' | 'all';
/** Those under which the back end is asked for records. */
export type SearchOption = Exclude<Option, 'recent'>;

/** What became of a record that was opened from a list. */
export type Opened<R> = R | 'erased';

/** What tells the list of one kind of record from that of another. */
export interface ListKind<R> {
  view: string;
  area: Area;
  title: TextKey;
  /** Asks for one page of the rows that match, under one of the options. */
  load: (filter: string, page: number, option: SearchOption) => Promise<R[]>;
  loadByIds: (ids: string[]) => Promise<R[]>;
  recents: RecentList;
  getId: (record: R) => string | null;
  isActive: (record: R) => boolean;
  draw: (record: R) => ComponentChild;
  open: (record: R, origin: Origin) => Promise<Opened<R>>;
  /** Answers with the new record, if there is one. */
  add: () => Promise<R | undefined>;
  /** Said before anything was sought, when nothing was found, and when nothing was opened yet. */
  texts: { description: TextKey; noResult: TextKey; noRecent: TextKey };
}

/** How the services call an option. */
export function getSearchType(option: SearchOption): string {
  if (option === 'mine') return showVersion1400Features() ? 'ACTIVEMY' : 'MY';
  return option === 'active' ? 'ACTIVEALL' : 'ALL';
}

const optionTexts = {
  active: 'common.Active',
  mine: 'crm.commonfields.Mine',
  recent: 'crm.commonfields.Recent',
  all: 'crm.commonfields.All',
} as const satisfies Record<Option, TextKey>;

/** Old gateways don't tell active records from others. */
const getOptions = (): Option[] =>
  showVersion1400Features() ? ['active', 'mine', 'recent', 'all'] : ['all', 'mine', 'recent'];

/** The records of a kind, as a user looks for them: by a text, by whose they are, or by what was open last. */
class RecordList<R> {
  readonly option: Signal<Option> = signal(getOptions()[0]!);
  readonly rows: Rows<R>;
  readonly recent: Rows<R>;

  /** What had been saved when the rows were read. */
  private savesBefore = 0;

  constructor(readonly kind: ListKind<R>) {
    this.rows = new Rows((filter, page) => {
      if (page === 1) this.savesBefore = countSaves();
      return kind.load(filter, page, this.option.value as SearchOption);
    });
    this.recent = new Rows(() => this.loadRecent(), false);
  }

  /** The back end sends them in any order, and not those that are gone. */
  private async loadRecent(): Promise<R[]> {
    const ids = getRecentIds(this.kind.recents);
    return ids.length > 0 ? this.sortRecent(await this.kind.loadByIds(ids)) : [];
  }

  /** In the order in which they were opened. */
  private sortRecent = (records: readonly R[]): R[] =>
    getRecentIds(this.kind.recents).flatMap(id => records.filter(record => this.kind.getId(record) === id));

  /** Nothing is asked for until the user wants to see something; from then on each option shows its rows. */
  choose = (chosen: string): void => {
    const { option, rows, recent } = this;
    option.value = chosen as Option;
    const isRecent = chosen === 'recent';
    const list = isRecent ? recent : rows;
    list.outdate();
    if (isRecent || chosen === 'mine' || rows.pages.value || rows.typed.value) void list.search();
  };

  private isSameAs =
    (record: R) =>
    (row: R): boolean =>
      this.kind.getId(row) === this.kind.getId(record);

  /**
   * Reads again what shows if something was saved since: what an old row says would undo that. What was opened last
   * may have changed without a save.
   */
  refresh = async (): Promise<void> => {
    if (this.option.value === 'recent') await this.recent.search();
    else if (this.rows.pages.value && this.savesBefore !== countSaves()) await this.rows.reload();
  };

  open = async (record: R, origin: Origin = 'list'): Promise<void> => {
    const { kind, option, rows, recent } = this;
    const isSame = this.isSameAs(record);
    const opened = await kind.open(record, origin);
    if (opened === 'erased') {
      forgetRecent(kind.recents, kind.getId(record) ?? '');
      option.value = getOptions()[0]!;
      rows.outdate();
      await rows.search();
      return;
    }
    for (const list of [rows, recent]) list.replace(isSame, opened);
    recent.pages.value = recent.pages.value?.map(this.sortRecent);
    // It would be gone from where only active records are listed.
    const isListed = kind.isActive(opened) || option.value === 'recent' || option.value === 'all';
    if (!isListed && showVersion1400Features()) this.choose('all');
  };

  add = async (): Promise<void> => {
    const record = await this.kind.add();
    // A new record is there, whatever becomes of the others.
    await this.refresh().catch(reportFailure);
    // Without a key it can be found, but not opened.
    if (!record || !this.kind.getId(record)) return;
    this.rows.add(this.isSameAs(record), record);
    await this.open(record, 'added');
  };
}

function RecordListView<R>({ list }: { list: RecordList<R> }) {
  const { kind, option, recent } = list;
  const isRecent = option.value === 'recent';
  const rows = isRecent ? recent : list.rows;
  const { SortName } = settings;
  // The back end sorts, so another order of names needs other rows.
  useEffect(() => {
    if (rows.pages.value) void rows.search();
  }, [SortName]);
  return (
    <>
      <TitleBar title={text(kind.title)} left={<SlidingMenuButton />} />
      <Segments
        segments={getOptions().map(value => ({
          value,
          item: `${value}Button`,
          text: text(optionTexts[value]),
        }))}
        value={option.value}
        onChoose={list.choose}
      />
      {rows.pages.value || rows.hasFailed.value || isRecent ? (
        <RowList
          rows={rows}
          draw={kind.draw}
          onPick={list.open}
          empty={text(isRecent ? kind.texts.noRecent : kind.texts.noResult)}
        />
      ) : (
        <p class="empty">{text(kind.texts.description)}</p>
      )}
      <footer class="search-bar">
        <SearchField name="query" item="mainsearch" rows={list.rows} disabled={isRecent} />
        {userSecurityCheckButtons(kind.area, 'add') && (
          <Button item="add" look="icon" label={text('common.Add')} onClick={list.add}>
            <Plus />
          </Button>
        )}
      </footer>
    </>
  );
}

/** The list of a kind as a top-level screen. */
export function createRecordList<R>(kind: ListKind<R>): Screen {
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
