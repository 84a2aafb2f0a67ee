/*
 * Times the making of records from a gateway reply, and of a request body from a client, each
 * beside the bare JSON call on the same data. All input is made once while the page loads, so none
 * of that is timed.
 */
import { createFirm } from '../gateway/firm';
import { showActivity } from '../gateway/views';
import type { Row } from '../src/data/kind';
import { activityKind } from '../src/data/kinds/activities';
import { addressKind } from '../src/data/kinds/addresses';
import { clientKind } from '../src/data/kinds/clients';
import { newRecord, readRecord, writeRecord } from '../src/data/record';

const { records } = createFirm();
const activities = records.activities.map(activity => showActivity(records, activity));
/**
 * The sample activities repeat until there are 500: with 12 of them, row 12 would be activity 0
 * again.
 */
const reply = JSON.stringify({ d: Array.from({ length: 500 }, (_, i) => activities[i % activities.length]) });

const claddress = Array.from({ length: 50 }, (_, i) => newRecord(addressKind, { Address: `Site ${i}` }));
const client = newRecord(clientKind, { ClientID: 'K1', claddress });
const body = writeRecord(client);

/** The browser's clock is too coarse for one run of the smaller works. */
function time(work: () => unknown): number {
  // The sum of 20 runs, not their mean. In a ratio of two such sums the 20 cancels out.
  const start = performance.now();
  for (let i = 0; i < 20; i++) work();
  return performance.now() - start;
}

const parse = () => JSON.parse(reply).d;

Object.assign(window, {
  parse: () => time(parse),
  read: () => time(() => parse().map((row: object) => readRecord(activityKind, row as Row))),
  write: () => time(() => JSON.stringify(writeRecord(client))),
  stringify: () => time(() => JSON.stringify(body)),
});
