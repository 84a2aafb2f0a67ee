import type { SessionSettings } from '../../src/shell/settings.ts';

export interface User {
  id: string;
  /** Everybody may know it: these users exist to try the app with. */
  password: string;
  /** The employee that the user is, if any. */
  employee?: { id: string; name: string };
  /** The user's own letters for the areas where they differ from the firm's. */
  security?: SessionSettings['UserSecurity'];
  /** The back end still keeps the older digest of the password, until the user has signed in with it once. */
  hasOldDigest?: boolean;
  isExpired?: boolean;
  isLocked?: boolean;
}

export const users: User[] = [
  { id: 'demo', password: 'demo', employee: { id: '00101', name: 'Ines Halvorsen' } },
  { id: 'veteran', password: 'demo', employee: { id: '00007', name: 'Tomasz Wrona' }, hasOldDigest: true },
  { id: 'expired', password: 'demo', employee: { id: '00118', name: 'Leilani Kahale' }, isExpired: true },
  { id: 'locked', password: 'demo', isLocked: true },
  // Signs in through the directory of the partner offices, which asks for no password here.
  { id: 'nhaddad@partners.example', password: '', employee: { id: '00105', name: 'Noor Haddad' } },
  { id: 'visitor', password: 'demo' },
  {
    id: 'reader',
    password: 'demo',
    employee: { id: '00102', name: 'Bram Oosterhuis' },
    security: { Contacts: 'R', Clients: 'R', Opportunities: 'R' },
  },
  {
    id: 'editor',
    password: 'demo',
    employee: { id: '00103', name: 'Sunita Chaudhary' },
    security: { Contacts: 'M', Clients: 'M', Opportunities: 'M' },
  },
  {
    id: 'assistant',
    password: 'demo',
    employee: { id: '00109', name: 'Temperance Holloway' },
    security: { Contacts: 'A', Clients: 'A', Opportunities: 'A' },
  },
  {
    id: 'estimator',
    password: 'demo',
    employee: { id: '00126', name: 'Amadou Diallo' },
    security: { Contacts: ' ' },
  },
];
