/**
 * From where a record was opened decides what can be done with it there. The way back needs no telling: it leads to
 * where the way in began.
 */
interface Rights {
  readonly hasLinks: boolean;
  readonly hasMenu: boolean;
  readonly canErase: boolean;
  readonly canChange: boolean;
  /** Whoever saves the record has found it. */
  readonly endsWithSave?: true;
}

const origins = {
  /** The list of its own kind. */
  list: { hasLinks: true, hasMenu: true, canErase: true, canChange: true },
  /** The same, right after the record was added: nobody has looked for it. */
  added: { hasLinks: true, hasMenu: true, canErase: true, canChange: true },
  /** The records that are similar to one that is being added. */
  similar: { hasLinks: true, hasMenu: false, canErase: false, canChange: true },
  /** The same where the new record was to be linked to another one. */
  similarToLink: { hasLinks: true, hasMenu: false, canErase: false, canChange: true, endsWithSave: true },
  /** What is linked to another record: there one could go round in circles. */
  linkList: { hasLinks: false, hasMenu: false, canErase: false, canChange: true },
  /** The form of a link between two records, which would not learn of a change. */
  linkForm: { hasLinks: false, hasMenu: false, canErase: false, canChange: false },
} satisfies Record<string, Rights>;

export type Origin = keyof typeof origins;

export const getOriginRights = (origin: Origin): Rights => origins[origin];
