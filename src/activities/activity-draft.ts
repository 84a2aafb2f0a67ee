import { signal } from '@preact/signals';
import type { Activity } from '../data/kinds/activities';
import { change } from '../data/record';
import { Draft } from '../fields/draft';

/** One of us, and somebody else, at an activity. */
export type Employee = Activity['EMActivity'][number];
export type Guest = Activity['ContactActivity'][number];

/** An activity on its form, with those who attend. */
export class ActivityDraft extends Draft<Activity> {
  readonly employees = signal<readonly Employee[]>(this.before.EMActivity);
  readonly contacts = signal<readonly Guest[]>(this.before.ContactActivity);

  override read(): Activity {
    return change(super.read(), { EMActivity: this.employees.value, ContactActivity: this.contacts.value });
  }
}
