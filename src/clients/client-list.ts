import { read } from '../data/back-end';
import { type Client, clientKind } from '../data/kinds/clients';
import { createRecordList } from '../records/record-list';
import { addClient } from './add-client';
import { openClient } from './client-details';
import { clientForm } from './client-form';
import { drawClient } from './client-row';

export const clientList = createRecordList<Client>({
  view: 'clientlist',
  form: clientForm,
  searchTypes: { active: 'ACTIVEALL', mine: 'ACTIVEMY', recent: '', all: 'ALL' },
  load: (filter, page, searchType) => read(clientKind, 'GetClients', { filter, page, searchType }),
  loadByIds: ids => read(clientKind, 'GetClientsByID', { ids }),
  isActive: ({ Status }) => Status !== 'I' && Status !== 'D',
  draw: drawClient,
  open: openClient,
  add: addClient,
});
