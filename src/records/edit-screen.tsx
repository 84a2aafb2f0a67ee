import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useMemo, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { TitleBar } from '../controls/title-bar';
import type { CustomArea, CustomRow } from '../data/kinds/custom-rows';
import { CustomFields, getCustomSections } from '../fields/custom-fields';
import type { Draft } from '../fields/draft';
import {
  checkRequired,
  type DesignedField,
  getFieldFromScreenDesignerAndValidateRequired,
} from '../fields/field';
import { text } from '../localization/text';
import { messages } from '../shell/message-box';
import { RecordTabs, type Tab } from './record-tabs';

interface EditProps {
  area: CustomArea;
  title: string;
  /** All fields of the form's own part, for the check of what must be filled in. */
  fields: readonly DesignedField[];
  draft: Draft;
  custom: Draft<CustomRow>;
  /** Without it there is nothing worth saving. */
  canSave: boolean;
  cancel: () => void;
  save: () => Promise<void>;
  children: ComponentChildren;
}

/** A record to be changed: a form of its own fields, and behind a second tab one of those that the firm has added. */
export function EditScreen(props: EditProps) {
  const { area, title, fields, draft, custom, canSave, cancel, save, children } = props;
  const tab = useSignal<Tab>('details');
  const missing = useSignal<readonly string[]>([]);
  const form = useRef<HTMLDivElement>(null);
  const sections = useMemo(() => getCustomSections(area), [area]);

  const check = async () => {
    // Phones let a button be tapped while the user is still in a field, whose own check comes first.
    (document.activeElement as HTMLElement | null)?.blur();
    if (messages.value.length > 0) return;
    const customFields = sections.flatMap(section => section.fields);
    missing.value = [
      ...checkRequired(fields, draft),
      ...checkRequired(customFields, custom),
      ...getFieldFromScreenDesignerAndValidateRequired(area, [...fields, ...customFields]),
    ];
    if (missing.value.length === 0) await save();
    else form.current!.scrollTo({ top: 0 });
  };

  return (
    <>
      <TitleBar
        title={title}
        left={
          <Button item="cancelEdit" onClick={cancel}>
            {text('tarvik.common.Cancel')}
          </Button>
        }
        right={
          <Button item="save" look="action" disabled={!canSave} onClick={check}>
            {text('common.Save')}
          </Button>
        }
      />
      <RecordTabs area={area} tab={tab} />
      <div ref={form} class="form">
        {missing.value.length > 0 && (
          <ul class="missing" role="alert" data-item="errPanel">
            {missing.value.map(line => (
              <li key={line}>{line}</li>
            ))}
          </ul>
        )}
        {tab.value === 'details' ? children : <CustomFields sections={sections} draft={custom} />}
      </div>
    </>
  );
}
