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
  load: (filter, page, searchType, readBy) =>
    read(clientKind, 'GetClients', { filter, page, searchType }, readBy),
  loadByIds: (ids, readBy) => read(clientKind, 'GetClientsByID', { ids }, readBy),
  isActive: ({ Status }) => Status !== 'I' && Status !== 'D',
  draw: drawClient,
  open: openClient,
  add: addClient,
});
