import { signal } from '@preact/signals';
import type { Activity } from '../../data/kinds/activities';
import { change } from '../../data/record';
import { Draft } from '../../fields/draft';
import type { Employee, Guest } from '../attendees/attendees';
import { startSavingActivity } from './save-activity';

/** Whose activity it is, and with whom: that changes together with who attends. */
const parties = [
  'Employee',
  'OwnerName',
  'ClientID',
  'ClientName',
  'ContactID',
  'ContactName',
  'ContactTitle',
  'Vendor',
  'VendorName',
  'ContactIDForVendor',
] as const;

/**
 * An activity on its form, with those who attend. Who that is changes on a copy, by the functions of `owner.ts` and
 * `primary-contacts.ts`: `draft.attend(addGuest(draft.read(), contact))`.
 */
export class ActivityDraft extends Draft<Activity> {
  readonly employees = signal<readonly Employee[]>(this.before.EMActivity);
  readonly contacts = signal<readonly Guest[]>(this.before.ContactActivity);

  /** Erasing has to know what the form's saves have done: one may have taken the day out of its series. */
  private readonly activitySaver = startSavingActivity(this.before);
  readonly erase = this.activitySaver.erase;

  protected override startSaving() {
    return this.activitySaver;
  }

  override read(): Activity {
    return change(super.read(), { EMActivity: this.employees.value, ContactActivity: this.contacts.value });
  }

  /** Takes over from a copy who attends, and whom the activity is with. */
  attend(copy: Activity): void {
    this.employees.value = copy.EMActivity;
    this.contacts.value = copy.ContactActivity;
    for (const name of parties) this.get(name).value = copy[name] ?? '';
  }
}
