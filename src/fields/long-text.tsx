import { useSignal } from '@preact/signals';
import { Button } from '../controls/button';
import { BackButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { useUnsaved } from '../shell/unsaved';
import { visit } from '../shell/visit';

interface LongText {
  title: string;
  value: string;
  isEditable: boolean;
}

function LongTextScreen({ title, value, isEditable, leave }: LongText & { leave: (value?: string) => void }) {
  const typed = useSignal(value);
  useUnsaved(() => typed.value, []);
  return (
    <>
      <TitleBar
        title={title}
        left={<BackButton item="back" onClick={() => leave()} />}
        right={
          isEditable && (
            <Button item="update" look="action" onClick={() => leave(typed.value)}>
              {text('common.Update')}
            </Button>
          )
        }
      />
      <textarea
        class="long-text"
        data-item="customizationtextarea"
        aria-label={title}
        readOnly={!isEditable}
        value={typed}
        onInput={event => (typed.value = event.currentTarget.value)}
      />
    </>
  );
}

/**
 * Shows a text that is too long for its field on a screen of its own. Answers with the new one, if there is any. No
 * screen needs it yet.
 */
export const editLongText = (longText: LongText) =>
  visit<string | undefined>('longtext', leave => <LongTextScreen {...longText} leave={leave} />);
