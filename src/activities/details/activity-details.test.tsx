/*
 * Opens one activity's details as a user would and checks what is drawn: which lines stand there
 * and in which order, which of them can be tapped, and whether the edit button is there. Each test
 * first sets the shared settings or changes the firm's rows, then opens the view, because the
 * lines read the settings while they are drawn. Lines are told by their data-item, so most
 * expectations are lists of those names.
 */
import '../../app/record-kinds';
import { beforeEach, expect, test } from 'vitest';
import { design } from '../../../gateway/data/configuration';
import { read } from '../../data/back-end';
import { activityKind } from '../../data/kinds/activities';
import { getClientById, getContactById, getOpportunityById } from '../../data/look-ups';
import type { About } from '../../records/about';
import { settings } from '../../shell/settings';
import { setServerVersion } from '../../shell/versions';
import { showScreen, until, useFirm } from '../../testing';
import { openActivity } from './activity-details';
import type { DesignArea } from './design';

const firm = useFirm();
beforeEach(() => {
  settings.IsTarvikCRM = false;
});

const view = () => document.querySelector<HTMLElement>('[data-view="calendarTaskActivitydetailspanel"]')!;
/**
 * Looks inside the form only, so the back, menu and edit buttons never count. With ':not(.button)'
 * the buttons within the form drop out as well, and with 'button' only the lines that lead
 * somewhere are left.
 */
const items = (selector = '*') =>
  [...view().querySelectorAll<HTMLElement>(`.form ${selector}[data-item]`)].map(
    ({ dataset }) => dataset.item,
  );

/** Shows the review of the public roof, the richest activity of the firm. */
async function open(about?: About, area?: DesignArea): Promise<string> {
  showScreen(() => null);
  const activities = await read(activityKind, 'GetActivities');
  // Not awaited, since its promise settles only when the details are left; waiting for it here
  // would never end.
  void openActivity(activities.find(({ Subject }) => Subject === 'Public roof: client review')!, about, area);
  await until(view);
  return view().textContent;
}

/**
 * The client is the same each time. Only the sort differs, which picks title and lines in the
 * CRM-only edition.
 */
async function fromClient(sort: About['sort']): Promise<About> {
  return { kind: 'Client', record: (await getClientById('F1'))!, sort };
}

/**
 * These groups are spread into the expected lists in the order on screen, which toEqual heeds.
 */
const people = ['clientInfo', 'empContactInfo'];
const persons = ['primaryContactInfo', 'Phone', 'CellPhone', 'Email'];
const matters = ['typeInfo', 'completionInfo', 'priorityInfo', 'opportunityInfo', 'reminderInfo'];

test('an activity tells where, when, with whom, and their numbers', async () => {
  const shown = await open();
  expect(items(':not(.button)')).toEqual(['ownerInfo', ...people, ...persons, ...matters, 'notesInfo']);
  expect(shown).toMatch(/^Activity DetailsPublic roof: client review40 Harbor Row, 2nd floorInes Halvorsen/);
  expect(shown).toMatch(/15 Minutes before/);
  // As the firm calls it for those who attend.
  expect(shown).toContain('Direct Line(617) 555-0101');
  // A reminder whose unit is null still has its line and counts in minutes.
  for (const row of firm().records.activities) row.ReminderMinHrDay = null;
  expect(await open()).toMatch(/15 Minutes before/);
});

test('what reads as nothing has no line', async () => {
  // Markup around a mere non-breaking space and a lone blank both count as blank, so their lines
  // are left out altogether.
  for (const row of firm().records.activities) Object.assign(row, { Notes: '<p>&nbsp;</p>', Priority: ' ' });
  await open();
  expect(items()).not.toContain('notesInfo');
  expect(items()).not.toContain('priorityInfo');
});

// Both cases open from the calendar. Hiding lblClient for all activities works there too, as that
// line has no hiddenBy. In the calendar's own design grdAttendees alone hides the attendees, and
// lblType takes away the first of the matters, hence slice(1).
test.each<[string, DesignArea, string[], string[]]>([
  ['all activities', 'Activity', ['lblClient', 'lblContact'], ['empContactInfo', ...matters]],
  ['the calendar', 'Calendar', ['grdAttendees', 'lblType'], ['clientInfo', ...persons, ...matters.slice(1)]],
])('what the firm hides of %s is not there', async (_, area, elements, left) => {
  settings.UserSettings = elements.map(id => design(area, id, { Hidden: 'Y' }));
  await open(undefined, 'Calendar');
  expect(items(':not(.button)')).toEqual(['ownerInfo', ...left, 'notesInfo']);
});

