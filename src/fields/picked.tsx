import type { ComponentChildren } from 'preact';
import { ChevronField } from '../controls/line-fields';
import type { Editing } from './field';

/** A field whose value is picked on another screen. It shows the value itself unless something reads better. */
export const drawPicked = (
  { value, field }: Editing,
  pick: () => Promise<void>,
  shown: ComponentChildren = value,
) => (
  <ChevronField item={field.name} label={field.caption} isRequired={field.isRequired} onClick={pick}>
    {shown}
  </ChevronField>
);
