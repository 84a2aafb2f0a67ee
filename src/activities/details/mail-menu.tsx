/*
 * Draws a menu that offers a mail to the attending employees, the contacts or both, and passes the
 * choice on to sendMail.
 */
import { MenuButton } from '../../controls/menu';
import { text } from '../../localization/text';
import type { ShownActivity } from './design';
import { sendMail } from './mail';

const entries = [
  { item: 'onSendEmailsToEmployeesOnly', label: 'common.SendEmailToEmp', to: 'employees' },
  { item: 'onSendEmailsToContactsOnly', label: 'common.SendEmailToContacts', to: 'contacts' },
  { item: 'onSendEmailsToBoth', label: 'common.SendEmailToBoth', to: 'both' },
] as const;

/** Writes to those who attend. */
export const MailMenu = ({ activity, area }: ShownActivity) => (
  <MenuButton
    item="btnMenu"
    label={text('common.Menu')}
    groups={[
      {
        entries: entries.map(({ item, label, to }) => ({
          item,
          text: text(label),
          // The area goes along so that the mail leaves out what the firm hides there.
          onClick: () => sendMail(activity, to, area),
        })),
      },
    ]}
  />
);
