/*
 * Shows the form in which a user says what two records are to each other, or removes their link.
 * openLink reads the link and the possible roles first, then opens LinkForm as a screen and waits
 * for its answer. The form keeps the edited role and description in signals until saveLink takes
 * them. Saving and removing share that one function: values mean keep the link, undefined means
 * remove it.
 */
import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { Button } from '../controls/button';
import { type Option, SelectField } from '../controls/fields';
import { ReadOnlyField } from '../controls/line-fields';
import { confirmDecline } from '../controls/messages';
import { CancelButton, TitleBar } from '../controls/title-bar';
import { getCodeList } from '../data/code-lists';
import { getReadingTime, hasChangedSince } from '../data/freshness';
import { readDescription, writeDescription } from '../data/notes';
import { isNew } from '../data/record';
import { text } from '../localization/text';
import { openByKey } from '../records/known-kinds';
import { useUnsaved } from '../shell/unsaved';
import { visit } from '../shell/visit';
import { getLinkKind, hasScreens, type LinkedName, type LinkKind } from './link-kinds';
import { readLink, startLinking } from './link-save';
import { getGridDesign, mayLinksChange, type Parent } from './parent';
import type { Link, Target } from './targets';

/** What two records are to each other. Users call it as the back end calls its column. */
const getColumns = ({ roles }: LinkKind) =>
  roles === 'GetEmployeeRelationship'
    ? (['Relationship', 'RelationshipDesc'] as const)
    : (['Role', 'RoleDescription'] as const);

/**
 * A kind without roles asks the back end nothing and gets an empty list. Null codes become empty
 * strings, as the select field works with strings.
 */
async function getRoles({ roles }: LinkKind): Promise<Option[]> {
  const rows = roles ? await getCodeList(roles) : [];
  return rows.map(({ Code, Description }) => ({ value: Code ?? '', text: Description ?? '' }));
}

/** A role that has left the list since can stay. */
const withRole = (roles: readonly Option[], role: string) =>
  !role.trim() || roles.some(({ value }) => value === role) ? roles : [{ value: role, text: role }, ...roles];

/**
 * What openLink has ready before the screen opens, so the form itself never waits for data.
 * `leave` is added by the screen.
 */
interface FormProps {
  parent: Parent;
  name: LinkedName;
  /**
   * Its name is shown, and its keys lead to the record: for a client, "View Details" needs the key
   * ClientID.
   */
  target: Target;
  /** As the back end has it, or a new one. */
  link: Link;
  roles: readonly Option[];
}

/**
 * Leaves with true only after saveLink has succeeded; when it doesn't, the form stays open with
 * what was typed. Cancelling leaves with false.
 */
function LinkForm(props: FormProps & { leave: (isChanged: boolean) => void }) {
  const { parent, name, target, link, roles, leave } = props;
  const kind = getLinkKind(parent, name);
  const { isLocked } = getGridDesign(parent, kind);
  const [roleColumn, descriptionColumn] = getColumns(kind);
  // Also decides which options are offered: with roles A and B and a link that says X, the user
  // can choose from X, A and B.
  const roleBefore = String(link[roleColumn] ?? '');
  const role = useSignal(roleBefore);
  // The stored text and its readable form are kept apart, because save compares the typed text
  // with the readable one to see whether it was edited.
  const formatted = String(link[descriptionColumn] ?? '');
  const plain = readDescription(formatted);
  const description = useSignal(plain);
  useUnsaved(() => [role.value, description.value], []);
  // Made once for the life of the form, so that saving, removing and a second try all use the same
  // function.
  const saveLink = useMemo(() => startLinking(parent, kind, target), []);

  const save = async () => {
    const said = kind.roles && {
      [roleColumn]: role.value,
      // Without a change it keeps its formatting.
      [descriptionColumn]: description.value === plain ? formatted : writeDescription(description.value),
    };
    // For a kind without roles `said` is undefined, which would mean removal. The empty object
    // says that the link is to be there, with nothing more to tell.
    if (await saveLink(link, said ?? {})) leave(true);
  };
  const remove = async () => {
    if (!(await confirmDecline('Remove Association'))) return;
    // Asked only after the user has confirmed, and only for kinds that want it: a client's
    // employees do, an opportunity's clients don't.
    if (kind.asksAgain === 'to remove' && !(await mayLinksChange(parent))) return;
    if (await saveLink(link, undefined)) leave(true);
  };
  // A locked grid takes away Save and Remove and disables the fields. A new link offers the
  // details of the other record, where it has screens; an existing one offers removal.
  return (
    <>
      <TitleBar
        title="Association"
        left={<CancelButton item="cancelAssociation" onClick={() => leave(false)} />}
        right={
          !isLocked && (
            <Button item="save" look="action" onClick={save}>
              {text('common.Save')}
            </Button>
          )
        }
      />
      <div class="form">
        <fieldset>
          <ReadOnlyField item={parent.kind} label={text(`common.systemLabel.${parent.kind}`)}>
            {parent.name}
          </ReadOnlyField>
          <ReadOnlyField item={name} label={text(`common.systemLabel.${name}`)}>
            {target.name}
          </ReadOnlyField>
        </fieldset>
        {kind.roles && (
          <fieldset disabled={isLocked}>
            <SelectField
              name="Role"
              item="role"
              label={roleColumn}
              value={role}
              options={withRole(roles, roleBefore)}
            />
            <label class="field area">
              <span>{roleColumn} Description</span>
              <textarea
                name="RoleDescription"
                rows={3}
                value={description}
                onInput={event => (description.value = event.currentTarget.value)}
              />
            </label>
          </fieldset>
        )}
        {isNew(link) && hasScreens(name) && (
          <Button
            item="associationDetails"
            onClick={() => openByKey(name, target.keys[`${name}ID`]!, 'linkForm')}
          >
            View Details
          </Button>
        )}
        {!isNew(link) && !isLocked && (
          <Button item="removeAssociation" look="decline" onClick={remove}>
            Remove Association
          </Button>
        )}
      </div>
    </>
  );
}

/** Has the user say what two records are to each other, or undo their link. Answers whether anything may have changed. */
export async function openLink(parent: Parent, name: LinkedName, target: Target): Promise<boolean> {
  // The pair must have an entry in linkKinds. A contact has one for opportunities and employees
  // but none for clients, and the type doesn't tell.
  const kind = getLinkKind(parent, name);
  // Neither needs the other, so they are read together. If one fails, the form doesn't open.
  const [link, roles] = await Promise.all([readLink(parent, kind, target), getRoles(kind)]);
  const form = { parent, name, target, link, roles };
  // Taken just before the screen opens, so that it covers the time the user spends there.
  const begun = getReadingTime();
  const isChanged = await visit<boolean>(`${name.toLowerCase()}AssociationForm${parent.kind}`, leave => (
    <LinkForm {...form} leave={leave} />
  ));
  // Even a cancelled form can answer true, if something has changed since it was opened.
  return isChanged || hasChangedSince(begun);
}
