/*
 * Runs the notes editor and the long-text screen in a real browser, because their results depend
 * on contenteditable, the selection and the browser's own undo. Tests of the editor open it
 * through open, act on it as a user would, and compare the markup that reaches accept character by
 * character. Where a test awaits closed, it also proves that the editor was left, since that
 * promise stays pending while the screen is up.
 */
import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { settings } from '../shell/settings';
import { showScreen } from '../testing';
import { editLongText } from './long-text';
import { editNotes, getNotesTitle } from './notes-editor';

/**
 * A locator looks for its element anew at each use, so these can stand here before any screen
 * exists. The name is the title that open gives, which the editor uses as its aria-label.
 */
const area = page.getByRole('textbox', { name: 'Notes' });
const done = page.getByRole('button', { name: 'Done' });

function open(
  html: string,
  more: { isEditable?: () => boolean; accept?: Parameters<typeof editNotes>[1] } = {},
) {
  showScreen(() => null);
  // Without an accept, undefined is passed on, and editNotes falls back to its default, which
  // takes any notes.
  return editNotes({ title: 'Notes', html, isEditable: more.isEditable ?? (() => true) }, more.accept);
}

test('the editor stays, with what was typed, until the notes are accepted', async () => {
  // A call is recorded before its implementation runs, so the first sees a length of 1 and
  // refuses, and the second sees 2 and accepts.
  const accept = vi.fn(async () => accept.mock.calls.length > 1);
  const closed = open('<b>Old</b>', { accept });
  await area.fill('New <i>');
  await done.click();
  // The click doesn't wait for the asynchronous accept, so the first refusal has to be polled for
  // before the text is looked at.
  await expect.poll(() => accept.mock.calls).toHaveLength(1);
  await expect.element(area).toHaveTextContent('New <i>');
  await done.click();
  await closed;
  expect(accept.mock.calls).toEqual([['<b>New &lt;i&gt;</b>'], ['<b>New &lt;i&gt;</b>']]);
});

test('notes are emptied with one tap, which can be undone, and then are none', async () => {
  const accept = vi.fn(() => accept.mock.calls.length > 1);
  const closed = open('<p>Old <b>days</b></p>', { accept });
  const clear = page.getByRole('button', { name: 'Clear' });
  await clear.click();
  await expect.element(clear).not.toBeInTheDocument();
  await expect.element(area).toHaveFocus();
  // This first Done is refused, which keeps the editor and its undo history for the next steps.
  await done.click();
  // The click on Done took the focus, and the shortcut has to reach the text.
  await area.click();
  // Undo works because the text was deleted by an editing command; replacing the content by script
  // would leave nothing to undo.
  await userEvent.keyboard('{Control>}z{/Control}');
  await expect.element(clear).toBeVisible();
  await done.click();
  await closed;
  expect(accept.mock.calls).toEqual([[''], ['<p>Old <b>days</b></p>']]);
});

test('a format that the user takes away is gone', async () => {
  const accept = vi.fn(() => true);
  const closed = open('<p>Call <b class="x">today</b></p>', { accept });
  await area.click();
  // With exactly the bold word selected, the shortcut switches bold off instead of on.
  getSelection()!.selectAllChildren(area.element().querySelector('b')!);
  await userEvent.keyboard('{Control>}b{/Control}');
  await done.click();
  await closed;
  expect(accept).toHaveBeenCalledWith('<p>Call <span>today</span></p>');
});

test('lines that are joined bring no colours of the page into the notes', async () => {
  const accept = vi.fn(() => true);
  const closed = open('<p style="color:red;background-color:yellow">Call</p><p>back <b>soon</b></p>', {
    accept,
  });
  await expect.element(area).toHaveTextContent('soon');
  // With the cursor at the very start of the second paragraph, Backspace joins it to the first,
  // and the browser then writes styles into the moved elements to keep their look.
  getSelection()!.collapse(area.element().querySelector('p + p')!.firstChild, 0);
  await userEvent.keyboard('{Backspace}');
  // Without this there would be nothing to keep out.
  expect(area.element().querySelector('b')!.style.color).toMatch('rgb');
  await done.click();
  await closed;
  // The colours that the first paragraph brought along stay; only those that came from joining are
  // gone.
  expect(accept).toHaveBeenCalledWith(
    '<p style="color:red;background-color:yellow">Call<span>back </span><b>soon</b></p>',
  );
});

