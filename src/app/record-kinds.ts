import { addClient } from '../clients/add-client';
import { openClient } from '../clients/client-details';
import { drawClient } from '../clients/client-row';
import { addContact } from '../contacts/add-contact';
import { openContact } from '../contacts/contact-details';
import { drawContact } from '../contacts/contact-row';
import { getClientById, getContactById } from '../data/look-ups';
import { getFullName } from '../localization/names';
import { introduceKinds } from '../records/known-kinds';

introduceKinds({
  Contact: {
    find: getContactById,
    getName: getFullName,
    draw: drawContact,
    open: openContact,
    add: addContact,
  },
  Client: {
    find: getClientById,
    getName: ({ Name }) => Name ?? '',
    draw: drawClient,
    open: openClient,
    add: addClient,
  },
});
