import { contacts } from './people.ts';
import { type Row, withColumns } from './rows.ts';

type Employee = [id: string, first: string, last: string, title: string, org: string, middle?: string];

const team: Employee[] = [
  // The first ones were numbered without zeros: "1" is also how "10" and "12" begin.
  ['1', 'Rosalind', 'Achterberg', 'Founding Principal', 'BO:AR'],
  ['10', 'Desmond', 'Okafor', 'Principal', 'OA:AR'],
  ['12', 'Marguerite', 'Lavoie', 'Director of Business Development', 'BO:AR'],
  ['00007', 'Tomasz', 'Wrona', 'Principal', 'OA:AR'],
  ['00101', 'Ines', 'Halvorsen', 'Associate Principal', 'BO:AR'],
  ['00102', 'Bram', 'Oosterhuis', 'Project Architect', 'BO:AR'],
  ['00103', 'Sunita', 'Chaudhary', 'Project Architect', 'BO:HC'],
  ['00104', 'Callum', 'Fairweather', 'Designer', 'BO:AR'],
  ['00105', 'Noor', 'Haddad', 'Medical Planner', 'BO:HC'],
  ['00106', 'Everett', 'Stonebridge', 'Specification Writer', 'BO:AR', 'James'],
  ['00107', 'Yolanda', 'Quispe', 'Landscape Architect', 'BO:LA'],
  ['00108', 'Henrik', 'Lundgren', 'BIM Manager', 'BO:AR'],
  ['00109', 'Temperance', 'Holloway', 'Office Manager', 'BO:AR'],
  ['00110', 'Davit', 'Petrosyan', 'Structural Engineer', 'OA:EN'],
  ['00111', 'Mireille', 'Duchamp-Osei', 'Interior Designer', 'BO:HC'],
  ['00112', 'Arjun', 'Balakrishnan', 'Mechanical Engineer', 'OA:EN'],
  ['00113', 'Siobhán', 'Ní Bhriain', 'Project Manager', 'OA:AR'],
  ['00114', 'Lucius', 'Abernethy', 'Construction Administrator', 'OA:AR'],
  ['00115', 'Ximena', 'Carrasco', 'Urban Designer', 'OA:AR'],
  ['00116', 'Oskar', 'Lindahl', 'Acoustics Specialist', 'OA:EN'],
  ['00117', 'Patience', 'Mwangi', 'Marketing Coordinator', 'OA:AR'],
  ['00118', 'Leilani', 'Kahale', 'Senior Project Manager', 'MI:AR'],
  ['00119', 'Gideon', 'Marsh', 'Project Architect', 'MI:AR'],
  ['00120', 'Thandiwe', 'Nkosi', 'School Planner', 'MI:AR'],
  ['00121', 'Florian', 'Bachmeier', 'Façade Designer', 'MI:AR'],
  ['00122', 'Kaylee', 'Thunderhawk', 'Landscape Designer', 'BO:LA'],
  ['00123', 'Reza', 'Moradi', 'Electrical Engineer', 'OA:EN'],
  ['00124', 'Winifred', 'Ashby-Cole', 'Librarian', 'BO:AR'],
  ['00125', 'Jae-won', 'Seo', 'Visualization Artist', 'BO:AR'],
  ['00126', 'Amadou', 'Diallo', 'Cost Estimator', 'MI:AR'],
  ['00127', 'Petronella', 'Vries', 'Accountant', 'BO:AR'],
  ['00128', 'Caleb', 'Winterbourne', 'Intern', 'MI:AR'],
  ['00129', 'Isolde', 'Ferreira', 'Sustainability Lead', 'OA:EN'],
];

const employeeRow = withColumns(
  'Employee FirstName MiddleName LastName Title Org EMail WorkPhone MobilePhone Status',
);

export const employees: Row[] = team.map(([Employee, FirstName, LastName, Title, Org, middle], i) =>
  employeeRow({
    Employee,
    FirstName,
    MiddleName: middle ?? null,
    LastName,
    Title,
    Org,
    EMail: `${FirstName[0]}${LastName}@studio.example`
      .normalize('NFD')
      .replace(/[^\w@.-]/g, '')
      .toLowerCase(),
    WorkPhone: `(857) 555-01${String(i + 1).padStart(2, '0')}`,
    MobilePhone: i % 3 ? `(857) 555-01${i + 51}` : null,
    Status: 'A',
  }),
);

