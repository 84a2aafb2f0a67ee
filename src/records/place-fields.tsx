import { type CodeLists, getCodeList } from '../data/code-lists';
import type { Draft } from '../fields/draft';
import type { Editing, Field } from '../fields/field';
import { drawPicked } from '../fields/picked';
import { beginsWith, pickOne } from '../lists/pick-one';
import { getFieldDesign } from '../localization/designer';
import { type TextKey, text } from '../localization/text';
import type { Area } from '../shell/settings';

/** The country and the state of an address: codes, picked from lists, of which one depends on the other. */

type Country = CodeLists['GetCountries'];
type State = CodeLists['GetStates'];

/** "Select State", or what the firm calls it on these screens. */
function getTitle(area: Area, name: 'State' | 'Country'): string {
  const { caption } = getFieldDesign(area, { label: `lbl${name}` });
  return `${text('common.Select')} ${caption ?? text(`crm.commonfields.${name}`)}`;
}

const noMatching = (key: TextKey) => `${text('crm.commonfields.messages.NoMatching')}${text(key)}`;

/** Countries that turned out to have no states: an address there needs none. */
const stateless = new Set<string>();

/** Has the user pick a state of the country. False when the country has none. */
async function pickState(area: Area, draft: Draft): Promise<boolean> {
  const country = draft.get('Country').value;
  const states = await getCodeList('GetStates', country);
  if (states.length === 0) {
    stateless.add(country);
    return false;
  }
  const state = await pickOne<State>('contactState', {
    title: getTitle(area, 'State'),
    from: { all: states, matches: beginsWith(({ Description }) => Description) },
    draw: ({ Description }) => <b>{Description}</b>,
    empty: noMatching('crm.commonfields.State'),
  });
  if (state) draft.get('State').value = state.Code ?? '';
  return true;
}

async function pickCountry(area: Area, draft: Draft): Promise<void> {
  const country = await pickOne<Country>('countrylist', {
    title: getTitle(area, 'Country'),
    from: {
      all: await getCodeList('GetCountries'),
      matches: beginsWith(({ Country }) => Country),
    },
    draw: ({ Country }) => <b>{Country}</b>,
    empty: noMatching('crm.commonfields.Country'),
  });
  if (!country) return;
  const { ISOCountryCode: Country } = country;
  // A state of another country would be none.
  const isOther = draft.get('Country').value !== Country;
  draft.fill({ Country, ...(isOther && { State: '' }) });
  await pickState(area, draft);
}

const editCountry = (area: Area) => (editing: Editing) =>
  drawPicked(editing, () => pickCountry(area, editing.draft));

const editState = (area: Area) => (editing: Editing) =>
  drawPicked(editing, async () => {
    const { draft } = editing;
    if (!draft.get('Country').value || !(await pickState(area, draft))) await pickCountry(area, draft);
  });

/** An address in the columns that contacts and clients' addresses share. */
export const placeFields = (area: Area): readonly Field[] => [
  ...[1, 2, 3, 4].map(
    (line): Field => ({
      name: `Address${line}`,
      type: 'name',
      label: 'crm.commonfields.Street',
      element: `Address${line}`,
      maxLength: 50,
    }),
  ),
  { name: 'City', type: 'name', label: 'crm.commonfields.City', element: 'City', maxLength: 30 },
  {
    name: 'State',
    label: 'crm.commonfields.State',
    element: 'State',
    edit: editState(area),
    needsNothing: draft => stateless.has(draft.get('Country').peek()),
  },
  { name: 'ZIP', label: 'crm.commonfields.Zip', element: 'Zip', maxLength: 10 },
  { name: 'Country', label: 'crm.commonfields.Country', element: 'Country', edit: editCountry(area) },
];
