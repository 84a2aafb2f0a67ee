import { computed, signal } from '@preact/signals';
import type { ComponentChild, FunctionComponent } from 'preact';
import { type ReadRows, readOnce, readUnseen } from '../../data/back-end';
import { countDaysBetween, offset, toDayText } from '../../data/dates';
import { insist } from '../../data/failures';
import { getReadingTime, hasChangedSince } from '../../data/freshness';
import type { Activity } from '../../data/kinds/activities';
import { getBounds, getDay } from '../../data/kinds/activity-times';
import { type TextKey, text } from '../../localization/text';
import { type MaskText, showLoadMask } from '../../shell/load-mask';
import { isMainViewBehind } from '../../shell/viewport';
import { openActivity } from '../details/activity-details';
import type { DesignArea } from '../details/design';
import { isOccurrence } from '../form/save-activity';
import {
  addEarlier,
  addLater,
  type DayWindow,
  follow,
  isThisWeek,
  moveOn,
  type Reach,
  thisWeek,
  toFilter,
  windowOf,
} from './day-window';
import { checkToday, type Day, dayFromToday, getOccurrence, toDays, today } from './days';

export type Filter = ReturnType<typeof toFilter> & { search: string };

/** What tells the calendar and the list of tasks apart. */
interface DayKind {
  view: string;
  title: TextKey;
  area: DesignArea;
  /** The button that leads back to today. */
  today: string;
  load: (filter: Filter, readBy: ReadRows) => Promise<Activity[]>;
  reach: Reach;
  draw: (activity: Activity) => ComponentChild;
  /** What stands before a row and takes taps of its own. */
  Mark?: FunctionComponent<{ activity: Activity; list: DayList }>;
  /** What stands below the title. */
  Tools?: FunctionComponent<{ list: DayList }>;
}

interface Shown {
  /** The day from which the window is counted. */
  readonly today: string;
  readonly window: DayWindow;
  readonly sought: string;
  readonly days: readonly Day[];
  /** The day to be read first. Without one the user stays where they are. */
  readonly top?: string;
}

/** The calendar has an entry for each day of an activity, and opens all of it from any of them. */
function getFirstDay(activity: Activity): string | undefined {
  const { start } = getBounds(activity);
  return start && toDayText(start);
}

/** Activities day by day. If more of them fail to come, the days stay as they are. */
export class DayList {
  readonly typed = signal('');
  /** Absent until the first days that answer the last search have come. */
  readonly shown = signal<Shown | undefined>(undefined);
  readonly hasFailed = signal(false);
  /** Whether Today would change nothing. */
  readonly isAtToday = computed(() => {
    const { sought, window, days } = this.shown.value ?? {};
    return sought === '' && isThisWeek(window!) && days![0]!.day === today.value;
  });
  /** What was asked for last, unless that failed. */
  private asked: string | undefined;
  private latest = 0;

  constructor(readonly kind: DayKind) {
    offset.subscribe(() => this.regroup());
  }

  areCurrent = () => this.asked === this.typed.value.trim();

  private async load(
    window: DayWindow,
    sought: string,
    top?: number,
    maskText: MaskText = text('common.Loading'),
  ): Promise<void> {
    const request = ++this.latest;
    const readAt = getReadingTime();
    this.asked = sought;
    let activities: Activity[];
    try {
      // The mask covers the whole wait, however many pages that takes.
      activities = await insist(() => showLoadMask(maskText, () => this.read(window, sought, readOnce)));
    } catch (failure) {
      if (request === this.latest) {
        // Days of another search would pass for those of this one.
        if (this.shown.value?.sought !== sought) {
          this.shown.value = undefined;
          this.hasFailed.value = true;
        }
        this.asked = this.shown.value?.sought;
      }
      throw failure;
    }
    // Rows that move unseen lose the user's place. Whoever comes back to the list has them asked for again.
    if (request !== this.latest || (maskText === null && isMainViewBehind())) return;
    // What was ticked while they were on their way may have come as it was before.
    if (hasChangedSince(readAt)) return this.load(window, sought, top, maskText);
    this.hasFailed.value = false;
    this.show(window, sought, activities, top);
  }

  private read = (window: DayWindow, search: string, readBy: ReadRows) =>
    this.kind.load({ ...toFilter(window), search }, readBy);

  private show(window: DayWindow, sought: string, activities: readonly Activity[], top?: number): void {
    checkToday();
    this.shown.value = {
      today: today.value,
      window,
      sought,
      days: toDays(activities, sought ? undefined : window),
      top: top === undefined ? undefined : toDayText(dayFromToday(top)),
    };
  }

