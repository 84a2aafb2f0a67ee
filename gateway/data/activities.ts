/*
 * Builds a sample calendar whose dates move with the day it is asked for. Each entry of the fixed
 * table `plans` becomes one activity row, in which the common defaults are overlaid first with
 * what the entry says and then with its extras. The lists of employees and contacts are drawn from
 * the same table by position, so `activities` and `plans` must keep the same order and length.
 * Occurrences of a series share one key, and the day on which it doesn't take place is given as an
 * exception.
 */
import { type Row, withColumns } from './rows.ts';

/**
 * Hours are written "09:00-10:00" with leading zeros, because they are compared as text, and are
 * empty for a task without a date. `about` and `staff` are split at single blanks, so a double
 * blank would make an empty key. `about` may be empty, but `staff` needs a key, since its first
 * one becomes the activity's Employee. What stands in `more` wins over all that is derived from
 * the rest.
 */
type Plan = [
  /** How many days from today. */
  day: number,
  hours: string,
  type: string,
  subject: string,
  /** The keys of what it is about: a client or its people, an opportunity, a project, a vendor. */
  about: string,
  /** Our own people. The first is the owner. */
  staff: string,
  more?: Row,
];

/**
 * Also makes buildActivity set TaskCompletionDate to the end: the call of 15:00-15:30 counts as
 * completed at 15:30.
 */
const done = { CompletionInd: 'Y' };
/**
 * Takes the place of the "Medium" in `usual`.
 */
const urgent = { Priority: 'High' };
/**
 * The entry's hours still become StartDate and EndDate; the mark alone tells that it lasts all
 * day.
 */
const allDay = { AllDayEventInd: 'Y', ShowTimeAs: 'Free' };
/**
 * ReminderInd also makes buildActivity fill ReminderDate, which is null otherwise.
 */
const remind = { ReminderInd: 'Y', ReminderUnit: 15, ReminderMinHrDay: 'Minutes' };
const secret = { PrivateInd: 'Y', ShowTimeAs: 'Out of the office' };
const atTable = { Location: 'The big table' };
/**
 * This key replaces the one made from the position, so that all occurrences share it. The
 * positional keys must stay below it: a hundredth plan would become A100 too and be taken for part
 * of the series. Every 2 days, 4 times, from day 1 on gives the days 1, 3, 5 and 7.
 */
const series = {
  ActivityID: 'A100',
  RecurrenceInd: 'Y',
  RecurrType: 'D',
  RecurrDailyFreq: 2,
  MaxOccurences: 4,
};

/**
 * Notes are HTML, hence "&amp;" in them, whereas a Subject is plain text and may hold a bare "&"
 * or "<planting>". The line breaks inside the quotes are part of the value.
 */
const review = {
  ...remind,
  Location: '40 Harbor Row, 2nd floor',
  Notes: `<p><b>Agenda</b></p><ol><li>Wind on the terrace</li><li>Café kitchen &amp; exhaust</li>
<li>Who pays for elevator 2?</li></ol>
<p>Bring the <a href="https://www.alderquay.example/roof">model photos</a>
and the coat: we start <i>outside</i>.</p>`,
};

/**
 * The position gives the key: the first entry is A1, the second A2. An entry put in between shifts
 * the keys of those after it, so new ones are best added at the end where keys matter. The order
 * isn't strictly by time.
 */
