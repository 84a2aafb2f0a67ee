import { recordKinds } from '../contract/records.ts';
import { addresses } from './clients.ts';
import { type Row, withColumnsOf } from './rows.ts';
import { vendors } from './staff.ts';

/** The services refuse every change of this one. */
export const blockedOpportunity = 'P9';

type Pursuit = [
  name: string,
  /** The client, or the client's person for it. */
  who: string,
  type: string,
  source: string,
  revenue: number | null,
  probability: number,
  opened: string | null,
  closes: string | null,
  principal: keyof typeof offices,
];

/** Where the principals work, and who manages projects for them. */
const offices = {
  '00101': { Org: 'BO:AR', ProjMgr: '00102' },
  '00007': { Org: 'OA:AR', ProjMgr: '00113' },
  '00118': { Org: 'MI:AR', ProjMgr: '00119' },
  '12': { Org: 'BO:AR', ProjMgr: null },
};

/** The first is P1, and so on. */
const pursuits: Pursuit[] = [
  ['Quay Tower, Public Roof', 'F1C1', '01', '03', 1234567.891, 75, '2026-03-01', '2027-02-15', '00101'],
  ['Warehouse 9 Lofts', 'F1C2', '02', '03', 860000, 50, '2026-06-10', '2027-03-31', '00101'],
  ['Harbor Row Ice Rink', 'F1C4', '05', '01', 0, 10, '2026-11-02', '2027-06-30', '00101'],
  ['Terminal Street Bicycle Garage', 'F2C2', '01', '02', 415000, 50, '2026-08-17', '2027-01-29', '00007'],
  ['Extension, Stations 8 and 9', 'F2C1', '01', '03', 9750000, 25, '2026-09-01', '2027-09-30', '00007'],
  ['Ward 6 & 7 Isolation Rooms', 'F3C2', '02', '03', 730500.5, 90, '2026-04-20', '2027-01-15', '00101'],
  ['Hospital Kitchen', 'F3C1', '02', '03', 188000, 100, '2026-02-09', '2026-09-18', '00101'],
  ['Cedar Hollow High School', 'F4C1', '01', '02', 5240000, 50, '2026-07-06', '2027-04-12', '00118'],
  ['District Bus Depot', 'F4C2', '01', '02', 640000, 75, '2026-05-11', '2027-02-01', '00118'],
  ['"Bold" <Pop-up> Pavilion', 'F5C1', '01', '05', 24500, 90, '2026-10-05', '2027-01-08', '00101'],
  ['Barrel Cave, Second Bore', 'F6C2', '01', '03', 312000, 25, '2026-10-19', '2027-05-28', '00118'],
  ['Library Stacks Into Study Rooms', 'F7C1', '02', '03', 1480000, 75, '2026-03-16', '2027-01-22', '00007'],
  ['Campus Energy Plan 2040', 'F7C4', '03', '04', 265000, 50, '2026-09-14', '2027-03-19', '00007'],
  ['Greenhouse Fee Credit', 'F7C2', '05', '03', -12500, 100, '2026-08-03', '2026-08-28', '00007'],
  ['Cottonwood Way, Phase 3', 'F8C1', '01', '03', 2390000, 50, '2026-06-01', '2027-07-16', '00101'],
  ['Assembly Square Winter Market', 'F9C4', '04', '02', 57000, 0, '2026-05-04', '2026-10-30', '00007'],
  ['Orchard Mews Courtyard', 'F10C2', '02', '01', 143000, 90, '2026-09-21', '2027-01-11', '00101'],
  ['Canopy Load Study', 'F11C2', '05', '03', 38000, 100, '2026-01-12', '2026-03-27', '00007'],
  ['Live Oak Court Spa', 'F12C1', '04', '03', 497000, 25, '2026-11-16', '2027-08-20', '00118'],
  ['Boathouse Dock and Ramps', 'F13C2', '02', '02', 96000, 0, '2026-02-23', '2026-06-12', '00118'],
  ['Cleanroom Suite 5', 'F14C2', '02', '03', 1875000, 75, '2026-07-27', '2027-02-26', '00101'],
  ['Vaccine Filling Hall', 'F14C1', '01', '03', 6600000, 10, '2026-12-01', '2027-12-17', '00101'],
  ['Pier Road Cruise Terminal', 'F15C4', '01', '02', 14200000, 25, '2026-08-10', '2027-10-29', '00007'],
  ['Printing Works Daycare', 'F16C1', '02', '01', 388000, 50, '2026-10-12', '2027-04-30', '12'],
  ['Hofgarten Büros', 'F17C1', '01', '04', 1120000, 25, '2026-09-07', '2027-06-11', '12'],
  ['Planetarium Star Deck', 'F18C1', '01', '03', 905000, 75, '2026-04-13', '2027-03-05', '00007'],
  ['Canal Court Training Rooms', 'F19', '04', '05', 74000, 10, '2026-11-30', '2027-05-14', '00101'],
  ['Oyster Bar on Magnolia Passage', 'F20', '04', '03', 216000, 0, '2026-03-30', '2026-07-24', '00101'],
  ['Reservoir Visitor Path', 'F22', '03', '02', 132000, 50, '2026-08-31', '2027-02-12', '00007'],
  ['Ferry Landing Shelters', 'F24', '01', '02', 570000, 25, '2026-10-26', '2027-07-09', '12'],
  ['Robot Test Barn', 'F28', '01', '05', 1050000, 10, '2026-12-14', '2027-11-05', '12'],
  ['Flagship Store, Denver', 'F29', '04', '04', 345000, 50, '2026-09-28', '2027-02-19', '12'],
  ['Lakeview Clinic, Upper Floors', 'F31', '02', '03', 812000, 90, '2026-05-18', '2027-01-18', '00101'],
  ['Battery Hall 2', 'F34', '01', '01', 2980000, 25, '2026-11-09', '2027-09-03', '00118'],
  ['Fiddler Street Rehearsal Rooms', 'F36', '02', '04', 158000, 0, '2026-01-26', '2026-05-29', '12'],
  ['Clover Avenue Gym Acoustics', 'F43', '05', '01', 19500, 100, '2026-06-22', '2026-08-14', '00118'],
  ['Ropewalk Marina Offices', 'F46', '04', '04', 203000, 10, '2026-12-07', '2027-06-25', '12'],
  // Heard at a conference: nobody knows yet whose it will be, and when.
  ['Floating Library', '', '01', '04', null, 10, null, null, '12'],
  ['Museum of Bridges, Open Competition', '', '01', '02', 4100000, 25, '2026-11-23', '2027-05-07', '00007'],
  ['Fairground Masterplan', 'F13C1', '03', '02', 275000, 25, '2026-09-09', null, '00118'],
];

