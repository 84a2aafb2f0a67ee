import type { ComponentChild } from 'preact';
import type { Activity } from '../data/kinds/activities';
import type { Client } from '../data/kinds/clients';
import type { Contact } from '../data/kinds/contacts';
import type { Opportunity } from '../data/kinds/opportunities';
import { text } from '../localization/text';
import { showMessage } from '../shell/message-box';
import type { About } from './about';
import type { Origin } from './origin';
import type { Opened } from './record-list';

/**
 * Records lead to records of other kinds: a client to its contacts, those to their opportunities, and back. So that no
 * kind needs to know another one's folder, each says here what others may do with its records.
 */
export interface KnownKind<R> {
  /** Reads a record by its key. */
  find(id: string | null): Promise<R | undefined>;
  /** As a row of a list. */
  draw(record: R): ComponentChild;
  /** Shows its details. `fixed` names the fields that can't be changed there. */
  open(record: R, origin: Origin, fixed?: readonly string[]): Promise<Opened<R>>;
  /** Answers with the new record, if there is one. What is given stands in it from the start, and can't be changed. */
  add(given?: Partial<R>): Promise<R | undefined>;
}

interface KnownRecords {
  readonly Contact: KnownKind<Contact>;
  readonly Client: KnownKind<Client>;
  readonly Opportunity: KnownKind<Opportunity>;
}

type KindName = keyof KnownRecords;

interface KnownKinds extends KnownRecords {
  /** Activities are always about the record that they are opened or started from. */
  readonly Activity: {
    /** Needs no more of it than a list has. */
    open(row: Activity, about: About): Promise<Opened<Activity>>;
    /** Answers with the new activity, if there is one. */
    add(about: About): Promise<Activity | undefined>;
  };
}

let known: KnownKinds;

/** Called once, by the only one who knows them all. */
export function introduceKinds(kinds: KnownKinds): void {
  known = kinds;
}

export const getKind = <Name extends keyof KnownKinds>(name: Name): KnownKinds[Name] => known[name];

/** Opens a record of which a screen holds no more than the key. Answers whether it is gone. */
export async function openByKey(
  name: KindName,
  id: string | null,
  origin: Origin,
  fixed?: readonly string[],
): Promise<boolean> {
  const kind = getKind(name) as KnownKind<unknown>;
  const record = await kind.find(id);
  if (record) return (await kind.open(record, origin, fixed)) === 'erased';
  await showMessage({ text: text('common.NoDataFound') });
  return true;
}
