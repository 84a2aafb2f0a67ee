import { expect, test } from 'vitest';
import { PartMissing } from '../shell/load-part';
import { messages } from '../shell/message-box';
import { viewport } from '../shell/viewport';
import { useFirm } from '../testing';
import { reportFailure } from './failures';
import { Refused } from './reply';

useFirm();
const show = (view: string) => viewport.show({ view, draw: () => null });

test('a new start is offered in the main view, never over a form that is open in front of it', async () => {
  for (const [view, buttons] of [
    ['crmmain', ['reload', 'cancel']],
    ['editContactDetails', undefined],
  ] as const) {
    show(view);
    const reported = reportFailure(new PartMissing());
    await expect.poll(() => messages.value).toHaveLength(1);
    expect(messages.value[0]!.buttons?.map(({ id }) => id)).toEqual(buttons);
    messages.value[0]!.answer('cancel');
    await reported;
  }
});

test('what many requests are refused for is read once', async () => {
  const reports = ['No such list', '', 'No such list', ''].map(words => reportFailure(new Refused(words)));
  await expect.poll(() => messages.value.length).toBeGreaterThan(0);
  const read: string[] = [];
  while (messages.value[0]) {
    read.push(messages.value[0].text);
    messages.value[0].answer('ok');
  }
  await Promise.all(reports);
  expect(read).toEqual(['No such list', 'The server refused, and gave no reason.']);
});
