import { type Signal, useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import type { DesignedField, Editing } from './field';
import { getListTitle, getLookUp, type Item } from './look-up-types';
import { drawPicked } from './picked';

/** How the record reads that a key stands for. The key itself shows until that is known, and if it never is. */
function useFoundText(key: string, { type, column }: DesignedField): Signal<string> {
  const shown = useSignal(key);
  useEffect(() => {
    if (!key) return;
    void getLookUp(type)!
      .find?.(key, column!)
      .then(item => {
        // The user may have picked another one meanwhile.
        if (item?.text && shown.value === key) shown.value = item.text;
      });
  }, []);
  return shown;
}

export const FoundText = ({ value, field }: { value: string; field: DesignedField }) => (
  <>{useFoundText(value, field)}</>
);

const drawItem = ({ text, row = text, detail }: Item) => (
  <>
    <b>{row}</b>
    {detail && <small>{detail}</small>}
  </>
);

/** A field that keeps the key of a record, which is picked from a list of its own. */
export function LookUpField(editing: Editing) {
  const { value, field } = editing;
  const { type, caption, column } = field;
  const shown = useFoundText(value.peek(), field);
  const pick = async () => {
    const { load, empty, isPaged } = getLookUp(type)!;
    const item = await pickOne<Item>(`${type}LookupList`, {
      title: getListTitle(column!, caption),
      from: { load: (sought, page) => load(sought, page, column!), isPaged },
      draw: drawItem,
      empty: sought => (typeof empty === 'string' ? text(empty) : empty(sought, column!)),
    });
    if (!item) return;
    value.value = item.key ?? '';
    shown.value = item.text ?? '';
  };
  return drawPicked(editing, pick, shown);
}
