import { text } from '../localization/text';
import { logout } from './device';
import { messages, showMessage } from './message-box';
import { getAppTitle } from './settings';
import { isMenuOpen, viewport } from './viewport';

/** Here nothing can be lost, so the button leaves the app without a question. */
const screensWithoutWork = [
  'startuppanel',
  'termsandusepanel',
  'usagetrackingpanel',
  'serverurl',
  'loginform',
  'pinsetpanel',
  'pinloginpanel',
];

let isAsking = false;

/**
 * An Android phone's back button ends the app; the way back through the screens is in their title bars. A second
 * press answers the question that the first one raised.
 */
export async function onKeyboardBack(): Promise<void> {
  if (isAsking) return logout(true);
  if (messages.value.length > 0) return;
  if (screensWithoutWork.includes(viewport.active.value?.view ?? '')) return logout(true);
  isMenuOpen.value = false;
  isAsking = true;
  const answer = await showMessage({
    title: getAppTitle(),
    text: text('common.msg.ConfirmExitUnsaved'),
    buttons: [
      { id: 'yes', text: text('tarvik.common.Exit') },
      { id: 'cancel', text: text('tarvik.common.Cancel') },
    ],
  });
  isAsking = false;
  if (answer === 'yes') await logout(true);
}
