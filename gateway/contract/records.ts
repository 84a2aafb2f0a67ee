import type { Configuration } from '../data/configuration.ts';
import type { Shape } from './shape.ts';

/** A list of rows that are saved with the record that they belong to. */
export interface ChildList {
  /** The column that tells the rows of a record apart. */
  readonly key: string;
  readonly row: Shape;
  /** The column that names the record, and the one that it names, unless both are the record's key. */
  readonly belongs?: readonly [column: string, to: string];
  /** Whether a row may name no record, to be let go by it. */
  readonly isFree?: boolean;
  /** The firm's own columns of this area are among the row's. */
  readonly area?: string;
}

/** A kind of record: the services "Create…", "Update…" and "Destroy…" take all of its columns and lists. */
export interface RecordKind {
  readonly key: string;
  readonly row: Shape;
  /** Absent where a record is saved without lists, and without a mark of what happened to it. */
  readonly lists?: Readonly<Record<string, ChildList>>;
}

const address: Shape = {
  texts: `ClientID Address Address1 Address2 Address3 Address4 City State ZIP Country
    Phone FAX EMail PhoneFormat FaxFormat TaxCountryCode TaxRegistrationNumber
    Accounting Addressee CreateUser CreateDate ModUser ModDate CLAddressID`,
  flags: 'PrimaryInd Billing',
  records: { _originalValues: { texts: 'Address' } },
};
const opportunityClient: Shape = {
  texts: 'ClientID OpportunityID Address Role RoleDescription',
  flags: 'PrimaryInd ClientInd VendorInd',
};
const opportunityContact: Shape = {
  texts: 'ContactID OpportunityID Role RoleDescription',
  flags: 'PrimaryInd',
};
const customRow = (key: string, area: string): ChildList => ({ key, row: { texts: key }, area });

