import installation from '../../installation.json';

/** The columns in which contacts, clients' addresses and opportunities keep a place. */
export interface Place {
  readonly Address1?: string | null;
  readonly Address2?: string | null;
  readonly Address3?: string | null;
  readonly Address4?: string | null;
  readonly City?: string | null;
  readonly State?: string | null;
  readonly ZIP?: string | null;
  readonly Country?: string | null;
}

const isFilled = (part: string | null | undefined): part is string => Boolean(part?.trim());

const streetOf = ({ Address1, Address2, Address3, Address4 }: Place) =>
  [Address1, Address2, Address3, Address4].filter(isFilled);

/** A place of which only the town is known is no address. */
export const hasStreet = (place: Place) => streetOf(place).length > 0;

/** A place in lines: the street's, then "Boston, MA, 02110 US". */
export function formatAddress(place: Place): string[] {
  const { City, State, ZIP, Country } = place;
  const town = [
    isFilled(City) && `${City},`,
    isFilled(State) && `${State},`,
    isFilled(ZIP) && ZIP,
    isFilled(Country) && Country,
  ].filter(Boolean);
  return [...streetOf(place), ...(town.length > 0 ? [town.join(' ')] : [])];
}

/** A place as one types it into a map. */
export const getMapQuery = (place: Place) =>
  [...streetOf(place), place.City, place.State, place.Country, place.ZIP]
    .filter(isFilled)
    .map(part => part.trim())
    .join(' ');

/** The page that shows a place on a map, or nothing where there is no place. */
export const getMapLink = (place: Place) => {
  const query = getMapQuery(place);
  return query && `${installation.mapsUrl}?${new URLSearchParams({ q: query })}`;
};