  /** Puts what is there, and stays, into the days and times of where the user is now. */
  private regroup(stays = (_: Activity) => true): void {
    const { days } = this.shown.value ?? {};
    if (!days) return;
    const { window, sought } = this.current;
    this.show(
      window,
      sought,
      days.flatMap(day => day.activities.filter(stays)),
    );
  }

  /** What is on show, counted from today. */
  private get current(): Pick<Shown, 'window' | 'sought'> {
    const { value } = this.shown;
    if (!value) return { window: thisWeek, sought: '' };
    return { window: moveOn(value.window, countDaysBetween(value.today)), sought: value.sought };
  }

  search = (): Promise<void> => {
    const sought = this.typed.value.trim();
    return this.load(windowOf(sought, this.current.window, this.kind.reach), sought, 0);
  };

  /** Called whenever the list is drawn for the first time, whatever has been asked for by then. */
  start = (): void => {
    if (this.asked === undefined) void this.reset();
  };

  /** Begins anew with what stands in the search field. */
  reset = (): Promise<void> => {
    const sought = this.typed.value.trim();
    return this.load(sought ? windowOf(sought, thisWeek, this.kind.reach) : thisWeek, sought, 0);
  };

  goToToday = (): Promise<void> => {
    this.typed.value = '';
    return this.load(thisWeek, '', 0);
  };

  /** The user needs to see the days that come before all others. */
  earlier = (): Promise<void> => {
    const window = addEarlier(this.current.window);
    return this.load(window, '', window.first);
  };

  /** Comes while the user reads on, unless they have asked for it. */
  later = (maskText: MaskText = null): Promise<void> =>
    this.load(addLater(this.current.window), '', undefined, maskText);

  reload = (): Promise<void> => this.load(this.current.window, this.current.sought);

  /** Reads the days again while the user goes on: no tap may wait for it. They hear nothing of it if it fails. */
  refresh = async (): Promise<void> => {
    const before = this.shown.value;
    if (!before) return;
    const { window, sought } = this.current;
    const activities = await this.read(window, sought, readUnseen).catch(() => undefined);
    if (!activities || isMainViewBehind()) return;
    const { value } = this.shown;
    if (value === before) {
      this.hasFailed.value = false;
      this.show(window, sought, activities);
    }
    // What the user does meanwhile counts: other days are newer, and a tick isn't in these yet.
    else if (value?.window === before.window) await this.refresh();
  };

  /**
   * Waits for the days after the user has changed an activity, or may have. If they fail to come, it goes: where it
   * stands it would pass for a true one.
   */
  renew = async (changed: Activity, read = this.reload): Promise<void> => {
    try {
      await read();
    } catch (failure) {
      const isSame = isOccurrence(changed)
        ? (other: Activity) => getOccurrence(other) === getOccurrence(changed)
        : ({ ActivityID }: Activity) => ActivityID === changed.ActivityID;
      this.regroup(activity => !isSame(activity));
      this.hasFailed.value = true;
      throw failure;
    }
  };

  /** Shows the day of an activity that was saved. */
  private follow(activity: Activity, { window, sought } = this.current): Promise<void> {
    const day = countDaysBetween(today.value, getDay(activity));
    // What was found stays, however far one of them has moved.
    return this.load(sought ? window : follow(window, day), sought, day);
  }

  /** Shows a new activity, whatever was sought before. */
  add(activity: Activity): Promise<void> {
    this.typed.value = '';
    const from = this.current.sought ? { window: thisWeek, sought: '' } : undefined;
    return this.renew(activity, () => this.follow(activity, from));
  }

  open = async (activity: Activity): Promise<void> => {
    const begun = getReadingTime();
    const opened = await openActivity(activity, undefined, this.kind.area);
    if (opened === 'erased') await this.renew(activity);
    // Who has only looked stays where they are, also if a colleague has moved it.
    else if (!hasChangedSince(begun)) void this.refresh();
    else if (getFirstDay(opened) !== getFirstDay(activity)) {
      await this.renew(activity, () => this.follow(opened));
    } else {
      this.replace(activity, opened);
      void this.refresh();
    }
  };

  /** The days may have been read anew meanwhile. */
  replace(before: Activity, after: Activity): void {
    const { value } = this.shown;
    if (!value) return;
    const isMeant = (activity: Activity) => getOccurrence(activity) === getOccurrence(before);
    const days = value.days.map(day =>
      day.activities.some(isMeant)
        ? { ...day, activities: day.activities.map(activity => (isMeant(activity) ? after : activity)) }
        : day,
    );
    this.shown.value = { ...value, days, top: undefined };
  }
}
