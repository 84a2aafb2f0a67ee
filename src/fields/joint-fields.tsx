import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { visit } from '../shell/visit';
import { type Draft, useUnsavedDraft } from './draft';
import { checkRequired, designField, type Field } from './field';
import { drawValue, FormGroup } from './field-group';
import { useFormCheck } from './form-check';
import { drawPicked } from './picked';

/** Fields that depend on each other are changed together, on a screen of their own. */
interface JointFields {
  view: string;
  items: { cancel: string; done: string };
  area: string;
  title: (draft: Draft) => string;
  fields: readonly Field[];
  /** Whether what the fields hold can be taken over at all. */
  isReady?: (own: Draft) => boolean;
  /** Asked once more when the user is done. What is wrong it tells the user itself. */
  accept?: (own: Draft, draft: Draft) => boolean;
}

function JointForm({ joint, draft, leave }: { joint: JointFields; draft: Draft; leave: () => void }) {
  const { items, area, title, isReady, accept } = joint;
  const { ref, missing, isComplete } = useFormCheck();
  const { own, fields } = useMemo(
    () => ({
      // What is typed here counts only when the user is done.
      own: draft.copy(joint.fields.map(({ name }) => name)),
      fields: joint.fields.map(field => designField(area, field)),
    }),
    [],
  );
  useUnsavedDraft(own);
  const done = () => {
    if (!isComplete(() => checkRequired(fields, own)) || accept?.(own, draft) === false) return;
    for (const { name } of fields) draft.get(name).value = own.get(name).value;
    leave();
  };
  return (
    <>
      <TitleBar
        title={title(draft)}
        left={<CancelButton item={items.cancel} onClick={leave} />}
        right={
          <Button item={items.done} look="action" disabled={isReady?.(own) === false} onClick={done}>
            {text('tarvik.common.Done')}
          </Button>
        }
      />
      <div ref={ref} class="form">
        {missing}
        <FormGroup fields={fields} draft={own} />
      </div>
    </>
  );
}

/** On the record's form they can be read, and a tap on any of them opens the screen on which they are changed. */
export const joinFields = (joint: JointFields): readonly Field[] =>
  joint.fields.map(field => ({
    ...field,
    isFixed: undefined,
    edit: editing =>
      drawPicked(
        editing,
        () => visit(joint.view, leave => <JointForm joint={joint} draft={editing.draft} leave={leave} />),
        drawValue(editing.field, editing.value.value, editing.draft),
      ),
  }));
