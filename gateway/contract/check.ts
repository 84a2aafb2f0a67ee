/*
 * Compares a call with the shape its service demands. checkCall first settles whether the envelope
 * fits, then takes the shape from getShape and has checkShape test the body against it, merged
 * with the fields of the envelope.
 */
import { find } from '../data/rows.ts';
import type { Call, FirmOptions } from '../types.ts';
import { getSaveShape, type RecordKind, recordKinds } from './records.ts';
import { envelope, services } from './services.ts';
import { checkShape, isKnown, type Shape } from './shape.ts';

function getShape(service: string, { configuration }: FirmOptions): Shape {
  const known = find(services, service);
  if (known) return known;
  // "UpdateClients" gives the action "Update" and the name "Clients". Without a match both are
  // empty, and the lookup below ends in the error.
  const [, action = '', name = ''] = service.match(/^(Create|Update|Destroy)(\w+)$/) ?? [];
  const kind = find<RecordKind>(recordKinds, name);
  if (!kind) throw new Error(`There is no service "${service}"`);
  return getSaveShape(kind, action, configuration);
}

/** Holds a request against the contract between app and gateway. Throws an error that names the first fault. */
export function checkCall({ service, body, wrapped }: Call, options: FirmOptions): void {
  // A body with DomainLogin needs the envelope whatever the gateway's version.
  const isWrapped = isKnown('1.0.3.1', options) || 'DomainLogin' in body;
  if (wrapped !== isWrapped) {
    throw new Error(`${service}: parameters must come ${isWrapped ? 'in' : 'without'} the envelope "Ostrel"`);
  }
  const shape = getShape(service, options);
  checkShape(
    body,
    {
      ...shape,
      texts: `${envelope.texts} ${shape.texts}`,
      records: { ...envelope.records, ...shape.records },
    },
    `${service}: `,
    options,
  );
}