test('who may only read gets neither Done nor a cursor', async () => {
  const closed = open('<p>Old</p>', { isEditable: () => false });
  await expect.element(area).toHaveAttribute('contenteditable', 'false');
  // This looks at once, without waiting, so the check of the attribute above must come first: it
  // makes sure that the editor is drawn.
  expect(done.elements()).toEqual([]);
  expect(page.getByRole('button', { name: 'Clear' }).elements()).toEqual([]);
  await page.getByRole('button', { name: 'Back' }).click();
  await closed;
});

test('an editor that fails to open takes no text: the user hears of it, and is back', async () => {
  // Opening the markup now throws, so the editor leaves by itself and the promise of open settles
  // without a tap.
  vi.spyOn(Node.prototype, 'nodeName', 'get').mockImplementation(() => {
    throw new Error();
  });
  // The getter is restored even if open rejects, and before the page is queried again.
  await open('<p>Old</p>').finally(() => vi.restoreAllMocks());
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Something went wrong');
  await expect.element(area).not.toBeInTheDocument();
});

test('notes that are read before anybody may say so can be changed from when the server does, and until the end', async () => {
  const isAllowed = signal(false);
  const accept = vi.fn(() => true);
  const closed = open('<p>Old</p>', { isEditable: () => isAllowed.value, accept });
  await expect.element(area).toHaveAttribute('contenteditable', 'false');
  // The editor reads the signal while it renders, so this change alone draws it again as editable.
  isAllowed.value = true;
  await expect.element(area).toHaveAttribute('contenteditable', 'true');
  await area.fill('New');
  // Once given, the right to edit is kept for as long as the editor is open, so Done is still
  // there to be tapped.
  isAllowed.value = false;
  await done.click();
  await closed;
  expect(accept).toHaveBeenCalledOnce();
});

test.each(['paste', 'insertFromDrop'])(
  '%s: what comes in leaves its formatting, and keeps its lines',
  async how => {
    void open('');
    await area.click();
    const data = new DataTransfer();
    data.setData('text/html', '<h1 onclick="alert(1)">Big</h1>');
    data.setData('text/plain', 'Monday\nBig <b>');
    const event =
      how === 'paste'
        ? new ClipboardEvent(how, { clipboardData: data, cancelable: true })
        : new InputEvent('beforeinput', { inputType: how, dataTransfer: data, cancelable: true });
    // The browser would put the markup in.
    expect(area.element().dispatchEvent(event)).toBe(false);
    // Typing on shows that the cursor stands behind what was inserted.
    await userEvent.keyboard('!');
    expect(area.element().innerHTML).toBe('Monday<div>Big &lt;b&gt;!</div>');
  },
);

test('notes are called what the firm calls them', () => {
  settings.CFGLabels = [{ PlaceHolder: '[Client]', LabelValue: 'Firm' }];
  settings.UserSettings = undefined;
  // The title of Clients joins the kind, here in the firm's word, with the caption; Opportunities
  // has no kind in its entry, so its caption stands alone.
  expect([getNotesTitle('Clients'), getNotesTitle('Opportunities')]).toEqual(['Firm Notes', 'Description']);
});

test('a long text is changed on a screen of its own, or only read there', async () => {
  showScreen(() => null);
  let answer = editLongText({ title: 'Scope', value: 'Short', isEditable: true });
  await page.getByRole('textbox', { name: 'Scope' }).fill('Longer\nstill');
  await page.getByRole('button', { name: 'Update' }).click();
  expect(await answer).toBe('Longer\nstill');
  answer = editLongText({ title: 'Scope', value: 'Short', isEditable: false });
  await expect.element(page.getByRole('textbox', { name: 'Scope' })).toHaveAttribute('readonly');
  expect(page.getByRole('button', { name: 'Update' }).elements()).toEqual([]);
  await page.getByRole('button', { name: 'Back' }).click();
  expect(await answer).toBeUndefined();
});
