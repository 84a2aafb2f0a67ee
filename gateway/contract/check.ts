import type { Call, FirmOptions } from '../firm.ts';
import { getSaveShape, type RecordKind, recordKinds } from './records.ts';
import { envelope, services } from './services.ts';
import { checkShape, isKnown, type Shape } from './shape.ts';

function getShape(service: string, { configuration }: FirmOptions): Shape {
  if (Object.hasOwn(services, service)) return services[service]!;
  const [, action = '', kind = ''] = service.match(/^(Create|Update|Destroy)(\w+)$/) ?? [];
  if (!Object.hasOwn(recordKinds, kind)) throw new Error(`There is no service "${service}"`);
  const { [kind]: recordKind }: Record<string, RecordKind> = recordKinds;
  return getSaveShape(recordKind!, action, configuration);
}

/** Holds a request against the contract between app and gateway. Throws an error that names the first fault. */
export function checkCall({ service, body, wrapped }: Call, options: FirmOptions): void {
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
