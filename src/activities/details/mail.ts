import type { Activity } from '../../data/kinds/activities';
import { getBounds } from '../../data/kinds/activity-times';
import { getEmployeeById } from '../../data/look-ups';
import { toPlainLines } from '../../data/notes';
import { isMailAddress } from '../../fields/checks';
import { encodeAddress } from '../../fields/detail-line';
import { type TextKey, text } from '../../localization/text';
import { encodeForLink, handOver } from '../../shell/link';
import { settings } from '../../shell/settings';
import { type DesignArea, isHidden } from './design';
import { formatMoment } from './when';

/** Whom a mail about an activity goes to. */
export type Recipients = 'employees' | 'contacts' | 'both';

function getAddresses({ EMActivity, ContactActivity }: Activity, to: Recipients): string[] {
  const contacts = to === 'employees' ? [] : ContactActivity;
  const employees = to === 'contacts' ? [] : EMActivity;
  return [...contacts, ...employees].flatMap(({ Email }) => (Email && isMailAddress(Email) ? [Email] : []));
}

/** What the mail says of the activity, as plain text. */
function writeBody(activity: Activity, area: DesignArea): string {
  const { Location, OppName, ProjName, Notes } = activity;
  const isWhole = !settings.IsTarvikCRM;
  const { start, end } = getBounds(activity);
  const tell = (label: TextKey, value: string | null | false | undefined, element = '') =>
    value && !isHidden(area, element) ? [`${text(label)}:${value}\n`] : [];
  const notes = isHidden(area, 'txtNotes') ? '' : toPlainLines(Notes ?? '');
  return [
    ...tell('crm.calendarandactivity.fields.MeetingStart', start && formatMoment(start, '  ')),
    ...tell('crm.calendarandactivity.fields.End', isWhole && end && formatMoment(end)),
    ...tell('crm.calendarandactivity.fields.Location', isWhole && Location, 'lblLocation'),
    ...tell('common.systemLabel.Opportunities', OppName, 'lblOpps'),
    ...tell('common.systemLabel.WBS1', isWhole && ProjName, 'lblProj'),
    ...(notes ? [`${text('crm.calendarandactivity.fields.Notes')}\n${notes}`] : []),
  ].join('\n');
}

/**
 * A mail that is ready to be sent, as a link that every mail program reads: only the commas between the recipients
 * stand for themselves. The user gets a copy, if the firm knows where to.
 */
export function writeMail(activity: Activity, to: Recipients, area: DesignArea, own?: string | null) {
  const copy = own && isMailAddress(own) && encodeAddress(own);
  const parts = {
    ...(copy && { cc: copy, bcc: copy }),
    // A line break would end the subject, and begin whatever follows it.
    subject: encodeForLink((activity.Subject ?? '').replace(/\s+/g, ' ')),
    body: encodeForLink(writeBody(activity, area).replaceAll('\n', '\r\n')),
  };
  const recipients = getAddresses(activity, to).map(encodeAddress).join(',');
  const query = Object.entries(parts).map(part => part.join('='));
  return `mailto:${recipients}?${query.join('&')}` as const;
}

/** Hands a mail to those who attend over to the user's mail program. */
export async function sendMail(activity: Activity, to: Recipients, area: DesignArea): Promise<void> {
  const user = await getEmployeeById(settings.Employee ?? null);
  handOver(writeMail(activity, to, area, user?.EMail));
}
