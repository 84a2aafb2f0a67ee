import { expect, test } from 'vitest';
import { mergeByChoice, mergeTexts } from './merge-texts';

test.each([
  // What it was, the user's text, what a colleague has made of it
  ['A.', 'A. Mine.', 'A. Theirs.', 'A. Theirs. Mine.'],
  ['A.', 'Mine. A.', 'A. Theirs.', 'Mine. A. Theirs.'],
  ['', 'Mine', 'Theirs', 'Theirs<br>Mine'],
  ['<p>A</p>', '<p>A</p><p>Mine</p>', '<p>A</p><p>Theirs</p>', '<p>A</p><p>Theirs</p><p>Mine</p>'],
  ['<p>A</p>', '<p>A</p><p>Mine</p>', '<p>Theirs</p><p>A</p>', '<p>Theirs</p><p>A</p><p>Mine</p>'],
  ['<p>A</p><p>B</p>', '<p>A mine</p><p>B</p>', '<p>A</p><p>Theirs</p>', '<p>A mine</p><p>Theirs</p>'],
  ['a colour', 'a nice colour', 'a colour, theirs', 'a nice colour, theirs'],
  ['R &amp; D', 'R &amp; D and T', 'S &amp; D', 'S &amp; D and T'],
  ['on Friday', 'on Friday.', 'on Friday, 2 pm', 'on Friday, 2 pm.'],
  ['A.', 'A.Mine.', 'A.Theirs.', 'A.Theirs.<br>Mine.'],
  // Each word stays in its sentence, whoever has begun another one there.
  ['Call Ann', 'Call Ann today', 'Call Ann<br>Send offer', 'Call Ann today<br>Send offer'],
  ['Call Ann', 'Call Ann now', 'Call Ann today<br>Send offer', 'Call Ann now today<br>Send offer'],
  ['Call Ann', 'Call Ann. Mine.', 'Call Ann<br>Theirs', 'Call Ann. Mine.<br>Theirs'],
  ['Call Ann', 'Call Ann. Mine.', 'Call Ann. Theirs.', 'Call Ann. Theirs. Mine.'],
  ['Call Ann', 'Call Ann<br>Bye', 'Call Ann<br>Bye<br>Theirs', 'Call Ann<br>Bye<br>Theirs'],
  ['Call Ann', 'Send offer<br>Call Ann', 'Please Call Ann', 'Send offer<br>Please Call Ann'],
  ['At 10 call Ann', 'At 11 call Ann', 'Send 5<br>At 10 call Ann', 'Send 5<br>At 11 call Ann'],
  // Both add to one line, and one of them corrects the next, too.
  ['Ann.<br>Cal.', 'Ann. Mine.<br>Call.', 'Ann. Theirs.<br>Cal.', 'Ann. Theirs. Mine.<br>Call.'],
  // Other programs write each item on a line of its own.
  [
    '<ul><li>A</li></ul>',
    '<ul><li>A</li><li>Mine</li></ul>',
    '<ul>\n<li>A</li>\n<li>Theirs</li>\n</ul>',
    '<ul>\n<li>A</li>\n<li>Theirs</li>\n<li>Mine</li></ul>',
  ],
  // Each change finds its place, wherever else there are others.
  [
    'A. Call on Fridy. B.',
    'A. Call on Friday. B.',
    'New. A. Call on Fridy. B. C.',
    'New. A. Call on Friday. B. C.',
  ],
  ['A. B. C.', 'A. B. Mine. C.', 'Theirs. A. B. C. Theirs.', 'Theirs. A. B. Mine. C. Theirs.'],
  // Two who have changed the same words
  ['A. B.', 'A.', 'A. B. Theirs.', undefined],
  ['on Friday', 'on Monday', 'on Tuesday', undefined],
  ['at 10:30', 'at 11:30', 'at 10:45', undefined],
  ['Meet Ann there.', 'Meet Tom Hill there.', 'Meet Ann over there.', undefined],
  ['Meet <b>Ann</b> there.', 'Meet <b>Ann</b> Hill there.', 'Meet <b>Ann</b> over there.', undefined],
  ['Ann knows.', 'Maybe Ann knows.', 'Today Ann knows.', undefined],
  ['Call Ann', 'Call Ann now<br>Mine', 'Call Ann today<br>Theirs', undefined],
  ['1.250.000 or 4.7 %', '2.250.000 or 4.7 %', '1.400.000 or 4.7 %', undefined],
  ['on 24 December', 'on 28 December', 'on 24 January', undefined],
  ['Call 555 123 4567', 'Call 555 123 4568', 'Call 556 123 4567', undefined],
  ['ann@firm.example', 'anne@firm.example', 'ann@firms.example', undefined],
  // Nothing may come between the parts of one sign.
  ['👍 Ann', '👍🏽 Ann', '👍🏿 Ann', undefined],
  ['👩‍👧 Ann', '👩‍👧‍👧 Ann', '👩‍👧‍👦 Ann', undefined],
])('%j, which became %j and %j', (before, own, now, merged) => {
  expect(mergeTexts(own, now, [before])).toBe(merged);
});

