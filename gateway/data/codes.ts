import type { Row } from './rows.ts';

/** Takes "US United States; CA Canada" apart. */
const split = (list: string) =>
  list.split(';').map((entry): [code: string, name: string] => {
    const [code = '', ...words] = entry.trim().split(/\s+/);
    return [code, words.join(' ')];
  });

const described = (list: string): Row[] =>
  split(list).map(([Code, Description], i) => ({ Code, Description, Seq: i + 1 }));

const countries = split(
  `US United States; CA Canada; AR Argentina; AU Australia; AT Austria; BE Belgium; BR Brazil; CL Chile;
  CN China; CO Colombia; CZ Czechia; DK Denmark; EG Egypt; FI Finland; FR France; DE Germany; GH Ghana;
  GR Greece; IS Iceland; IN India; ID Indonesia; IE Ireland; IT Italy; JP Japan; KE Kenya; MX Mexico;
  NL Netherlands; NZ New Zealand; NG Nigeria; NO Norway; PE Peru; PH Philippines; PL Poland; PT Portugal;
  SG Singapore; ZA South Africa; KR South Korea; ES Spain; SE Sweden; CH Switzerland; TR Türkiye;
  AE United Arab Emirates; GB United Kingdom`,
);

/** Australia has states too, but nobody has entered them. */
const countriesWithStates = ['US', 'CA', 'AU'];

const buildStates = (ISOCountryCode: string, list: string): Row[] =>
  described(list).map(state => ({ ...state, ISOCountryCode }));

export const states: Row[] = [
  ...buildStates(
    'US',
    `AL Alabama; AK Alaska; AZ Arizona; AR Arkansas; CA California; CO Colorado; CT Connecticut; DE Delaware;
    DC District of Columbia; FL Florida; GA Georgia; HI Hawaii; ID Idaho; IL Illinois; IN Indiana; IA Iowa;
    KS Kansas; KY Kentucky; LA Louisiana; ME Maine; MD Maryland; MA Massachusetts; MI Michigan; MN Minnesota;
    MS Mississippi; MO Missouri; MT Montana; NE Nebraska; NV Nevada; NH New Hampshire; NJ New Jersey;
    NM New Mexico; NY New York; NC North Carolina; ND North Dakota; OH Ohio; OK Oklahoma; OR Oregon;
    PA Pennsylvania; RI Rhode Island; SC South Carolina; SD South Dakota; TN Tennessee; TX Texas; UT Utah;
    VT Vermont; VA Virginia; WA Washington; WV West Virginia; WI Wisconsin; WY Wyoming`,
  ),
  ...buildStates(
    'CA',
    `AB Alberta; BC British Columbia; MB Manitoba; NB New Brunswick; NL Newfoundland and Labrador;
    NT Northwest Territories; NS Nova Scotia; NU Nunavut; ON Ontario; PE Prince Edward Island; QC Quebec;
    SK Saskatchewan; YT Yukon`,
  ),
];

