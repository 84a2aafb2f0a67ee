import { useSignal } from '@preact/signals';
import { Eraser } from 'lucide-preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { Button } from '../controls/button';
import { isWritten, openMarkup } from '../controls/markup';
import { BackButton, CancelButton, TitleBar } from '../controls/title-bar';
import { reportFailure } from '../data/failures';
import { getElementCaption } from '../localization/designer';
import { inFirmsWords, type TextKey, text } from '../localization/text';
import { useUnsaved } from '../shell/unsaved';
import { visit } from '../shell/visit';

interface Notes {
  title: string;
  html: string;
  /** Asked whenever the answer may have changed: it can come after the notes have been opened. */
  isEditable: () => boolean;
}

/** Takes the notes when the user is done. The editor stays open, with all that was typed, unless they are accepted. */
type Accept = (html: string) => boolean | Promise<boolean>;

function NotesEditor({ notes, accept, leave }: { notes: Notes; accept: Accept; leave: () => void }) {
  const { title, html } = notes;
  // A late no doesn't take what is being typed. The server looks again at a save.
  const wasEditable = useRef(false);
  wasEditable.current ||= notes.isEditable();
  const isEditable = wasEditable.current;
  const area = useRef<HTMLDivElement>(null);
  const read = useRef<() => string>(() => html);
  const isEmpty = useSignal(true);
  const look = () => (isEmpty.value = !isWritten(area.current!));

  useLayoutEffect(() => {
    try {
      read.current = openMarkup(area.current!, html);
      look();
      if (isEditable && isEmpty.value) area.current!.focus();
    } catch (failure) {
      // An empty page would pass for these notes, and take a text that goes nowhere.
      leave();
      void reportFailure(failure);
    }
  }, []);
  useUnsaved(() => read.current(), []);

  // What comes from elsewhere comes as text: the formatting of web pages and mails has no place in notes.
  const insert = (event: Event, data: DataTransfer | null) => {
    event.preventDefault();
    const plain = data?.getData('text/plain');
    // A picture alone would only delete what is selected.
    if (plain) document.execCommand('insertText', false, plain);
  };
  const done = async () => {
    if (await accept(read.current())) leave();
  };
  // As the user would do it, so that the browser can undo it.
  const clear = () => {
    area.current!.focus();
    document.execCommand('selectAll');
    document.execCommand('delete');
  };
  return (
    <>
      <TitleBar
        title={title}
        left={
          // Who only reads has nothing to cancel.
          isEditable ? (
            <CancelButton item="cancelNotes" onClick={leave} />
          ) : (
            <BackButton item="cancelNotes" onClick={leave} />
          )
        }
        right={
          isEditable && (
            <Button item="updateNote" look="action" onClick={done}>
              {text('tarvik.common.Done')}
            </Button>
          )
        }
      />
      <div class="notes">
        {/* biome-ignore lint/a11y/useSemanticElements: the browser's own text fields have no formatting */}
        <div
          ref={area}
          class="markup"
          data-item="notesDiv"
          role="textbox"
          aria-multiline="true"
          aria-label={title}
          tabIndex={0}
          contentEditable={isEditable}
          onInput={look}
          // Safari tells of the lines in a pasted text only here.
          onPaste={event => insert(event, event.clipboardData)}
          onBeforeInput={event => {
            if (event.inputType === 'insertFromDrop') insert(event, event.dataTransfer);
          }}
        />
        {isEditable && !isEmpty.value && (
          <Button item="clearNotes" look="icon" label={text('tarvik.picker.Clear')} onClick={clear}>
            <Eraser />
          </Button>
        )}
      </div>
    </>
  );
}

/** Shows notes on a screen of their own, where they can be changed if the user may do that. */
export const editNotes = (notes: Notes, accept: Accept = () => true): Promise<void> =>
  visit('ostrelNotesView', leave => <NotesEditor notes={notes} accept={accept} leave={leave} />, 'slideUp');

/** What the notes of each kind are called: the kind itself, if need be, and the firm's caption of the notes. */
const titles = {
  Contacts: ['common.systemLabel.Contact', 'Contacts', 'txtNotes', 'crm.commonfields.Notes'],
  Clients: ['common.systemLabel.Client', 'Clients', 'txtNotes', 'crm.commonfields.Notes'],
  Opportunities: [undefined, 'Opportunities', 'lblDesc', 'crm.opportunities.fields.Description'],
  Calendar: [undefined, 'Calendar', 'lblDesc', 'crm.calendarandactivity.fields.Notes'],
  Activities: [undefined, 'Activities', 'lblDesc', 'crm.calendarandactivity.fields.Notes'],
} as const satisfies Record<string, readonly [TextKey | undefined, string, string, TextKey]>;

export function getNotesTitle(type: keyof typeof titles): string {
  const [kind, area, element, key] = titles[type];
  const caption = getElementCaption(area, element, key);
  return [kind && text(kind), inFirmsWords(caption) ?? caption].filter(Boolean).join(' ');
}
