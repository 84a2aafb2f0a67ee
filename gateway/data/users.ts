export interface User {
  id: string;
  /** Everybody may know it: these users exist to try the app with. */
  password: string;
  /** The employee that the user is, if any. */
  employee?: { id: string; name: string };
  /** The back end still keeps the older digest of the password, until the user has signed in with it once. */
  hasOldDigest?: boolean;
  isExpired?: boolean;
}

export const users: User[] = [
  { id: 'demo', password: 'demo', employee: { id: '00101', name: 'Ines Halvorsen' } },
  { id: 'veteran', password: 'demo', employee: { id: '00007', name: 'Tomasz Wrona' }, hasOldDigest: true },
  { id: 'expired', password: 'demo', employee: { id: '00118', name: 'Leilani Kahale' }, isExpired: true },
  { id: 'visitor', password: 'demo' },
];
