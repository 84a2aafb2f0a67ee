import { expect, test } from 'vitest';
import { settings } from '../shell/settings';
import { getParameters } from './parameters';

test.each([
  ['GetStates', { sessionID: 's', ISOCountryCode: 'US', pagesize: 25 }],
  ['GetCurrencyConfig', { SessionID: 's', pagesize: 25 }],
  ['GetEmployeesFromOpportunity', { sessionID: 's', id: '', pagesize: 25 }],
  [
    'GetCalendar',
    {
      sessionID: 's',
      filter: { StartDays: -1, EndDays: 7, search: '' },
      order: 'StartDate desc',
      page: 1,
      pagesize: 25,
    },
  ],
  [
    'GetDuplicateContacts',
    {
      sessionID: 's',
      FirstName: '',
      LastName: '',
      Email: '',
      ClientID: '',
      Order: 'FirstName, LastName',
      page: 1,
      pagesize: 25,
    },
  ],
] as const)('%s is asked with its own parameters', (method, parameters) => {
  settings.sessionID = 's';
  settings.SortName = undefined;
  // In the order, too.
  expect(JSON.stringify(getParameters(method))).toBe(JSON.stringify(parameters));
});

test('the order follows the setting, and no template keeps what a caller added', () => {
  settings.SortName = 2;
  expect(getParameters('GetContacts', { pagesize: 500 })).toMatchObject({
    order: 'LastName, FirstName',
    pagesize: 500,
  });
  expect(getParameters('GetAllEmployeesWithOrder')).toMatchObject({ order: 'LastFirst', pagesize: 25 });
  settings.SortName = 0;
  expect(getParameters('GetAllEmployeesWithOrder')).toMatchObject({ order: 'FirstLast' });
});
