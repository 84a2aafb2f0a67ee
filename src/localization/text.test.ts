/*
 * Pins down how a key becomes the text on a screen: findText chooses a source and fills the slots,
 * inFirmsWords replaces bracketed record kinds, and text joins the two after choosing the key for
 * the edition. They read the shared settings when they are called, so the tests steer them by
 * assigning there. The labels are cleared before each test; whatever else a test sets, it has to
 * leave harmless for the next.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { coreSettings, settings } from '../shell/settings';
import { findText, inFirmsWords, type TextKey, text } from './text';

beforeEach(() => {
  settings.CFGLabels = undefined;
});

test.each<[TextKey, string]>([
  ['common.NumDot', 'No. '],
  ['crm.contacts.fields.Is', ' is'],
  ['common.msg.ErrorGettingPattern', 'Error getting pattern\n'],
  ['common.settings.EnterYourCurrentPassword', 'Enter your current password  (not PIN):'],
  ['common.settings.LogOut', 'Log Out'],
  ['common.login.msg.InvalidLoginAttempt', 'Invalid login attempt'],
  ['common.UnknownError', 'Unknown Error'],
  ['crm.clients.list.NoResultTarvikCRM', 'No Matching [Company]'],
  ['crm.clients.duplicates.MessagePlurTarvikCRM', 'You have {0} [Companies] with similar names'],
  ['tarvik.terms.UsageStatisticsTracking', ' Usage Statistics Tracking'],
  ['tarvik.login.ConfirmPin', 'Re-enter your PIN code to confirm:<br>'],
  ['tarvik.common.NA', 'n/a'],
])('%s reads exactly "%s"', (key, expected) => {
  expect(findText(key)).toBe(expected);
});

describe('slots', () => {
  test.each([
    ['a single value', 'at least {0}', 5, 'at least 5'],
    ['no value', 'at least {0}', undefined, 'at least {0}'],
    ['a sign that means something to a replacement', '{0} was', ['$&'], '$& was'],
    ['the same slot twice', '{0} and {0}', ['A'], 'A and {0}'],
    ['another order', '{1} before {0}', ['A', 'B'], 'B before A'],
    ['only a late one', 'Quiva {3}', ['', '', '', 'CRM'], 'Quiva CRM'],
    ['a value that holds a slot itself', '{0} then {1}', ['<{1}>', 'B'], '<B> then {1}'],
  ])('%s', (_, template, parameters, expected) => {
    // The key is in no table, so the template gets through as the default text. Values go in one
    // after another, each into the first slot with its number: "<{1}>" replaces {0}, then "B"
    // lands in the slot that came with it, and the later {1} stays.
    expect(findText('no.such.key', template, parameters)).toBe(expected);
  });
});

test('a key without a text gives the default text, or else itself', () => {
  expect(findText('common.login', 'Sign in')).toBe('Sign in');
  // This key is merely the beginning of longer ones, so it has no text of its own.
  expect(findText('common.login')).toBe('common.login');
});

test('a stored dictionary wins; one that is broken counts for nothing', () => {
  coreSettings.appDictionary = '{"common":{"Save":"Keep","Edit":""}}';
  coreSettings.frameworkDictionary = '{"common":{"Edit":"Change","Done":"Ready"}}';
  const keys: TextKey[] = ['common.Save', 'common.Edit', 'common.Done', 'common.Delete'];
  // The empty "Edit" of the first dictionary ends the search there, so "Change" is not reached;
  // being empty, it then gives way to the string table.
  expect(keys.map(key => text(key))).toEqual(['Keep', 'Edit', 'Ready', 'Delete']);
  // JSON that breaks off is read as an empty tree, so it can stay in the settings without touching
  // later tests.
  coreSettings.appDictionary = '{"common":';
  expect(text('common.Save')).toBe('Save');
  coreSettings.frameworkDictionary = undefined;
});

describe("the firm's own words", () => {
  const labels = [
    { PlaceHolder: '[Client]', LabelValue: 'Firm' },
    { PlaceHolder: '[Client]', LabelValue: 'Second' },
    { PlaceHolder: '[Contact]', LabelValue: 'x'.repeat(25) },
    { PlaceHolder: '[Vendor]', LabelValue: 'y'.repeat(26) },
    { PlaceHolder: '[Clients]', LabelValue: '$& Firms' },
  ];

  test.each([
    ['[Client] and [Client]', 'Firm and Firm'],
    ['[WBS1] of a [Client]', '[WBS1] of a Firm'],
    ['[client]', '[client]'],
    ['[Contact]', 'x'.repeat(25)],
    ['[Vendor]', `${'y'.repeat(22)}...`],
    ['[Clients]', '$& Firms'],
    ['plain', 'plain'],
  ])('%s', (template, expected) => {
    settings.CFGLabels = labels;
    // The first label for a placeholder counts, hence "Firm" and not "Second", and upper and lower
    // case must match. A label of 25 characters stays whole; one of 26 keeps 22 and gets three
    // dots, which makes 25 again.
    expect(inFirmsWords(template)).toBe(expected);
  });

  test('until they have arrived, nobody reads a bracket', () => {
    expect(inFirmsWords('[Client]')).toBeUndefined();
    expect(text('crm.clients.fields.ClientInfo')).toBe('Client Info');
    settings.CFGLabels = labels;
    expect(text('crm.clients.fields.ClientInfo')).toBe('Firm Info');
    // The slot is filled before the firm's words go in, and "$&" survives because the label is put
    // in by a function.
    expect(text('crm.clients.duplicates.MessagePlur', 3)).toBe('You have 3 $& Firms with similar names');
  });

  test.each<[TextKey, string, string]>([
    ['common.systemLabel.Clients', 'Firms', 'Companies'],
    ['crm.clients.fields.ClientInfo', 'Firm Info', 'Company Info'],
    ['crm.opportunities.fields.Team', 'Firms', 'Team'],
    ['common.Cancel', 'Cancel', 'Cancel'],
  ])('%s reads "%s", and "%s" in the CRM-only edition', (key, full, crmOnly) => {
    settings.CFGLabels = [
      { PlaceHolder: '[Client]', LabelValue: 'Firm' },
      { PlaceHolder: '[Clients]', LabelValue: 'Firms' },
      { PlaceHolder: '[Company]', LabelValue: 'Company' },
      { PlaceHolder: '[Companies]', LabelValue: 'Companies' },
    ];
    expect(text(key)).toBe(full);
    settings.IsTarvikCRM = true;
    // The same labels serve both editions, so a different answer comes from a different key: one
    // listed for the edition, or one with the ending TarvikCRM. The team works the other way
    // round, as the full edition is the one that turns to another key.
    expect(text(key)).toBe(crmOnly);
    // Clearing the labels before each test does not reset the edition, so it is done here.
    settings.IsTarvikCRM = false;
  });
});
