import { type Row, withColumns } from './rows.ts';

type Project = [
  number: string,
  name: string,
  client: string,
  /** The client's person for the project, by number. */
  contact: number | null,
  cost: number | null,
  more?: Row,
];

const dormant = { prStatus: 'I' };
const closed = { prStatus: 'D' };

const list: Project[] = [
  ['2017-0033.00', 'Harbor Row Warehouse Conversion', 'F1', 2, 4180250, closed],
  ['2018-0012.00', 'Reading Room Restoration', 'F27', null, 312400, closed],
  ['2018-0058.00', 'Maple Avenue Elementary School', 'F4', 2, 2960000, closed],
  ['2019-0007.00', 'Chapel Hill Wing, Emergency Department', 'F3', 2, 7415300.5, closed],
  ['2019-0041.00', 'Vault & Teller Hall', 'F25', null, 98000, closed],
  ['2019-0076.00', 'Visitor Center at the Ledge', 'F26', null, 0, dormant],
  ['2020-0015.00', 'Terminal Street Station', 'F2', 5, 12840000],
  ['2020-0016.00', 'Terminal Street Station: Bus Plaza', 'F2', 2, 1920500],
  ['2020-0049.00', 'Barrel Cave and Tasting Room', 'F6', 1, 640000, closed],
  ['2021-0003.00', 'Live Oak Court Hotel', 'F12', 1, 3350000, closed],
  ['2021-0028.00', 'Undergraduate Laboratories', 'F7', 2, 9100000],
  ['2021-0029.00', 'Undergraduate Laboratories: Greenhouse', 'F7', 2, 415000],
  ['2021-0064.00', 'Cottonwood Way Apartments, Phase 1', 'F8', 1, 2275000, closed],
  ['2022-0009.00', 'Assembly Square Masterplan', 'F9', 1, 530000],
  ['2022-0010.00', 'Council Chamber', 'F9', 3, 1480000],
  ['2022-0037.00', 'Cleanroom Suite 4', 'F14', 2, 2209999.99],
  ['2022-0052.00', 'Riverbend Boathouse', 'F13', 2, 385000, closed],
  ['2022-0081.00', 'Eastern Extension, Stations 3 to 7', 'F2', 1, 28600000],
  // Two that a client works on for another one.
  [
    '2022-0082.00',
    'Eastern Extension, Canopies',
    'F11',
    1,
    1150000,
    { PRClientID: 'F2', ClientInd: 'N', VendorInd: 'Y' },
  ],
  [
    '2023-0004.00',
    'Library Roof Study',
    'F11',
    2,
    42000,
    { PRClientID: 'F7', ClientInd: 'N', VendorInd: 'Y' },
  ],
  ['2023-0018.00', 'Foundry Lane <Studio>', 'F5', 1, 86500],
  ['2023-0031.00', 'Orchard Mews Lofts', 'F10', 2, 1725000],
  ['2023-0045.00', 'Cottonwood Way Apartments, Phase 2', 'F8', 4, 2410000],
  ['2023-0059.00', 'Pier Road Operations Center', 'F15', 2, 5080000],
  ['2023-0060.00', 'Breakwater Terminal', 'F24', null, 3900000, { ProjectCurrencyCode: 'CAD' }],
  ['2023-0077.00', 'Magnolia Passage Dining Room', 'F20', null, 268000, dormant],
  ['2024-0005.00', 'Maternity Ward Renewal', 'F3', 3, 3145000],
  ['2024-0022.00', 'Courtyard Offices', 'F17', 1, 1890000, { ProjectCurrencyCode: 'EUR' }],
  ['2024-0036.00', 'Middle School Gymnasium', 'F4', 4, 1360000],
  ['2024-0048.00', 'Planetarium Dome', 'F18', 1, 2750000],
  ['2024-0063.00', 'Seed House', 'F21', null, 154000],
  ['2024-0090.00', 'Quay Tower', 'F1', 1, 16250000],
  ['2024-0091.00', 'Quay Tower: Lobby Art', 'F1', 3, null],
  ['2024-0117.00', 'Student Housing at College Green', 'F7', 5, 11300000],
  ['2025-0002.00', 'Printing Works Apartments', 'F16', 1, 75000],
  ['2025-0014.00', 'Clinic at Lakeview Terrace', 'F31', null, 920000],
  ['2025-0025.00', 'Marsh Road Land Survey', 'F40', null, 31000],
  ['2025-0038.00', 'Granary Street Market Hall', 'F42', null, 1040000],
  ['2025-0051.00', 'Trailhead Shelters', 'F13', 3, 212000],
  ['2025-0066.00', 'Boston Office, Our Own Renovation', '', null, 180000],
];

const projectRow = withColumns(
  `WBS1 WBS2 WBS3 Name ClientID PRClientID ContactID ClientInd VendorInd PrimaryInd
  Role RoleDescription prStatus ProjectCurrencyCode CostAmt`,
);

export const projects: Row[] = list.map(([WBS1, Name, client, contact, CostAmt, more]) =>
  projectRow({
    WBS1,
    WBS2: ' ',
    WBS3: ' ',
    Name,
    ClientID: client || null,
    PRClientID: client || null,
    ContactID: contact && `${client}C${contact}`,
    ClientInd: 'Y',
    VendorInd: 'N',
    PrimaryInd: 'Y',
    Role: 'sysOwner',
    RoleDescription: 'Owner',
    prStatus: 'A',
    ProjectCurrencyCode: 'USD',
    CostAmt,
    ...more,
  }),
);
