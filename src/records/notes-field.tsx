import { toPlainLine, toPlainLines } from '../data/notes';
import type { Field } from '../fields/field';
import { editNotes, getNotesTitle } from '../fields/notes-editor';
import { MemoField } from '../fields/types';
import { cut } from '../localization/text';

/** The beginning of the notes, for the line that leads to them. */
const previewNotes = (html: string) => cut(toPlainLine(html), 63);

/** All of the notes, for who only reads them. */
export function showWholeNotes(html: string | null) {
  const lines = toPlainLines(html ?? '');
  return lines && <span class="plain-notes">{lines}</span>;
}

const memo: Pick<Field, 'name' | 'label' | 'element'> = {
  name: 'Memo',
  label: 'crm.commonfields.Notes',
  element: { label: 'txtNotes', control: 'txtNotes' },
};

/** The notes of a record on its form. Where the firm has locked them they can still be read. */
export const notesField = (area: Parameters<typeof getNotesTitle>[0], own = memo): Field => ({
  ...own,
  show: previewNotes,
  open: html => void editNotes({ title: getNotesTitle(area), html, isEditable: () => false }),
  edit: editing => <MemoField {...editing} title={getNotesTitle(area)} />,
});