const details: Record<string, Row> = {
  P1: {
    Description: `<p>The <b>top two floors</b> become a garden that everybody may visit.</p>
<ul><li>two public elevators</li><li>a café for 60</li><li>shelter from the northeast wind</li></ul>
<p>Amara wants to show the city a model before the vote.</p>`,
    Supervisor: '1',
    Address1: '40 Harbor Row',
    PRWBS1: '2024-0090.00',
  },
  P3: { Description: '<p>A favor to Gustavo: one sketch, no fee.</p>' },
  P5: { Description: '<p>Same team as for stations 3 to 7, <i>if they are still speaking</i>.</p>' },
  P6: { Address1: '7 Chapel Hill', Supervisor: '00105' },
  P8: { Address1: '2100 Prairie Road', Address2: 'Lot 14', County: 'Dane' },
  P10: { Description: '<p>Fees &lt; $25,000 need no bid. Keep it there &amp; keep it simple.</p>' },
  P14: { Description: '<p>We give back the fee for the second irrigation drawing.</p>' },
  P25: { CustomCurrencyCode: 'EUR', BillingCurrencyCode: 'EUR', OppCurrencyCode: 'EUR' },
  P30: { Status: 'D' },
  P35: { Stage: '08', Description: '<p>The hall is next to a sawmill. We said no.</p>' },
};

const opportunityRow = withColumnsOf(recordKinds.Opportunities.row);

const stages: Record<number, string> = {
  0: '07',
  10: '01',
  25: '02',
  50: '03',
  75: '04',
  90: '05',
  100: '06',
};

/** The first day of a later month. */
function monthsAfter(date: string | null, months: number): string | null {
  if (!date) return null;
  const [year, month] = date.split('-').map(Number);
  return new Date(Date.UTC(year!, month! - 1 + months)).toISOString().slice(0, 19);
}

function buildOpportunity(pursuit: Pursuit, i: number): Row {
  const [Name, who, OpportunityType, Source, Revenue, Probability, opened, closes, Principal] = pursuit;
  const ClientID = who.split('C')[0] || null;
  const site = addresses.find(address => address.ClientID === ClientID);
  return opportunityRow({
    OpportunityID: `P${i + 1}`,
    ZQID: `Z${i + 1}`,
    Name,
    Opportunity: `P-${String(i + 1).padStart(4, '0')}`,
    Revenue,
    Probability,
    WeightedRevenue: Revenue && Math.round(Revenue * Probability) / 100,
    OpenDate: opened && `${opened}T00:00:00`,
    CloseDate: closes && `${closes}T00:00:00`,
    EstStartDate: monthsAfter(closes, 2),
    EstCompletionDate: monthsAfter(closes, 20),
    Stage: stages[Probability]!,
    OpportunityType,
    Source,
    Status: Probability % 100 ? 'A' : 'I',
    CustomCurrencyCode: 'USD',
    BillingCurrencyCode: 'USD',
    OppCurrencyCode: 'USD',
    Principal,
    ...offices[Principal],
    ClientID,
    ContactID: who === ClientID ? null : who || null,
    City: site?.City ?? null,
    State: site?.State ?? null,
    ZIP: site?.ZIP ?? null,
    Country: site?.Country ?? null,
    CreateUser: 'DEMO',
    CreateDate: `${opened ?? '2026-12-01'}T09:00:00`,
    ...details[`P${i + 1}`],
  });
}

