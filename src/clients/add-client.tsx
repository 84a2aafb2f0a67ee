/*
 * Adds a client in two steps, so that one already known isn't entered twice. The first screen
 * takes the fields of the form's first group; next then searches by name, and only when isWanted
 * agrees does the full form open with what was typed. The visit ends once a client has come out of
 * that form, or when the user cancels.
 */
import { useMemo } from 'preact/hooks';
import { read } from '../data/back-end';
import { type Client, clientKind, createClient } from '../data/kinds/clients';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { text } from '../localization/text';
import { editRecord } from '../records/record-form';
import { FirstScreen, isWanted } from '../records/similar-records';
import { visit } from '../shell/visit';
import { openClient } from './client-details';
import { ClientDraft } from './client-draft';
import { clientForm } from './client-form';
import { drawClient } from './client-row';

const findSimilar = (filter: string) =>
  read(clientKind, 'GetClients', { filter, Page: 1 }, text('crm.clients.duplicates.maskingMessage'));

function AddClient({ leave }: { leave: (client?: Client) => void }) {
  // Made once per visit: a new draft at each redraw would lose what has been typed.
  const draft = useMemo(() => new ClientDraft(createClient()), []);
  const fields = useMemo(() => clientForm.groups[0]!.fields.map(field => designField('Clients', field)), []);
  const name = draft.get('Name');
  const next = async () => {
    const similar = {
      view: 'clientduplicates',
      kind: 'clients',
      records: await findSimilar(name.value),
      draw: drawClient,
      open: (client: Client) => openClient(client, 'similar'),
    } as const;
    const client =
      (await isWanted(similar)) &&
      (await editRecord({ kind: clientForm, record: draft.read(), isNew: true }));
    // A refusal by isWanted, a form left without a client and 'erased' all lead to the reset, and
    // the first screen stays for another try.
    if (client && client !== 'erased') leave(client);
    else draft.reset();
  };
  return (
    <FirstScreen
      title={text('crm.clients.new.AddClient')}
      description={[text('crm.clients.new.AddClientHeader'), text('crm.clients.new.AddClientSub')]}
      canGoOn={name.value !== ''}
      next={next}
      cancel={leave}
    >
      <FormGroup fields={fields} draft={draft} />
    </FirstScreen>
  );
}

/** Adds a client, unless it turns out to be known. Answers with the new one, if there is any. */
export const addClient = (): Promise<Client | undefined> =>
  visit<Client | undefined>('newClient', leave => <AddClient leave={leave} />);
