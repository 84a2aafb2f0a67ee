import { text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import { showMessage } from '../shell/message-box';
import { type Area, settings } from '../shell/settings';
import { getParameters } from './parameters';
import { callService } from './request';
import type { readInSession } from './session';

/** The user's letter for an area. Rights that never arrived are no rights. */
const levelOf = (area: Area) => settings.UserSecurity?.[area] ?? '';

/** Whether the user may see an area at all. */
export const hasAccess = (area: Area) => levelOf(area).trim() !== '';

type Action = 'add' | 'edit' | 'delete' | 'tabs';

/** What a level makes of the buttons and tabs of an area. Where it says nothing, they stay as their screen has them. */
const rules: Partial<Record<string, Record<Action, boolean>>> = {
  R: { add: false, edit: false, delete: false, tabs: true },
  M: { add: false, edit: true, delete: false, tabs: true },
  A: { add: true, edit: true, delete: false, tabs: true },
};

/** Whether a button or tab of an area shows, given whether its screen would show it. */
export function hasRight(area: Area, action: Action, isShown = true): boolean {
  // Of activities and the calendar only the tab can be closed.
  const isTimed = area === 'Activities' || area === 'Calendar';
  if (!hasAccess(area)) return isShown && action !== 'tabs' && area !== 'Contacts';
  return (isTimed ? undefined : rules[levelOf(area)]?.[action]) ?? isShown;
}

/** Whether the user may add a record from the one to which it will be linked. Here activities ask for a right, too. */
export const mayAdd = (area: Area) => ['F', 'A'].includes(levelOf(area));

/** Whether the user may change what is there, where no server is asked about the record itself. */
export const mayChange = (area: Area) => ['F', 'A', 'M'].includes(levelOf(area));

/** Whether the user may do everything there, erase records included. */
export const hasFullAccess = (area: Area) => levelOf(area) === 'F';

/** Whether the user may change a record. The user's own right is asked first, then the server about this record. */
export async function mayEdit(
  infoCenter: Area,
  keyValue: string | null,
  read: typeof readInSession,
): Promise<boolean> {
  if (!hasRight(infoCenter, 'edit')) return false;
  if (!isGatewayAtLeast('1.2')) return true;
  const service = 'GetUpdateSecurity';
  // Without a mask: who opens a record to call somebody has no need to wait for this.
  const ask = () => callService(service, getParameters(service, { infoCenter, keyValue }), null);
  return (await read(ask)) === true;
}

/** Tells a user without any right to an area so. Asked before a record opens from a link. */
export function refuseWithoutAccess(area: Area): boolean {
  if (hasAccess(area)) return false;
  void showMessage({ text: text('crm.commonfields.messages.SecurityAccessError') });
  return true;
}

/** Whether the back end hides a tab of an area's details. */
export const isTabHidden = (area: string, tab: string) =>
  settings.TabSettings?.filter(({ InfoCenterArea, TabID }) => InfoCenterArea === area && TabID === tab).at(-1)
    ?.Visible === 'N';
