import type { Activity } from '../../data/kinds/activities';
import { getFieldFromScreenDesigner } from '../../data/rights';
import { getFieldDesign } from '../../localization/designer';
import type { About } from '../../records/about';

/**
 * Firms design the entries of the calendar apart from other activities. One that was opened from a record is designed
 * as the others are, whatever it is.
 */
export const getDesignArea = ({ isCalendar }: Activity, about?: About) =>
  isCalendar === 'Y' && !about ? 'Calendar' : 'Activity';

/** Whether the firm hides one of some elements. */
export const isHidden = (area: string, ...elements: string[]) =>
  elements.some(element => getFieldFromScreenDesigner(area, element).Hidden === 'Y');

/** The firm's caption of an element. Where the calendar has none of its own, that of all activities holds. */
export const getCaption = (area: string, label: string) =>
  getFieldDesign(area, { label }).caption ?? getFieldDesign('Activity', { label }).caption;
