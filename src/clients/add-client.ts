/*
 * Tells addRecord what is particular to adding a client: the first group of clientForm as
 * identifying fields, the search for similar clients and how to draw them. The steps themselves
 * are addRecord's.
 */
import { read, readSaying } from '../data/back-end';
import { type Client, clientKind, createClient } from '../data/kinds/clients';
import { text } from '../localization/text';
import { type AddKind, addRecord } from '../records/add-record';
import { clientDetails } from './client-details';
import { clientForm } from './client-form';
import { drawSimilarClient } from './client-row';

const newClient: AddKind<Client> = {
  name: 'clients',
  views: { first: 'newClient', similar: 'clientduplicates' },
  description: ['crm.clients.new.AddClientHeader', 'crm.clients.new.AddClientSub'],
  identifying: clientForm.groups[0]!.fields,
  minFilled: 1,
  details: clientDetails,
  create: createClient,
  // The search goes by the draft's name alone, whatever else has been filled in.
  findSimilar: draft =>
    read(
      clientKind,
      'GetClients',
      { filter: draft.get('Name').value },
      readSaying(text('crm.clients.duplicates.maskingMessage')),
    ),
  draw: drawSimilarClient,
};

export const addClient = (given?: Partial<Client>) => addRecord(newClient, given);
