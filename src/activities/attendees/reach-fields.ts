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

/** They are fields of a contact and of an activity: the firm can design them as either. */
function designReach(field: Field) {
  const ofContact = designField('Contacts', field);
  const { caption = ofContact.caption, isHidden } = getFieldDesign('Activity', ofContact.element);
  return { ...ofContact, caption, isHidden: isHidden || ofContact.isHidden };
}

/** How somebody who attends can be reached. */
export const getReachFields = () => fields.map(designReach);
