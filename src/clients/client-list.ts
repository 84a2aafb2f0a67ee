import { read } from '../data/back-end';
import { type Client, clientKind } from '../data/kinds/clients';
import { createRecordList, getSearchType } from '../records/record-list';
import { addClient } from './add-client';
import { openClient } from './client-details';
import { drawClient } from './client-row';

export const clientList = createRecordList<Client>({
  view: 'clientlist',
  area: 'Clients',
  title: 'common.systemLabel.Clients',
  load: (filter, page, option) =>
    read(clientKind, 'GetClients', { filter, page, searchType: getSearchType(option) }),
  loadByIds: ids => read(clientKind, 'GetClientsByID', { ids }),
  recents: 'recentClientIds',
  getId: ({ ClientID }) => ClientID,
  isActive: ({ Status }) => Status !== 'I' && Status !== 'D',
  draw: drawClient,
  open: openClient,
  add: addClient,
  texts: {
    description: 'crm.clients.list.ListDescription',
    noResult: 'crm.clients.list.NoResult',
    noRecent: 'crm.clients.list.NoRecent',
  },
});
