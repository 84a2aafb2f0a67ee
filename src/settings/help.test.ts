import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { messages } from '../shell/message-box';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';

const open = vi.fn();
let runs = 0;
/** The help of a run that has just begun: it doesn't know yet where the guides are. */
const freshHelp = (): Promise<typeof import('./help')> =>
  import(/* @vite-ignore */ `./help.ts?run=${runs++}`);

beforeEach(() => {
  vi.stubGlobal('open', open);
  setServerVersion('1.7.36.0');
});
afterEach(() => {
  vi.unstubAllGlobals();
  open.mockClear();
  messages.value = [];
  settings.IsTarvikCRM = undefined;
});

const answer = (text: string) => {
  const gateway = vi.fn(async () => new Response(text));
  vi.stubGlobal('fetch', gateway);
  return gateway;
};

test('the guide of the edition lies beside the one that the gateway names, and is asked for once', async () => {
  const gateway = answer('"https://firm.example/my%20docs/Guide.pdf"');
  const { openHelp } = await freshHelp();
  await openHelp();
  settings.IsTarvikCRM = true;
  await openHelp();
  expect(open.mock.calls.map(([address]) => address)).toEqual([
    'https://firm.example/my docs/TarvikOstrelQuivaCRMUserGuide.pdf',
    'https://firm.example/my docs/TarvikQuivaCRMUserGuide.pdf',
  ]);
  expect(gateway).toHaveBeenCalledTimes(1);
});

test('an older gateway has one guide for all', async () => {
  setServerVersion('1.4.0.0');
  answer('https://firm.example/Guide.pdf');
  await (await freshHelp()).openHelp();
  expect(open.mock.calls[0]?.[0]).toBe('https://firm.example/Guide.pdf');
});

test.each(["'UnexpectedRequest'", 'UnexpectedHelpUrl'])('%s is no guide', async reply => {
  answer(reply);
  void (await freshHelp()).openHelp();
  await expect.poll(() => messages.value[0]?.text).toBe('Error opening help file.');
  expect(open).not.toHaveBeenCalled();
});

test('an address that would run a script is not opened', async () => {
  setServerVersion('1.4.0.0');
  answer('javascript:alert(1)//.pdf');
  await (await freshHelp()).openHelp();
  expect(open).not.toHaveBeenCalled();
});
