import { recordKinds } from '../contract/records.ts';
import { type Row, withColumnsOf } from './rows.ts';

/** The services refuse every change of this one, and accept changes of the other with a word of warning. */
export const blockedClient = 'F19';
export const warnedClient = 'F20';

type Firm = [
  name: string,
  /** "01" is private, "02" public, "03" a charity or school. */
  type: string,
  /** Its domain, without the ".example". */
  site: string,
  /** Its address, unless that is an unusual one. Nobody has the numbers 555-0100 to 555-0199. */
  areaCode?: number,
  street?: string,
  place?: string,
];

/** The first is F1, and so on. Exactly 25 are called "Partners": a search for them fills one page. */
const firms: Firm[] = [
  ['Alder & Quay Development', '01', 'alderquay', 617, '40 Harbor Row', 'Boston, MA 02110'],
  ['Bay Crossing Transit Authority', '02', 'baycrossing', 510, '1200 Terminal Street', 'Oakland, CA 94607'],
  ["St. Brannoc's Hospital", '03', 'stbrannocs', 401, '7 Chapel Hill', 'Providence, RI 02903'],
  ['Cedar Hollow School District', '02', 'cedarhollow', 608, '315 Maple Avenue', 'Madison, WI 53703'],
  ['Studio <Bold>', '01', 'studiobold', 503, '88 Foundry Lane', 'Portland, OR 97209'],
  ['Kestrel Ridge Winery', '01', 'kestrelridge', 707, '2900 Quarry Road', 'Napa, CA 94558'],
  ['Larkspur University', '03', 'larkspur', 734, '1 College Green', 'Ann Arbor, MI 48104'],
  ['Mesa Verde Housing Trust', '03', 'mesaverdehousing', 505, '560 Cottonwood Way', 'Albuquerque, NM 87102'],
  [
    'Northgate Civic Center Commission',
    '02',
    'northgatecivic',
    612,
    '200 Assembly Square',
    'Minneapolis, MN 55401',
  ],
  ['Orchard Street Partners', '01', 'orchardstreet', 212, '19 Orchard Mews', 'New York, NY 10002'],
  ['Pike & Larch Structural Engineers', '01', 'pikelarch', 206, '77 Ferry Street', 'Seattle, WA 98101'],
  ['Quillfeather Hotels', '01', 'quillfeather', 912, '14 Live Oak Court', 'Savannah, GA 31401'],
  ['Redwater County Parks', '02', 'redwaterparks', 208, '3 Riverbend Drive', 'Boise, ID 83702'],
  ['Silverline Biologics', '01', 'silverlinebio', 919, '650 Research Loop', 'Durham, NC 27701'],
  ['Tidewater Port Authority', '02', 'tidewaterport', 757, '9 Pier Road', 'Norfolk, VA 23510'],

  ['Ashgrove Partners', '01', 'ashgrove', 215, '31 Printers Alley', 'Philadelphia, PA 19106'],
  ['Lindenhof Partners', '01', 'lindenhof'],
  ['Bellwether Museum of Science', '03', 'bellwether', 412, '5 Observatory Hill', 'Pittsburgh, PA 15214'],
  ['Lockhart Workflow Consulting', '01', 'lockhart', 312, '410 Canal Court', 'Chicago, IL 60606'],
  ['Gilded Lily Restaurants', '01', 'gildedlily', 504, '62 Magnolia Passage', 'New Orleans, LA 70130'],
  ['Thistle & Thorn Nurseries', '01', 'thistlethorn', 802, '900 Greenhouse Road', 'Burlington, VT 05401'],
  ['Ember Falls Water District', '02', 'emberfalls'],
  ['Driftwood Traveling Theater', '03', 'driftwood'],
  ['Saltspray Ferries', '01', 'saltspray'],
  ['Old Mill Savings Bank', '01', 'oldmill', 203, '1 Millrace Lane', 'New Haven, CT 06510'],
  ['Granite Arch Quarries', '01', 'granitearch', 603, '70 Ledge Road', 'Concord, NH 03301'],
  ['Hazelwick Public Library', '02', 'hazelwick', 518, '12 Reading Row', 'Albany, NY 12207'],
  ['Ninefold Robotics', '01', 'ninefold', 512, '2400 Solder Street', 'Austin, TX 78702'],
  ['Summit & Vale Outfitters', '01', 'summitvale', 303, '18 Switchback Way', 'Denver, CO 80202'],

  ['Abbey Lane Partners', '01', 'abbeylane', 617, '8 Abbey Lane', 'Boston, MA 02116'],
  ['Birchgate Health Partners', '03', 'birchgate', 414, '77 Lakeview Terrace', 'Milwaukee, WI 53202'],
  ['Coppermoor Capital Partners', '01', 'coppermoor', 212, '300 Exchange Walk', 'New York, NY 10005'],
  ['Dovetail Building Partners', '01', 'dovetail', 503, '45 Joinery Street', 'Portland, OR 97214'],
  ['Eastlight Energy Partners', '01', 'eastlight', 713, '1600 Turbine Road', 'Houston, TX 77002'],
  ['Fernhill Senior Living Partners', '01', 'fernhill', 602, '21 Palo Verde Lane', 'Phoenix, AZ 85004'],
  ['Goldfinch Arts Partners', '03', 'goldfinch', 615, '90 Fiddler Street', 'Nashville, TN 37203'],
  ['Hollis & Wren Partners', '01', 'holliswren', 404, '550 Peachtree Mews', 'Atlanta, GA 30308'],
  [
    'Ironbridge Infrastructure Partners',
    '01',
    'ironbridge',
    412,
    '3 Rolling Mill Way',
    'Pittsburgh, PA 15222',
  ],
  ['Juniper Flats Housing Partners', '03', 'juniperflats', 505, '14 Arroyo Court', 'Santa Fe, NM 87501'],
  ['Kingfisher Land Partners', '01', 'kingfisher', 904, '700 Marsh Road', 'Jacksonville, FL 32202'],
  ['Lanternwood Partners', '01', 'lanternwood', 206, '27 Lamplighter Hill', 'Seattle, WA 98109'],
  ['Millstone Retail Partners', '01', 'millstone', 614, '61 Granary Street', 'Columbus, OH 43215'],
  ['Newmeadow School Partners', '03', 'newmeadow', 651, '400 Clover Avenue', 'Saint Paul, MN 55102'],
  ['Oxbow River Partners', '02', 'oxbowriver', 901, '2 Levee Street', 'Memphis, TN 38103'],
  ['Pinwheel Early Learning Partners', '03', 'pinwheel', 916, '88 Sycamore Way', 'Sacramento, CA 95814'],
  ['Quarterdeck Marina Partners', '01', 'quarterdeck', 410, '15 Ropewalk', 'Annapolis, MD 21401'],
  ['Rookery Row Partners', '01', 'rookeryrow', 312, '209 Rookery Row', 'Chicago, IL 60604'],
  ['Stonecrop Partners', '01', 'stonecrop', 801, '1100 Saltbush Drive', 'Salt Lake City, UT 84101'],
  ['Tamarack Timber Partners', '01', 'tamarack', 218, '36 Sawyer Street', 'Duluth, MN 55802'],
  ['Umberfield Partners', '01', 'umberfield', 816, '640 Stockyard Lane', 'Kansas City, MO 64102'],
  ['Verity Laboratory Partners', '01', 'veritylab', 858, '9500 Beaker Court', 'San Diego, CA 92121'],
];

