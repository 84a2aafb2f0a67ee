/*
 * Draws the attendee line for one activity whose rows are out of order and checks order, stars and
 * taps, then the owner's name with and without an owner.
 */
import { render } from 'preact';
import { expect, test, vi } from 'vitest';
import { activityKind } from '../../data/kinds/activities';
import { readRecord } from '../../data/record';
import { AttendeeLine, getOwnerName } from './attendees';

const person = (FirstLast: string, more: object) => ({ FirstLast, LastFirst: null, ...more });

test('attendees stand in their order, and contacts open; of who is gone at most the number is left', () => {
  const activity = readRecord(activityKind, {
    ActivityAttendeesRow: [
      person('Tomasz', { Employee: '1', Owner: 'N' }),
      person('Ines', { Employee: '2', Owner: 'Y' }),
      { Employee: '00003', Owner: 'N' },
    ],
    ActivityContactsRow: [
      person('Vendor', { ContactID: 'C1', PrimaryInd: 'Y', Type: 'V' }),
      person('Guest <b>', { ContactID: 'C2', PrimaryInd: 'N', Type: 'C' }),
      person('Client', { ContactID: 'C3', PrimaryInd: 'Y', Type: 'C' }),
      { ContactID: 'C4', PrimaryInd: 'N', Type: 'C' },
    ],
  });
  const page = document.createElement('p');
  const openContact = vi.fn();
  render(<AttendeeLine activity={activity} openContact={openContact} />, page);
  // C4 has no name and is left out, while the employee without one shows by number. The text also
  // proves that a name with a tag in it is not taken for markup.
  expect(page.textContent).toBe('Client*, Vendor*, Guest <b>, Ines*, 00003, Tomasz');
  for (const button of page.querySelectorAll('button')) button.click();
  // Employees are plain text, so only the three named contacts have buttons.
  expect(openContact.mock.calls).toEqual([['C3'], ['C1'], ['C2']]);
  expect(getOwnerName(activity)).toBe('Ines');
  expect(getOwnerName(readRecord(activityKind, {}))).toBe('');
});
