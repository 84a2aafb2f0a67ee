/** A row as the back end sends it. A column without a value is null. */
export interface Row {
  [column: string]: string | null | Row[];
}

type Person = [first: string | null, last: string, title: string | null, more?: Row];

interface Client {
  name: string;
  domain: string;
  /** City, state, ZIP and the street address. */
  place: [city: string, state: string, zip: string, street: string];
  /** Only numbers 555-0100 to 555-0199 are given out: nobody has those. */
  areaCode: number;
  /** The employee who looks after the client. */
  employee: string;
  people: Person[];
}

const inactive = { ContactStatus: 'I' };

const clients: Client[] = [
  {
    name: 'Alder & Quay Development',
    domain: 'alderquay.example',
    place: ['Boston', 'MA', '02110', '40 Harbor Row'],
    areaCode: 617,
    employee: '00101',
    people: [
      ['Amara', 'Okonkwo', 'Director of Development'],
      ['Sean', "O'Dwyer", 'Construction Manager', { PreferredName: 'Shay' }],
      ['Mei-Ling', 'Tsai', 'Asset Manager'],
      ['Gustavo', 'Pereira', 'Leasing Manager'],
      ['Hannah', 'Whitcombe', 'Counsel', inactive],
    ],
  },
  {
    name: 'Bay Crossing Transit Authority',
    domain: 'baycrossing.example',
    place: ['Oakland', 'CA', '94607', '1200 Terminal Street'],
    areaCode: 510,
    employee: '00007',
    people: [
      ['Rajesh', 'Venkataraman', 'Chief Engineer'],
      ['Dolores', 'Ibarra', 'Program Manager, Stations'],
      ['Kwame', 'Asante', 'Procurement Officer'],
      [
        'Bartholomew',
        'Featherstonehaugh-Montgomery',
        'Deputy Assistant Director for Accessibility, Wayfinding and Passenger Amenities on the Eastern Extension',
      ],
      ['Linh', 'Nguyễn', 'Station Architect', { MiddleName: 'Thị' }],
    ],
  },
  {
    name: "St. Brannoc's Hospital",
    domain: 'stbrannocs.example',
    place: ['Providence', 'RI', '02903', '7 Chapel Hill'],
    areaCode: 401,
    employee: '00101',
    people: [
      ['Miriam', 'Adler', 'Vice President, Facilities', { Salutation: 'Dr.' }],
      ['Femi', 'Adeyemi', 'Director of Capital Projects'],
      ['Kirsten', 'Dahl', 'Clinical Planner'],
      ['Paolo', 'Santangelo', 'Chief Nursing Officer'],
      ['Ruth', 'Abernathy', 'Infection Control', inactive],
    ],
  },
  {
    name: 'Cedar Hollow School District',
    domain: 'cedarhollow.example',
    place: ['Madison', 'WI', '53703', '315 Maple Avenue'],
    areaCode: 608,
    employee: '00118',
    people: [
      ['Joyce', 'Lindqvist', 'Superintendent'],
      ['Marcus', 'Tillman', 'Facilities Director'],
      ['Pa Houa', 'Vang', 'Board Member'],
      ['Ignacio', 'Robles', 'Business Manager'],
    ],
  },
  {
    name: 'Studio <b>Bold</b>',
    domain: 'studiobold.example',
    place: ['Portland', 'OR', '97209', '88 Foundry Lane'],
    areaCode: 503,
    employee: '00101',
    people: [
      ['Juniper', 'Castellanos', 'Founder'],
      ['Mårten', 'Åkesson', 'Interior Designer'],
      ['Anaïs', 'Lefèvre', 'Brand <i>and</i> Signage'],
      ['Dmitri', 'Volkov', 'Lighting Designer'],
    ],
  },
  {
    name: 'Kestrel Ridge Winery',
    domain: 'kestrelridge.example',
    place: ['Napa', 'CA', '94558', '2900 Quarry Road'],
    areaCode: 707,
    employee: '00118',
    people: [
      ['Beatrix', 'van der Meer', 'Owner'],
      ['Tomás', 'Arrieta', 'Cellar Master'],
      ['Grace', 'Kim', 'Events Manager'],
    ],
  },
  {
    name: 'Larkspur University',
    domain: 'larkspur.example',
    place: ['Ann Arbor', 'MI', '48104', '1 College Green'],
    areaCode: 734,
    employee: '00007',
    people: [
      ['Eleanor', 'Brightwater', 'University Architect'],
      ['Yusuf', 'Demir', 'Director of Laboratories', { Salutation: 'Prof.' }],
      ['Chidinma', 'Eze', 'Campus Planner'],
      ['Walter', 'Grünwald', 'Energy Manager'],
      ['Aisha', 'Rahman', 'Project Manager, Housing'],
      ['Noah', 'Feldstein', 'Dean of Libraries', inactive],
    ],
  },
  {
    name: 'Mesa Verde Housing Trust',
    domain: 'mesaverdehousing.example',
    place: ['Albuquerque', 'NM', '87102', '560 Cottonwood Way'],
    areaCode: 505,
    employee: '00101',
    people: [
      ['Consuelo', 'Baca', 'Executive Director'],
      ['Delbert', 'Yazzie', 'Community Liaison'],
      ['Priya', 'Raman', 'Grants Manager'],
      ['Owen', 'Gallagher', 'Site Superintendent'],
    ],
  },
  {
    name: 'Northgate Civic Center Commission',
    domain: 'northgatecivic.example',
    place: ['Minneapolis', 'MN', '55401', '200 Assembly Square'],
    areaCode: 612,
    employee: '00007',
    people: [
      ['Ingrid', 'Solberg', 'Chair'],
      ['Abdi', 'Warsame', 'Vice Chair'],
      ['Theodore', 'Pappas', 'Clerk of the Works'],
      ['Mai', 'Xiong', 'Public Art Coordinator'],
    ],
  },
  {
    name: 'Orchard Street Partners',
    domain: 'orchardstreet.example',
    place: ['New York', 'NY', '10002', '19 Orchard Mews'],
    areaCode: 212,
    employee: '00101',
    people: [
      ['Naomi', 'Perlman', 'Managing Partner'],
      ['Rafael', 'Guerrero', 'Partner'],
      ['Xiomara', 'Delgado', 'Acquisitions'],
      ['Siddharth', 'Kulkarni', 'Analyst'],
      ['Colette', 'Marchetti', 'Office Manager'],
    ],
  },
  {
    name: 'Pike & Larch Structural Engineers',
    domain: 'pikelarch.example',
    place: ['Seattle', 'WA', '98101', '77 Ferry Street'],
    areaCode: 206,
    employee: '00007',
    people: [
      ['Haruto', 'Nakagawa', 'Principal'],
      ['Agnieszka', 'Żukowska', 'Senior Engineer'],
      ['Liam', 'Blackwood', 'Façade Engineer'],
      ['Fatima', 'Benali', 'Seismic Specialist'],
      ['Emil', 'Novák', 'BIM Manager', inactive],
    ],
  },
  {
    name: 'Quillfeather Hotels',
    domain: 'quillfeather.example',
    place: ['Savannah', 'GA', '31401', '14 Live Oak Court'],
    areaCode: 912,
    employee: '00118',
    people: [
      ['Augusta', 'Delacroix', 'Head of Design'],
      ['Isaiah', 'Merriweather', 'Regional Manager'],
      ['Oksana', 'Bondarenko', 'Purchasing'],
      ['Vikram', 'Sethi', 'Technical Services'],
    ],
  },
  {
    name: 'Redwater County Parks',
    domain: 'redwaterparks.example',
    place: ['Boise', 'ID', '83702', '3 Riverbend Drive'],
    areaCode: 208,
    employee: '00118',
    people: [
      ['Clementine', 'Ashdown', 'Parks Director'],
      ['Joaquín', 'Etxeberria', 'Landscape Architect'],
      ['Tallulah', 'Pinetree', 'Trails Planner'],
    ],
  },
  {
    name: 'Silverline Biologics',
    domain: 'silverlinebio.example',
    place: ['Durham', 'NC', '27701', '650 Research Loop'],
    areaCode: 919,
    employee: '00101',
    people: [
      ['Anneliese', 'Vogt', 'Head of Engineering'],
      ['Darnell', 'Hughes', 'Cleanroom Manager'],
      ['Shirin', 'Farahani', 'Validation Lead'],
      ['Matteo', 'Ricciardi', 'Environmental Health and Safety'],
      ['Zodwa', 'Mthembu', null],
    ],
  },
  {
    name: 'Tidewater Port Authority',
    domain: 'tidewaterport.example',
    place: ['Norfolk', 'VA', '23510', '9 Pier Road'],
    areaCode: 757,
    employee: '00007',
    people: [
      ['Bernadette', 'Fontaine', 'Port Director'],
      ['Cuong', 'Trần', 'Harbor Engineer'],
      ['Ezekiel', 'Stone', 'Security'],
      [null, 'Suryani', 'Terminal Planner'],
    ],
  },
];

