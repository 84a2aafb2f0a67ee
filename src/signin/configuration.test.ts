/*
 * Feeds prepared replies to `loadConfiguration` and `refreshConfiguration` and checks what reaches
 * `settings`. The first asks the user and tries again after a useless reply, while the second
 * quietly keeps what was known. A prepared reply answers one request, so it is queued right before
 * the call that should get it.
 */
import { expect, test } from 'vitest';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { useFirm } from '../testing';
import { loadConfiguration, refreshConfiguration } from './configuration';

const firm = useFirm();
const reply = (d: unknown) => () => Response.json({ d });

// None of these holds `UserSecurity` as a record, so `takeOver` turns them down before it assigns
// anything. The last one has an employee, but its rights are a mere text.
test.each(['', null, {}, [null], { error: 'busy' }, { Employee: '00101', UserSecurity: 'F' }])(
  'a configuration of %j is told and asked for again, and changes nothing',
  async d => {
    const before = settings.CFGLabels;
    firm().next('GetCRMConfiguration', reply(d));
    // Awaiting this here would never end, since loading stands still until the box is answered.
    const configured = loadConfiguration();
    await expect.poll(() => messages.value[0]?.text).toBe('Failed to retrieve global settings.');
    expect(settings.CFGLabels).toBe(before);
    messages.value[0]!.answer('again');
    await configured;
    expect(settings.CFGLabels).toEqual(before);
  },
);

test('members and rows of another type count as missing', async () => {
  const { configuration } = firm().options;
  const [column] = configuration.CustomColumns!;
  // Only the last column is a record with all its naming texts. `Employee` must remain a text, or
  // loading would end in a logout.
  const odd = {
    CustomColumns: [null, 'custName', { ...column, Name: null }, column],
    CFGLabels: '',
    UserSettings: {},
    TabSettings: null,
    DefaultCountry: 1,
    UserSecurity: { Contacts: 'R', Clients: null },
    Employee: '00101',
  };
  firm().next('GetCRMConfiguration', reply({ ...configuration, ...odd }));
  await loadConfiguration();
  expect(settings).toMatchObject({ CustomColumns: [column], UserSecurity: { Contacts: 'R' } });
  const { CFGLabels, UserSettings, TabSettings, DefaultCountry } = settings;
  expect([CFGLabels, UserSettings, TabSettings, DefaultCountry]).toEqual(Array(4).fill(undefined));
});

test('who is no employee any more has the rights of today, and keeps the name until the next start', async () => {
  const { options, sessions } = firm();
  const [user] = options.users;
  await loadConfiguration();
  // The session stays the same, but its user now has no employee and other rights.
  sessions.set('s', { ...user!, employee: undefined, security: { Clients: '' } });
  await refreshConfiguration();
  expect(settings).toMatchObject({ Employee: '00101', EmployeeName: 'Ines Halvorsen' });
  expect(settings.UserSecurity).toMatchObject({ Clients: '', Contacts: 'F' });

  // A reply without rights is dropped whole, so the earlier ones stay.
  firm().next('GetCRMConfiguration', reply({ Employee: null }));
  await refreshConfiguration();
  expect(settings.UserSecurity).toMatchObject({ Clients: '', Contacts: 'F' });
});