const plans: Plan[] = [
  [-30, '15:00-15:30', 'Call', 'Ask Amara what the board thought', 'F1C1 P1', '00101', done],
  [-29, '10:00-11:30', 'Visit', 'Measure the column grid in Warehouse 9', 'F1C2 P2', '00102 00101'],
  [-28, '13:00-14:00', 'Meeting', 'Station lighting: mock-up review', 'F2C5 F2C2 2020-0015.00', '00007'],
  [-26, '09:00-10:00', 'Meeting', 'Lobby art: three artists, one wall', 'F1C3 2024-0091.00', '00101'],
  [-25, '16:00-16:15', 'Call', 'Thank Mr. Sethi for the tour', 'F12C4', '00118', done],
  [-23, '11:00-12:00', 'Meeting', 'Fee for the lofts', 'F1C1 F1C5 P2', '00101 12'],
  [-22, '08:30-09:00', 'ToDo', 'Send the seismic questions to Agnieszka', 'F11C2', '00007', done],
  [-20, '14:00-15:00', 'Visit', 'Look at the ponding on the tower podium', 'F1C2 2024-0090.00', '00102'],
  [-19, '10:30-11:30', 'Meeting', 'School board: how many classrooms?', 'F4C1 F4C3 P8', '00118 00120'],
  [-17, '12:00-13:00', 'Meeting', 'Lunch with Gustavo', 'F1C4', '00101', { Location: 'The Salt Cellar' }],
  [-16, '17:00-17:30', 'Proposal', 'Résumés for the terminal proposal', 'F15 P23', '00117 00007', done],
  [-15, '09:00-09:30', 'Call', 'Sean about the crane permit', 'F1C2 2024-0090.00', '00102', done],
  [-14, '13:30-15:00', 'Visit', 'Ward 6 after hours', 'F3C2 F3C3 P6', '00101 00105'],
  [-12, '15:00-16:00', 'Meeting', 'Ice rink: is there enough power on the pier?', 'F1C4 P3', '00101'],
  [-11, '10:00-10:45', 'Call', 'Where do all the books go?', 'F7C1 P12', '00007', done],
  [-10, '09:30-10:30', 'Meeting', 'Leasing plan for floors 12 to 15', 'F1C4 F1C3 2024-0090.00', '00101'],
  [-9, '16:30-17:00', 'ToDo', 'File the site photos', '', '00101', { ...done, Priority: 'Low' }],
  [-8, '11:00-12:00', 'Touchpoint', 'Touchpoint', 'F1C1', '12', { Notes: '<p>She likes trees.</p>' }],
  [-7, '14:00-15:30', 'Interview', 'Cruise terminal: rehearse as a team', 'P23', '00007 10 00115'],
  [-6, '10:00-11:00', 'Meeting', 'Wind study results', 'F1C2 F1C1 P1', '00101 00129'],
  [-5, '08:00-08:30', 'ToDo', 'Door schedule, third try', 'F14C2 P21', '00102'],
  [-4, '13:00-13:30', 'Call', 'Counsel about the easement on Harbor Row', 'F1C5 P1', '00101', done],
  [-3, '09:00-17:00', 'Visit', 'Punch list, Cottonwood Way', 'F8C4 2023-0045.00', '00114'],
  [-2, '15:00-16:00', 'Meeting', 'What the spa must not look like', 'F12C1 P19', '00118'],
  [-1, '11:00-11:30', 'Call', 'Mei-Ling: lobby insurance value', 'F1C3 2024-0091.00', '00101', done],
  [-1, '16:00-17:00', 'ToDo', 'Fix the stair section before Tomasz sees it', '', '00101', urgent],

  // Today begins with what lasts all day, though the call starts earlier.
  [0, '08:00-17:00', 'Visit', 'Topping out', 'F1C1 F1C2 F1C3 2024-0090.00', '00101 00102 1', allDay],
  [0, '07:30-08:00', 'Call', 'Weather for the topping out?', 'F1C2 2024-0090.00', '00101', done],
  [0, '10:00-11:00', 'Meeting', 'Public roof: client review', 'F1C1 F1C2 P1', '00101 00102 12', review],
  [0, '14:00-14:45', 'Meeting', 'Isolation rooms: airlocks & alarms', 'F3C3 F3C4 P6', '00105 00101'],
  [0, '17:00-17:30', 'Proposal', 'Last read of the depot proposal', 'F4C2 P9', '00118 00106', urgent],
  // In Berlin it's already tomorrow.
  [0, '23:30-00:15', 'Call', 'Fabric samples for the pavilion', 'F5C2 P10', '00101'],

  [1, '08:00-09:00', 'ToDo', 'See the dentist', '', '00101', secret],
  [1, '13:00-14:00', 'Meeting', 'Courtyard <planting> plan', 'F10C2 F10C1 P17', '00101 00107'],
  [2, '09:30-10:30', 'Meeting', 'Warehouse 9: fire stairs', 'F1C2 P2', '00102 00101'],
  [2, '15:00-15:30', 'Call', 'Rajesh about platform heights', 'F2C1 P5', '00007'],
  [3, '11:00-12:00', 'Interview', 'Bicycle garage', 'F2C2 F2C3 P4', '00007 00113', { ...urgent, ...remind }],
  [3, '16:00-16:30', 'ToDo', 'Order the cardboard for the roof model', 'F1 P1', '00104'],
  [4, '10:00-11:00', 'Visit', 'Kitchen exhaust with Hushwood', 'F1C2 P1 V4', '00102'],
  [4, '14:00-15:00', 'Milestone', 'Questions due', 'F4C1 P8', '00118'],
  [5, '09:00-10:00', 'Meeting', 'Cleanroom 5 gowning sequence', 'F14C2 F14C3 P21', '00101'],
  [6, '12:00-13:00', 'Meeting', 'Lunch & learn: quiet gyms', 'F43 P36', '00116 00118', atTable],
  [6, '15:30-16:00', 'Call', 'Shay about the hoist', 'F1C2 2024-0090.00', '00102'],
  [7, '10:00-12:00', 'Meeting', 'Star deck: how dark is dark?', 'F18C1 P26', '00007 00123'],
  [7, '17:00-17:30', 'ToDo', 'Timesheets!', '', '00101', urgent],

  [9, '09:00-10:00', 'Meeting', 'Lofts: sample kitchen', 'F1C4 F1C3 P2', '00101 00111'],
  [11, '14:00-15:00', 'Visit', 'Boathouse one year on', 'F13C1 2022-0052.00', '00118'],
  [12, '10:30-11:00', 'Call', 'Ask Herr Weiß for the survey', 'F17C1 P25', '12'],
  [14, '08:00-17:00', 'Meeting', 'Waterfront Symposium', '', '12 00101 00007', allDay],
  [15, '13:00-14:30', 'Meeting', 'Energy plan kick-off', 'F7C4 F7C3 P13', '00007 00129'],
  [17, '11:00-11:30', 'Milestone', 'Proposal due', 'F1C1 P1', '00101', urgent],
  [18, '16:00-16:30', 'Call', 'Did the roof proposal arrive?', 'F1C1 P1', '00101'],
  [19, '09:00-10:00', 'Meeting', 'Daycare rules with Grace', 'F16C1 P24', '12'],
  [21, '15:00-16:00', 'Touchpoint', 'Touchpoint', 'F2C4', '10', { Notes: '<p>Coffee at the opening.</p>' }],
  [24, '10:00-11:00', 'Meeting', 'Anneliese: filling hall, first numbers', 'F14C1 P22', '00101'],
  [27, '14:00-15:00', 'Visit', 'Roof membrane, after the frost', 'F1C2 2024-0090.00', '00102'],
  [30, '09:00-09:30', 'ToDo', 'Renew the license in Rhode Island', '', '00101', remind],

  // Some day.
  [0, '', 'ToDo', 'Write the Quay Tower story for the web site', 'F1 2024-0090.00', '00101 00117'],

  // Every other day, under one key. The fourth time was called off.
  [1, '09:00-09:20', 'Meeting', 'Quay Tower stand-up', 'F1C2 2024-0090.00', '00102 00101', series],
  [3, '09:00-09:20', 'Meeting', 'Quay Tower stand-up', 'F1C2 2024-0090.00', '00102 00101', series],
  [5, '09:00-09:20', 'Meeting', 'Quay Tower stand-up', 'F1C2 2024-0090.00', '00102 00101', series],
];
/**
 * The fourth day of the series, 1 + 3 × 2. No plan has it, yet it counts among the 4 of
 * MaxOccurences. It must move along if the first day or the frequency changes.
 */
