import { signal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { getAppTitle } from './settings';

export interface MessageButton {
  id: string;
  text: string;
}

export interface Box {
  /** The app's own, unless given. */
  title?: string;
  /** Text, not markup; of the string tables' own markup a `<br>` breaks the line. */
  text: string;
  /** What screen readers say of a box without words. */
  label?: string;
  /** The first one is the one that the box suggests. Without any there is one "OK". */
  buttons?: MessageButton[];
  /** What Escape answers, where that is neither "cancel" nor the only "ok". Without any, the user has to choose. */
  escape?: string;
  /** An outside address shown below the text, opened with a tap. */
  link?: string;
  /** What else stands in the box, such as a field. It may answer as a button does. */
  content?: (answer: (button: string) => void) => ComponentChild;
}

export interface Message extends Box {
  title: string;
  answer: (button: string) => void;
}

/** The boxes to be shown, one after the other. */
export const messages = signal<readonly Message[]>([]);

/** Shows a box and answers with the id of the button that closed it; the one of "OK" is "ok". */
export function showMessage(box: Box): Promise<string> {
  return new Promise(resolve => {
    const message: Message = {
      ...box,
      title: box.title ?? getAppTitle(),
      answer: button => {
        messages.value = messages.value.filter(other => other !== message);
        resolve(button);
      },
    };
    messages.value = [...messages.value, message];
  });
}
