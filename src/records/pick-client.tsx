import { read } from '../data/back-end';
import { type Client, clientKind } from '../data/kinds/clients';
import { pickOne } from '../lists/pick-one';
import { text } from '../localization/text';

/** Has the user pick one of the firm's clients, for a record that names one. */
export const pickClient = (title = text('crm.contacts.fields.SelectClient')) =>
  pickOne<Client>('companylist', {
    title,
    from: { load: (filter, page) => read(clientKind, 'GetClients', { filter, page }) },
    draw: ({ Name }) => <b>{Name}</b>,
    empty: text('crm.clients.list.NoResult'),
  });
