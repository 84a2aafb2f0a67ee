import type { SaveResult } from '../data/save';
import { type TextKey, text } from '../localization/text';
import { showMessage } from '../shell/message-box';

/**
 * Waits for a save and tells what the back end says about it: why it refused, or a warning with which it accepted.
 * Answers with the record as it is now, or with nothing if it wasn't saved.
 */
export async function saveAndTell<R>(
  save: Promise<SaveResult<R>>,
  /** What the button says after a refusal. */
  back: TextKey,
): Promise<R | undefined> {
  const { success, data, message, isUnanswered } = await save;
  if (message) {
    await showMessage({
      title: `${text(success ? 'common.Warning' : 'common.Error')}:`,
      text: message,
      buttons: [{ id: 'ok', text: text(success || isUnanswered ? 'tarvik.common.OK' : back) }],
    });
  }
  return success ? data : undefined;
}
