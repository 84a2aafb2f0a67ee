import type { CodeLists } from '../../data/code-lists';
import { isNew } from '../../data/record';
import { ChoiceField, toOptions } from '../../fields/choice-field';
import type { Editing } from '../../fields/field';
import { setReminder, usualReminder } from './reminder';
import { readTimes, writeTimes } from './time-fields';
import { setTask, unsetTask } from './times';

/** The firm's types of activities. Some are tasks, the others are in a calendar. */
export type Types = readonly CodeLists['GetActivityType'][];

const find = (types: Types, code: string | null) => types.find(({ Code }) => Code === code);

export const isTask = (types: Types, code: string) => find(types, code)?.OutlookType === 'Task';

/** A new activity can be of any type. Later on a task stays a task, and what is in a calendar stays there. */
export function TypeField({ types, ...editing }: Editing & { types: Types }) {
  const { value, draft } = editing;
  const before = value.value;
  const kept = isNew(draft.before) ? undefined : find(types, before);
  const offered = types.filter(({ OutlookType }) => !kept || OutlookType === kept.OutlookType);

  const change = (code: string) => {
    const { ActivityType, OutlookType } = find(types, code) ?? {};
    draft.get('TypeName').value = ActivityType ?? '';
    draft.get('OutlookType').value = OutlookType ?? '';
    const becomesTask = OutlookType === 'Task';
    if (becomesTask === isTask(types, before)) return;
    writeTimes(draft, (becomesTask ? setTask : unsetTask)(readTimes(draft)));
    setReminder(draft, becomesTask ? undefined : usualReminder);
  };
  return (
    <ChoiceField
      {...editing}
      options={toOptions(offered.map(({ Code, ActivityType }) => [Code, ActivityType]))}
      onChange={change}
    />
  );
}
