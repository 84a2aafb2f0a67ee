import { codedField } from '../fields/choice-field';
import type { Field } from '../fields/field';
import { getFieldType } from '../fields/types';
import { notesField, showWholeNotes } from '../records/notes-field';
import { getNumberField, RecordNumberField } from '../records/record-number';
import { settings } from '../shell/settings';
import { estimateFields, openFields } from './date-fields';
import { getSources, getStages, getTypes } from './opportunity-codes';
import { clientFields, staffFields } from './opportunity-pickers';
import { currencyField, revenueFields } from './revenue-fields';

/** What makes an opportunity an opportunity: the groups of fields of which the details and the form consist. */

const nameField: Field = {
  name: 'Name',
  label: 'crm.commonfields.Name',
  element: 'Name',
  maxLength: 255,
};

export const numberField: Field = {
  name: 'Opportunity',
  label: 'crm.opportunities.fields.Number',
  element: 'Number',
  isFixed: () => getNumberField('Opp').isLocked,
  edit: editing => <RecordNumberField {...editing} rules={getNumberField('Opp')} />,
};

const notes = notesField('Opportunities', {
  name: 'Description',
  label: 'crm.opportunities.fields.Description',
  element: { label: 'lblDesc', control: 'txtDescription' },
});

/** Who only reads an opportunity sees all of its description. */
export const wholeNotes: Field = { ...notes, show: showWholeNotes };

const stageFields: readonly Field[] = [
  codedField(
    'Stage',
    'crm.opportunities.fields.Stage',
    { label: 'lblStage', control: 'ddwnStage' },
    getStages,
  ),
  codedField(
    'OpportunityType',
    'crm.opportunities.fields.Type',
    { label: 'lblType', control: 'ddwnType' },
    getTypes,
  ),
  codedField(
    'Source',
    'crm.opportunities.fields.Source',
    { label: 'lblSource', control: 'ddwnSource' },
    getSources,
  ),
];

const getRevenueFields = () => [
  ...revenueFields,
  ...(settings.MultiCurrencyEnabled === 'False' ? [] : [currencyField]),
];

/** What follows the description. */
export const getFacts = (): readonly (readonly Field[])[] => [
  clientFields,
  staffFields,
  getRevenueFields(),
  openFields,
  stageFields,
  estimateFields,
];

/** A zero counts as nothing: there is no line for it. */
export const isNothing = (value: unknown) => value === null || String(value) === '' || String(value) === '0';

/** On a form, too, except for amounts: those read 0.00. */
const unlessNothing = (field: Field): Field => ({
  ...field,
  edit(editing) {
    const before = (editing.draft.before as unknown as Record<string, unknown>)[field.name];
    const edit = field.edit ?? getFieldType('string').edit!;
    return String(before) === '0' ? null : edit(editing);
  },
});

export const getFormGroups = () =>
  [[nameField, numberField, notes], ...getFacts()].map(fields => ({
    fields: fields.map(field => (field.type === 'currency' ? field : unlessNothing(field))),
  }));
