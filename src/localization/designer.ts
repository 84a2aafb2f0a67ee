import { type DesignerRow, settings } from '../shell/settings';
import { inFirmsWords, type TextKey, text } from './text';

/** What the back end calls an element of a screen. Its caption and its flags can come from two elements. */
export interface FieldName {
  label: string;
  /** The element whose flags hold for the field. Without one there are none. */
  control?: string;
  /** The grid that the field stands for a cell of. */
  gridId?: string;
}

/** What the firm's screen designer says of a field. Flags only ever restrict. */
export interface FieldDesign {
  /** Absent where the designer gives none: then the field keeps its own. */
  caption?: string;
  isRequired: boolean;
  isHidden: boolean;
  isLocked: boolean;
}

/** Captions come in two parts, of which either may be empty. */
const concatCaptions = ({ Caption1, Caption2 }: DesignerRow) =>
  [Caption1, Caption2].filter(Boolean).join(' ').trim();

/** What the designer says of an area. Some back ends send something else than a list when they have no rows. */
export const getDesignerRows = (area: string) =>
  Array.isArray(settings.UserSettings) ? settings.UserSettings.filter(({ Area }) => Area === area) : [];

const rowsOf = (area: string, element: string | undefined) =>
  getDesignerRows(area).filter(({ ElementID }) => ElementID === element);

const isOfForm = (grid: string | undefined) => !grid || grid === 'X';

/**
 * An element can have a row for the form and one for a grid. The first one of the element is tried first, then the last
 * one that belongs elsewhere.
 */
function findRow(area: string, element: string | undefined, grid: string | undefined) {
  const rows = rowsOf(area, element);
  const [primary] = rows;
  const alternate = rows.filter(({ GridID }) => GridID !== primary?.GridID).at(-1);
  const isFitting = isOfForm(grid) ? isOfForm(primary?.GridID) : primary?.GridID === grid;
  return { primary, row: isFitting ? primary : alternate };
}

/** How the firm wants to see a field of a screen. */
export function getFieldDesign(area: string, { label, control, gridId }: FieldName): FieldDesign {
  const named = findRow(area, label, gridId);
  const controlled = findRow(area, control, gridId);
  const ofForm = isOfForm(gridId);
  const captionRow = named.row ?? (ofForm && named.primary ? controlled.primary : undefined);
  const caption = captionRow && concatCaptions(captionRow);
  const flags = controlled.row ?? (ofForm ? controlled.primary : undefined);
  const isHidden = flags?.Hidden === 'Y';
  const isLocked = flags?.Locked === 'Y';
  return {
    caption: caption ? (inFirmsWords(caption) ?? caption) : undefined,
    // Nobody can fill in what they don't see or can't change.
    isRequired: flags?.Required === 'Y' && !isHidden && !isLocked,
    isHidden,
    isLocked,
  };
}

/** The firm's caption of a single element, as it stands in the designer, or else the text of the key. */
export function getElementCaption(area: string, element: string, key: TextKey): string {
  const row = rowsOf(area, element).at(-1);
  return (row && concatCaptions(row)) || text(key);
}

/** The same with what the element holds, "Status : Active". Without a value there is nothing to say. */
export const sayElement = (area: string, element: string, key: TextKey, value: string | null | undefined) =>
  value?.trim() && `${getElementCaption(area, element, key)} : ${value}`;

/** Whether the designer hides an element. */
export const isElementHidden = (area: string, element: string) =>
  rowsOf(area, element).at(-1)?.Hidden === 'Y';
