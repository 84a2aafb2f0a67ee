import type { Activity } from '../../data/kinds/activities';
import { getFieldDesign, isElementHidden } from '../../localization/designer';
import type { About } from '../../records/about';

/** Firms design what is opened from the calendar apart from what is opened elsewhere, be it the same activity. */
export type DesignArea = 'Calendar' | 'Activity';

/** An activity as it shows: from which record it was opened, if any, and how the firm has designed it there. */
export interface ShownActivity {
  activity: Activity;
  about?: About;
  area: DesignArea;
}

/** Whether the firm hides one of some elements. */
export const isHidden = (area: DesignArea, ...elements: string[]) =>
  elements.some(element => isElementHidden(area, element));

/** The firm's caption of an element. Where the calendar has none of its own, that of all activities holds. */
export const getCaption = (area: DesignArea, label: string) =>
  getFieldDesign(area, { label }).caption ?? getFieldDesign('Activity', { label }).caption;
