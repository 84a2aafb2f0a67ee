import { designField, type Field, type OwnType } from '../../fields/field';
import { getFieldDesign } from '../../localization/designer';

const reach = (name: string, type: OwnType, label: Field['label'], element: string): Field => ({
  name,
  type,
  label,
  element: { label: element, control: element },
});

const fields: readonly Field[] = [
  reach('Phone', 'phone', 'crm.contacts.fields.BusPhone', 'lblPhone'),
  reach('CellPhone', 'phone', 'crm.calendarandactivity.fields.Mobile', 'lblMobile'),
  reach('Email', 'email', 'crm.calendarandactivity.fields.Email', 'lblEmail'),
];

/**
 * They are fields of a contact and of an activity: the firm can design them as either, and in an activity apart from
 * its own in the grid of those who attend.
 */
function designReach(field: Field) {
  const ofContact = designField('Contacts', field);
  const { element } = ofContact;
  const ofActivity = getFieldDesign('Activity', element);
  const inGrid = getFieldDesign('Activity', { ...element, gridId: 'grdContacts' });
  return {
    ...ofContact,
    caption: inGrid.caption ?? ofActivity.caption ?? ofContact.caption,
    isHidden: [ofContact, ofActivity, inGrid].some(({ isHidden }) => isHidden),
  };
}

/** How somebody who attends can be reached. */
export const getReachFields = () => fields.map(designReach);
