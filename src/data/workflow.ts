import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { NoAnswer } from './http';
import { markChanged, type Tracked } from './record';
import { save } from './save';

/**
 * The back end's own rules may forbid to change a record, which it only tells when asked to save it. So a record is
 * saved as it is before its links change. Answers whether they may; if not, the user has been told why.
 */
export async function checkWorkFlow(record: Tracked): Promise<boolean> {
  const { success, message, isUnanswered } = await save(markChanged(record));
  if (success) return true;
  await showMessage({
    title: `${text('common.Error')}:`,
    // The save has changed nothing, whether it has arrived or not.
    text: isUnanswered ? `${new NoAnswer().message} Nothing was changed.` : message,
    buttons: [{ id: 'errorUpdateClientCancel', text: text('tarvik.common.Back') }],
  });
  return false;
}
