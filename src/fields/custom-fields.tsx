import {
  type CustomArea,
  type CustomRow,
  createCustomRow,
  getCustomColumns,
  openCustomRow,
} from '../data/kinds/custom-rows';
import { toPlainLine } from '../data/notes';
import { type CustomColumn, settings } from '../shell/settings';
import { Draft } from './draft';
import { type DesignedField, designField } from './field';
import { FormGroup, Lines } from './field-group';
import { getFieldType } from './types';

/** The fields that a firm has added to a kind of record, in the sections that it has put them into. */
interface Section {
  title: string;
  fields: readonly DesignedField[];
}

const getCustomSection = (area: CustomArea) =>
  (settings.CRMCustomSections ?? [])
    .filter(({ InfoCenterArea }) => InfoCenterArea === area)
    .map(({ SectionName }) => SectionName);

/** What the part of the screen is called that holds the sections: the first of them only gives its name. */
export const getCustomTitle = (area: CustomArea) => getCustomSection(area)[0] || 'Misc';

function designColumn(area: CustomArea, column: CustomColumn): DesignedField {
  const field = designField(area, {
    name: column.Name,
    label: { own: column.Label },
    element: { label: `${column.Name}Lbl`, control: column.Name },
    isRequired: Boolean(column.Required),
    column,
  });
  // What can't be edited can't be asked for.
  return getFieldType(field.type).edit ? field : { ...field, isRequired: false };
}

const joinWords = (name: string) => name.replace(/\s+/g, ' ').trim();

export function getCustomSections(area: CustomArea): Section[] {
  const columns = getCustomColumns(area).map(column => ({
    column,
    // Names of sections come with markup's entities.
    section: joinWords(toPlainLine(column.sectionName)),
  }));
  return getCustomSection(area)
    .slice(1)
    .map(title => ({
      title,
      fields: columns
        .filter(({ section }) => section === joinWords(title))
        .map(({ column }) => designColumn(area, column)),
    }));
}

/** The custom values of a record, to be changed. */
export function createCustomDraft(
  area: CustomArea,
  [row]: readonly CustomRow[],
  key: string | null,
  readNow?: () => Promise<CustomRow | undefined>,
): Draft<CustomRow> {
  const nullable = getCustomColumns(area).filter(({ DataType }) => getFieldType(DataType).isNullable);
  return new Draft(
    row ? openCustomRow(area, row, key) : createCustomRow(area, key),
    new Set(nullable.map(({ Name }) => Name)),
    readNow,
  );
}

interface SectionsProps {
  sections: readonly Section[];
}

export const CustomLines = ({ sections, row }: SectionsProps & { row: CustomRow | undefined }) => (
  <div class="custom">
    {sections.map(({ title, fields }) => (
      <Lines key={title} title={title} fields={fields} record={row ?? {}} hasEmpty />
    ))}
  </div>
);

export const CustomFields = ({ sections, draft }: SectionsProps & { draft: Draft<CustomRow> }) => (
  <div class="custom">
    {sections.map(({ title, fields }) => (
      <FormGroup key={title} title={title} fields={fields} draft={draft} />
    ))}
  </div>
);
