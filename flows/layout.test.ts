import { expect, test } from 'vitest';
import { configuration } from '../gateway/data/configuration.ts';
import { openApp, openMainView, useBrowser } from './app';

useBrowser();

test('a phone on its side shows every key of the PIN', async () => {
  const app = await openApp();
  await app.acceptTerms();
  await app.logIn();
  await app.sees('pinsetpanel');
  await app.page.setViewportSize({ width: 667, height: 320 });
  for (const key of ['1', '3', '0', '_back']) {
    const { x, y, width, height } = (await app.item(key).boundingBox())!;
    expect(x + width).toBeLessThanOrEqual(667);
    expect(y + height).toBeLessThanOrEqual(320);
  }
});

test('with large text nothing of a contact runs off a small screen', async () => {
  const app = await openMainView();
  await app.page.setViewportSize({ width: 360, height: 640 });
  await app.page.evaluate(() => {
    document.documentElement.style.fontSize = '24px';
  });
  await app.search('Featherstonehaugh');
  await app.view('contactlist').getByRole('listitem').first().click();
  await app.tap('edit');
  const isLarge = await app
    .field('LastName')
    .evaluate(element => getComputedStyle(element).fontSize === '24px');
  expect(isLarge).toBe(true);
  const countWide = () =>
    app.page
      .locator('.field:visible, .field:visible > *')
      .evaluateAll(
        elements => elements.filter(element => element.getBoundingClientRect().right > 360).length,
      );
  await expect.poll(countWide).toBe(0);
  await app.tap('MiscButton');
  await app.page.locator('.custom:visible select').first().waitFor();
  expect(await countWide()).toBe(0);
});

test('a long title reads whole on a small screen', async () => {
  const app = await openMainView();
  await app.page.setViewportSize({ width: 360, height: 640 });
  await app.open('menuItemTaskAndOtherActivities');
  const title = app.page.getByRole('heading', { name: 'Tasks and Other Activities' });
  const isWhole = (element: Element) =>
    element.scrollWidth <= element.clientWidth && element.scrollHeight <= element.clientHeight;
  expect(await title.evaluate(isWhole)).toBe(true);
});

test('a word of the firm that is too long for a title ends in dots', async () => {
  const CFGLabels = [{ PlaceHolder: '[Contact]', LabelValue: 'Subcontractrepresentative' }];
  const app = await openMainView({ firm: { configuration: { ...configuration, CFGLabels } } });
  await app.page.setViewportSize({ width: 360, height: 640 });
  await app.tap('add');
  const title = app.page.getByRole('heading', { name: 'Subcontractrepresentative' });
  expect(await title.evaluate(element => element.scrollWidth - element.clientWidth)).toBe(0);
});

test('at twice the size every choice reads whole, below the others if need be', async () => {
  const app = await openMainView();
  await app.page.setViewportSize({ width: 360, height: 640 });
  await app.page.evaluate(() => {
    document.documentElement.style.fontSize = '200%';
  });
  for (const choice of await app.page.locator('.segments:visible > button').all()) {
    const { x, width } = (await choice.boundingBox())!;
    expect(x + width).toBeLessThanOrEqual(360);
  }
  await app.open('menuItemCalendar');
  await app.tap('addActivity');
  await app.tap('Reminder');
  await app.answer();
  const [given, needed] = await app.field('ReminderMinHrDay').evaluate(unit => {
    const { width } = unit.getBoundingClientRect();
    unit.style.width = 'max-content';
    return [width, unit.getBoundingClientRect().width];
  });
  expect(given).toBeGreaterThanOrEqual(needed!);
});

test('no letters of a long message show below its buttons, also where the system gives the colours', async () => {
  const app = await openMainView();
  await app.page.emulateMedia({ forcedColors: 'active' });
  app.firm.next('GetContacts', () => Response.json({ d: { ERROR: 'The gateway says much. '.repeat(100) } }));
  await app.field('query').press('Enter');
  const box = app.view('messagebox');
  const { x, y, width, height } = (await box.boundingBox())!;
  const clip = { x: x + 20, y: y + height - 12, width: width - 40, height: 10 };
  const readEdgeAt = async (top: number) => {
    await box.evaluate((element, top) => element.scrollTo(0, top), top);
    return (await app.page.screenshot({ clip })).toString('base64');
  };
  const plain = await readEdgeAt(10_000);
  for (const top of [0, 5, 10, 15, 20]) expect(await readEdgeAt(top)).toBe(plain);
});

test('the styles of what is loaded later have the last word', async () => {
  const app = await openMainView();
  const sheets = await app.page.evaluate(() => [...document.styleSheets].map(({ href }) => href ?? 'inline'));
  expect(sheets.map(href => /inline|index|main-view/.exec(href)?.[0])).toEqual([
    'inline',
    'index',
    'main-view',
  ]);
});
