/*
 * Shows one activity in a view of its own and lets the user edit it. openActivity fetches the
 * whole activity where needed, puts it into a signal and waits until the view is left. The view
 * draws from that signal and writes edits back to it, so the caller gets the latest state, or
 * 'erased' if the activity is gone. The record it was opened from and the design area are handed
 * down to all parts, which decide by them what to show.
 */
import { type Signal, signal } from '@preact/signals';
import { SquarePen } from 'lucide-preact';
import { Button } from '../../controls/button';
import { BackButton, TitleBar } from '../../controls/title-bar';
import type { Activity } from '../../data/kinds/activities';
import { getWholeActivity } from '../../data/look-ups';
import { may } from '../../data/rights';
import { type TextKey, text } from '../../localization/text';
import type { About } from '../../records/about';
import { useFresh } from '../../records/fresh';
import type { Opened } from '../../records/record-list';
import { isGatewayAtLeast } from '../../shell/feature-gates';
import { showMessage } from '../../shell/message-box';
import { settings } from '../../shell/settings';
import { visit } from '../../shell/visit';
import { getOwnerName } from '../attendees/attendees';
import { editActivity } from '../form/edit-activity';
import { isOccurrence } from '../form/save-activity';
import { ActivityLines, matterLines, notesLine, peopleLines } from './activity-lines';
import { type DesignArea, isHidden, type ShownActivity } from './design';
import { MailMenu } from './mail-menu';
import { MainContacts } from './main-contacts';
import { formatWhen } from './when';

/** What it is, where, whose, and when. */
function Head({ activity, about, area }: ShownActivity) {
  const { Subject, Location } = activity;
  const owner = getOwnerName(activity);
  const when = formatWhen(activity);
  // This edition heeds none of the firm's hidden elements in the head, and it leaves out the
  // location.
  if (settings.IsTarvikCRM) {
    return (
      <header class="head" data-item="ownerInfo">
        <p class="at">{when}</p>
        {about?.sort !== 'Touchpoint' && <h2>{Subject}</h2>}
        {owner && (
          <p>
            {text('crm.commonfields.CreatedBy')} {owner}
          </p>
        )}
      </header>
    );
  }
  // Hiding either the start or the end hides the whole time, since isHidden is true as soon as one
  // element is hidden.
  return (
    <header class="head" data-item="ownerInfo">
      {!isHidden(area, 'lblSubject') && <h2>{Subject}</h2>}
      {!isHidden(area, 'lblLocation') && Location && <p class="at">{Location}</p>}
      {!isHidden(area, 'lblOwner') && owner && <p>{owner}</p>}
      {!isHidden(area, 'lblStartTime', 'lblEndTime') && when && <p class="at">{when}</p>}
    </header>
  );
}

/** The CRM-only edition has touchpoints and milestones in place of activities. */
function getTitle(about?: About): TextKey {
  // In the CRM-only edition whatever isn't a touchpoint is titled a milestone, even when no record
  // is given.
  if (!settings.IsTarvikCRM) return 'crm.calendarandactivity.ActivityDetails';
  return about?.sort === 'Touchpoint'
    ? 'crm.commonfields.TouchpointDetails'
    : 'crm.commonfields.MilestoneDetails';
}

/** Newer gateways also take changes from a record's own list, and a contact's activities ask for its right alone. */
function mayEdit(about?: About): boolean {
  // So 1.4 takes no changes at all, 1.5 only those to an activity opened without a record, and 1.6
  // both.
  if (!isGatewayAtLeast('1.5') || (about && !isGatewayAtLeast('1.6'))) return false;
  return may('edit', about?.kind === 'Contact' ? 'Contacts' : 'Activities');
}

interface DetailsProps extends Omit<ShownActivity, 'activity'> {
  /**
   * Shared with openActivity, which reads it once the view is closed: a change has to go into this
   * signal to reach the caller.
   */
  activity: Signal<Activity>;
  leave: (isErased: boolean) => void;
}

function Details({ activity, about, area, leave }: DetailsProps) {
  // Reading the value while drawing subscribes the component, so that an edit redraws every part.
  const shown = { activity: activity.value, about, area };
  useFresh(activity, () => leave(true));
  const edit = async () => {
    // Awaited, so that the form opens only after the message is done with.
    if (isOccurrence(activity.value)) {
      await showMessage({ text: text('crm.commonfields.messages.EditRecurringRecord') });
    }
    // Three outcomes: 'erased' closes the details, an activity replaces the one shown, and
    // anything empty leaves all as it was.
    const edited = await editActivity(activity.value, about);
    if (edited === 'erased') leave(true);
    else if (edited) activity.value = edited;
  };
  // The mail menu is missing for milestones, which show no people to write to either.
  return (
    <>
      <TitleBar
        title={text(getTitle(about))}
        left={<BackButton item="backToActivityList" onClick={() => leave(false)} />}
        right={(!settings.IsTarvikCRM || about?.sort === 'Touchpoint') && <MailMenu {...shown} />}
      />
      <div class="form">
        <Head {...shown} />
        <ActivityLines {...shown} lines={peopleLines} />
        <MainContacts {...shown} />
        <ActivityLines {...shown} lines={matterLines} />
        <ActivityLines {...shown} lines={[notesLine]} />
      </div>
      {mayEdit(about) && (
        <footer class="action-bar">
          <Button item="onTapEdit" look="icon" label={text('common.Edit')} onClick={edit}>
            <SquarePen />
          </Button>
        </footer>
      )}
    </>
  );
}

/** Shows an activity until the user goes back. Answers with the activity as it is then. */
export async function openActivity(
  row: Activity,
  about?: About,
  area: DesignArea = 'Activity',
): Promise<Opened<Activity>> {
  // A record's list holds no more than its rows show.
  const found = about ? await getWholeActivity(row) : row;
  // No view is opened then. The caller gets the same answer as if the activity had been erased
  // while it was shown.
  if (!found) {
    await showMessage({ text: text('common.NoDataFound') });
    return 'erased';
  }
  const activity = signal(found);
  // Settles with what leave was given: false from the back button, true when the activity is gone.
  const isErased = await visit<boolean>(
    'calendarTaskActivitydetailspanel',
    leave => <Details activity={activity} about={about} area={area} leave={leave} />,
    'slideUp',
  );
  // Reads the signal again, as found is still the state before any edit.
  return isErased ? 'erased' : activity.value;
}