export const opportunities: Row[] = pursuits.map(buildOpportunity);

const owner = { PrimaryInd: 'Y', Role: 'sysOwner', RoleDescription: null };

const linkClient = (OpportunityID: string, ClientID: string, more: Row): Row => ({
  PrimaryInd: 'N',
  ClientInd: 'Y',
  VendorInd: 'N',
  Address: '<Default>',
  RoleDescription: null,
  ClientID,
  OpportunityID,
  ...more,
});

export const opportunityClients: Row[] = [
  ...opportunities
    .filter(({ ClientID }) => ClientID)
    .map(({ OpportunityID, ClientID }) => linkClient(String(OpportunityID), String(ClientID), owner)),
  linkClient('P1', 'F11', { Role: 'ENG', ClientInd: 'N', VendorInd: 'Y' }),
  linkClient('P1', 'F9', { Role: 'FUND', RoleDescription: '<p>Pays for the <b>public</b> elevators</p>' }),
  linkClient('P5', 'F11', { Role: 'ENG', ClientInd: 'N', VendorInd: 'Y' }),
  linkClient('P8', 'F43', { Role: 'extPM', RoleDescription: 'Speaks for the school board' }),
  linkClient('P13', 'F34', { Role: '' }),
  linkClient('P24', 'F45', { Role: 'USER', RoleDescription: 'Would run the daycare' }),
];

const linkContact = (OpportunityID: string, ContactID: string, more: Row): Row => ({
  ContactID,
  OpportunityID,
  PrimaryInd: 'N',
  RoleDescription: null,
  ...more,
});

export const opportunityContacts: Row[] = [
  ...opportunities
    .filter(({ ContactID }) => ContactID)
    .map(({ OpportunityID, ContactID }) => linkContact(String(OpportunityID), String(ContactID), owner)),
  linkContact('P1', 'F1C2', { Role: 'TECH', RoleDescription: 'Knows what the old roof can carry' }),
  linkContact('P1', 'F9C1', { Role: 'DEC' }),
  linkContact('P1', 'F11C3', { Role: '' }),
  // Somebody of another client, whose building stands beside the station.
  linkContact('P4', 'F1C3', { Role: 'nextDoor', RoleDescription: 'Wants the noisy side to face the tracks' }),
  linkContact('P8', 'F4C3', { Role: 'DEC' }),
  linkContact('P38', 'C1', { Role: 'ADV', RoleDescription: 'Told us about it' }),
];

const teamRoles = { Principal: 'sysPR', ProjMgr: 'sysPM', Supervisor: 'sysSP' };

const linkEmployee = (OpportunityID: string, Employee: string, Role: string, description?: string): Row => ({
  OpportunityID,
  RecordID: `${OpportunityID}-${Employee}-${Role}`,
  Employee,
  Role,
  RoleDescription: description ?? null,
});

/** Most have a principal and a manager; P6 has a team of three. */
export const opportunityEmployees: Row[] = [
  ...opportunities.flatMap(opportunity =>
    Object.entries(teamRoles)
      .filter(([column]) => opportunity[column])
      .map(([column, role]) =>
        linkEmployee(String(opportunity.OpportunityID), String(opportunity[column]), role),
      ),
  ),
  linkEmployee('P1', '00125', 'DES', 'Renders the garden in <i>all four</i> seasons'),
  linkEmployee('P1', '12', 'WRITE'),
  linkEmployee('P2', '10', 'sysOwner'),
  linkEmployee('P8', '00120', 'extReview', 'Checks the classrooms'),
  linkEmployee('P12', '00101', ''),
  linkEmployee('P23', '00126', 'COST'),
];

const linkVendor = (OpportunityID: string, Vendor: string, Role: string, description?: string): Row => ({
  ...vendors.find(vendor => vendor.Vendor === Vendor),
  OpportunityID,
  Role,
  RoleDescription: description ?? null,
});

export const opportunityVendors: Row[] = [
  linkVendor('P1', 'V2', 'ENG', 'Lights the roof without waking the neighbors'),
  linkVendor('P1', 'V3', ''),
  linkVendor('P5', 'V5', 'ENG', 'Borings along the tracks'),
  linkVendor('P8', 'V1', 'ENG'),
  linkVendor('P26', 'V4', 'ENG'),
];
