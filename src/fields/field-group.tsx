import type { ComponentChild, ComponentChildren } from 'preact';
import { useMemo } from 'preact/hooks';
import { ChevronField, ReadOnlyField } from '../controls/line-fields';
import { ExitLine } from './detail-line';
import type { Draft } from './draft';
import { type DesignedField, designField, type Field } from './field';
import { getFieldType } from './types';

const readText = (record: object, name: string) => String((record as Record<string, unknown>)[name] ?? '');

export function drawValue(field: DesignedField, value: string, draft?: Draft) {
  if (draft && field.showDraft) return field.showDraft(draft);
  if (field.show) return field.show(value, field);
  // A switch that was never set is off; of other types nothing reads as nothing.
  return value || field.type === 'checkbox' ? getFieldType(field.type).show(value, field) : undefined;
}

/** Whether nothing would stand behind a label. Blanks are nothing, and so is markup without a text. */
export const isBlank = (shown: ComponentChild) => (typeof shown === 'string' ? !shown.trim() : !shown);

function drawLine(field: DesignedField, value: string) {
  const type = getFieldType(field.type);
  const { open = type.open } = field;
  const line = { item: field.name, label: field.caption, children: drawValue(field, value) };
  if (open && !isBlank(line.children)) return ChevronField({ ...line, onClick: () => open(value, field) });
  if (value && type.link) return ExitLine({ ...line, icon: type.link.icon, to: type.link.to(value) });
  return ReadOnlyField(line);
}

interface GroupProps {
  title?: string;
  children: ComponentChildren;
}

const Group = ({ title, children }: GroupProps) =>
  title ? (
    <section class="titled">
      <h2>{title}</h2>
      <fieldset>{children}</fieldset>
    </section>
  ) : (
    <fieldset>{children}</fieldset>
  );

interface LinesProps {
  title?: string;
  fields: readonly DesignedField[];
  record: object;
  /** Whether lines without a value show, too. */
  hasEmpty?: boolean;
  /** What stands before them, whether there are any or not. */
  children?: ComponentChildren;
}

/** The fields of a record to be read: those that hold something. */
export function Lines({ title, fields, record, hasEmpty, children }: LinesProps) {
  const isFilled = (field: DesignedField) => {
    const value = readText(record, field.name);
    return Boolean(value.trim()) && !isBlank(drawValue(field, value));
  };
  const shown = fields.filter(field => !field.isHidden && (hasEmpty || isFilled(field)));
  return children || shown.length > 0 ? (
    <Group title={title}>
      {children}
      {shown.map(field => drawLine(field, readText(record, field.name)))}
    </Group>
  ) : null;
}

/** The same for fields that are not designed yet. */
export function DesignedLines({
  area,
  fields,
  record,
}: {
  area: string;
  fields: readonly Field[];
  record: object;
}) {
  const designed = useMemo(() => fields.map(field => designField(area, field)), [area, fields]);
  return <Lines fields={designed} record={record} />;
}

/** What can't be changed is drawn as it reads, and can't be tapped either, unless there is more of it to read. */
const drawLocked = (field: DesignedField, value: string, draft: Draft) =>
  field.open ? (
    drawLine(field, value)
  ) : (
    <div key={field.name} class="locked" inert>
      {ReadOnlyField({
        item: field.name,
        label: field.caption,
        children: drawValue(field, value, draft),
      })}
    </div>
  );

function drawField(field: DesignedField, draft: Draft) {
  const value = draft.get(field.name);
  const edit = field.edit ?? getFieldType(field.type).edit;
  const isLocked = field.isLocked || field.isFixed?.(draft);
  return edit && !isLocked ? edit({ value, field, draft }) : drawLocked(field, value.value, draft);
}

/** The fields of a record to be changed. Plain ones are drawn right here: a component for each would cost time. */
export function FormGroup(props: { title?: string; fields: readonly DesignedField[]; draft: Draft }) {
  const shown = props.fields.filter(({ isHidden }) => !isHidden);
  return shown.length > 0 ? (
    <Group title={props.title}>
      {shown.map((field, i) => {
        // The four lines of an address are all called "Street". Who only hears them has to tell them apart.
        const first = shown.findIndex(({ caption }) => caption === field.caption);
        const spoken = first < i ? `${field.caption} ${i - first + 1}` : undefined;
        return drawField(spoken ? { ...field, spoken } : field, props.draft);
      })}
    </Group>
  ) : null;
}