/** People without a firm: nothing but what stood on their card. */
const others: Person[] = [
  ['Wilhelmina', 'Hargreaves', 'Architectural Photographer', { CellPhone: '(415) 555-0171' }],
  ['Kofi', 'Boateng', null, { EMail: 'kofi.boateng@mail.example' }],
];

const columns = [
  'ContactID ClientID Company CLAddress Vendor VendorName VEAddress Type',
  'LastName FirstName MiddleName Salutation Suffix Title PreferredName Addressee',
  'Address1 Address2 Address3 Address4 City State ZIP Country',
  'Phone Fax Pager CellPhone HomePhone EMail',
  'PhoneFormat FaxFormat PagerFormat CellPhoneFormat HomePhoneFormat',
  'Memo MailingAddress Billing PrimaryInd ContactStatus',
  'CreateUser CreateDate ModUser ModDate CustomCurrencyCode Source',
];
const blank: Row = Object.fromEntries(columns.flatMap(line => line.split(' ')).map(name => [name, null]));

function buildContact(ContactID: string, [FirstName, LastName, Title, more]: Person): Row {
  return {
    ...blank,
    ContactID,
    Type: 'C',
    FirstName,
    LastName,
    Title,
    MailingAddress: 'N',
    Billing: 'N',
    PrimaryInd: 'N',
    ContactStatus: 'A',
    CreateUser: 'DEMO',
    CreateDate: '2024-03-01T09:00:00',
    CLAddressRow: [],
    EMContactAssocRow: [],
    ...more,
  };
}

