import { text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { type Area, settings } from '../shell/settings';
import { getParameters } from './parameters';
import { callService } from './request';
import type { readInSession } from './session';

type Action = 'see' | 'add' | 'edit' | 'delete';

/** What the letters leave to a user. F leaves everything, and so does one that nobody knows. */
const limits: Partial<Record<string, readonly Action[]>> = {
  A: ['see', 'add', 'edit'],
  M: ['see', 'edit'],
  R: ['see'],
};

/** Whether the user's own right to an area lets them do something there. Rights that never arrived are no rights. */
export function may(action: Action, area: Area): boolean {
  const letter = settings.UserSecurity?.[area] ?? '';
  return letter.trim() !== '' && (limits[letter]?.includes(action) ?? true);
}

/** Whether the user may change a record. The user's own right is asked first, then the server about this record. */
export async function mayEdit(
  infoCenter: Area,
  keyValue: string | null,
  read: typeof readInSession,
): Promise<boolean> {
  if (!may('edit', infoCenter)) return false;
  if (!isGatewayAtLeast('1.2')) return true;
  const service = 'GetUpdateSecurity';
  // Without a mask: who opens a record to call somebody has no need to wait for this.
  const answer = await read(() =>
    callService(service, getParameters(service, { infoCenter, keyValue }), null),
  );
  // Back ends spell a no in several ways, and a yes may be a text.
  return String(answer).toLowerCase() === 'true';
}

/** Tells a user without any right to an area so. Asked before a record opens from a link. */
export function refuseWithoutAccess(area: Area): boolean {
  if (may('see', area)) return false;
  void showMessage({ text: text('crm.commonfields.messages.SecurityAccessError') });
  return true;
}

/** Whether the back end hides a tab of an area's details. */
export const isTabHidden = (area: string, tab: string) =>
  settings.TabSettings?.filter(({ InfoCenterArea, TabID }) => InfoCenterArea === area && TabID === tab).at(-1)
    ?.Visible === 'N';