const calledOff = 7;

/**
 * Gives all the names one value. The list must not begin or end with white space, or a column with
 * an empty name would come of it.
 */
const none = (names: string, value: string | number) =>
  Object.fromEntries(names.split(/\s+/).map(name => [name, value]));

/**
 * Names the columns without a common default, and CreateUser besides. Some, such as CampaignID and
 * LeadID, get no value from buildActivity at all.
 */
const activityRow = withColumns(
  `ActivityID Employee ClientID ContactID Vendor OpportunityID CampaignID LeadID ContactIDForVendor WBS1
  Type Subject StartDate EndDate InstanceStartDate TaskCompletionDate
  ReminderMinHrDay ReminderDate Location Notes
  RecurrType RecurrDailyWeekDay RecurrStartDate RecurrEndType RecurrEndDate RecurrID CreateUser ModDate`,
);

/**
 * Spread first into each row, so an entry can override any of it, as `series` turns
 * RecurrDailyFreq from 0 into 2. WBS2 and WBS3 are a blank, not null or empty. Flags have to be
 * "Y" or "N", so those that don't apply are "N" rather than left out.
 */
const usual: Row = {
  WBS2: ' ',
  WBS3: ' ',
  Priority: 'Medium',
  ShowTimeAs: 'Busy',
  CreateUser: 'DEMO',
  ...none(
    `AllDayEventInd CompletionInd PrivateInd ReminderInd RP PIMInd RecurrenceInd
    RecurrWeeklySun RecurrWeeklyMon RecurrWeeklyTue RecurrWeeklyWed RecurrWeeklyThu RecurrWeeklyFri
    RecurrWeeklySat RecurrMonthlyOccurInd RecurrYearlyOccurInd`,
    'N',
  ),
  ...none(
    `Duration ReminderUnit RecurrDailyFreq RecurrWeeklyFreq RecurrMonthlyFreq RecurrMonthlyDay
    RecurrMonthlyOccur RecurrMonthlyOccurDay RecurrMonthlyOccurFreq RecurrYearlyMonth RecurrYearlyDay
    RecurrYearlyOccur RecurrYearlyOccurDay RecurrYearlyOccurMonth MaxOccurences`,
    0,
  ),
};