test.each([
  // What it was, what was sent without an answer, the user's text, what is there
  ['A.', ['A. Mine.'], 'A. Mine.', 'A. Theirs.', 'A. Theirs. Mine.'],
  ['A.', ['A. Mine.'], 'A. Mine.', 'A. Mine. Theirs.', 'A. Mine. Theirs.'],
  ['A.', ['A. Mine.'], 'A. Mine. More.', 'A. Theirs. Mine.', 'A. Theirs. Mine. More.'],
  ['A. B.', ['A. Mine. B.'], 'A. B.', 'A. Mine. B. Theirs.', 'A. B. Theirs.'],
  // Kept beside what the colleague has written
  [
    '<p>A</p><p>on Friday</p>',
    ['<p>A</p><p>on Monday</p>'],
    '<p>A</p><p>on Monday</p>',
    '<p>A</p><p>on Tuesday</p><p>A</p><p>on Monday</p>',
    '<p>A</p><p>on Tuesday</p><p>A</p><p>on Monday</p>',
  ],
  // Taken out again, which hasn't arrived
  ['A.', ['A. Mine.', 'A.'], 'A.', 'A. Mine.', 'A.'],
  // A small correction, though what it consists of stands elsewhere
  [
    'Call Ann on Fridy.',
    ['Call Ann on Friday.'],
    'Call Ann on Friday.',
    'It is a day. Call Ann on Fridy.',
    'It is a day. Call Ann on Friday.',
  ],
  ['Friday', ['the day'], 'the day', 'the day or Friday', undefined],
  // A colleague has corrected what has arrived.
  ['A.', ['A. Call Ann on Fridy.'], 'A. Call Ann on Fridy.', 'A. Call Ann on Friday.', undefined],
  ['A.', ['A. 12/24/2026'], 'A. 12/24/2026', 'A. On 12/24/2026 at ten', undefined],
])('%j, of which %j may have arrived', (read, sent, own, now, merged) => {
  expect(mergeTexts(own, now, [read, ...sent])).toBe(merged);
});

test('who keeps both versions of a sentence has the rest once, and whole lists', () => {
  const keepBoth = (read: string, own: string, now: string) => mergeByChoice('both', own, now, [read]);
  const notes = (day: string, end = '') => `<p>Call on ${day}</p><p>B</p><p>C</p>${end}`;
  expect(keepBoth(notes('Friday'), notes('Monday'), notes('Tuesday', '<p>Theirs</p>'))).toBe(
    notes('Tuesday<br>Call on Monday', '<p>Theirs</p>'),
  );
  const list = (day: string, item: string) => `<ul><li>${day}</li><li>${item}</li></ul>`;
  const [own, now] = [list('Monday', 'B'), list('Tuesday', 'C')];
  expect(keepBoth(list('Friday', 'B'), own, now)).toBe(now + own);
});

test.each([
  // A line rewritten, or taken out, where a colleague has added one
  ['<p>Old</p>', '<p>Mine</p>', '<p>Theirs</p><p>Old</p>', '<p>Theirs</p><p>Old<br>Mine</p>'],
  ['<p>Old</p>', '', '<p>Theirs</p><p>Old</p>', '<p>Theirs</p><p>Old</p>'],
  // Only one has left it out.
  ['<p>Old</p>', '', '<p>Theirs</p>', '<p>Theirs</p>'],
  ['<p>Old</p>', '<p>Mine</p>', '', '<p>Mine</p>'],
  [
    '<p><b>Ann</b> knows</p>',
    '<p><b>Ben</b> knows</p>',
    '<p><b>Cy</b> knows</p>',
    '<p><b>Cy<br>Ben</b> knows</p>',
  ],
])('who keeps both of what became of %j, %j and %j, has the other lines once', (read, own, now, both) => {
  const [before, mine, theirs, kept] = [read, own, now, both].map(line => `<p>A</p>${line}<p>Z</p>`);
  expect(mergeByChoice('both', mine!, theirs!, [before!])).toBe(kept);
});

test('long notes take no longer than a user waits', () => {
  const notes = Array.from({ length: 3000 }, (_, i) => `<p>The site is ${i} m from the road.</p>`).join('');
  const rewritten = notes.replaceAll('m from', 'metres away from');
  expect(mergeTexts(`${notes}Mine`, `Theirs${notes}`, [notes])).toBe(`Theirs${notes}Mine`);
  expect(mergeTexts(notes.replaceAll('site', 'plot'), rewritten, [notes])).toBeUndefined();
  const table = `<table><tr>${'<td>0</td>'.repeat(8000)}</tr></table>`;
  expect(mergeTexts(`${table}Mine`, `Theirs${table}`, [table])).toBeUndefined();
});
