import type { ComponentChild } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { ChevronField } from '../controls/line-fields';
import { BackButton, TitleBar } from '../controls/title-bar';
import { RowList, Rows } from '../lists/row-list';
import { visit } from '../shell/visit';
import { LinkMenu } from './link-menu';
import { getGridDesign, type LinkGrid, type LinkParent } from './link-parent';

/** The records of one kind that are linked to a record. */
export interface LinkList<R> extends LinkGrid {
  /** The line of the record's details that leads to them. */
  item: string;
  title: string;
  view: string;
  load(page: number): Promise<R[]>;
  draw(row: R): ComponentChild;
  empty: string;
  /** Opens a row; the answer says whether the links have changed. Without it the rows are only there to be read. */
  open?(row: R): Promise<boolean>;
  /** Opens the link itself; the answer is the same. */
  action?: { icon: ComponentChild; label: string; change(row: R): Promise<boolean> };
}

interface ListProps<R> {
  parent: LinkParent;
  list: LinkList<R>;
}

function LinkListScreen<R>({ parent, list, back }: ListProps<R> & { back: () => void }) {
  const { title, grid, load, draw, empty, open, action } = list;
  const rows = useMemo(() => new Rows((_, page) => load(page)), [load]);
  useEffect(() => void rows.search(), [rows]);
  const taps = useMemo(() => {
    const reload = (change: (row: R) => Promise<boolean>) => async (row: R) => {
      if (await change(row)) await rows.reload();
    };
    return {
      onPick: open && reload(open),
      action: action && { ...action, onClick: reload(action.change) },
    };
  }, [open, action, rows]);
  return (
    <>
      <TitleBar
        title={title}
        left={<BackButton item="listBack" onClick={back} />}
        right={<LinkMenu parent={parent} grid={grid} then={rows.reload} />}
      />
      <RowList rows={rows} draw={draw} {...taps} empty={empty} />
    </>
  );
}

const openList = <R,>(props: ListProps<R>): Promise<void> =>
  visit(props.list.view, back => <LinkListScreen {...props} back={back} />);

/** Lead from a record's details to what is linked to it. */
export function LinkRows({ parent, lists }: { parent: LinkParent; lists: readonly LinkList<unknown>[] }) {
  const shown = lists
    .map(list => ({ list, ...getGridDesign(parent.area, list) }))
    .filter(({ isHidden }) => !isHidden);
  return shown.length > 0 ? (
    <fieldset class="links">
      {shown.map(({ list, caption = list.title }) => (
        <ChevronField
          key={list.item}
          item={list.item}
          label={caption}
          onClick={() => openList({ parent, list })}
        />
      ))}
    </fieldset>
  ) : null;
}