const details: Record<string, Row> = {
  F3: {
    Memo: '<p>Every visit to a ward starts at the <b>infection control</b> desk. Allow half an hour.</p>',
  },
  F7: { PriorWork: 'Y', Recommend: 'Y' },
  F11: { VendorInd: 'Y', SmallBusiness: 'Y' },
  F20: { Memo: '<p>Pays late, but pays. Ask accounting before starting the next restaurant.</p>' },
  F23: { CurrentStatus: 'Prospect' },
  F25: { Status: 'I', CurrentStatus: 'Former' },
  F26: { Status: 'D', CurrentStatus: 'Former' },
  F27: { Status: 'I', CurrentStatus: 'Former', Memo: '<p>Now part of the county system.</p>' },
  F28: { CurrentStatus: 'Prospect' },
  F29: { CurrentStatus: 'Prospect', WomanOwned: 'Y' },
  F33: { SmallBusiness: 'Y', VetOwnedSmallBusiness: 'Y' },
  F46: { CurrentStatus: 'Prospect' },
};

const created = { CreateUser: 'DEMO', CreateDate: '2024-03-01T09:00:00' };

const clientRow = withColumnsOf(recordKinds.Clients.row);

export const clients: Row[] = firms.map(([Name, Type, site], i) =>
  clientRow({
    ...created,
    ClientID: `F${i + 1}`,
    Client: String(i + 1).padStart(6, '0'),
    Name,
    Type,
    Status: 'A',
    CurrentStatus: 'Active',
    WebSite: `www.${site}.example`,
    ClientInd: 'Y',
    ...details[`F${i + 1}`],
  }),
);