/** "Pa Houa Vang" gets pahoua.vang@..., without the accents that mail addresses don't take. */
const toMailName = (name: string) =>
  name
    .normalize('NFD')
    .replace(/[^a-z]/gi, '')
    .toLowerCase();

function buildContactsOf(client: Client, index: number): Row[] {
  const ClientID = `F${index + 1}`;
  const [City, State, ZIP, Address1] = client.place;
  const phone = (line: number) => `(${client.areaCode}) 555-01${String(line).padStart(2, '0')}`;
  const address: Row = {
    ClientID,
    CLAddressID: `${ClientID}A1`,
    Address: '<Default>',
    Address1,
    City,
    State,
    ZIP,
    Country: 'US',
    Phone: phone(0),
    PrimaryInd: 'Y',
  };
  return client.people.map((person, i) => {
    const [first, last] = person;
    const ContactID = `${ClientID}C${i + 1}`;
    return {
      ...buildContact(ContactID, person),
      ClientID,
      Company: client.name,
      CLAddress: '<Default>',
      Phone: phone(i + 1),
      CellPhone: i % 2 ? null : phone(i + 51),
      EMail: `${[first, last]
        .map(name => toMailName(name ?? ''))
        .filter(Boolean)
        .join('.')}@${client.domain}`,
      PrimaryInd: i === 0 ? 'Y' : 'N',
      CLAddressRow: [address],
      EMContactAssocRow: [
        { ContactID, Employee: client.employee, Relationship: '01', RelationshipDesc: 'Client Manager' },
      ],
    };
  });
}

export const contacts: Row[] = [
  ...clients.flatMap(buildContactsOf),
  ...others.map((person, i) => buildContact(`C${i + 1}`, person)),
];