test('what the firm calls something on all activities it is called in the calendar, too', async () => {
  settings.UserSettings = [
    design('Activity', 'lblClient', { Caption1: 'Customer' }),
    design('Activity', 'lblOpp', { Caption1: 'Chance' }),
    design('Calendar', 'lblOpp', { Caption1: 'Hunt' }),
  ];
  // The calendar has no caption for lblClient, so it borrows 'Customer'; for lblOpp its own 'Hunt'
  // wins over 'Chance'.
  const shown = await open(undefined, 'Calendar');
  expect(shown).toContain('CustomerAlder & Quay');
  expect(shown).toContain('HuntQuay Tower');
  expect(await open()).toContain('ChanceQuay Tower');
});

test('the CRM-only edition has touchpoints with people, and milestones without', async () => {
  settings.IsTarvikCRM = true;
  // The date follows the title directly because a touchpoint shows no subject.
  expect(await open(await fromClient('Touchpoint'))).toMatch(
    /^Touchpoint Details\w{3}\. \d+\/\d+\/\d+Created By Ines Halvorsen/,
  );
  expect(items(':not(.button)')).toEqual([
    'ownerInfo',
    ...people,
    ...persons,
    'opportunityInfo',
    'notesInfo',
  ]);
  expect(await open(await fromClient('Milestone'))).toMatch(/^Milestone Details/);
  expect(items(':not(.button)')).toEqual(['ownerInfo', 'opportunityInfo', 'notesInfo']);
  expect(view().querySelector('[data-item="btnMenu"]')).toBeNull();
});

test('the record that an activity was opened from is plain text there', async () => {
  // Two attending contacts can be tapped, so the same name comes twice. From a contact, both lose
  // their link, not just the one it was opened from.
  const guests = ['attendeesInfoLink', 'attendeesInfoLink'];
  await open();
  expect(items('button')).toEqual(['clientInfo', ...guests, 'opportunityInfo', 'notesInfo']);
  await open(await fromClient('Activity'));
  expect(items('button')).toEqual([...guests, 'opportunityInfo', 'notesInfo']);
  const way = { sort: 'Activity' } as const;
  await open({ ...way, kind: 'Contact', record: (await getContactById('F1C1'))! });
  expect(items('button')).toEqual(['clientInfo', 'opportunityInfo', 'notesInfo']);
  await open({ ...way, kind: 'Opportunity', record: (await getOpportunityById('P1'))! });
  expect(items('button')).toEqual(['clientInfo', ...guests, 'notesInfo']);
});

// Rights M and F let the user edit, R doesn't. On 1.5 full rights still fail from a client, which
// takes 1.6. In the last two rows the right to contacts decides, whatever that to activities is.
test.each([
  ['1.7', 'M', 'F', undefined, true],
  ['1.7', 'R', 'F', undefined, false],
  ['1.4', 'F', 'F', undefined, false],
  ['1.5', 'F', 'F', 'Client', false],
  ['1.6', 'F', 'R', 'Client', true],
  ['1.6', 'F', 'R', 'Contact', false],
  ['1.6', 'R', 'M', 'Contact', true],
] as const)(
  'on gateway %s, with the right %s to activities and %s to contacts, an activity of %s can be changed: %s',
  async (version, Activities, Contacts, kind, isEditable) => {
    const contact: About = {
      kind: 'Contact',
      sort: 'Activity',
      record: (await getContactById('F1C1'))!,
    };
    // Without a kind this stays undefined, as if opened from no record.
    const about = kind && (kind === 'Contact' ? contact : await fromClient('Activity'));
    setServerVersion(`${version}.0.0`);
    settings.UserSecurity = { ...settings.UserSecurity, Activities, Contacts };
    await open(about);
    expect(view().querySelector('[data-item="onTapEdit"]') !== null).toBe(isEditable);
  },
);
