import './resources/base.css';
import './resources/controls.css';
import './resources/records.css';
import './resources/activities.css';
import './resources/days.css';
import { render } from 'preact';
import { beforeEach, expect, vi } from 'vitest';
import { createFirm, type Firm } from '../gateway/firm';
import { CardStack } from './controls/card-stack';
import { Overlays } from './controls/overlays';
import { messages } from './shell/message-box';
import { settings } from './shell/settings';
import { setServerVersion } from './shell/versions';
import { type Screen, viewport } from './shell/viewport';

/** Gives each test of a file a firm of its own, with a user who has signed in. */
export function useFirm(): () => Firm {
  let firm: Firm;
  beforeEach(() => {
    firm = createFirm();
    firm.sessions.set('s', firm.options.users[0]!);
    Object.assign(settings, firm.options.configuration, {
      sessionID: 's',
      UserId: 'demo',
      Employee: '00101',
      SortName: 1,
      VersionInfo: firm.options.versionInfo,
    });
    setServerVersion('1.7.36.0');
    messages.value = [];
    vi.stubGlobal('fetch', firm.fetch);
    return () => {
      vi.unstubAllGlobals();
      expect(firm.complaints).toEqual([]);
    };
  });
  return () => firm;
}

/** Waits for what the page is about to show, however busy the machine is. */
export const until = <T,>(look: () => T) => vi.waitUntil(look, { timeout: 10_000 });

const app = document.createElement('main');

/** Puts the app's screens into the page, with one of the test's own in front. */
export function showScreen(draw: Screen['draw']): void {
  render(null, app);
  document.body.replaceChildren(app);
  messages.value = [];
  viewport.all.value = [];
  viewport.show({ view: 'test', draw });
  render(
    <>
      <CardStack cards={viewport} />
      <Overlays />
    </>,
    app,
  );
}

/** Picks as on an iPhone, whose picker tells each stop of its wheels, and counts when it closes. */
export function pickOnIphone(input: HTMLInputElement, ...stops: string[]): void {
  const userAgent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone');
  input.focus();
  for (const stop of stops) {
    input.value = stop;
    for (const type of ['input', 'change']) input.dispatchEvent(new Event(type, { bubbles: true }));
  }
  input.blur();
  userAgent.mockRestore();
}
