import { Link2 } from 'lucide-preact';
import type { ComponentChild } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { BackButton, TitleBar } from '../controls/title-bar';
import type { ReadRows } from '../data/back-end';
import { RowList, Rows } from '../lists/row-list';
import { visit } from '../shell/visit';
import { LinkMenu } from './link-menu';
import type { Grid, Parent } from './parent';

/** The records of one kind that are linked to a record. */
export interface LinkList<R> extends Grid {
  /** What such a record is called, here and in the menu that links others. */
  readonly name: string;
  /** The line of the parent's details that leads to them. */
  readonly item: string;
  readonly title: string;
  readonly view: string;
  load(page: number, readBy?: ReadRows): Promise<R[]>;
  /** All of them come at once. */
  readonly isWhole?: boolean;
  draw(row: R): ComponentChild;
  readonly empty: string;
  /** Opens a row; the answer says whether it may be wrong now. Without it the rows are only there to be read. */
  open?(row: R): Promise<boolean>;
  /** Opens the link itself, where a row leads to the record; the answer is the same. */
  openLink?(row: R): Promise<boolean>;
}

interface ListProps<R> {
  parent: Parent;
  list: LinkList<R>;
}

function LinkListScreen<R>({ parent, list, back }: ListProps<R> & { back: () => void }) {
  const { title, draw, empty, open, openLink } = list;
  const rows = useMemo(() => new Rows((_, page, readBy) => list.load(page, readBy), !list.isWhole), [list]);
  const thenRead = (open: (row: R) => Promise<boolean>) => async (row: R) =>
    (await open(row)) ? rows.renew(row) : void rows.refresh();
  useEffect(() => void rows.search(), [rows]);
  return (
    <>
      <TitleBar
        title={title}
        left={<BackButton item="listBack" onClick={back} />}
        right={<LinkMenu parent={parent} list={list} then={() => rows.renew()} />}
      />
      <RowList
        rows={rows}
        draw={draw}
        onPick={open && thenRead(open)}
        action={openLink && { icon: <Link2 />, label: 'Association', onClick: thenRead(openLink) }}
        empty={empty}
        refresh={rows.refresh}
      />
    </>
  );
}

export const openList = <R,>(props: ListProps<R>): Promise<void> =>
  visit(props.list.view, back => <LinkListScreen {...props} back={back} />);
