import { useSignal } from '@preact/signals';
import { Button } from '../controls/button';
import { type Option, SelectField } from '../controls/fields';
import { ReadOnlyField } from '../controls/line-fields';
import { removeHtmlRoleDescription } from '../controls/markup';
import { confirmDecline } from '../controls/messages';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { text } from '../localization/text';
import { getKind, type KindName, openByKey } from '../records/known-kinds';
import { visit } from '../shell/visit';

/** What two records are to each other. */
export interface Link {
  role: string;
  description: string;
}

export interface LinkForm {
  view: string;
  /** The two records, each with the name of its kind. */
  between: readonly (readonly [kind: string, name: string])[];
  /** What can be said of the link. Some say nothing but that it is there. */
  role?: { label: string; options: readonly Option[]; value: string };
  description?: { label: string; value: string };
  /** The one that was picked, to be looked at before it is linked. */
  picked?: { kind: KindName; id: string | null };
  /** The two are not linked yet. */
  isNew: boolean;
  isLocked: boolean;
  /** Both answer whether it was accepted; the form stays if not. */
  save: (link: Link) => Promise<boolean>;
  remove: () => Promise<boolean>;
}

function LinkFormScreen({ form, leave }: { form: LinkForm; leave: (isChanged: boolean) => void }) {
  const { between, picked, isNew, isLocked, save, remove } = form;
  const role = useSignal(form.role?.value ?? '');
  const before = removeHtmlRoleDescription(form.description?.value);
  const description = useSignal(before);

  const accept = async () => {
    // Without a change the description keeps its formatting.
    const written = description.value === before ? (form.description?.value ?? '') : description.value;
    if (await save({ role: role.value, description: written })) leave(true);
  };
  const decline = async () => {
    if ((await confirmDecline('Remove Association')) && (await remove())) leave(true);
  };
  return (
    <>
      <TitleBar
        title="Association"
        left={<CancelButton item="cancelAssociation" onClick={() => leave(false)} />}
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
        {form.role && form.description && (
          <fieldset disabled={isLocked}>
            <SelectField
              name="Role"
              item="role"
              label={form.role.label}
              value={role}
              options={form.role.options}
            />
            <label class="field area">
              <span>{form.description.label}</span>
              <textarea
                name="RoleDescription"
                rows={3}
                value={description}
                onInput={event => (description.value = event.currentTarget.value)}
              />
            </label>
          </fieldset>
        )}
        {isNew && picked && getKind(picked.kind) && (
          <Button item="associationDetails" onClick={() => openByKey(picked.kind, picked.id, 'linkForm')}>
            View Details
          </Button>
        )}
        {!isNew && !isLocked && (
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
