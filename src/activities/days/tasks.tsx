import { signal } from '@preact/signals';
import { Circle, CircleCheck } from 'lucide-preact';
import { Segments } from '../../controls/segments';
import { getReadingTime, hasChangedSince } from '../../data/freshness';
import type { Activity } from '../../data/kinds/activities';
import { getDay } from '../../data/kinds/activity-times';
import { change } from '../../data/record';
import { may } from '../../data/rights';
import { cut, text } from '../../localization/text';
import { saveAndTell } from '../../records/outcome';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { begin } from '../../shell/load-mask';
import { confirmSeries, isWholeSeries, startSavingActivity } from '../form/save-activity';
import { DayList } from './day-list';
import { readAll } from './read-all';

/** Under which option the service looks: all, or what is still to be done. */
type Option = 'ALL' | 'I';
const option = signal<Option>('ALL');

async function choose(list: DayList, chosen: Option): Promise<void> {
  const before = option.value;
  option.value = chosen;
  try {
    await list.reload();
  } catch (failure) {
    option.value = before;
    throw failure;
  }
}

const Options = ({ list }: { list: DayList }) => (
  <Segments
    segments={[
      { value: 'ALL', item: 'taskActivityAll', text: text('crm.commonfields.All') },
      {
        value: 'I',
        item: 'taskActivityIncomplete',
        text: text('crm.calendarandactivity.Incomplete'),
      },
    ]}
    value={option.value}
    onChoose={chosen => choose(list, chosen as Option)}
  />
);

/** Shows at once what was tapped, and takes it back if the back end won't have it. */
async function tick(list: DayList, task: Activity): Promise<void> {
  const ticked = change(task, { CompletionInd: task.CompletionInd === 'Y' ? 'N' : 'Y' });
  if (!(await confirmSeries(ticked))) return;
  const begun = getReadingTime();
  list.replace(task, ticked);
  let saved: Activity | undefined;
  try {
    saved = await saveAndTell(startSavingActivity(task).save(ticked), 'tarvik.common.OK');
  } finally {
    list.replace(ticked, saved ?? task);
  }
  // Without an answer it may have been done all the same. Other days of a series may be done, too, and somebody else may
  // have moved the task.
  if (saved && !isWholeSeries(task) && getDay(saved) === getDay(task)) return;
  if (hasChangedSince(begun)) await list.renew(task);
  else void list.refresh();
}

// One and the same in all rows, so that they are drawn once.
const done = <CircleCheck />;
const undone = <Circle />;

function Tick({ activity, list }: { activity: Activity; list: DayList }) {
  const isDone = activity.CompletionInd === 'Y';
  return (
    <button
      type="button"
      data-item={isDone ? 'activityTaskCompleted' : 'activityTaskIncomplete'}
      aria-label={text(`crm.calendarandactivity.fields.${isDone ? 'Completed' : 'NotCompleted'}`)}
      disabled={!may('edit', 'Activities')}
      // Old gateways can't be told that something has been done.
      onClick={() => begin(() => (isGatewayAtLeast('1.5') ? tick(list, activity) : list.open(activity)))}
    >
      {isDone ? done : undone}
    </button>
  );
}

/** What is to be done, and whose it is. */
function drawTask({ Subject, TypeName, EMActivity }: Activity) {
  const owner = EMActivity.filter(({ Owner }) => Owner === 'Y').at(-1);
  return (
    <>
      <b>{cut(Subject ?? '', 50)}</b>
      <small>{TypeName}</small>
      <small class="ways">
        {[owner?.Email, owner?.WorkPhone].filter(Boolean).map(way => (
          <span key={way}>{way}</span>
        ))}
      </small>
    </>
  );
}

export const tasks = new DayList({
  view: 'tasksandactivitiespanel',
  title: 'crm.calendarandactivity.tasksActivities.TasksAndOtherActivities',
  area: 'Activity',
  today: 'taskActToday',
  load: (window, readBy) => readAll(readBy, 'GetActivities', { ...window, id: '', SearchType: option.value }),
  reach: { withText: 30, emptied: 7 },
  draw: drawTask,
  Mark: Tick,
  Tools: Options,
});
