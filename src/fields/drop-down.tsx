/*
 * Shows and edits fields whose choices come from a column's list. A column limited to its list
 * keeps the code of a choice, while an open one keeps the text itself. Reading and editing share
 * one request per column.
 */
import { useSignal } from '@preact/signals';
import { useEffect, useMemo } from 'preact/hooks';
import { type DropDownRow, getDropDownRows } from '../data/look-ups';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';
import { isGatewayAtLeast } from '../shell/feature-gates';
import type { CustomColumn } from '../shell/settings';
import { ChoiceField, useList } from './choice-field';
import type { DesignedField, Editing } from './field';
import { drawPicked } from './picked';

/** The choices of each column, asked for once, unless there are none. A new configuration brings new columns. */
const lists = new WeakMap<CustomColumn, Promise<DropDownRow[]>>();

function getChoices(column: CustomColumn): Promise<DropDownRow[]> {
  let choices = lists.get(column);
  if (!choices) {
    choices = getDropDownRows(column.Name, column.InfoCenterArea);
    // Callbacks run only after the list is stored below, so a failed or empty answer is dropped
    // again and the next caller asks anew.
    choices.then(
      rows => rows.length > 0 || lists.delete(column),
      () => lists.delete(column),
    );
    lists.set(column, choices);
  }
  return choices;
}

/** Whether users may write what the list doesn't have. Old gateways can't keep that. */
const isOpen = ({ LimitToList }: CustomColumn) => LimitToList === 'N' && isGatewayAtLeast('1.2');

function useChoices(column: CustomColumn) {
  // An open column holds readable text already, so no request is made for it.
  const load = useMemo(() => async () => (isOpen(column) ? [] : getChoices(column)), [column]);
  return useList(load);
}

/** Records keep the code; some programs have written the text instead. */
const findChoice = (choices: readonly DropDownRow[], value: string) =>
  choices.find(({ Code }) => Code === value) ?? choices.find(({ DataValue }) => DataValue === value);

export function DropDownText({ value, field }: { value: string; field: DesignedField }) {
  const { rows = [] } = useChoices(field.column!);
  return <>{findChoice(rows, value)?.DataValue ?? value}</>;
}

function ListField({ value, field }: Editing) {
  const { rows, ask } = useChoices(field.column!);
  const choices = rows ?? [];
  // A copy, since the record may hold the text: with "Hot" stored under code "H", this becomes "H"
  // to match an option, while `value` stays "Hot" and the draft counts as unchanged.
  const chosen = useSignal(value.peek());
  useEffect(() => {
    chosen.value = findChoice(choices, value.peek())?.Code ?? value.peek();
  }, [rows]);
  return (
    <ChoiceField
      value={chosen}
      field={field}
      options={choices.map(({ Code, DataValue }) => ({ value: Code ?? '', text: DataValue }))}
      onChange={code => (value.value = code)}
      onClick={ask}
    />
  );
}

const drawChoice = ({ DataValue }: DropDownRow) => <b>{DataValue}</b>;

/** The list is only a proposal: the user may write something else. */
function OpenField(editing: Editing) {
  const { value } = editing;
  const { caption, column } = editing.field;
  const pick = async () => {
    const choice = await pickOne('dropDownLookupList', {
      title: caption,
      from: { all: await getChoices(column!) },
      draw: drawChoice,
      isCurrent: ({ DataValue }) => DataValue === value.value,
      empty: text('crm.clients.list.NoResult'),
      other: {
        text: value.value,
        maxLength: 50,
        // Typed text becomes a row like the listed ones, so it is taken over in the same way.
        toRow: typed => ({ Code: typed, DataValue: typed }),
      },
    });
    // The text is kept, not the code, which is why the current row is found by its text, too.
    if (choice) value.value = choice.DataValue;
  };
  return drawPicked(editing, pick);
}

/**
 * With `LimitToList` "N", a gateway older than 1.2 still gets the closed list.
 */
export const DropDownField = (props: Editing) =>
  isOpen(props.field.column!) ? <OpenField {...props} /> : <ListField {...props} />;
