/*
 * Shows a form for the link between two records and resolves to whether it was changed. The caller
 * supplies the texts, the options and the functions that save and remove; the form keeps only the
 * role and description being edited. It closes with true once one of those functions accepts, and
 * with false on cancel.
 */
import { useSignal } from '@preact/signals';
import { Button } from '../controls/button';
import { type Option, ReadOnlyField, SelectField } from '../controls/fields';
import { removeHtmlRoleDescription } from '../controls/markup';
import { confirmDecline } from '../controls/messages';
import { TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { visit } from '../shell/visit';

/** What two records are to each other. */
export interface Link {
  role: string;
  description: string;
}

interface LinkForm {
  view: string;
  /** The two records, each with the name of its kind. */
  between: readonly (readonly [kind: string, name: string])[];
  labels: { role: string; description: string };
  /**
   * The role starts as '' for a new link, so that value reaches save if the user picks nothing.
   */
  roles: readonly Option[];
  /** Absent while the two are not linked yet. */
  link?: Link;
  /**
   * Takes away saving and removing and disables the inputs, which leaves cancel as the way out.
   */
  isLocked: boolean;
  /** Both answer whether it was accepted; the form stays if not. */
  save: (link: Link) => Promise<boolean>;
  remove: () => Promise<boolean>;
}

function LinkFormScreen({ form, leave }: { form: LinkForm; leave: (isChanged: boolean) => void }) {
  const { between, labels, roles, link, isLocked, save, remove } = form;
  const role = useSignal(link?.role ?? '');
  // The text without markup is both what the textarea starts with and what accept compares
  // against, so both must come from this one value.
  const before = removeHtmlRoleDescription(link?.description);
  const description = useSignal(before);

  const accept = async () => {
    // Without a change the description keeps its formatting.
    const written = description.value === before ? (link?.description ?? '') : description.value;
    // A refused save leaves the screen open with what was typed, since the signals live as long as
    // it does.
    if (await save({ role: role.value, description: written })) leave(true);
  };
  const decline = async () => {
    // The order matters: remove runs only after the user has confirmed, and the form closes only
    // if remove answers true.
    if ((await confirmDecline('Remove Association')) && (await remove())) leave(true);
  };
  return (
    <>
      <TitleBar
        title="Association"
        left={
          <Button item="cancelAssociation" onClick={() => leave(false)}>
            {text('tarvik.common.Cancel')}
          </Button>
        }
        right={
          !isLocked && (
            <Button item="save" look="action" onClick={accept}>
              {text('common.Save')}
            </Button>
          )
        }
      />
      <div class="form">
        <fieldset>
          {between.map(([kind, name]) => (
            <ReadOnlyField key={kind} item={kind} label={kind}>
              {name}
            </ReadOnlyField>
          ))}
        </fieldset>
        <fieldset disabled={isLocked}>
          <SelectField name="Role" item="role" label={labels.role} value={role} options={roles} />
          <label class="field area">
            <span>{labels.description}</span>
            <textarea
              name="RoleDescription"
              rows={3}
              value={description}
              onInput={event => (description.value = event.currentTarget.value)}
            />
          </label>
        </fieldset>
        {link && !isLocked && (
          <Button item="removeAssociation" look="decline" onClick={decline}>
            Remove Association
          </Button>
        )}
      </div>
    </>
  );
}

/** Links two records, or changes or removes their link. Answers whether anything has changed. */
export const editLink = (form: LinkForm): Promise<boolean> =>
  visit<boolean>(form.view, leave => <LinkFormScreen form={form} leave={leave} />);
