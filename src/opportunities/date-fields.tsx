/*
 * Builds two joint fields for the form of an opportunity: the days it is open with their count,
 * and its status with the estimated days. A date field made by day hands its editing state to a
 * callback once a day is picked. The callback compares both days in the draft, and for the open
 * days it then counts anew, in that order, because the check may just have emptied one of them.
 */
import { SelectField } from '../controls/fields';
import { countDaysBetween, readDay } from '../data/dates';
import type { Draft } from '../fields/draft';
import { type Editing, type Field, propsOf } from '../fields/field';
import { joinFields } from '../fields/joint-fields';
import { DayField } from '../fields/types';
import { type TextKey, text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import { getStatuses } from './opportunity-codes';

/** The days of an opportunity: those between which it is open, and those between which the work may be done. */

/** Empties the day that the user has just picked if the two are in the wrong order then. */
function checkOrder({ value, draft }: Editing, first: string, last: string, problem: TextKey): void {
  // Both days come from the draft, so the picked one must have arrived there before this runs.
  // Reading with peek subscribes nobody to the signals.
  const [from, to] = [first, last].map(name => readDay(draft.get(name).peek()));
  // A missing day is no conflict, and the same day twice is in order.
  if (!from || !to || from <= to) return;
  value.value = '';
  void showMessage({ title: text('common.login.TarvikOstrel'), text: text(problem) });
}

/**
 * One filled day is enough. Reading value instead of peek lets a component that asks this during
 * its rendering follow the signals.
 */
const isFilled = (draft: Draft, ...names: string[]) => names.some(name => draft.get(name).value);

function pickOpenDay(editing: Editing): void {
  checkOrder(editing, 'OpenDate', 'CloseDate', 'crm.opportunities.fields.errors.CloseDateLessThanOpenDate');
  const [open, close] = ['OpenDate', 'CloseDate'].map(name => editing.draft.get(name).peek());
  // A count of 0 is written as an empty text, as is the count when either day is missing.
  editing.draft.get('DaysOpen').value = open && close ? `${countDaysBetween(open, close) || ''}` : '';
}

/**
 * With a start of 2090-03-01, picking 2026-01-10 as completion empties the completion; picking a
 * start that is too late empties the start.
 */
const pickEstimate = (editing: Editing) =>
  checkOrder(
    editing,
    'EstStartDate',
    'EstCompletionDate',
    'crm.opportunities.fields.errors.EstimatedDateLessThanCompletionDate',
  );

/**
 * The element is given apart from the name because the two can differ, as with EstCompletionDate
 * and EstComplDate. "OpenDate" leads to lblOpenDate and dtOpenDate, "EstStartDate" to
 * lblEstStartDate and txtEstStartDate.
 */
const day = (name: string, label: TextKey, element: string, onPick: (editing: Editing) => void): Field => ({
  name,
  type: 'date',
  label,
  element: { label: `lbl${element}`, control: `${element.startsWith('Est') ? 'txt' : 'dt'}${element}` },
  edit: editing => <DayField {...editing} onPick={() => onPick(editing)} />,
});

export const openFields = joinFields({
  view: 'OpportunityOpenedClosedDateRange',
  items: { cancel: 'CancelDateRange', done: 'DoneDateRange' },
  area: 'Opportunities',
  title: () => text('crm.opportunities.fields.DateRange'),
  fields: [
    day('OpenDate', 'crm.opportunities.fields.DateOpened', 'OpenDate', pickOpenDay),
    day('CloseDate', 'crm.opportunities.fields.DateClosed', 'CloseDate', pickOpenDay),
    {
      name: 'DaysOpen',
      label: 'crm.opportunities.fields.DaysOpen',
      element: 'DaysOpen',
      // The count follows from the two days and is written by pickOpenDay.
      isFixed: () => true,
      // There are none yet on the first day.
      needsNothing: () => true,
    },
  ],
  isReady: own => isFilled(own, 'OpenDate', 'CloseDate'),
});

export const estimateFields = joinFields({
  view: 'OpportunityEstimateDate',
  items: { cancel: 'estimateCancel', done: 'estimateDone' },
  area: 'Opportunities',
  title: () => text('crm.opportunities.fields.Estimate'),
  fields: [
    {
      name: 'Status',
      label: 'crm.commonfields.Status',
      element: { label: 'lblStatus', control: 'ddwnStatus' },
      // Whatever is not "A" reads as inactive, a missing status included.
      show: status => text(status === 'A' ? 'common.Active' : 'common.Inactive'),
      // It has one or the other: without any it would be in no list but that of all.
      edit: ({ value, field }) => <SelectField {...propsOf(field)} value={value} options={getStatuses()} />,
    },
    day('EstStartDate', 'crm.opportunities.fields.EstimatedStart', 'EstStartDate', pickEstimate),
    day('EstCompletionDate', 'crm.opportunities.fields.EstimatedCompletion', 'EstComplDate', pickEstimate),
  ],
});
