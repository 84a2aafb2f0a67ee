import { confirmExit } from '../controls/messages';
import { logout } from '../shell/device';
import { messages } from '../shell/message-box';
import { isMainViewOpen, isMenuOpen, viewport } from '../shell/viewport';

/** Nothing can be lost before the main view has opened, nor while a new PIN is typed. */
const isWorkAtStake = () => isMainViewOpen() && viewport.active.value?.view !== 'pinsetpanel';

let isAsking = false;

/**
 * An Android phone's back button ends the app; the way back through the screens is in their title bars. A second
 * press answers the question that the first one raised.
 */
export async function askToExit(): Promise<void> {
  if (isAsking) return logout(true);
  if (messages.value.length > 0) return;
  if (!isWorkAtStake()) return logout(true);
  isMenuOpen.value = false;
  isAsking = true;
  const isSure = await confirmExit();
  isAsking = false;
  if (isSure) await logout(true);
}