const organizationRow = withColumns(
  'Label1 label2 label3 Label4 Label5 Code1 Code2 Code3 Code4 Code5 Org OrgName Status',
);
const buildOrganization = (Org: string, OrgName: string, Status = 'A') => {
  const [Code1, Code2] = Org.split(':') as [string, string];
  return organizationRow({ Label1: 'Office', label2: 'Studio', Code1, Code2, Org, OrgName, Status });
};

export const organizations: Row[] = [
  buildOrganization('BO:AR', 'Boston Architecture'),
  buildOrganization('BO:HC', 'Boston Healthcare'),
  buildOrganization('BO:LA', 'Boston Landscape'),
  // The code was used before, and the back end sends both.
  buildOrganization('BO:LA', 'Boston Parks & Gardens', 'I'),
  buildOrganization('OA:AR', 'Oakland Architecture'),
  buildOrganization('OA:EN', 'Oakland Engineering'),
  buildOrganization('MI:AR', 'Minneapolis Architecture'),
  buildOrganization('MI:ID', 'Minneapolis Interiors', 'I'),
];

const vendorRow = withColumns('Vendor Name City State Address1 ZIP VEAddress');
const buildVendor = (
  Vendor: string,
  Name: string,
  Address1: string,
  City: string,
  State: string,
  ZIP: string,
) => vendorRow({ Vendor, Name, Address1, City, State, ZIP, VEAddress: 'Main Office' });

export const vendors: Row[] = [
  buildVendor('V1', 'Bluestem Civil Engineering', '510 Culvert Road', 'Madison', 'WI', '53704'),
  buildVendor('V2', 'Clearwell Lighting Design', '33 Lumen Street', 'Portland', 'OR', '97205'),
  buildVendor('V3', 'Plumb & Daughter Cost Consultants', '9 Abacus Row', 'Boston', 'MA', '02111'),
  buildVendor('V4', 'Hushwood Acoustics', '140 Quiet Lane', 'Berkeley', 'CA', '94704'),
  buildVendor('V5', 'Terrapin Geotechnical', '2 Core Sample Way', 'Norfolk', 'VA', '23504'),
  buildVendor('V6', 'Firebreak Code Consulting', '88 Exit Court', 'Chicago', 'IL', '60607'),
  buildVendor('V7', 'Signal Hill Wayfinding', '17 Arrow Street', 'Oakland', 'CA', '94612'),
  // The key of the one begins like the other's, which is the first by name.
  buildVendor('10', 'Zephyr Wind Testing', '10 Gust Street', 'Chicago', 'IL', '60607'),
  buildVendor('100', 'Acorn Arborists', '100 Oak Walk', 'Boston', 'MA', '02111'),
  buildVendor('V8', 'Copperline Kitchens', '260 Range Road', 'Providence', 'RI', '02905'),
];

const relationships = {
  '01': 'Client Manager',
  '02': 'Principal Contact',
  '03': 'Business Development',
};
const relate = (Employee: string, Relationship: keyof typeof relationships): Row => ({
  Employee,
  Relationship,
  RelationshipDesc: relationships[Relationship],
});

/** Who looks after which clients, and after their people. */
const managers = Object.entries({
  '00101': 'F1 F3 F5 F8 F10 F14 F16 F19 F20 F25',
  '00007': 'F2 F7 F9 F11 F15 F18 F22 F26',
  '00118': 'F4 F6 F12 F13 F21 F27',
  '12': 'F17 F28 F29 F30 F32 F38 F41',
  '00113': 'F24 F33 F34 F45 F51',
}).flatMap(([employee, ids]) =>
  ids.split(' ').map(ClientID => ({ ClientID, manager: relate(employee, '01') })),
);

export const clientEmployees: Row[] = [
  ...managers.map(({ ClientID, manager }) => ({ ...manager, ClientID })),
  { ...relate('1', '02'), ClientID: 'F1' },
  { ...relate('12', '03'), ClientID: 'F1' },
  { ...relate('10', '02'), ClientID: 'F2' },
  { ...relate('1', '02'), ClientID: 'F7' },
  { ...relate('00101', '03'), ClientID: 'F7' },
];

export const contactEmployees: Row[] = [
  ...managers.flatMap(({ ClientID, manager }) =>
    contacts
      .filter(row => row.ClientID === ClientID)
      .map(({ ContactID }) => ({ ...manager, ContactID: ContactID! })),
  ),
  { ...relate('12', '03'), ContactID: 'F16C1' },
  { ...relate('1', '02'), ContactID: 'F16C1' },
  { ...relate('00126', '02'), ContactID: 'C4' },
];
