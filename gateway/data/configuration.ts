import type { Area, DesignerRow, SessionSettings, VersionInfo } from '../../src/shell/settings.ts';
import { customColumns, customSections } from './custom-fields.ts';

/** What the back end tells a signed-in user about its set-up. The user's employee and the versions are added to it. */
export type Configuration = Pick<
  SessionSettings,
  | 'CFGLabels'
  | 'CFGFormat'
  | 'CustomColumns'
  | 'CRMCustomSections'
  | 'UserSettings'
  | 'DefaultCountry'
  | 'TabSettings'
  | 'MultiCurrencyEnabled'
  | 'FunctionalCurrencyCode'
> & {
  UserSecurity: Record<Area, string>;
  ProductType?: { Pexra: boolean; Felgan: boolean; Lumeno: boolean };
};

export const versionInfo: VersionInfo = {
  SoftwareVersion: '7.6.0764.0',
  DatabaseVersion: '7.6.0764.0',
  DisplaySoftwareVersion: '7.6',
  OstrelServicesVersion: '7.6.0700.0',
};

export const loginConfig = {
  WindowsAuthenticationEnabled: false,
  Felgan: false,
  Pexra: false,
  Languages: [{ Culture: 'en-US', Caption: 'English (United States)' }],
  Databases: ['Sample Database', 'Partner Offices', 'Training'],
};

/** The databases whose users may sign in through their company's directory. */
export const directories = [
  {
    databaseDesc: 'Partner Offices',
    WAADTenant: 'partners.example',
    WAADClientID: 'sample-app',
    WAADServerClientID: 'sample-server',
    WAADServerClientSecret: 'sample-secret',
  },
];

/** What this firm calls things. */
const labels = {
  Account: 'Account',
  Accounts: 'Accounts',
  Client: 'Firm',
  Clients: 'Firms',
  Company: 'Company',
  Companies: 'Companies',
  Contact: 'Contact',
  Contacts: 'Contacts',
  Employee: 'Employee',
  Employees: 'Employees',
  'Labor Code': 'Labor Code',
  Lead: 'Lead',
  // Just as long as a label may be.
  'Marketing Campaign': 'Marketing & Outreach Plan',
  Opportunity: 'Pursuit',
  Opportunities: 'Pursuits',
  Organization: 'Studio',
  Principal: 'Principal',
  'Project Manager': 'Project Manager',
  Supervisor: 'Supervisor',
  UDIC_Permits_Plural: 'Building Permits',
  // Longer than a label may be, and no markup although it looks like it.
  'Text Library': 'Boilerplate <b>Text</b> Sample',
  Unit: 'Unit',
  Units: 'Units',
  Vendor: 'Consultant',
  Vendors: 'Consultants',
  WBS1: 'Project',
  WBS1s: 'Projects',
  WBS2: 'Phase',
  WBS3: 'Task',
};

/** What the screen designer says of an element. Captions come in two parts. */
export const design = (Area: string, ElementID: string, own: Partial<DesignerRow>): DesignerRow => ({
  Area,
  ElementID,
  GridID: '',
  Caption1: '',
  Caption2: '',
  Required: 'N',
  Hidden: 'N',
  Locked: 'N',
  ...own,
});

const screenDesign = [
  design('Contacts', 'lblPhone', { Caption1: 'Office', Caption2: 'Phone' }),
  design('Contacts', 'txtPhone', { Required: 'Y' }),
  design('Contacts', 'txtFax', { Hidden: 'Y' }),
  // Nobody can fill in what they don't see.
  design('Contacts', 'txtHome', { Hidden: 'Y', Required: 'Y' }),
  design('Contacts', 'txtPager', { Locked: 'Y' }),
  design('Contacts', 'custGoesByLbl', { Caption1: 'Known', Caption2: 'As' }),
  design('Contacts', 'custBadge', { Locked: 'Y' }),
  design('Contacts', 'custBalance', { Hidden: 'Y' }),
  // A firm with one currency has no field for it, and saves all the same.
  design('Opportunities', 'CustomCurrencyCode', { Required: 'Y', GridID: 'X' }),
  // The activity's own phone, and the one of its contacts.
  design('Activity', 'lblPhone', { Caption1: 'Phone' }),
  design('Activity', 'lblPhone', { Caption1: 'Direct', Caption2: 'Line', GridID: 'grdContacts' }),
];

export const configuration: Configuration = {
  CFGLabels: Object.entries(labels).map(([name, LabelValue]) => ({ PlaceHolder: `[${name}]`, LabelValue })),
  CFGFormat: [
    {
      ClientAutoNumber: 'Y',
      ClientAutoNumOverride: 'Y',
      ClientLeadZeros: 'Y',
      ClientLength: 6,
      ClientDelimiter: '',
      ClientDelimiterPosition: 0,
      OppAutoNumber: 'Y',
      OppAutoNumOverride: 'Y',
    },
  ],
  CustomColumns: customColumns,
  CRMCustomSections: customSections,
  UserSettings: screenDesign,
  UserSecurity: { Contacts: 'F', Clients: 'F', Opportunities: 'F', Activities: 'F', Calendar: 'F' },
  DefaultCountry: 'US',
  TabSettings: [],
  MultiCurrencyEnabled: 'False',
  FunctionalCurrencyCode: 'USD',
  ProductType: { Pexra: false, Felgan: false, Lumeno: false },
};
