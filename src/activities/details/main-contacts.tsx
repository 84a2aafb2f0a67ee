/*
 * Draws a titled section with a block for each main contact of an activity, or nothing at all. The
 * contacts come from the activity itself. Each becomes the record that Lines draws the same fields
 * from, with name, title and company as its child.
 */
import { Lines } from '../../fields/field-group';
import { formatCompany, getDisplayName } from '../../localization/names';
import { text } from '../../localization/text';
import { settings } from '../../shell/settings';
import { getMainContacts, getNamed } from '../attendees/attendees';
import { getReachFields } from '../attendees/reach-fields';
import { type DesignArea, getCaption, isHidden, type ShownActivity } from './design';

function getTitle(area: DesignArea): string {
  // The CRM-only edition has a fixed word here. Otherwise the firm's own caption wins, and the
  // standard text steps in only when that is null or undefined.
  const caption = settings.IsTarvikCRM
    ? text('crm.commonfields.Contact')
    : (getCaption(area, 'lblContact') ?? text('crm.calendarandactivity.fields.PrimaryContact'));
  return `${caption} ${text('common.Info')}`;
}

/** Whom to call when nobody is there: the main contacts, with their numbers. */
export function MainContacts({ activity, about, area }: ShownActivity) {
  const contacts = getNamed(getMainContacts(activity));
  // In the CRM-only edition a missing about counts as a milestone too, as undefined is not
  // 'Touchpoint'.
  const isMilestone = settings.IsTarvikCRM && about?.sort !== 'Touchpoint';
  if (contacts.length === 0 || isMilestone || isHidden('Activity', 'lblContact')) return null;
  const designed = getReachFields();
  return (
    <section class="titled" data-item="primaryContactInfo">
      <h2>{getTitle(area)}</h2>
      {contacts.map(contact => (
        <Lines key={contact.ContactID} fields={designed} record={contact}>
          <div class="field person">
            <output role="none">
              <b>{getDisplayName(contact)}</b>
              <small>{formatCompany(contact.Title, contact.Company)}</small>
            </output>
          </div>
        </Lines>
      ))}
    </section>
  );
}
