/*
 * Draws a contact's form and details with the app's own components, and makes the same elements
 * again by plain DOM calls, so that the two times can be compared. Settings and contact values are
 * made up here, which spares the page any request for them. A run calls draw first and makeAgain
 * after it: the second copies what the first has left, then empties the page for the next draw.
 */
import '../src/resources/base.css';
import '../src/resources/controls.css';
import '../src/resources/signin.css';
import '../src/resources/records.css';
import { render } from 'preact';
import { configuration } from '../gateway/data/configuration';
import { contactFields } from '../src/contacts/contact-fields';
import { type Contact, contactKind } from '../src/data/kinds/contacts';
import { readRecord } from '../src/data/record';
import { CustomFields, createCustomDraft, getCustomSections } from '../src/fields/custom-fields';
import { Draft } from '../src/fields/draft';
import { designField, type Field } from '../src/fields/field';
import { FormGroup, Lines } from '../src/fields/field-group';
import { settings } from '../src/shell/settings';
import { make, plan, timeFrame } from './plain';

/** Types that need nothing from the back end to be drawn. */
const types = ['string', 'numeric', 'date', 'checkbox'];

settings.UserSettings = configuration.UserSettings;
settings.CRMCustomSections = ['More', 'Site'].map(SectionName => ({
  InfoCenterArea: 'Contacts',
  SectionName,
}));
// The types take turns: own0 is a string, own1 numeric, own2 a date, own3 a checkbox, own4 a
// string again. That makes ten of each.
settings.CustomColumns = Array.from({ length: 40 }, (_, i) => ({
  InfoCenterArea: 'Contacts',
  sectionName: 'Site',
  Name: `own${i}`,
  Label: `Own Field ${i}`,
  DataType: types[i % types.length]!,
}));

/**
 * Keyed by DataType, so own1 gets 12. A type added to the list above needs a value here, or its
 * fields stay empty.
 */
const values = { string: 'Timber', numeric: '12', date: '2024-03-05', checkbox: 'Y' };
const createContact = (name: string): Contact =>
  readRecord(contactKind, {
    ContactID: name,
    LastName: name,
    EMail: 'a@b.example',
    ...Object.fromEntries(contactFields.phones.map(field => [field.name, '(617) 555-0101'])),
    ContactCustomTabFieldsRow: [
      Object.fromEntries(
        settings.CustomColumns!.map(({ Name, DataType }) => [Name, values[DataType as 'string']]),
      ),
    ],
  });

const design = (fields: readonly Field[]) => fields.map(field => designField('Contacts', field));

/** 20 fields of the app's own, and 40 of the firm's. */
function Form({ contact }: { contact: Contact }) {
  // The drafts and the field designs are made while rendering, so their cost is part of the
  // measured time.
  const draft = new Draft(contact);
  const { names, home, phones } = contactFields;
  const custom = createCustomDraft('Contacts', contact.ContactCustomTabFields, contact.ContactID);
  return (
    <div class="form">
      {[names, home, phones].map((fields, i) => (
        <FormGroup key={i} fields={design(fields)} draft={draft} />
      ))}
      <CustomFields sections={getCustomSections('Contacts')} draft={custom} />
    </div>
  );
}

/** 30 lines, as the details of a contact about whom much is known. */
function Details({ contact }: { contact: Contact }) {
  const [section] = getCustomSections('Contacts');
  return (
    <div class="form">
      <Lines fields={design(contactFields.phones)} record={contact} />
      <Lines fields={section!.fields.slice(0, 25)} record={contact.ContactCustomTabFields[0]!} />
    </div>
  );
}

const screens = { Form, Details };
const app = document.createElement('main');
document.body.append(app);
let count = 0;

/** How long the app takes to draw a screen, of another contact each time. */
async function draw(name: keyof typeof screens): Promise<number> {
  // The contact is made before the clock starts. The count of fields afterwards keeps a screen
  // that came out nearly empty from passing as a fast one.
  const Screen = screens[name];
  const contact = createContact(`Contact ${count++}`);
  const time = await timeFrame(() => render(<Screen contact={contact} />, app));
  if (app.querySelectorAll('.field').length < 25) throw new Error('The app has drawn too little');
  return time;
}

/** How long plain calls take to make the same elements. */
async function makeAgain(): Promise<number> {
  // The plan must be taken before the app's elements are removed. The empty frames keep the work
  // of clearing out of this time and out of the next draw's. Preact doesn't know the plain
  // elements, so they are removed by hand.
  const elements = Array.from(app.children, plan);
  render(null, app);
  await timeFrame(() => {});
  const time = await timeFrame(() => app.append(...elements.map(make)));
  app.replaceChildren();
  await timeFrame(() => {});
  return time;
}

// The bench calls these by name in a string, which finds globals but not what a module keeps to
// itself.
Object.assign(window, { draw, makeAgain });
