import type { ComponentChild } from 'preact';
import { useEffect, useMemo } from 'preact/hooks';
import { MenuButton } from '../controls/menu';
import { BackButton, TitleBar } from '../controls/title-bar';
import { RowList, Rows } from '../lists/row-list';
import { text } from '../localization/text';
import { visit } from '../shell/visit';
import type { Association } from './links';

/** The records of one kind that are linked to a record. */
export interface LinkList<R> {
  view: string;
  title: string;
  load: (page: number) => Promise<R[]>;
  draw: (row: R) => ComponentChild;
  empty: string;
  /** Opens a row; the answer says whether the links have changed. Without it the rows are only there to be read. */
  open?: (row: R) => Promise<boolean>;
  /** Opens the link itself; the answer is the same. */
  action?: { icon: ComponentChild; label: string; change: (row: R) => Promise<boolean> };
  /** Links another record; the answer is the same. */
  associate?: Association;
}

function LinkListScreen<R>({ list, back }: { list: LinkList<R>; back: () => void }) {
  const { title, load, draw, empty, open, action, associate } = list;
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
        right={associate && <AssociateMenu associations={[associate]} then={rows.reload} />}
      />
      <RowList rows={rows} draw={draw} {...taps} empty={empty} />
    </>
  );
}

/** What can be linked to a record, in a menu. */
export const AssociateMenu = (props: { associations: readonly Association[]; then?: () => void }) => (
  <MenuButton
    item="btnMenu"
    label={text('crm.commonfields.AssociateExisting')}
    groups={[
      {
        header: text('crm.commonfields.AssociateExisting'),
        entries: props.associations
          .filter(({ isOffered }) => isOffered)
          .map(({ item, text, link }) => ({
            item,
            text,
            onClick: async () => {
              if (await link()) props.then?.();
            },
          })),
      },
    ]}
  />
);

export const openLinkList = <R,>(list: LinkList<R>): Promise<void> =>
  visit(list.view, back => <LinkListScreen list={list} back={back} />);