const addressColumns = withColumnsOf(recordKinds.CLAddress.row);
const addressRow = (ClientID: string, number: number, values: Row) =>
  addressColumns({
    ...created,
    ClientID,
    CLAddressID: `${ClientID}A${number}`,
    Address: '<Default>',
    Country: 'US',
    ...values,
  });

const usualAddresses = firms.flatMap(([, , , areaCode, Address1 = null, place], i): Row[] => {
  const [, City, State, ZIP] = place?.match(/^(.+), (..) (\d+)$/) ?? [];
  if (!City || !State || !ZIP) return [];
  const Phone = `(${areaCode}) 555-0100`;
  return [addressRow(`F${i + 1}`, 1, { Address1, City, State, ZIP, Phone, PrimaryInd: 'Y' })];
});

const annArbor = { City: 'Ann Arbor', State: 'MI' };
const burlington = { City: 'Burlington', State: 'VT', ZIP: '05401' };
const emberFalls = { City: 'Ember Falls', State: 'MT', ZIP: '59000' };

export const addresses: Row[] = [
  ...usualAddresses,
  // Three addresses, one of them without a street.
  addressRow('F7', 2, {
    ...annArbor,
    Address: 'Research Park',
    Address1: '4400 Accelerator Drive',
    Address2: 'Building C',
    ZIP: '48109',
    Phone: '(734) 555-0180',
    EMail: 'labs@larkspur.example',
  }),
  addressRow('F7', 3, { ...annArbor, Address: 'Accounts Payable', ZIP: '48106', Billing: 'Y' }),
  addressRow('F17', 1, {
    Address1: 'Lindenhof 12',
    City: 'Berlin',
    ZIP: '10115',
    Country: 'DE',
    Phone: '+49 (30) 123-40',
    PrimaryInd: 'Y',
  }),
  // Both of its addresses are marked as the primary one.
  addressRow('F21', 2, { ...burlington, Address: 'Farm Shop', Address1: '2 Orchard Gate', PrimaryInd: 'Y' }),
  // None of its addresses is marked as the primary one. F23 has no address at all.
  addressRow('F22', 1, { ...emberFalls, Address: 'Pump House', Address1: '1 Reservoir Road' }),
  addressRow('F22', 2, {
    ...emberFalls,
    Address: 'Town Office',
    Address1: '30 Main Street',
    FAX: '(406) 555-0109',
  }),
  addressRow('F24', 1, {
    Address1: '6 Breakwater Crescent',
    City: 'Victoria',
    State: 'BC',
    ZIP: 'V8V 1A1',
    Country: 'CA',
    Phone: '(250) 555-0100',
    PrimaryInd: 'Y',
  }),
];
