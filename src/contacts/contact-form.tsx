import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { confirmDecline } from '../controls/messages';
import { create, erase, update } from '../data/back-end';
import type { Contact } from '../data/kinds/contacts';
import { change } from '../data/record';
import { userSecurityCheckButtons } from '../data/rights';
import { createCustomDraft } from '../fields/custom-fields';
import { designField } from '../fields/field';
import { FormGroup } from '../fields/field-group';
import { text } from '../localization/text';
import { EditScreen } from '../records/edit-screen';
import { saveAndTell } from '../records/outcome';
import { visit } from '../shell/visit';
import { ContactDraft } from './contact-draft';
import { contactFields } from './contact-fields';

/** What became of a contact on its form; nothing if the user has changed their mind. */
export type Edited = Contact | 'erased' | undefined;

interface FormProps {
  contact: Contact;
  isNew?: boolean;
  canErase?: boolean;
}

function ContactForm(props: FormProps & { leave: (edited?: Edited) => void }) {
  const { contact, isNew, canErase, leave } = props;
  const { ContactID, ContactCustomTabFields } = contact;
  const draft = useMemo(() => new ContactDraft(contact), []);
  const custom = useMemo(() => createCustomDraft('Contacts', ContactCustomTabFields, ContactID), []);
  const groups = useMemo(() => {
    const { names, notes, business, home, email, phones } = contactFields;
    return [names, notes, business, home, email, phones].map(group => ({
      title: group === home ? text('crm.contacts.fields.HomeOther') : undefined,
      fields: group.map(field => designField('Contacts', field)),
    }));
  }, []);

  const save = async () => {
    const row = custom.read();
    const edited = change(draft.read(), {
      ContactCustomTabFields: row === custom.before ? ContactCustomTabFields : [row],
    });
    const saved = isNew
      ? await saveAndTell(() => create(edited), 'tarvik.common.Back')
      : await saveAndTell(() => update(edited));
    if (saved) leave(saved);
  };

  const remove = async () => {
    if (!(await confirmDecline(text('crm.contacts.fields.DeleteContact')))) return;
    if (await saveAndTell(() => erase(contact))) leave('erased');
  };

  return (
    <EditScreen
      area="Contacts"
      title={text(isNew ? 'crm.contacts.new.AddContact' : 'crm.contacts.fields.EditContact')}
      fields={groups.flatMap(({ fields }) => fields)}
      draft={draft}
      custom={custom}
      canSave={draft.get('LastName').value !== ''}
      cancel={leave}
      save={save}
    >
      {groups.map((group, i) => (
        <FormGroup key={i} {...group} draft={draft} />
      ))}
      {canErase && userSecurityCheckButtons('Contacts', 'delete') && (
        <Button item="deleteContact" look="decline" onClick={remove}>
          {text('crm.contacts.fields.DeleteContact')}
        </Button>
      )}
    </EditScreen>
  );
}

export const editContact = (props: FormProps): Promise<Edited> =>
  visit<Edited>('editContactDetails', leave => <ContactForm {...props} leave={leave} />);
