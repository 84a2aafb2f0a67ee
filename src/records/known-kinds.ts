import type { ComponentChild } from 'preact';
import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Origin } from './origin';
import type { Opened } from './record-list';

/**
 * Records lead to records of other kinds: a client to its contacts, those to their opportunities, and back. So that no
 * kind needs to know another one's folder, each says here what others may do with its records.
 */
export interface KnownKind<R> {
  /** Reads a record by its key. */
  find: (id: string | null) => Promise<R | undefined>;
  getName: (record: R) => string;
  /** As a row of a list. */
  draw: (record: R) => ComponentChild;
  /** Shows its details. `fixed` names the fields that can't be changed there. */
  open: (record: R, origin: Origin, fixed?: readonly string[]) => Promise<Opened<R>>;
  /** Answers with the new record, if there is one. */
  add: () => Promise<R | undefined>;
}

interface RecordKinds {
  Contact: Contact;
  Client: Client;
}

type KnownKinds = { readonly [Name in keyof RecordKinds]: KnownKind<RecordKinds[Name]> };

let known: KnownKinds;

/** Called once, by the only one who knows them all. */
export function introduceKinds(kinds: KnownKinds): void {
  known = kinds;
}

export const getKind = <Name extends keyof RecordKinds>(name: Name): KnownKinds[Name] => known[name];
