import { useSignal } from '@preact/signals';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { focusScreen } from '../../controls/in-front';
import { getCodeList } from '../../data/code-lists';
import type { Activity } from '../../data/kinds/activities';
import { getContactById, getEmployeeById, getWholeActivity } from '../../data/look-ups';
import { keyOf } from '../../data/record';
import { text } from '../../localization/text';
import type { About } from '../../records/about';
import type { Edited } from '../../records/record-form';
import { showMessage } from '../../shell/message-box';
import { settings } from '../../shell/settings';
import { visit } from '../../shell/visit';
import { ActivityForm, type FormProps } from './activity-form';
import { createActivity, createFollowUp, inviteOwn } from './new-activity';
import { withTypeOf } from './type-field';

/** An activity, and whatever is to follow it, one after the other. */
function ActivityForms(props: FormProps & { leave: (edited: Edited<Activity>) => void }) {
  const { activity: first, leave } = props;
  const activity = useSignal(first);
  const savedLast = useRef<Activity | undefined>(undefined);
  const key = keyOf(activity.value);
  // What had the focus is gone with the form before.
  useLayoutEffect(() => {
    if (key !== keyOf(first)) focusScreen();
  }, [key]);

  const done = (saved: Activity, isFollowed: boolean) => {
    savedLast.current = saved;
    if (isFollowed) activity.value = createFollowUp(saved);
    else leave(saved);
  };
  return (
    <ActivityForm
      key={key}
      {...props}
      activity={activity.value}
      cancel={() => leave(savedLast.current)}
      done={done}
      erased={() => leave('erased')}
    />
  );
}

const openForm = (props: FormProps) =>
  visit<Edited<Activity>>('editActivityDetails', leave => <ActivityForms {...props} leave={leave} />);

const getTypes = () => getCodeList('GetActivityType');

/** Answers with the activity if it was saved; one day of a series has become an activity of its own. */
export async function editActivity(activity: Activity, about?: About): Promise<Edited<Activity>> {
  const [whole, types] = await Promise.all([getWholeActivity(activity), getTypes()]);
  if (whole) {
    const form = { activity: inviteOwn(whole, about), about, types: withTypeOf(whole, types) };
    return openForm(form);
  }
  // Somebody else has erased it.
  await showMessage({ text: text('common.NoDataFound') });
  return 'erased';
}

/** Adds an activity, which is about a record if it was started from there. Answers with it, if it was saved. */
export async function addActivity(about?: About): Promise<Activity | undefined> {
  const [types, owner, contact] = await Promise.all([
    getTypes(),
    getEmployeeById(settings.Employee ?? null),
    getContactById(about?.kind === 'Opportunity' ? about.record.ContactID : null),
  ]);
  const added = await openForm({ activity: createActivity(owner, about, contact), about, types });
  return added === 'erased' ? undefined : added;
}
