import type { Address } from '../data/kinds/addresses';
import { formatAddress } from './addresses';

/** What a client calls one of its addresses. */
export const getAddressName = ({ Address, Address1 }: Address) =>
  Address === '<Default>' ? 'Default' : Address || Address1 || '';

/** An address in lines, with its name above them. */
export const drawAddress = (address: Address) => (
  <>
    <b>{getAddressName(address)}</b>
    {formatAddress(address).map((line, i) => (
      <small key={i}>{line}</small>
    ))}
  </>
);
