/*
 * Shows the form on which one activity is added or changed, and saves or erases it. The draft and
 * its groups of fields are made together on the first render and last as long as the form. The
 * fields draw on that draft, findMissing checks it, and save and remove write through it. The form
 * doesn't close itself: cancel, done and erased tell its owner how it ended. When a check, a
 * question or the back end stops a save, none of them is called, and the draft stays for another
 * try.
 */
import { useMemo } from 'preact/hooks';
import { Button } from '../../controls/button';
import { confirmDecline } from '../../controls/messages';
import { CancelButton, TitleBar } from '../../controls/title-bar';
import type { Activity } from '../../data/kinds/activities';
import { isNew } from '../../data/record';
import { may } from '../../data/rights';
import { useUnsavedDraft } from '../../fields/draft';
import { checkLackingElements, checkRequired } from '../../fields/field';
import { FormGroup } from '../../fields/field-group';
import { useFormCheck } from '../../fields/form-check';
import { text } from '../../localization/text';
import type { About } from '../../records/about';
import { saveAndTell } from '../../records/outcome';
import { mayRemoveEmployee } from '../attendees/owner';
import { nameContact } from '../attendees/primary-contacts';
import { ActivityDraft } from './activity-draft';
import { designGroups } from './activity-fields';
import { getSort } from './new-activity';
import { confirmSeries, isWholeSeries } from './save-activity';
import type { Types } from './type-field';

/**
 * The keys are the sorts that getSort gives, so another sort needs its texts here.
 */
const texts = {
  Activity: {
    add: 'crm.calendarandactivity.AddActivity',
    edit: 'crm.calendarandactivity.EditActivity',
    erase: 'crm.calendarandactivity.DeleteActivity',
  },
  Touchpoint: {
    add: 'crm.commonfields.AddTouchPoint',
    edit: 'crm.commonfields.EditTouchPoint',
    erase: 'crm.calendarandactivity.DeleteTouchpoint',
  },
  Milestone: {
    add: 'crm.commonfields.AddMileStone',
    edit: 'crm.commonfields.EditMileStone',
    erase: 'crm.calendarandactivity.DeleteMilestone',
  },
} as const;

/** Elements of the firm's designer that this form shows under another name. */
const ignored = ['txtCreator'];

export interface FormProps {
  activity: Activity;
  about: About | undefined;
  types: Types;
}

/**
 * The form only passes on whether the user asked for a follow-up. Opening one is up to whoever
 * gets done.
 */
interface Endings {
  cancel: () => void;
  done: (saved: Activity, isFollowed: boolean) => void;
  erased: () => void;
}

export function ActivityForm({ activity, about, types, cancel, done, erased }: FormProps & Endings) {
  const { ref, missing, isComplete } = useFormCheck();
  // The empty list of dependencies is meant: another draft on a later render would drop what the
  // user has entered, and would start another saver that knows nothing of earlier tries. So later
  // changes of activity, about or types don't reach an open form.
  const { draft, groups } = useMemo(
    () => ({
      draft: new ActivityDraft(nameContact(activity)),
      groups: designGroups(about, types),
    }),
    [],
  );
  useUnsavedDraft(draft);
  const sort = getSort(about);
  const isAdding = isNew(activity);

  const findMissing = () => {
    const fields = groups.flat();
    const edited = draft.read();
    // No employee is fine only if mayRemoveEmployee allows it for the activity as edited. The
    // message goes last, after the fields that are lacking.
    const isNobodys = edited.EMActivity.length === 0 && !mayRemoveEmployee(edited);
    return [
      ...checkRequired(fields, draft),
      ...checkLackingElements('Activity', fields, ignored),
      ...(isNobodys ? [text('crm.calendarandactivity.attendees.msg.RemoveOwnerErrorMsg')] : []),
    ];
  };

  const save = async (isFollowed: boolean) => {
    if (!isComplete(findMissing)) return;
    // Read once, so that the activity the user confirms is the one that is saved, whatever happens
    // to the draft while the question is open.
    const edited = draft.read();
    if (!(await confirmSeries(edited))) return;
    // Nothing comes back when saving failed. Then the form stays open with all its changes.
    const saved = await saveAndTell(draft.save(edited), 'tarvik.common.Cancel');
    if (saved) done(saved, isFollowed);
  };

  const remove = async () => {
    // The words follow the activity as it was opened, while erasing goes through the draft, which
    // shares its saver with save.
    const action = isWholeSeries(activity) ? 'Delete All Days' : text(texts[sort].erase);
    if (!(await confirmDecline(action))) return;
    if (await saveAndTell(draft.erase(), 'tarvik.common.Cancel')) erased();
  };

  // The groups never change while the form is open, so their index will do as a key.
  return (
    <>
      <TitleBar
        title={text(texts[sort][isAdding ? 'add' : 'edit'])}
        left={<CancelButton item="btnCancel" onClick={cancel} />}
        right={
          <Button item="btnSave" look="action" onClick={() => save(false)}>
            {text('common.Save')}
          </Button>
        }
      />
      <div ref={ref} class="form">
        {missing}
        {groups.map((fields, i) => (
          <FormGroup key={i} fields={fields} draft={draft} />
        ))}
        {sort !== 'Milestone' && (
          <Button item="btnSaveCreateFollowUp" onClick={() => save(true)}>
            {text('crm.calendarandactivity.SaveCreateFollowUpActivity')}
          </Button>
        )}
        {!isAdding && may('delete', 'Activities') && (
          <Button item="btnDelete" look="decline" onClick={remove}>
            {text(texts[sort].erase)}
          </Button>
        )}
      </div>
    </>
  );
}