/** What can be chosen in the app's forms, by the service that sends the list. */
export const codeLists: Record<string, Row[]> = {
  GetCountries: countries.map(([ISOCountryCode, Country], i) => ({
    ISOCountryCode,
    Country,
    DisplayState: countriesWithStates.includes(ISOCountryCode) ? 'Y' : 'N',
    AddressFormat: countriesWithStates.includes(ISOCountryCode) ? 1 : 2,
    seq: i + 1,
  })),
  GetContactTitles: split(
    'ARCH Architect; DIR Director; FAC Facilities Manager; OWN Owner; PLAN Planner; PM Project Manager',
  ).map(([Code, Title], i) => ({ Code, Title, Seq: i + 1 })),
  GetClientRelationship: [
    { Code: 'Active', CurrentStatus: 'Active', Seq: 1 },
    { Code: 'Prospect', CurrentStatus: 'Prospect', Seq: 2 },
    { Code: 'Former', CurrentStatus: 'Former', Seq: 3 },
  ],
  GetClientType: described('01 Private; 02 Public; 03 Charity or School'),

  // The app keeps codes that contain "ext" to itself. Each list of roles has one that looks like those.
  GetClientRole: described('sysOwner Owner; FUND Pays; USER Moves In; ENG Engineer; extPM Outside Manager'),
  GetContactRole: described(
    'sysOwner Owner; DEC Decides; ADV Advises; TECH Answers Questions; nextDoor Neighbor',
  ),
  GetEmployeeRole: described(
    `sysPR Principal; sysPM Project Manager; sysSP Supervisor; sysOwner Owner; DES Designer;
    COST Cost Estimator; WRITE Proposal Writer; extReview Outside Reviewer`,
  ),
  GetEmployeeRelationship: described('01 Client Manager; 02 Principal Contact; 03 Business Development'),

  GetOpportunitySource: described(
    '01 Recommendation; 02 Public Notice; 03 Earlier Client; 04 Conference; 05 Our Web Site',
  ),
  GetOpportunityStage: described(
    '01 Lead; 02 Qualified; 03 Proposal; 04 Interview; 05 Contract; 06 Won; 07 Lost; 08 Not Pursued',
  ),
  GetOpportunityType: described('01 New Building; 02 Renovation; 03 Masterplan; 04 Interiors; 05 Study'),
  GetOpportunityStatus: [
    { Code: 'A', Description: 'Active' },
    { Code: 'I', Description: 'Inactive' },
    { Code: 'D', Description: 'Dormant' },
  ],
  // There are two reasons for 50 %.
  GetOpportunityProbability: [
    { Probability: 0, Description: 'Lost', Seq: 1 },
    { Probability: 10, Description: 'Heard of It', Seq: 2 },
    { Probability: 25, Description: 'Talking', Seq: 3 },
    { Probability: 50, Description: 'One of Two', Seq: 4 },
    { Probability: 50, Description: 'Ours, If Funded', Seq: 5 },
    { Probability: 75, Description: 'Preferred', Seq: 6 },
    { Probability: 90, Description: 'Verbal Yes', Seq: 7 },
    { Probability: 100, Description: 'Signed', Seq: 8 },
  ],

  GetActivityType: [
    { Code: 'Meeting', ActivityType: 'Client Meeting', Seq: 1, OutlookType: 'Calendar' },
    { Code: 'Visit', ActivityType: 'Site Visit', Seq: 2, OutlookType: 'Calendar' },
    { Code: 'Interview', ActivityType: 'Shortlist Interview', Seq: 3, OutlookType: 'Calendar' },
    { Code: 'Call', ActivityType: 'Phone Call', Seq: 4, OutlookType: 'Task' },
    { Code: 'Proposal', ActivityType: 'Proposal Work', Seq: 5, OutlookType: 'Task' },
    { Code: 'ToDo', ActivityType: 'To Do', Seq: 6, OutlookType: 'Task' },
    // Firms that only keep their customers here have these two.
    { Code: 'Touchpoint', ActivityType: 'Touchpoint', Seq: 7, OutlookType: 'Task' },
    { Code: 'Milestone', ActivityType: 'Milestone', Seq: 8, OutlookType: 'Task' },
  ],
  GetCurrencyConfig: [
    { code: 'USD', CurrencySymbol: '$', DecimalPlaces: '2' },
    { code: 'EUR', CurrencySymbol: '€', DecimalPlaces: '2' },
  ],
};

const buildSubjects = (Milestone: 'Y' | 'N', subjects: string[]) =>
  subjects.map((Subject, i): Row => ({ Subject, Seq: i + 1, Milestone }));

export const activitySubjects: Row[] = [
  ...buildSubjects('N', [
    'Introduce the firm',
    'Walk the site',
    'Ask for the program',
    'Review the fee',
    'Call references',
    'Lunch & learn',
    'Present the concept',
    'Debrief after the decision',
    'Send thanks',
  ]),
  ...buildSubjects('Y', [
    'Go / no-go',
    'Request for proposals out',
    'Questions due',
    'Proposal due',
    'Shortlist announced',
    'Interview',
    'Contract signed',
  ]),
];

const choices = (list: string): Row[] => split(list).map(([Code, DataValue]) => ({ Code, DataValue }));

/** The choices of the columns that the firm has added itself, by the column's name. */
export const dropDowns: Partial<Record<string, Row[]>> = {
  custFacade: choices('01 Brick; 02 Curtain Wall; 03 Stone; 04 Timber'),
  custChannel: choices('01 Phone; 02 E-Mail; 03 Letter'),
  // Here one may choose nothing.
  custLunch: [{ Code: '', DataValue: '' }, ...choices('S Soup; V Vegetables; F Fish')],
  custZone: choices('North North; South South; Harbor Harbor'),
};
