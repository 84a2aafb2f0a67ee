import { type Signal, signal } from '@preact/signals';
import { readSoon } from '../data/back-end';
import { noteChange } from '../data/freshness';
import type { Row } from '../data/kind';
import { change, hasChanges, isNew, type Tracked, withRead, writeRecord } from '../data/record';
import { type SaveResult, type Saver, startSaving } from '../data/save';
import { useUnsaved } from '../shell/unsaved';

/** What a form holds of a record: texts, as its fields show and change them. */
export class Draft<R extends Tracked = Tracked> {
  private readonly values = new Map<string, Signal<string>>();
  /** What the form has filled in by itself. As long as it stays so, it is no change of the user's. */
  private readonly suggested = new Map<string, string>();
  private readonly stored: Signal<R>;
  private saver?: Saver<R>;
  /** What was last saved from the form, if anything was: also a part of the record, or one that isn't complete yet. */
  saved?: R;

  constructor(
    before: R,
    /** The fields that hold nothing at all when they are emptied, since nothing else fits their type. */
    private readonly nullable: ReadonlySet<string> = new Set(),
    /** Reads the record as it is now. */
    private readonly readNow: () => Promise<R | undefined> = () => readSoon(this.before),
  ) {
    this.stored = signal(before);
  }

  /** Some records need more than what the form holds. */
  protected startSaving(): Saver<R> {
    return startSaving();
  }

  /** The record without what has been typed since. Parts of it can be saved while it is on its form. */
  get before(): R {
    return this.stored.value;
  }

  set before(record: R) {
    const untouched = [...this.values].filter(([name]) => !this.isChanged(name));
    this.stored.value = record;
    for (const [name, value] of untouched) value.value = this.suggested.get(name) ?? this.valueBefore(name);
  }

  private valueBefore = (name: string) => String((this.before as Record<string, unknown>)[name] ?? '');

  get(name: string): Signal<string> {
    let value = this.values.get(name);
    if (!value) {
      value = signal(this.valueBefore(name));
      this.values.set(name, value);
    }
    return value;
  }

  /** Takes over what the user has picked, as the record would hold it. */
  fill(values: Readonly<Record<string, string | null>>): void {
    for (const name in values) {
      this.suggested.delete(name);
      this.get(name).value = values[name] ?? '';
    }
  }

  /** Fills in what the user need not. */
  protected suggest(name: string, value: string): void {
    if (this.get(name).value) return;
    this.suggested.set(name, value);
    this.get(name).value = value;
  }

  /** Has a text in which others write, too, begin as it is now, unless the user has changed it already. */
  async renew(name: string): Promise<void> {
    const now = isNew(this.before) || this.isChanged(name) ? undefined : await this.readNow();
    if (!now) return;
    const text = (now as Row)[name];
    // The details behind the form show the old one.
    if (text !== (this.before as Row)[name]) noteChange();
    this.before = withRead(this.before, name, text);
  }

  private isOwn = (name: string, value: string) =>
    value !== this.valueBefore(name) && value !== this.suggested.get(name);

  isChanged = (name: string) => this.isOwn(name, this.get(name).value);

  /** A draft of the same record in which some fields begin with what was typed here. */
  copy(names: readonly string[]): Draft<R> {
    const copy = new Draft(this.before, this.nullable);
    for (const name of names) copy.get(name).value = this.get(name).value;
    return copy;
  }

  /** The record with what the user has changed. Everything else stays just as the back end wrote it. */
  read(): R {
    const changed = [...this.values]
      .map(([name, value]) => [name, value.peek()] as const)
      .filter(([name, value]) => this.isOwn(name, value))
      .map(([name, value]) => [name, value === '' && this.nullable.has(name) ? null : value]);
    return changed.length === 0 ? this.before : change(this.before, Object.fromEntries(changed));
  }

  /** Saves the record as it was read from here, with what else the form has of it. */
  async save(edited: R): Promise<SaveResult<R>> {
    this.saver ??= this.startSaving();
    const result = await this.saver.save(edited);
    // A new record may be there though something that belongs to it is not. From now on the form changes it.
    const isCreated = isNew(this.before) && !isNew(result.data);
    if (isCreated) this.before = result.data;
    if (isCreated || result.success) this.saved = result.data;
    return result;
  }
}

/** Has the browser ask before what the user has changed in a draft is lost with the page. */
export const useUnsavedDraft = (draft: Draft) =>
  useUnsaved(() => {
    const record = draft.read();
    return hasChanges(record) && writeRecord(record);
  }, [draft]);
