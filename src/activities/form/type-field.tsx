import { useRef } from 'preact/hooks';
import type { CodeLists } from '../../data/code-lists';
import type { Activity } from '../../data/kinds/activities';
import { isNew } from '../../data/record';
import { ChoiceField, toOptions } from '../../fields/choice-field';
import type { Editing } from '../../fields/field';
import { getReminder, type Reminder, setReminder, usualReminder } from './reminder';
import { changeHours, readTimes } from './time-fields';
import { setAllDay, setTask, type Times, unsetTask } from './times';

/** The firm's types of activities. Some are tasks, the others are in a calendar. */
export type Types = readonly CodeLists['GetActivityType'][];

const find = (types: Types, code: string | null) => types.find(({ Code }) => Code === code);

/** How the type of an activity reads. One that has left the firm's list may have no name any more. */
export const readType = ({ Type, TypeName }: Activity) => TypeName || Type;

/** The firm's types, and the one that an activity has though it has left them. */
export function withTypeOf(activity: Activity, types: Types): Types {
  const { Type: Code, OutlookType } = activity;
  if (!Code || find(types, Code)) return types;
  const former = { Code, ActivityType: readType(activity), Seq: 0, OutlookType } as Types[number];
  return [former, ...types];
}

export const isTask = (types: Types, code: string) => find(types, code)?.OutlookType === 'Task';

/** A new activity can be of any type. Later on a task stays a task, and what is in a calendar stays there. */
export function TypeField({ types, ...editing }: Editing & { types: Types }) {
  const { value, draft } = editing;
  /** Whoever takes the type away leaves the activity what it was until it has another one. */
  const last = useRef(find(types, value.peek()));
  /** What a task doesn't have, for one that is none, after all. */
  const planned = useRef<{ times?: Times; reminder: Reminder | undefined }>({ reminder: usualReminder });
  const kept = isNew(draft.before) ? undefined : last.current;
  const offered = types.filter(({ OutlookType }) => !kept?.OutlookType || OutlookType === kept.OutlookType);

  const becomeTask = () => {
    planned.current = { times: readTimes(draft), reminder: getReminder(draft) };
    changeHours(draft, setTask);
    setReminder(draft, undefined);
  };
  const takePlace = () => {
    const { times, reminder } = planned.current;
    const isAllDay = draft.get('AllDayEventInd').value === 'Y';
    changeHours(draft, task => (isAllDay ? setAllDay(task) : unsetTask(task, times)));
    setReminder(draft, reminder);
  };
  const change = (code: string) => {
    const type = find(types, code);
    draft.get('TypeName').value = type?.ActivityType ?? '';
    draft.get('OutlookType').value = type?.OutlookType ?? '';
    if (!type) return;
    const [wasTask, becomesTask] = [last.current, type].map(of => of?.OutlookType === 'Task');
    last.current = type;
    if (becomesTask !== wasTask) (becomesTask ? becomeTask : takePlace)();
  };
  return (
    <ChoiceField
      {...editing}
      options={toOptions(offered.map(({ Code, ActivityType }) => [Code, ActivityType]))}
      onChange={change}
    />
  );
}
