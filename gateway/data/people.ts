import { recordKinds } from '../contract/records.ts';
import { addresses, clients } from './clients.ts';
import { type Row, withColumnsOf } from './rows.ts';

/** The services refuse every change of this one, and accept changes of the other with a word of warning. */
export const blockedContact = 'F18C2';
export const warnedContact = 'F16C1';

type Person = [first: string | null, last: string, title: string | null, more?: Row];

const inactive = { ContactStatus: 'I' };

const meetingNotes = `<p><b>Met at the Waterfront Symposium.</b> Grace runs the conversion of the old printing
works: 140 apartments, a daycare and a roof garden. She wants an architect on board before the summer.</p>
<p>What she will ask about:</p>
<ul><li>daylight in the deep floors</li><li>keeping the <i>sawtooth roof</i></li>
<li>who draws the kitchens</li></ul>
<p>She has read our <a href="https://www.ashgrove.example/printing-works">answer to the brief</a>
and liked the courtyard. The second stair still worries her.</p>
<p>Please don't call before noon: mornings are for the site.</p>`;

const drawingNotes =
  '<p>Wants plans at 1:50 &amp; details at 1:5, never on one sheet. Doors &lt; 90 cm go back to us unread, ' +
  'and so do stairs with risers &gt; 17 cm.</p>';

/** Copied from a web page together with what ran there. None of it may do anything in the app. */
const pastedPage = `<p>From the museum's page about her:</p>
<script>document.title = 'Changed by a note';</script>
<img src="portrait-missing.png" onerror="document.title = 'Changed by a note'">
<p>Builds exhibits that children can't break.
<a href="javascript:document.title='Changed by a note'">More</a></p>`;