export const recordKinds = {
  Contacts: {
    key: 'ContactID',
    row: {
      texts: `ContactID ClientID CLAddress Vendor VEAddress Type
        LastName FirstName MiddleName Salutation Suffix Title PreferredName Addressee
        Address1 Address2 Address3 Address4 City State ZIP Country
        Phone Fax Pager CellPhone HomePhone EMail
        PhoneFormat FaxFormat PagerFormat CellPhoneFormat HomePhoneFormat
        Memo ContactStatus CreateUser CreateDate ModUser ModDate CustomCurrencyCode Source`,
      flags: 'MailingAddress Billing PrimaryInd',
    },
    lists: {
      claddress: { key: 'Address', row: address, belongs: ['ClientID', 'ClientID'] },
      EMContactAssoc: {
        key: 'Employee',
        row: { texts: 'Employee ContactID Relationship RelationshipDesc' },
      },
      OpportunityContactAssoc: { key: 'OpportunityID', row: opportunityContact },
      ContactCustomTabFields: customRow('ContactID', 'Contacts'),
    },
  },
  Clients: {
    key: 'ClientID',
    row: {
      texts: `ClientID Client Name Type Status CurrentStatus WebSite Memo
        CreateUser CreateDate ModUser ModDate CustomCurrencyCode LinkedVendor SpecialtyType Specialty
        ParentID ParentLevel1 ParentLevel2 ParentLevel3`,
      flags: `ExportInd ClientInd VendorInd PriorWork Recommend DisadvBusiness DisabledVetOwnedSmallBusiness HBCU
        MinorityBusiness SmallBusiness VetOwnedSmallBusiness WomanOwned AlaskaNative
        Hubzone@7.4.0706 EightA@7.4.0706`,
    },
    lists: {
      claddress: { key: 'Address', row: address },
      EMClientAssoc: { key: 'Employee', row: { texts: 'Employee ClientID Relationship RelationshipDesc' } },
      OpportunityClientAssoc: { key: 'OpportunityID', row: opportunityClient },
      Contacts: { key: 'ContactID', row: { texts: 'ContactID ClientID Type' }, isFree: true },
      ClientCustomTabFields: customRow('ClientID', 'Clients'),
    },
  },
  Opportunities: {
    key: 'OpportunityID',
    row: {
      texts: `OpportunityID ZQID@1.6 Name Opportunity Description Stage OpportunityType Source Status
        CustomCurrencyCode BillingCurrencyCode OppCurrencyCode ProjMgr Principal Supervisor ClientID ContactID
        PlanID Org Address1 Address2 Address3 City State ZIP County Country
        AllocMethod Timescale PRWBS1 PRProposalWBS1 LabBillTable LabCostTable`,
      wholes: 'Probability',
      decimals: 'Revenue WeightedRevenue',
      days: 'OpenDate CloseDate EstStartDate EstCompletionDate',
    },
    lists: {
      OpportunityClientAssoc: { key: 'ClientID', row: opportunityClient },
      OpportunityContactAssoc: { key: 'ContactID', row: opportunityContact },
      OpportunityEMAssoc: {
        key: 'RecordID',
        row: { texts: 'OpportunityID RecordID Employee Role RoleDescription' },
      },
      OpportunityCustomTabFields: customRow('OpportunityID', 'Opportunities'),
    },
  },
  Activities: {
    key: 'ActivityID',
    row: {
      texts: `ActivityID Employee ClientID ContactID Vendor OpportunityID CampaignID LeadID ContactIDForVendor
        WBS1 WBS2 WBS3 Type Subject Priority ShowTimeAs ReminderMinHrDay Location Notes
        RecurrType RecurrDailyWeekDay RecurrEndType RecurrID`,
      flags: `AllDayEventInd CompletionInd PrivateInd ReminderInd RP PIMInd
        RecurrWeeklySun RecurrWeeklyMon RecurrWeeklyTue RecurrWeeklyWed RecurrWeeklyThu RecurrWeeklyFri
        RecurrWeeklySat RecurrMonthlyOccurInd RecurrYearlyOccurInd`,
      wholes: `Duration ReminderUnit RecurrDailyFreq RecurrWeeklyFreq RecurrMonthlyFreq RecurrMonthlyDay
        RecurrMonthlyOccur RecurrMonthlyOccurDay RecurrMonthlyOccurFreq RecurrYearlyMonth RecurrYearlyDay
        RecurrYearlyOccur RecurrYearlyOccurDay RecurrYearlyOccurMonth MaxOccurences`,
      moments: 'StartDate EndDate TaskCompletionDate ReminderDate RecurrEndDate',
    },
    lists: {
      EMActivity: { key: 'Employee', row: { texts: 'ActivityID Employee', flags: 'Owner' } },
      ContactActivity: { key: 'ContactID', row: { texts: 'ActivityID ContactID', flags: 'PrimaryInd' } },
      RecurrActivityException: {
        key: 'StartDate',
        // An occurrence that is saved as an activity of its own takes its day out of the series.
        belongs: ['ActivityID', 'RecurrID'],
        row: { texts: 'ActivityID CreateUser ModDate', moments: 'StartDate' },
      },
      ActivityCustomTabFields: customRow('ActivityID', 'Activity'),
    },
  },
  CLAddress: { key: 'CLAddressID', row: address },
} satisfies Record<string, RecordKind>;

const getRow = ({ row, area }: ChildList, { CustomColumns = [] }: Configuration): Shape => {
  const own = CustomColumns.filter(({ InfoCenterArea }) => InfoCenterArea === area).map(({ Name }) => Name);
  return { ...row, texts: [row.texts, ...own].join(' '), words: { transType: ['I', 'U', 'D'] } };
};

/** What a service wants that saves or erases a record. */
export function getSaveShape({ key, row, lists }: RecordKind, action: string, firm: Configuration): Shape {
  const whole: Shape = lists
    ? {
        ...row,
        words: { transType: ['I', 'U', ''] },
        lists: Object.fromEntries(Object.entries(lists).map(([name, list]) => [name, getRow(list, firm)])),
      }
    : row;
  const data = action === 'Destroy' ? { texts: key, isOpen: true } : whole;
  return { texts: 'sessionID', lists: { data } };
}
