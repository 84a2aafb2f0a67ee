import { useSignal } from '@preact/signals';
import { Plus } from 'lucide-preact';
import type { RefObject } from 'preact';
import { useEffect, useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import { Button } from '../../controls/button';
import { SlidingMenuButton } from '../../controls/sliding-menu-button';
import { TitleBar } from '../../controls/title-bar';
import { offset } from '../../data/dates';
import { may } from '../../data/rights';
import { onSight } from '../../lists/on-sight';
import { SearchField } from '../../lists/search-field';
import { text } from '../../localization/text';
import { awakening } from '../../shell/awakening';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { begin } from '../../shell/load-mask';
import type { Screen } from '../../shell/viewport';
import { DayHead } from './day-head';
import type { DayList } from './day-list';
import { type Day, getOccurrence, today } from './days';
import { holdPlace } from './place';
import { usePull } from './pull';

/** The activities of a day. Drawn once: other days leave them as they are. */
function Rows({ list, activities }: { list: DayList; activities: Day['activities'] }) {
  return useMemo(() => {
    const { draw, Mark } = list.kind;
    return (
      <ul style={{ '--rows': activities.length }}>
        {activities.map(activity => (
          <li key={getOccurrence(activity)}>
            {Mark && <Mark activity={activity} list={list} />}
            <button type="button" onClick={() => begin(() => list.open(activity))}>
              {draw(activity)}
            </button>
          </li>
        ))}
      </ul>
    );
  }, [list, activities]);
}

/** Stands below the last day, and brings more as soon as the user has come that far. */
function LaterDays({ list }: { list: DayList }) {
  const end = useRef<HTMLDivElement>(null);
  const isLoading = useSignal(false);
  useEffect(() => {
    const load = async ([entry]: IntersectionObserverEntry[]) => {
      if (!entry!.isIntersecting || isLoading.value) return;
      isLoading.value = true;
      await list.later().finally(() => (isLoading.value = false));
    };
    // Seen from the list, so that nothing happens while the whole screen slides away.
    const observer = new IntersectionObserver(load, { root: end.current!.parentElement });
    observer.observe(end.current!);
    return () => observer.disconnect();
  }, [list, isLoading]);
  return (
    <div ref={end} class="later-days">
      {isLoading.value ? (
        <p role="status">Loading Next 7 Days</p>
      ) : (
        <Button item="laterDays" look="link" onClick={() => list.later('')}>
          Load Next 7 Days
        </Button>
      )}
    </div>
  );
}

/** Stands above the first day, out of sight until the user pulls the list down, or scrolls up to it. */
function EarlierDays({ list, box }: { list: DayList; box: RefObject<HTMLElement | null> }) {
  const isPulled = usePull(box, list.earlier);
  return (
    <Button item="earlierDays" look="link" onClick={list.earlier}>
      {isPulled.value ? 'Release to Load Previous 7 Days' : 'Load Previous 7 Days'}
    </Button>
  );
}

function Days({ list }: { list: DayList }) {
  const box = useRef<HTMLDivElement>(null);
  const shown = list.shown.value;
  const isWhole = shown?.sought === '';
  const goBack = holdPlace(box.current);
  useLayoutEffect(() => {
    const { days = [], top } = shown ?? {};
    if (!top) return goBack();
    const sections = box.current!.querySelectorAll('section');
    const place = days.findIndex(({ day }) => day >= top);
    box.current!.scrollTop = (sections[place] ?? sections[sections.length - 1])?.offsetTop ?? 0;
  }, [shown]);
  // Another day has begun, the same one at another place, or much has happened while nobody looked.
  useEffect(
    () => list.shown.peek() && onSight(box.current!, list.refresh),
    [list, today.value, offset.value, awakening.value],
  );
  return (
    <div ref={box} class="rows days">
      {isWhole && <EarlierDays list={list} box={box} />}
      {shown?.days.length === 0 && !list.hasFailed.value && (
        <p class="empty">{text('crm.calendarandactivity.msg.NoResult')}</p>
      )}
      {shown && (
        <div>
          {shown.days.map(({ day, activities }) => (
            <section key={day}>
              <DayHead day={day} />
              <Rows list={list} activities={activities} />
            </section>
          ))}
        </div>
      )}
      {list.hasFailed.value && (
        <p class="failed">
          <Button item="tryAgain" onClick={shown ? list.reload : list.reset}>
            Try again
          </Button>
        </p>
      )}
      {/* A new one for each week: it may be in sight again at once. */}
      {isWhole && <LaterDays key={shown.window.last} list={list} />}
    </div>
  );
}

function DayScreen({ list, add }: { list: DayList; add: (from: DayList) => void }) {
  const { title, today, Tools } = list.kind;
  useEffect(() => list.start(), [list]);
  return (
    <>
      <TitleBar
        title={text(title)}
        left={<SlidingMenuButton />}
        right={
          <Button item={today} disabled={list.isAtToday.value} onClick={list.goToToday}>
            Today
          </Button>
        }
      />
      {Tools && <Tools list={list} />}
      <Days list={list} />
      <footer class="search-bar">
        <SearchField
          name="activityQuery"
          item="activityMainSearch"
          rows={list}
          label={text(
            `crm.calendarandactivity.${isGatewayAtLeast('1.5') ? 'SearchActivities' : 'ActivitySearch'}`,
          )}
        />
        {isGatewayAtLeast('1.5') && may('add', 'Activities') && (
          <Button item="addActivity" look="icon" label={text('common.Add')} onClick={() => add(list)}>
            <Plus />
          </Button>
        )}
      </footer>
    </>
  );
}

/** A list of days as a top-level screen. */
export const createDayScreen = (list: DayList, add: (from: DayList) => void): Screen => ({
  view: list.kind.view,
  draw: () => <DayScreen list={list} add={add} />,
});
