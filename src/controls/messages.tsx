import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { Button } from './button';

/** Has the user answer a question with yes or no. */
export async function confirm(question: string): Promise<boolean> {
  const answer = await showMessage({
    title: text('common.login.TarvikOstrel'),
    text: question,
    buttons: [
      { id: 'yes', text: text('tarvik.common.YES') },
      { id: 'no', text: text('tarvik.common.NO') },
    ],
  });
  return answer === 'yes';
}

/** Makes sure that the user wants what can't be undone. The button says what that is, and Return alone does nothing. */
export async function confirmDecline(action: string): Promise<boolean> {
  const answer = await showMessage({
    title: '',
    text: '',
    label: action,
    buttons: [],
    content: answer => (
      <div class="action-sheet">
        <Button item="confirm" look="decline" onClick={() => answer('confirm')}>
          {action}
        </Button>
        <Button item="cancel" autofocus onClick={() => answer('cancel')}>
          {text('tarvik.common.Cancel')}
        </Button>
      </div>
    ),
  });
  return answer === 'confirm';
}
