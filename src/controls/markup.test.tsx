import { render } from 'preact';
import { expect, test, vi } from 'vitest';
import { readDescription, toPlainLine, toPlainLines, writeDescription } from '../data/notes';
import { Markup, openMarkup } from './markup';

function draw(html: string): HTMLElement {
  const page = document.createElement('div');
  document.body.append(page);
  render(<Markup html={html} />, page);
  return page.querySelector<HTMLElement>('.markup')!;
}

test.each([
  ['<p>Met <b>Amara</b>,<br>again.</p>', '<p>Met <b>Amara</b>,<br>again.</p>'],
  ['a & b < c &lt;i&gt;', 'a &amp; b &lt; c &lt;i&gt;'],
  ['<font size="7">Old</font><o:p>Office</o:p>', 'OldOffice'],
  ['<span style="color:red;position:fixed;top:0">x</span>', '<span style="color: red;">x</span>'],
  ['<a href="javascript:alert(1)">x</a><a href=" JAVASCRIPT:alert(1)">y</a>', '<a>x</a><a>y</a>'],
  ['<b onclick="alert(1)" id="x" class="mask">x</b>', '<b>x</b>'],
  ['<?php echo 1 ?><?b x ?>ok<!--x-->', 'ok'],
  ['<style>b{}</style><iframe srcdoc="x">x</iframe><svg><script>1</script>x</svg>ok', 'ok'],
])('%s is drawn as %s', (html, drawn) => {
  expect(draw(html).innerHTML).toBe(drawn);
});

test('links open beside the app', () => {
  const link = draw('<a href="https://host.example/a?b=1&amp;c=2">plans</a>').querySelector('a')!;
  expect([link.href, link.target, link.rel]).toEqual([
    'https://host.example/a?b=1&c=2',
    '_blank',
    'noopener noreferrer',
  ]);
});

test.each(['childNodes', 'nodeName', 'getAttribute', 'cloneNode', 'appendChild', 'append', 'style'])(
  'a field called %s changes nothing about notes',
  name => {
    const html = `<form style="color: red"><b>Call</b> back<input name="${name}"><img name="${name}"></form><p>Next</p>`;
    expect(toPlainLine(html)).toBe('Call back Next');
    expect(draw(html).innerHTML).toBe('<b>Call</b> back<p>Next</p>');
    const area = document.createElement('div');
    const read = openMarkup(area, html);
    area.querySelector('b')!.textContent = 'Write';
    expect(read()).toBe(html.replace('Call', 'Write'));
  },
);

test('nothing in notes loads or runs, not even for a preview', async () => {
  const alarm = vi.fn();
  Object.assign(window, { alarm });
  const html =
    '<img src="/none" onerror="alarm()"><script>alarm()</script><details open ontoggle="alarm()">x</details>';
  expect(toPlainLine(html)).toBe('x');
  expect(draw(html).querySelector('img, script')).toBeNull();
  const area = document.createElement('div');
  const read = openMarkup(area, html);
  // The browser puts another line around it.
  const line = document.createElement('div');
  line.append(...area.childNodes);
  area.append(line);
  expect(read()).toBe(`<div>${html.replace('open', 'open=""')}</div>`);
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(alarm).not.toHaveBeenCalled();
});

test.each([
  ['<p>One</p>\n<p>two<br/>three &amp; <i>f</i>our\n</p>', 'One two three & four', 'One\ntwo\nthree & four'],
  ['&nbsp;<br>', '', ''],
  ['One&nbsp;&amp;\ntwo', 'One & two', 'One &\ntwo'],
  ['<b></b>', '', ''],
  ['<?php echo 1 ?><?p x ?>', '', ''],
  ['', '', ''],
])('the text of %j is %j', (html, text, lines) => {
  expect(toPlainLine(html)).toBe(text);
  expect(toPlainLines(html)).toBe(lines);
});

const written = document.createElement('div');
written.innerHTML =
  '<!--v1--><?php 1 ?><?b 2 ?><p class="x" onclick="alert(1)">Met <font color="red">Amara</font></p><img src="logo.png"><p>Next</p>';
// Older browsers make comments of the instructions for other programs.
const letter = written.innerHTML;

test.each([
  ['nothing', () => {}, letter],
  [
    'a word',
    (area: HTMLElement) => {
      area.querySelector('p')!.firstChild!.nodeValue = 'Saw ';
    },
    letter.replace('Met', 'Saw'),
  ],
  ['a paragraph', (area: HTMLElement) => area.querySelectorAll('p')[1]!.remove(), letter.slice(0, -11)],
  [
    'a line at the end',
    (area: HTMLElement) =>
      area.append(Object.assign(document.createElement('div'), { textContent: 'a < b' })),
    `${letter}<div>a &lt; b</div>`,
  ],
  ['everything', (area: HTMLElement) => area.replaceChildren(document.createElement('br')), ''],
  [
    'the place where a paragraph ends',
    (area: HTMLElement) => {
      const first = area.querySelector('p')!;
      const second = first.cloneNode() as HTMLElement;
      second.append(...[...first.childNodes].slice(1));
      first.after(second);
    },
    letter.replace('Met ', 'Met </p><p class="x" onclick="alert(1)">'),
  ],
  [
    'a colour',
    (area: HTMLElement) => {
      area.querySelector('span:not([hidden])')!.setAttribute('style', 'font-weight: bold');
    },
    letter.replace('color="red"', 'color="red" style="font-weight: bold;"'),
  ],
  [
    'all but a picture',
    (area: HTMLElement) => area.replaceChildren(area.querySelector('.picture')!),
    '<img src="logo.png">',
  ],
])('who changes %s in notes leaves the rest as it was written', (_, edit, after) => {
  const area = document.createElement('div');
  const read = openMarkup(area, letter);
  expect(area.querySelector('img, font, [onclick]')).toBeNull();
  edit(area);
  expect(read()).toBe(after);
});

test.each([
  // Plain text is stored as it was typed,
  ['via Ann <ann-lee@host.example>\n\n  for a < b, R&D', 'as typed'],
  ['x <b and c> y <3 &c. ?a=1&copy=2', 'as typed'],
  // and as markup where it looks like that.
  ['&amp;', '&amp;amp;'],
  ['<b>bold</b>', '&lt;b>bold&lt;/b>'],
  ['R&D\n\n<br> &lt;', 'R&amp;D\n\n&lt;br> &amp;lt;'],
])('%j in a description comes back as it was typed', (typed, stored) => {
  expect(writeDescription(typed)).toBe(stored === 'as typed' ? typed : stored);
  expect(readDescription(writeDescription(typed))).toBe(typed);
});

test.each([
  ['<p>Pays for <b>R&amp;D</b></p>\n<p align="left">and &lt;more&gt;</p>', 'Pays for R&D\nand <more>'],
  ['Signs,<br />pays', 'Signs,\npays'],
  ['R&amp;D&nbsp;only', 'R&D only'],
])('the description %j of another program reads as %j', (stored, text) => {
  expect(readDescription(stored)).toBe(text);
});
