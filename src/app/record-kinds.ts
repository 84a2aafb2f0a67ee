/*
 * Registers, when it is imported, what can be done with contacts, opportunities, clients and
 * activities. Other modules then ask for a kind by name, as the list of a client's contacts does
 * with getKind('Contact'), and need no import of its screens.
 */
import { openActivity } from '../activities/details/activity-details';
import { addActivity } from '../activities/form/edit-activity';
import { addClient } from '../clients/add-client';
import { openClient } from '../clients/client-details';
import { drawClient } from '../clients/client-row';
import { addContact } from '../contacts/add-contact';
import { openContact } from '../contacts/contact-details';
import { drawContact } from '../contacts/contact-row';
import { getClientById, getContactById, getOpportunityById } from '../data/look-ups';
import { addOpportunity } from '../opportunities/add-opportunity';
import { openOpportunity } from '../opportunities/opportunity-details';
import { drawOpportunity } from '../opportunities/opportunity-row';
import { introduceKinds } from '../records/known-kinds';

// An activity comes without find and draw, so whoever handles kinds in general can't count on
// those two.
introduceKinds({
  Contact: {
    find: getContactById,
    draw: drawContact,
    open: openContact,
    add: addContact,
  },
  Opportunity: {
    find: getOpportunityById,
    draw: drawOpportunity,
    open: openOpportunity,
    add: addOpportunity,
  },
  Client: {
    find: getClientById,
    draw: drawClient,
    open: openClient,
    add: addClient,
  },
  Activity: {
    open: openActivity,
    add: addActivity,
  },
});
