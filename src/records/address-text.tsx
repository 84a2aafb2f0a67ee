import { MapPin } from 'lucide-preact';
import type { Address } from '../data/kinds/addresses';
import { ExitLine, type ExitLineProps } from '../fields/detail-line';
import { formatAddress, getMapLink, type Place } from './addresses';

/** An address in lines, with what its client calls it above them. Without a name its street stands there. */
export function drawAddress(address: Address) {
  const name = address.Address === '<Default>' ? 'Default' : address.Address;
  const [first, ...others] = [...(name ? [name] : []), ...formatAddress(address)];
  return (
    <>
      <b>{first}</b>
      {others.map((line, i) => (
        <small key={i}>{line}</small>
      ))}
    </>
  );
}

/** A line that shows a place, and leads to it on the map. */
export const PlaceLine = ({ place, ...line }: Omit<ExitLineProps, 'to' | 'icon'> & { place: Place }) => (
  <ExitLine {...line} to={getMapLink(place)} icon={MapPin} />
);
