/**
 * What a part of a request holds: the names of its members, by what each of them is. After a name, "?" says that it may
 * be left out, and "@1.4" since which version it is known: of the gateway, or from version 6 on of the back end.
 */
export interface Shape {
  texts?: string;
  /** "Y" or "N". */
  flags?: string;
  truths?: string;
  /** A whole number; `wholes` and `decimals` may also be unknown. */
  counts?: string;
  wholes?: string;
  decimals?: string;
  /** "03/05/2026" */
  days?: string;
  /** "2026-03-05T09:30:00.000", universal time that doesn't say so. */
  moments?: string;
  /** A list of keys, also for a single one. */
  keys?: string;
  /** Columns by which employees can be sorted, or the number of the user's choice. */
  orders?: string;
  /** Nothing but some words, each of which may be newer than the service. */
  words?: Readonly<Record<string, readonly string[]>>;
  records?: Readonly<Record<string, Shape>>;
  lists?: Readonly<Record<string, Shape>>;
  /** Whether nobody minds what else comes along. */
  isOpen?: boolean;
}

type Fits = (value: unknown) => boolean;

const isText: Fits = value => typeof value === 'string';
const orNull =
  (fits: Fits): Fits =>
  value =>
    value === null || fits(value);
const like = (form: RegExp) => orNull(value => isText(value) && form.test(value as string));

const types = {
  texts: ['a text', orNull(isText)],
  flags: ['"Y" or "N"', like(/^[YN]$/)],
  truths: ['true or false', value => typeof value === 'boolean'],
  counts: ['a whole number', Number.isInteger],
  wholes: ['a whole number or null', orNull(Number.isInteger)],
  decimals: ['a number or null', orNull(Number.isFinite)],
  days: ['a day like "03/05/2026" or null', like(/^\d\d\/\d\d\/\d{4}$/)],
  moments: ['a time like "2026-03-05T09:30:00.000" or null', like(/^\d{4}(-\d\d){2}T\d\d(:\d\d){2}\.\d{3}$/)],
  keys: ['a list of keys', value => Array.isArray(value) && value.every(isText)],
  orders: ['a text or a number', value => isText(value) || Number.isInteger(value)],
} satisfies Record<string, [holds: string, fits: Fits]>;

const { compare } = new Intl.Collator('en', { numeric: true });

/** How new the firm's gateway and back end are. */
interface Versions {
  gatewayVersion: string;
  versionInfo: { SoftwareVersion: string };
}

/** Whether the firm has something that came with a version. Gateways are still at version 1, back ends long beyond. */
export const isKnown = (since: string | undefined, { gatewayVersion, versionInfo }: Versions) =>
  !since || compare(since.startsWith('1.') ? gatewayVersion : versionInfo.SoftwareVersion, since) >= 0;

interface Member {
  isOptional: boolean;
  /** Throws an error that names the cause. */
  check: (value: unknown, place: string) => void;
}

const refuse = (place: string, value: unknown, wanted: string): never => {
  throw new Error(`${place} is ${JSON.stringify(value)}, but must be ${wanted}`);
};

/** The members of a shape that the firm's versions know. */
function getMembers(shape: Shape, versions: Versions): Map<string, Member> {
  const members = new Map<string, Member>();
  const add = (written: string, check: Member['check']) => {
    const [, name = '', mark, since] = written.match(/^([^?@]+)(\??)(?:@(.+))?$/) ?? [];
    if (isKnown(since, versions)) members.set(name, { isOptional: mark === '?', check });
  };
  for (const [type, [wanted, fits]] of Object.entries(types)) {
    for (const name of shape[type as keyof typeof types]?.match(/\S+/g) ?? []) {
      add(name, (value, place) => fits(value) || refuse(place, value, wanted));
    }
  }
  for (const [name, written] of Object.entries(shape.words ?? {})) {
    const known = written.map(word => word.split('@')).filter(([, since]) => isKnown(since, versions));
    const words = known.map(([word]) => word);
    add(
      name,
      (value, place) =>
        words.includes(value as string) || refuse(place, value, `one of ${JSON.stringify(words)}`),
    );
  }
  for (const [name, inner] of Object.entries(shape.records ?? {})) {
    add(name, (value, place) => checkShape(value, inner, `${place}: `, versions));
  }
  for (const [name, inner] of Object.entries(shape.lists ?? {})) {
    add(name, (value, place) => {
      if (!Array.isArray(value)) return refuse(place, value, 'a list');
      for (const row of value) checkShape(row, inner, `${place}: `, versions);
    });
  }
  return members;
}

/** Throws an error that names the first thing about a record that isn't as it must be. */
export function checkShape(value: unknown, shape: Shape, place: string, versions: Versions): void {
  const members = getMembers(shape, versions);
  const record = Object(value) as Record<string, unknown>;
  for (const name of Object.keys(record)) {
    if (shape.isOpen || members.has(name)) continue;
    const meant = [...members.keys()].find(known => known.toLowerCase() === name.toLowerCase());
    throw new Error(`${place}"${name}" is unknown${meant ? `; did you mean "${meant}"?` : ''}`);
  }
  for (const [name, { isOptional, check }] of members) {
    if (name in record) check(record[name], `${place}"${name}"`);
    else if (!isOptional) throw new Error(`${place}"${name}" is missing`);
  }
}