/** By client. */
const people: Record<string, Person[]> = {
  F1: [
    ['Amara', 'Okonkwo', 'Director of Development'],
    ['Sean', "O'Dwyer", 'Construction Manager', { PreferredName: 'Shay' }],
    ['Mei-Ling', 'Tsai', 'Asset Manager'],
    ['Gustavo', 'Pereira', 'Leasing Manager'],
    ['Hannah', 'Whitcombe', 'Counsel', inactive],
  ],
  F2: [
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
  F3: [
    ['Miriam', 'Adler', 'Vice President, Facilities', { Salutation: 'Dr.' }],
    ['Femi', 'Adeyemi', 'Director of Capital Projects'],
    ['Kirsten', 'Dahl', 'Clinical Planner'],
    ['Paolo', 'Santangelo', 'Chief Nursing Officer'],
    ['Ruth', 'Abernathy', 'Infection Control', inactive],
  ],
  F4: [
    ['Joyce', 'Lindqvist', 'Superintendent'],
    ['Marcus', 'Tillman', 'Facilities Director'],
    ['Pa Houa', 'Vang', 'Board Member'],
    ['Ignacio', 'Robles', 'Business Manager'],
  ],
  F5: [
    ['Juniper', 'Castellanos', 'Founder'],
    ['Mårten', 'Åkesson', 'Interior Designer'],
    ['Anaïs', 'Lefèvre', 'Brand & Signage'],
    ['Dmitri', 'Volkov', 'Lighting Designer'],
  ],
  F6: [
    ['Beatrix', 'van der Meer', 'Owner'],
    ['Tomás', 'Arrieta', 'Cellar Master'],
    ['Grace', 'Kim', 'Events Manager'],
  ],
  F7: [
    ['Eleanor', 'Brightwater', 'University Architect'],
    ['Yusuf', 'Demir', 'Director of Laboratories', { Salutation: 'Prof.' }],
    ['Chidinma', 'Eze', 'Campus Planner'],
    ['Walter', 'Grünwald', 'Energy Manager'],
    ['Aisha', 'Rahman', 'Project Manager, Housing'],
    ['Noah', 'Feldstein', 'Dean of Libraries', inactive],
  ],
  F8: [
    ['Consuelo', 'Baca', 'Executive Director'],
    ['Delbert', 'Yazzie', 'Community Liaison'],
    ['Priya', 'Raman', 'Grants Manager'],
    ['Owen', 'Gallagher', 'Site Superintendent'],
  ],
  F9: [
    ['Ingrid', 'Solberg', 'Chair'],
    ['Abdi', 'Warsame', 'Vice Chair'],
    ['Theodore', 'Pappas', 'Clerk of the Works'],
    ['Mai', 'Xiong', 'Public Art Coordinator'],
  ],
  F10: [
    ['Naomi', 'Perlman', 'Managing Partner'],
    ['Rafael', 'Guerrero', 'Partner'],
    ['Xiomara', 'Delgado', 'Acquisitions'],
    ['Siddharth', 'Kulkarni', 'Analyst'],
    ['Colette', 'Marchetti', 'Office Manager'],
  ],
  F11: [
    ['Haruto', 'Nakagawa', 'Principal'],
    ['Agnieszka', 'Żukowska', 'Senior Engineer'],
    ['Liam', 'Blackwood', 'Façade Engineer'],
    ['Fatima', 'Benali', 'Seismic Specialist'],
    ['Emil', 'Novák', 'BIM Manager', inactive],
  ],
  F12: [
    ['Augusta', 'Delacroix', 'Head of Design'],
    ['Isaiah', 'Merriweather', 'Regional Manager'],
    ['Oksana', 'Bondarenko', 'Purchasing'],
    ['Vikram', 'Sethi', 'Technical Services'],
  ],
  F13: [
    ['Clementine', 'Ashdown', 'Parks Director'],
    ['Joaquín', 'Etxeberria', 'Landscape Architect'],
    ['Tallulah', 'Pinetree', 'Trails Planner'],
  ],
  F14: [
    ['Anneliese', 'Vogt', 'Head of Engineering'],
    ['Darnell', 'Hughes', 'Cleanroom Manager'],
    ['Shirin', 'Farahani', 'Validation Lead'],
    ['Matteo', 'Ricciardi', 'Environmental Health and Safety'],
    ['Zodwa', 'Mthembu', null],
  ],
  F15: [
    ['Bernadette', 'Fontaine', 'Port Director'],
    ['Cuong', 'Trần', 'Harbor Engineer'],
    ['Ezekiel', 'Stone', 'Security'],
    [null, 'Suryani', 'Terminal Planner'],
  ],
  F16: [['Grace', 'Kim', 'Development Manager', { Memo: meetingNotes }]],
  F17: [
    [
      'Jürgen',
      'Weiß',
      'Architekt',
      { Phone: '+49 (30) 123-45', CellPhone: null, EMail: 'weiss@lindenhof.example', Memo: drawingNotes },
    ],
  ],
  F18: [
    ['Philippa', 'Oyelaran', 'Head of Exhibits', { Memo: pastedPage }],
    [
      'Cornelius',
      'Thackerby',
      'General Counsel',
      { Address1: '118 Funicular Street', City: 'Pittsburgh', State: 'PA', ZIP: '15211', Country: 'US' },
    ],
  ],
};

/** People without a client: nothing but what stood on their card. */
const others: Person[] = [
  ['Wilhelmina', 'Hargreaves', 'Architectural Photographer', { CellPhone: '(415) 555-0171' }],
  ['Kofi', 'Boateng', null, { EMail: 'kofi.boateng@mail.example' }],
  // The third of her name. Taken as it is, her e-mail address would send copies to others.
  [
    'Grace',
    'Kim',
    'Model Maker',
    { Address2: '22 Lantern Street, Unit 4', EMail: 'grace@models.example?bcc=everybody@models.example' },
  ],
  // Works for a vendor. The notes only look empty.
  [
    'Horatio',
    'Plumb',
    'Estimator',
    { Type: 'V', Vendor: 'V3', VEAddress: 'Main Office', Phone: '(617) 555-0193', Memo: '&nbsp;' },
  ],
];

const contactRow = withColumnsOf(recordKinds.Contacts.row);

const buildContact = (ContactID: string, [FirstName, LastName, Title, more]: Person, atWork: Row = {}) =>
  contactRow({
    ContactID,
    Type: 'C',
    FirstName,
    LastName,
    Title,
    ContactStatus: 'A',
    CreateUser: 'DEMO',
    CreateDate: '2024-03-01T09:00:00',
    ...atWork,
    ...more,
  });

/** "Pa Houa Vang" gets pahoua.vang@..., without the accents that mail addresses don't take. */
const toMailName = (name: string) =>
  name
    .normalize('NFD')
    .replace(/[^a-z]/gi, '')
    .toLowerCase();

function buildContactsOf([ClientID, persons]: [string, Person[]]): Row[] {
  const client = clients.find(row => row.ClientID === ClientID);
  const office = addresses.find(row => row.ClientID === ClientID);
  const domain = String(client?.WebSite).replace('www.', '');
  // The firm's own number ends in 0100, and its people have the next ones.
  const phone = (line: number) => String(office?.Phone).replace(/00$/, String(line).padStart(2, '0'));
  return persons.map((person, i) => {
    const names = [person[0], person[1]].map(name => toMailName(name ?? '')).filter(Boolean);
    return buildContact(`${ClientID}C${i + 1}`, person, {
      ClientID,
      CLAddress: '<Default>',
      Phone: phone(i + 1),
      CellPhone: i % 2 ? null : phone(i + 51),
      EMail: `${names.join('.')}@${domain}`,
      PrimaryInd: i === 0 ? 'Y' : 'N',
    });
  });
}

export const contacts: Row[] = [
  ...Object.entries(people).flatMap(buildContactsOf),
  ...others.map((person, i) => buildContact(`C${i + 1}`, person)),
];
