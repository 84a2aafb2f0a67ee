import type { Signal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { type FieldDesign, type FieldName, getDesignerRows, getFieldDesign } from '../localization/designer';
import { type TextKey, text } from '../localization/text';
import type { CustomColumn } from '../shell/settings';
import type { Draft } from './draft';
import { isOffered } from './look-up-types';

/** What draws a field that can be changed. */
export interface Editing {
  /** What the record holds, as the back end writes it. It changes only when the user changes it. */
  value: Signal<string>;
  field: DesignedField;
  /** The other fields of the form, for those that depend on each other. */
  draft: Draft;
}

/** The types of the app's own fields. Those of the firm's have the names that the back end gives them. */
export type OwnType =
  'string' | 'name' | 'phone' | 'email' | 'url' | 'currency' | 'date' | 'checkbox' | 'memo';

/** A field of a record, as details and forms show it. Kinds of records describe theirs, firms add their own. */
export interface Field {
  /** The record's field, by which tests and support staff name the control, too. */
  readonly name: string;
  /** How it reads and how it's edited; see `types.tsx`. Most are plain text. */
  readonly type?: OwnType;
  readonly label: TextKey | { readonly own: string };
  /** What the back end's screen designer calls it. "City" is short for "lblCity" and "txtCity". */
  readonly element: string | FieldName;
  readonly isRequired?: boolean;
  readonly maxLength?: number;
  /** For a field that reads like no other. */
  show?(value: string, field: DesignedField): ComponentChild;
  /** The same on a form, for what stands in no text. It may expect the draft of its own form. */
  showDraft?(draft: Draft): ComponentChild;
  /** What a tap on it opens where it can only be read, if that is something else than its type's. */
  open?(value: string, field: DesignedField): void;
  /** For a field that is edited like no other. It may expect the draft of its own form. */
  edit?(editing: Editing): ComponentChild;
  /** Whether what the other fields hold leaves nothing to fill in here, required or not. */
  needsNothing?(draft: Draft): boolean;
  /** Whether it can only be read on this form, whatever the firm's designer says. */
  isFixed?(draft: Draft): boolean;
  /** What the firm has said of a field of its own. */
  readonly column?: CustomColumn;
}

/** A field as this firm wants to see it. */
export interface DesignedField extends Omit<Field, 'type' | 'label' | 'isRequired' | 'element'>, FieldDesign {
  readonly type: string;
  readonly element: FieldName;
  readonly caption: string;
  /** What screen readers call it, where that is something else. */
  readonly spoken?: string;
}

const nameElement = (name: string): FieldName => ({ label: `lbl${name}`, control: `txt${name}` });

export function designField(area: string, field: Field): DesignedField {
  const { column, label } = field;
  const type = column?.DataType ?? field.type ?? 'string';
  const element = typeof field.element === 'string' ? nameElement(field.element) : field.element;
  const design = getFieldDesign(area, element);
  return {
    ...field,
    type,
    element,
    caption: design.caption ?? (typeof label === 'string' ? text(label) : label.own),
    isHidden: design.isHidden || !isOffered(type),
    isLocked: design.isLocked,
    isRequired: design.isRequired || (Boolean(field.isRequired) && !design.isLocked),
  };
}

/** What the control of a field is given. */
export const propsOf = ({ name, caption, spoken, isRequired, maxLength }: DesignedField) => ({
  name,
  item: name,
  label: caption,
  'aria-label': spoken,
  isRequired,
  maxLength,
});

const sayRequired = (caption: string) => text('crm.commonfields.validations.RequiredLabel', caption);

/** What the user still has to fill in, as one line for each field. */
export const checkRequired = (fields: readonly DesignedField[], draft: Draft) =>
  fields
    // A switch is always on or off.
    .filter(({ isRequired, isHidden, type }) => isRequired && !isHidden && type !== 'checkbox')
    .filter(({ name, needsNothing }) => !draft.get(name).peek() && !needsNothing?.(draft))
    .map(({ caption }) => sayRequired(caption));

/** The firm may require elements that a form lacks. Nobody can fill them in here, so nothing can be saved. */
export const checkLackingElements = (
  area: string,
  fields: readonly DesignedField[],
  ignored: readonly string[] = [],
) =>
  getDesignerRows(area)
    .filter(({ Required, GridID }) => Required === 'Y' && GridID === 'X')
    .map(({ ElementID }) => ElementID)
    .filter(id => !ignored.includes(id) && !fields.some(({ element }) => element.control === id))
    .map(sayRequired);
