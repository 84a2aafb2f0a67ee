import { readMoment, toIsoText } from '../dates';
import {
  counts,
  defineKind,
  derived,
  flags,
  moments,
  type Row,
  sharedTexts,
  shownFlags,
  shownTexts,
  textOf,
  texts,
} from '../kind';
import { activityWindow, all } from '../parameters';
import type { RecordOf } from '../record';
import { chooseDay } from './activity-times';
import { customRows } from './custom-rows';

/** Sorts the entries of a day: what lasts all day comes first, the others by their start. */
function getStartDateSorted({ StartDate, AllDayEventInd }: Row): string {
  const start = readMoment(StartDate as string | null);
  return start ? `${AllDayEventInd === 'Y' ? '0000' : '0001'}${toIsoText(start)}` : '';
}

/** The calendar's service spells it with a small letter, and only that one does. */
const getPrivateInd = ({ PrivateInd = 'N', privateInd = PrivateInd }: Row) => privateInd as string | null;

/** One of us at an activity. */
export const activityEmployeeKind = defineKind({
  columns: {
    ...texts('ActivityID', 'Employee', 'Owner'),
    ...shownTexts('Email', 'Name', 'Title', 'WorkPhone', 'OrgName', 'FirstLast', 'LastFirst'),
    ...shownTexts('ActivityAttendeeID'),
  },
});

export const activityContactKind = defineKind({
  columns: {
    ...texts('ActivityID', 'ContactID', 'PrimaryInd'),
    ...shownTexts('Title', 'Email', 'Name', 'Company', 'ClientID', 'WorkPhone', 'CellPhone', 'Phone'),
    ...shownTexts('Type', 'Vendor', 'VendorName', 'FirstLast', 'LastFirst', 'ActivityContactID'),
  },
});

/** An occurrence that was taken out of its series. */
export const activityExceptionKind = defineKind({
  columns: { ...texts('ActivityID', 'CreateUser', 'ModDate'), ...moments('StartDate') },
});

/** An activity, and an entry of the calendar, which is the same. Occurrences of a series share their `ActivityID`. */
export const activityKind = defineKind({
  service: 'Activities',
  lookUp: {
    key: 'ActivityID',
    ask: id => ['GetActivities', { filter: { ...activityWindow, id }, ...all }],
    choose: chooseDay,
  },
  together: [
    ['StartDate', 'EndDate', 'AllDayEventInd', 'origStart', 'origEnd', 'StartDateSorted'],
    ['ReminderInd', 'ReminderUnit', 'ReminderMinHrDay'],
    ['Type', 'TypeName', 'OutlookType'],
    ['ClientID', 'ClientName', 'ContactID', 'ContactName', 'ContactTitle'],
    ['Vendor', 'VendorName', 'ContactIDForVendor'],
    ['Employee', 'OwnerName'],
    ['OpportunityID', 'OppName'],
    ['WBS1', 'WBS2', 'WBS3', 'ProjName'],
  ],
  columns: {
    ActivityID: textOf(''),
    ...texts('Employee', 'ClientID', 'ContactID', 'Vendor', 'OpportunityID', 'CampaignID', 'LeadID'),
    ...texts('ContactIDForVendor', 'WBS1'),
    // No phase and no task are a blank each.
    WBS2: textOf(' '),
    WBS3: textOf(' '),
    ...texts('Type'),
    ...shownTexts('TypeName'),
    ...texts('Subject'),
    ...moments('StartDate', 'EndDate'),
    ...shownTexts('origStart', 'origEnd', 'InstanceStartDate'),
    StartDateSorted: derived(getStartDateSorted),
    ...texts('Priority'),
    ...shownTexts('PriorityDesc'),
    ...counts('Duration'),
    ...flags('AllDayEventInd', 'CompletionInd'),
    ...moments('TaskCompletionDate'),
    PrivateInd: derived(getPrivateInd, true),
    ...texts('ShowTimeAs'),
    ...flags('ReminderInd'),
    ...counts('ReminderUnit'),
    ...texts('ReminderMinHrDay', 'Location'),
    ...sharedTexts('Notes'),
    ...moments('ReminderDate'),
    ...flags('RP', 'PIMInd'),
    ...shownTexts('RecurrenceInd'),
    ...texts('RecurrType', 'RecurrDailyWeekDay', 'RecurrEndType'),
    ...shownTexts('RecurrStartDate'),
    ...moments('RecurrEndDate'),
    ...flags('RecurrWeeklySun', 'RecurrWeeklyMon', 'RecurrWeeklyTue', 'RecurrWeeklyWed', 'RecurrWeeklyThu'),
    ...flags('RecurrWeeklyFri', 'RecurrWeeklySat', 'RecurrMonthlyOccurInd', 'RecurrYearlyOccurInd'),
    ...counts('RecurrDailyFreq', 'RecurrWeeklyFreq', 'RecurrMonthlyFreq', 'RecurrMonthlyDay'),
    ...counts('RecurrMonthlyOccur', 'RecurrMonthlyOccurDay', 'RecurrMonthlyOccurFreq'),
    ...counts('RecurrYearlyMonth', 'RecurrYearlyDay', 'RecurrYearlyOccur', 'RecurrYearlyOccurDay'),
    ...counts('RecurrYearlyOccurMonth', 'MaxOccurences'),
    ...texts('RecurrID'),
    ...shownTexts('OwnerName', 'CreatorName', 'CreateUser', 'ModDate'),
    ...shownTexts('ClientName', 'ContactName', 'ContactTitle', 'ContactClientName', 'Phone', 'VendorName'),
    ...shownTexts('OppName', 'ProjName', 'MktName', 'LeadName', 'LeadPhone', 'OutlookType', 'acType'),
    ...shownFlags('Owner', 'isTask', 'isCalendar'),
  },
  lists: {
    EMActivity: {
      kind: activityEmployeeKind,
      readFrom: 'ActivityAttendeesRow',
      keys: ['Employee'],
      singleFlag: ['Owner'],
    },
    // The client and the vendor have a primary contact each.
    ContactActivity: {
      kind: activityContactKind,
      readFrom: 'ActivityContactsRow',
      keys: ['ContactID'],
      singleFlag: ['PrimaryInd', 'Type'],
    },
    RecurrActivityException: {
      kind: activityExceptionKind,
      readFrom: 'RecurrActivityExceptionRow',
      keys: ['StartDate'],
    },
    ActivityCustomTabFields: customRows('Activity', 'ActivityCustomTabFieldsRow'),
  },
});

/** An entry as the calendar reads it. It is erased without its lists; to save it, the activity itself is read. */
export const calendarKind = { ...activityKind, sendsLists: false };

export type Activity = RecordOf<typeof activityKind>;
