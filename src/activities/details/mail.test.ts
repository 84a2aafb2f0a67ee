/*
 * Checks the mailto links that writeMail builds, by taking them apart again as a mail program
 * would. Each test varies the same activity, the recipients, the user's own address or the firm's
 * settings, and compares the decoded parts.
 */
import { beforeEach, expect, test } from 'vitest';
import { design } from '../../../gateway/data/configuration';
import { activityKind } from '../../data/kinds/activities';
import { readRecord } from '../../data/record';
import { settings } from '../../shell/settings';
import { type Recipients, writeMail } from './mail';

beforeEach(() => {
  // The settings are one shared object that the last test writes into, so both values are put back
  // before each test.
  Object.assign(settings, { IsTarvikCRM: false, UserSettings: [] });
});

/**
 * Subject and addresses hold characters that mean something in a link, and one address is none.
 */
const review = {
  Subject: 'A & B? 100%,\r\nbcc=x',
  StartDate: '2026-03-05T15:00:00.000',
  EndDate: '2026-03-05T16:00:00.000',
  ActivityAttendeesRow: [{ Email: 'ines@studio.example' }],
  ActivityContactsRow: [
    { Email: "o'dwyer+a&b@quay.example" },
    { Email: 'n/a' },
    { Email: 'amara@quay.example' },
  ],
};
/**
 * No copy has to be asked for with null, since undefined would bring the default address back.
 */
const write = (more: object, to: Recipients = 'both', own: string | null = 'me@studio.example') =>
  writeMail(readRecord(activityKind, { ...review, ...more }), to, 'Activity', own);

/** Reads a link as mail programs do. */
function open(link: string) {
  // Splits at the raw separators before it decodes, so an unescaped '&' or '?' from the activity
  // would break the link apart and fail the test.
  const [, recipients, parts] = /^mailto:([^?]*)\?([^?]*)$/.exec(link)!;
  const read = (part: string) => part.split('=').map(decodeURIComponent);
  return {
    to: recipients!.split(',').map(decodeURIComponent),
    ...Object.fromEntries(parts!.split('&').map(read)),
  };
}

/**
 * 'n/a' is dropped, and contacts come before employees when both are written to.
 */
const contacts = ["o'dwyer+a&b@quay.example", 'amara@quay.example'];

test.each([
  ['employees', ['ines@studio.example']],
  ['contacts', contacts],
  ['both', [...contacts, 'ines@studio.example']],
] as const)('a mail to %s reaches them, whole', (to, recipients) => {
  const mail = open(write({}, to));
  expect(mail).toMatchObject({ to: recipients, cc: 'me@studio.example', bcc: 'me@studio.example' });
  // The line break became one blank, so 'bcc=x' stays mere text of the subject.
  expect(mail.subject).toBe('A & B? 100%, bcc=x');
});

// Two addresses in one string don't pass as one, so cc and bcc are both absent rather than empty.
test.each([null, 'n/a', 'me@studio.example, all@studio.example'])('nobody gets a copy at %j', own => {
  expect(Object.keys(open(write({}, 'both', own)))).toEqual(['to', 'subject', 'body']);
});

// encodeURIComponent throws on half a surrogate pair, so each such half has to become U+FFFD
// first.
test('half an emoji, left where a text was cut, costs no mail', () => {
  const mail = open(write({ Subject: 'Topping out 🎉\ud83c', Location: '\udf89' }));
  expect(mail.subject).toBe('Topping out 🎉\ufffd');
  expect(mail.body).toContain('Location:\ufffd');
});

/**
 * The start has two blanks after the weekday, the end one. Each entry ends with its own break and
 * is joined by another, hence the empty lines.
 */
const times = 'Meeting Start:Thu.  3/5/2026 10:00 am\r\n\r\nEnd:Thu. 3/5/2026 11:00 am\r\n';
const all = {
  Location: 'Pier 3',
  OppName: 'Public Roof',
  ProjName: 'Tower',
  Notes: '<p>Wind</p><p>&amp; rain</p>',
};

test.each([
  ['when it is', {}, {}, times],
  [
    'all that there is to know',
    all,
    {},
    `${times}\r\nLocation:Pier 3\r\n\r\nOpportunities:Public Roof\r\n\r\nWBS1:Tower\r\n\r\nNotes\r\nWind\r\n& rain`,
  ],
  [
    'nothing that the firm hides',
    all,
    {
      UserSettings: ['lblLocation', 'lblOpps', 'txtNotes'].map(id => design('Activity', id, { Hidden: 'Y' })),
    },
    `${times}\r\nWBS1:Tower\r\n`,
  ],
  [
    'less in the CRM-only edition',
    all,
    { IsTarvikCRM: true },
    'Meeting Start:Thu. 3/5/2026\r\n\r\nOpportunities:Public Roof\r\n\r\nNotes\r\nWind\r\n& rain',
  ],
])('a mail tells %s', (_, activity, firm, body) => {
  // Has to come before write, which reads the settings as it builds the body.
  Object.assign(settings, firm);
  expect(open(write(activity)).body).toBe(body);
});
