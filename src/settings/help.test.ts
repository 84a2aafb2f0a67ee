/*
 * Tests openHelp from the tap to the address that the window is led to, with fetch and window.open
 * replaced. Each test first sets the gateway's reply and then loads a fresh help module, because
 * that module remembers the guide's place once it is known.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';

/** The window that opens at the tap. */
const guide = { opener: window, close: vi.fn(), location: { replace: vi.fn() } };
const open = vi.fn((_address: string) => guide);
/**
 * A new number in the query makes the import a new module, whose remembered location is empty
 * again.
 */
let runs = 0;
/** The help of a run that has just begun: it doesn't know yet where the guides are. */
const freshHelp = (): Promise<typeof import('./help')> =>
  import(/* @vite-ignore */ `./help.ts?run=${runs++}`);

beforeEach(() => {
  vi.stubGlobal('open', open);
  // At least 1.5, so the guide's name depends on the edition.
  setServerVersion('1.7.36.0');
});
afterEach(() => {
  vi.unstubAllGlobals();
  // Drops the recorded calls only; open still returns the guide window.
  vi.clearAllMocks();
  messages.value = [];
  settings.IsTarvikCRM = undefined;
});

const answer = (text: string) => {
  const gateway = vi.fn(async () => new Response(text));
  vi.stubGlobal('fetch', gateway);
  return gateway;
};

test('the window opens at the tap, and is led to the guide of the edition when the gateway has named its own', async () => {
  const gateway = answer('"https://firm.example/my%20docs/Guide.pdf"');
  const { openHelp } = await freshHelp();
  // Not awaited yet: the next line shows that the window opens before the gateway has answered.
  const opened = openHelp();
  expect(open).toHaveBeenCalledWith('', '_blank');
  await opened;
  expect(guide.location.replace).toHaveBeenCalledWith(
    'https://firm.example/my docs/TarvikOstrelQuivaCRMUserGuide.pdf',
  );
  expect(guide.opener).toBeNull();
  // From now on the place is known.
  settings.IsTarvikCRM = true;
  // No blank window this time: the address goes straight to open, and the gateway isn't asked
  // again.
  await openHelp();
  expect(open.mock.lastCall?.[0]).toBe('https://firm.example/my docs/TarvikQuivaCRMUserGuide.pdf');
  expect(gateway).toHaveBeenCalledTimes(1);
});

test('a phone hands over the address when it is known', async () => {
  // Any value but undefined makes this count as a phone, so the only call to open carries the
  // address.
  vi.stubGlobal('androidBridge', {});
  answer('https://firm.example/Guide.pdf');
  await (await freshHelp()).openHelp();
  expect(open.mock.calls.map(([address]) => address)).toEqual([
    'https://firm.example/TarvikOstrelQuivaCRMUserGuide.pdf',
  ]);
});

test('an older gateway has one guide for all', async () => {
  // Below 1.5 the file name from the gateway is kept.
  setServerVersion('1.4.0.0');
  answer('https://firm.example/Guide.pdf');
  await (await freshHelp()).openHelp();
  expect(guide.location.replace).toHaveBeenCalledWith('https://firm.example/Guide.pdf');
});

test.each(["'UnexpectedRequest'", 'UnexpectedHelpUrl', 'javascript:alert(1)//.pdf'])(
  '%s is no guide: the window goes, and the user is told',
  async reply => {
    answer(reply);
    // openHelp waits until the message is answered, which nobody does here, so the test polls
    // instead of awaiting it.
    void (await freshHelp()).openHelp();
    await expect.poll(() => messages.value[0]?.text).toBe('Error opening help file.');
    expect(guide.close).toHaveBeenCalled();
    expect(guide.location.replace).not.toHaveBeenCalled();
  },
);
