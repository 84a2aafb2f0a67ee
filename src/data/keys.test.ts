import { afterEach, expect, test, vi } from 'vitest';
import { settings } from '../shell/settings';
import { setServerVersion } from '../shell/versions';
import { createGuid } from './keys';

afterEach(() => {
  vi.useRealTimers();
});

test('a key tells who made it and when', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 10, 10, 5, 7, 123) });
  settings.UserId = 'DEMO';
  expect(createGuid()).toBe('DEMO2026221057123');
  settings.UserId = 'ines.halvorsen.of.the.studio@partners.example';
  expect(createGuid()).toHaveLength(32);

  setServerVersion('1.7.2.0');
  Object.assign(settings, { UserId: 'ines@partners.example', CanUseWaad: true, useIntegratedSecurity: true });
  expect(createGuid()).toMatch(/^ines2026/);
});

test('keys of one moment differ, and so do those of moments that read alike', () => {
  const keys = [Date.UTC(2026, 2, 10, 1, 11, 1, 5), Date.UTC(2026, 2, 10, 11, 1, 1, 5)].flatMap(now => {
    vi.useFakeTimers({ now });
    return Array.from({ length: 500 }, createGuid);
  });
  expect(new Set(keys).size).toBe(1000);
});
