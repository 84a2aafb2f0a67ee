import '../src/resources/base.css';
import '../src/resources/controls.css';
import '../src/resources/records.css';
import './rows.css';
import { options, render } from 'preact';
import { createFirm } from '../gateway/firm';
import { showContact } from '../gateway/views';
import { contactList } from '../src/contacts/contact-list';
import { CardStack } from '../src/controls/card-stack';
import { settings } from '../src/shell/settings';
import { Cards } from '../src/shell/viewport';
import { make, plan, timeFrame } from './plain';

const mostPages = 41;

/** Stands in for the firm, whose own work would be in the way of what is measured. */
function serveManyContacts(): void {
  const { records } = createFirm();
  const people = records.contacts
    .filter(contact => contact.ContactStatus === 'A')
    .map(contact => showContact(records, contact));
  window.fetch = async (_, init) => {
    const { filter, page, pagesize } = JSON.parse(String(init?.body));
    const first = (page - 1) * pagesize;
    const d = filter
      ? []
      : Array.from({ length: pagesize }, (_, i) => ({
          ...people[(first + i) % people.length],
          ContactID: `C${first + i}`,
        }));
    return Response.json({ d });
  };
}

/** How long the app draws what comes of a user's act. The way to the firm and back doesn't count. */
async function timeUpdate(act: () => void): Promise<number> {
  const update = new Promise<() => void>(resolve => {
    options.debounceRendering = resolve;
  });
  act();
  const draw = await update;
  options.debounceRendering = undefined;
  return timeFrame(draw);
}

serveManyContacts();
const cards = new Cards();
cards.show(contactList);
const app = document.createElement('main');
document.body.append(app);
render(<CardStack cards={cards} />, app);
const findRows = () => app.querySelector('.rows')!;

function search(name: string): void {
  const field = app.querySelector<HTMLInputElement>('[name=query]')!;
  field.value = name;
  field.dispatchEvent(new InputEvent('input'));
  field.dispatchEvent(new FocusEvent('blur'));
}

/** Has the app draw the first pages of its list, one after the other, and answers with the time for each. */
async function drawPages(count: number): Promise<number[]> {
  await timeUpdate(() => search('nobody has this name'));
  const times = [await timeUpdate(() => search(''))];
  while (times.length < count) {
    const more = findRows().querySelector<HTMLElement>('[data-item=more]')!;
    times.push(await timeUpdate(() => more.click()));
  }
  const drawn = findRows().querySelectorAll('li').length;
  if (drawn !== count * settings.pageSize) throw new Error(`The app has drawn ${drawn} rows`);
  return times;
}

/** Makes what the app has just drawn once more, by plain calls on a screen like the app's. */
async function makePages(): Promise<number[]> {
  const pages = Array.from(findRows().children, plan);
  const more = pages.pop()!;
  const screen = app.cloneNode(true) as HTMLElement;
  screen.className = 'plain';
  const plainRows = screen.querySelector('.rows')!;
  plainRows.replaceChildren();
  await timeFrame(() => app.replaceWith(screen));

  const times: number[] = [];
  for (const page of pages) {
    const time = await timeFrame(() => {
      if (!plainRows.lastChild) plainRows.appendChild(make(more));
      plainRows.insertBefore(make(page), plainRows.lastChild);
    });
    times.push(time);
  }
  await timeFrame(() => screen.replaceWith(app));
  return times;
}

const otherScreen = { view: 'other', draw: () => null };

/** How long it takes to come back to the list from another screen. */
async function returnToList(): Promise<number> {
  await timeUpdate(() => cards.show(otherScreen));
  return timeUpdate(() => cards.show(contactList));
}

const nextFrame = () => new Promise<number>(requestAnimationFrame);

/** The longest time between two frames while the user scrolls through the whole list. */
async function scrollThrough(): Promise<number> {
  const list = findRows();
  list.scrollTop = 0;
  let before = await nextFrame();
  let longest = 0;
  while (list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
    list.scrollTop += 300;
    const now = await nextFrame();
    longest = Math.max(longest, now - before);
    before = now;
  }
  return longest;
}

Object.assign(window, { drawPages, makePages, mostPages, returnToList, scrollThrough });
