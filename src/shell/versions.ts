import { signal } from '@preact/signals';
import { TarvikLogger } from './log';

/** This app's own version: three parts that tell what it can do, and the build. */
export const appVersion = '1.7.36.3';

/**
 * Compares two dotted versions part by part as whole numbers, so "7.4.0716" equals "7.4.716.0": a missing part,
 * and one that is no number, counts as 0. Negative when `a` is the lower one.
 */
export function compareVersions(a: string, b: string, parts = 4): number {
  const [left, right] = [a, b].map(version => version.split('.').map(part => Number.parseInt(part, 10) || 0));
  for (let i = 0; i < parts; i++) {
    const difference = (left![i] ?? 0) - (right![i] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}

export const isAtLeast = (version: string, least: string) => compareVersions(version, least) >= 0;

/** Stands in for the gateway's version until the gateway has told it. */
export const unknownServerVersion = '1.0.1.0';

const serverVersion = signal(unknownServerVersion);

/** The version of the gateway: what it can do decides what the app offers. */
export const getServerVersion = () => serverVersion.value;

export function setServerVersion(version: string | undefined): void {
  if (!version) TarvikLogger.error('Attempting to set an invalid server version::setServerVersion');
  serverVersion.value = version || unknownServerVersion;
}
