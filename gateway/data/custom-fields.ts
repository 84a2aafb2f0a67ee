import type { CustomColumn } from '../../src/shell/settings.ts';
import type { Row } from './rows.ts';

/** The fields that this firm has added to its contacts, clients, opportunities and activities: one of every type. */

type Column = [name: string, label: string, type: string, more?: Partial<CustomColumn>];

/** Where users work. Names of sections come with markup's entities. */
const site: Column[] = [
  ['custGoesBy', 'Goes By', 'string', { DefaultValue: 'Nobody yet' }],
  ['custChannel', 'Best Reached By', 'dropdown', { LimitToList: 'Y', Required: 'Y', DefaultValue: '02' }],
  ['custBadge', 'Badge', 'character'],
  ['custVisits', 'Visits a Year', 'numeric', { Decimals: 0, MinValue: 5, MaxValue: 10 }],
  ['custBalance', 'Balance', 'numeric', { Decimals: 2 }],
  ['custBudget', 'Budget', 'currency', { DefaultValue: '1234.5' }],
  ['custCredit', 'Credit Limit', 'specificCurrency', { MaxValue: '5000000' }],
  ['custCard', 'Holiday Card', 'checkbox', { Required: 'Y', DefaultValue: 'Y' }],
  ['custMet', 'First Met', 'date', { DefaultValue: '[TODAY]' }],
  ['custTour', 'Last Tour', 'date'],
  ['custPage', 'Project Page', 'url'],
  ['custFacade', 'Façade', 'dropdown', { LimitToList: 'Y' }],
  ['custLunch', 'Lunch', 'dropdown', { LimitToList: 'N' }],
  ['custHistory', 'History', 'memo'],
  // Of a type that nobody has heard of.
  ['custPlace', 'Coordinates', 'geography'],
];

const links: Column[] = [
  ['custOwner', 'Owner', 'client'],
  ['custStudio', 'Studio', 'org'],
  ['custAssistant', 'Assistant', 'contact'],
  ['custGuide', 'Tour Guide', 'employee'],
  ['custShowcase', 'Showcase', 'wbs1'],
  ['custSurveyor', 'Surveyor', 'vendor'],
  ['custCampaign', 'Met At', 'mkt'],
  ['custBoilerplate', 'Introduction', 'textlibrary'],
  ['custLead', 'First Lead', 'lead'],
  ['custScanner', 'Scanner', 'equipment'],
  ['custZone', 'Zone', 'lookup'],
  ['custAccount', 'Booked To', 'account'],
  ['custPursuit', 'Latest Pursuit', 'opportunity'],
  ['custPermit', 'Permit', 'UDIC_Permits'],
];

/** The first section only gives its name to what holds the others. Its fields are kept, but nobody sees them. */
const unseen: Column[] = [['custOrigin', 'Origin', 'string', { DefaultValue: 'Made on the way' }]];

const areas = ['Contacts', 'Clients', 'Opportunities', 'Activity'];

const build =
  (InfoCenterArea: string, sectionName: string) =>
  ([Name, Label, DataType, more]: Column): CustomColumn => ({
    InfoCenterArea,
    sectionName,
    Name,
    Label,
    DataType,
    ...more,
  });

export const customColumns: CustomColumn[] = [
  ...areas.flatMap(area => [
    ...unseen.map(build(area, 'More')),
    ...site.map(build(area, 'Site &amp; Building')),
    ...links.map(build(area, 'Links')),
  ]),
  build('Projects', 'More')(['custPhase', 'Phase', 'string']),
];

export const customSections = areas.flatMap(InfoCenterArea =>
  ['More', 'Site & Building', 'Links', 'Still Empty'].map(SectionName => ({ InfoCenterArea, SectionName })),
);

const blank: Row = Object.fromEntries([...unseen, ...site, ...links].map(([name]) => [name, null]));

/** Somebody of whom everything is known, in all the ways in which programs have written it down. */
const full: Row = {
  custOrigin: 'Trade fair',
  custGoesBy: 'Ellie',
  custChannel: '01',
  custBadge: 'B-0042',
  custVisits: '7',
  custBalance: '-1,234.5',
  custBudget: '1,234,567.50',
  custCredit: '250000',
  custCard: 'Y',
  custMet: '2024-03-05T00:00:00',
  custTour: '3/5/2024',
  custPage: 'https://studio.example/brightwater',
  // It has left the list since.
  custFacade: 'Terracotta',
  custLunch: 'Anything <spicy>',
  custHistory:
    '<p>Met at the <b>library</b> opening &amp; again in <i class="place">Norfolk</i>.</p><img src="x" onerror="alert(1)"><ul><li>Likes timber</li></ul>',
  custPlace: '42.36,-71.05',
  custOwner: 'F7',
  custStudio: 'BO:HC',
  custAssistant: 'F7C2',
  custGuide: '00105',
  custShowcase: '2024-0090.00',
  custSurveyor: '10',
  custCampaign: 'M2',
  custBoilerplate: 'T1',
  custLead: 'L1',
  custScanner: 'E1',
  custZone: 'North',
  custAccount: '511.00',
  custPursuit: 'P1',
  custPermit: 'PM2',
};

/** Values that can't be right, or no longer. */
const odd: Row = {
  custVisits: '42',
  custMet: 'junk',
  custPage: 'javascript:alert(1)//http://x',
  custHistory: '<p><br></p>',
  custSurveyor: 'gone',
};

const known: Record<string, Row> = {
  F7C1: full,
  F7: full,
  P1: full,
  F7C2: odd,
  F16C1: { custChannel: null },
};

/** The custom values of a record: all columns, with what is known. Nearly everybody has said how to be reached. */
export const buildCustomRow = (column: string, key: Row[string]): Row => ({
  [column]: key,
  ...blank,
  custChannel: '02',
  ...known[String(key)],
});
