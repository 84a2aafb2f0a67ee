import type { Address } from '../data/kinds/addresses';
import { formatAddress } from './addresses';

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
