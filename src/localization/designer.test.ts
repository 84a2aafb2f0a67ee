/*
 * Checks how rows of the screen designer become captions and flags. Tests put their rows into the
 * shared `settings.UserSettings`, then ask for a field, whose label and control are looked up
 * separately, or for a single element, whose last row counts. Nothing empties those rows between
 * tests, so a new test has to set its own.
 */
import { beforeEach, expect, test } from 'vitest';
import { design } from '../../gateway/data/configuration';
import { type DesignerRow, settings } from '../shell/settings';
import { getElementCaption, getFieldDesign, isElementHidden } from './designer';

const row = (ElementID: string, own: Partial<DesignerRow> = {}) => design('Activity', ElementID, own);

const phone = { label: 'lblPhone', control: 'txtPhone' };
const inGrid = { ...phone, gridId: 'grdContacts' };
const free = { isRequired: false, isHidden: false, isLocked: false };

beforeEach(() => {
  settings.CFGLabels = [{ PlaceHolder: '[Client]', LabelValue: 'Firm' }];
});

// Empty parts drop out before the two are joined. With nothing left the caption is undefined, not
// an empty string.
test.each([
  [['Business', 'Phone'], 'Business Phone'],
  [['', 'Phone'], 'Phone'],
  [['Addresses ', ''], 'Addresses'],
  [['', ''], undefined],
  [['[Client]', 'Phone'], 'Firm Phone'],
])('the captions %j read %s', ([Caption1 = '', Caption2 = ''], caption) => {
  settings.UserSettings = [row('lblPhone', { Caption1, Caption2 })];
  expect(getFieldDesign('Activity', phone).caption).toBe(caption);
  expect(getFieldDesign('Contacts', phone).caption).toBeUndefined();
});

// The first row is taken if it fits the form or grid asked for, otherwise the last one with
// another GridID. With the grid's row first, the form gets "Office" by that second step.
test('each of the form and its grid has a row of its own, in whatever order they come', () => {
  const ofForm = row('lblPhone', { Caption1: 'Office' });
  const ofGrid = row('lblPhone', { Caption1: 'Direct', GridID: 'grdContacts' });
  for (const rows of [
    [ofForm, ofGrid],
    [ofGrid, ofForm],
  ]) {
    settings.UserSettings = rows;
    expect(getFieldDesign('Activity', phone).caption).toBe('Office');
    expect(getFieldDesign('Activity', inGrid).caption).toBe('Direct');
  }
  settings.UserSettings = [ofForm];
  expect(getFieldDesign('Activity', inGrid).caption).toBeUndefined();
});

// Hidden or locked cancels required, and a flag counts just as a capital Y.
test.each([
  [{ Required: 'Y' }, { isRequired: true }],
  [{ Required: 'Y', Hidden: 'Y' }, { isHidden: true }],
  [{ Required: 'Y', Locked: 'Y' }, { isLocked: true }],
  [{ Required: 'y', Hidden: '' }, {}],
  // A row for a grid serves the form as long as the form has none.
  [{ Hidden: 'Y', GridID: 'grdContacts' }, { isHidden: true }],
])('the flags %j restrict a field', (flags, design) => {
  settings.UserSettings = [row('txtPhone', flags)];
  expect(getFieldDesign('Activity', phone)).toEqual({ ...free, ...design });
  // Flags are found through the control: a label alone brings none, even where a row bears its
  // name.
  expect(getFieldDesign('Activity', { label: 'txtPhone' })).toEqual(free);
});

test('of a single element the last caption counts, unless it is empty', () => {
  settings.UserSettings = [row('lblFirst', { Caption1: 'First' }), row('lblFirst', { Caption1: 'Given' })];
  expect(getElementCaption('Activity', 'lblFirst', 'crm.contacts.fields.FirstName')).toBe('Given');
  settings.UserSettings = [row('lblFirst')];
  expect(getElementCaption('Activity', 'lblFirst', 'crm.contacts.fields.FirstName')).toBe('First Name');
  // Anything but a list counts as no rows; `Object.assign` gets the string past the type check.
  Object.assign(settings, { UserSettings: '' });
  expect(getElementCaption('Activity', 'lblFirst', 'crm.contacts.fields.FirstName')).toBe('First Name');
});

// A later row without the flag shows the element again.
test('the last word on whether an element is hidden counts', () => {
  settings.UserSettings = [row('lblPhone', { Hidden: 'Y' }), row('lblPhone'), row('lblFax', { Hidden: 'Y' })];
  expect(['lblPhone', 'lblFax', 'lblPager'].map(element => isElementHidden('Activity', element))).toEqual([
    false,
    true,
    false,
  ]);
});