/** Picks the keys of a kind out of "F1C1 F1C2 P1". */
const keysIn = (about: string, kind: RegExp) => about.split(' ').filter(key => kind.test(key));
/**
 * Matches "F1C2" but not a client alone, such as "F43". Both ContactID and the contact list use
 * it, so the activity's own contact is the one marked as primary.
 */
const contactKey = /^F\d+C/;

/** Some weeks of the firm's calendar and tasks, around the day given. All times are universal. */
export function createActivities(today: Date) {
  // Works on a copy, so the caller's date stays as it is, and in universal time, so the server's
  // time zone doesn't shift the day. A day outside the month rolls over: from 2026-03-05, day 30
  // at 09:00 gives "2026-04-04T09:00:00.000". There is no "Z" at the end, as `moments` in a Shape
  // demand.
  const at = (day: number, time: string) => {
    const moment = new Date(today);
    moment.setUTCDate(moment.getUTCDate() + day);
    return `${moment.toISOString().slice(0, 10)}T${time}:00.000`;
  };

  // An end before the start falls on the next day: "23:30-00:15" on day 0 ends on day 1. Empty
  // hours leave both dates null. The first key of each kind counts: "F2C5 F2C2 2020-0015.00" gives
  // client F2, contact F2C5 and that project, while "F1 P1" has a client but no contact. `more`
  // comes last, so that a series can replace the ActivityID.
  function buildActivity([day, hours, Type, Subject, about, staff, more]: Plan, i: number): Row {
    const [from, to] = hours.split('-');
    const StartDate = from ? at(day, from) : null;
    const EndDate = from && to ? at(to < from ? day + 1 : day, to) : null;
    const first = (kind: RegExp) => keysIn(about, kind)[0] ?? null;
    return activityRow({
      ...usual,
      ActivityID: `A${i + 1}`,
      Employee: staff.split(' ')[0]!,
      ClientID: first(/^F/)?.split('C')[0] ?? null,
      ContactID: first(contactKey),
      OpportunityID: first(/^P/),
      WBS1: first(/^\d/),
      Vendor: first(/^V/),
      Type,
      Subject,
      StartDate,
      EndDate,
      InstanceStartDate: more?.RecurrenceInd ? StartDate : null,
      TaskCompletionDate: more?.CompletionInd ? EndDate : null,
      ReminderDate: more?.ReminderInd ? StartDate : null,
      ...more,
    });
  }

  // Its index is also that of the plan, on which `attendees` relies; sorting or filtering here
  // would give people to the wrong activities.
  const activities = plans.map(buildActivity);

  /** Those who come to a series come every time, and are kept once. */
  const attendees = (column: string, mark: string, listKeys: (plan: Plan) => string[]): Row[] =>
    plans.flatMap((plan, i) => {
      // Read from the finished row, not made from `i` again, because a series has put its own key
      // there.
      const ActivityID = activities[i]!.ActivityID!;
      // Just the first row with a key lists its people. Of the three stand-ups the one on day 1
      // yields 00102 and 00101 and the others nothing, so someone named only in a later one would
      // be left out.
      if (activities.findIndex(row => row.ActivityID === ActivityID) < i) return [];
      // The first key gets "Y", the rest "N": "00102 00101" makes 00102 the owner. Without a
      // matching key there are no rows.
      return listKeys(plan).map((key, place) => ({ ActivityID, [column]: key, [mark]: place ? 'N' : 'Y' }));
    });

  // The exception is found by its day and time, so its "09:00" has to agree with the start of the
  // stand-ups in `plans`.
  return {
    activities,
    activityEmployees: attendees('Employee', 'Owner', ([, , , , , staff]) => staff.split(' ')),
    activityContacts: attendees('ContactID', 'PrimaryInd', ([, , , , about]) => keysIn(about, contactKey)),
    activityExceptions: [
      { ActivityID: series.ActivityID, StartDate: at(calledOff, '09:00'), CreateUser: 'DEMO', ModDate: null },
    ] as Row[],
  };
}
