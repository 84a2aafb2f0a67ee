import { getCodeList } from '../data/code-lists';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import type { Link } from './targets';

/** Nobody has a role on a team twice. Without a role one may stand there as often as one likes. */
export async function mayHaveRole({ RecordID, Employee, Role }: Link, team: readonly Link[], name: string) {
  const role = String(Role ?? '');
  const isTaken = team.some(
    other => other.Employee === Employee && other.Role === role && other.RecordID !== RecordID,
  );
  if (!isTaken || !role.trim()) return true;
  const roles = await getCodeList('GetEmployeeRole');
  const description = roles.find(({ Code }) => Code === role)?.Description;
  await showMessage({
    title: text('common.login.TarvikOstrel'),
    text: text('crm.opportunities.msg.TeamMemberError', [name, description]),
  });
  return false;
}
