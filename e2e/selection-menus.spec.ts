import { readFileSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { expect, test, withoutMotion } from './fixtures.ts';
import { amountsOfChange, answerDialogs, settled } from './selection-steps.ts';

test.use(withoutMotion);
test.describe.configure({ timeout: 300_000 });

/** Every page to which the admin area's menu leads. Those without a list whose rows can be selected are soon done. */
const menu = readFileSync(new URL('../src/app/layout/navigation/admin-menu.ts', import.meta.url), 'utf8');
const pages = [...new Set([...menu.matchAll(/(?<!area: )'(\/admin\/[^']+)'/g)].map(([, url]) => `/es${url}`))];

/** So many rows are selected, as far as the list has them. */
const most = 9;

const entriesIn = (page: Page) => page.getByRole('menuitem');
const boxesIn = (table: Locator) => table.locator('tbody .select-cell input:enabled');

/** Opens the menu of actions on the first rows. */
async function select(table: Locator, count: number): Promise<void> {
  for (let i = 0; i < count; i++) await boxesIn(table).nth(i).setChecked(true);
  await table.getByRole('button', { name: '· Acciones' }).click();
  await expect(entriesIn(table.page()).first()).toBeVisible();
}

/** Returns the table with the most rows that can be selected, and how many of them are taken. */
async function longestTable(page: Page): Promise<{ table: Locator; count: number }> {
  const tables = page.locator('app-zaldek-table');
  const sizes = await Promise.all((await tables.all()).map((table) => boxesIn(table).count()));
  const size = Math.max(0, ...sizes);
  return { table: tables.nth(sizes.indexOf(size)), count: Math.min(size, most) };
}

/** Returns the names of the actions on many rows of a page. */
async function actionsOf(page: Page): Promise<string[]> {
  const { table, count } = await longestTable(page);
  if (!count) return [];
  await select(table, 1);
  const texts = await entriesIn(page).evaluateAll((all) => all.map((one) => one.querySelector('span')!.innerText));
  return texts.map((text) => text.split('\n')[0].trim());
}

/** Lists of the same kind, such as players and coaches, often have the same menu. The first of them stands for all. */
const kindOf = (url: string) => url.split('/').slice(0, 5).join('/');

for (const url of pages)
  test(`${url}: an action on many rows asks, does and tells the same`, async ({ page, signIn, open, callAs }) => {
    const start = async (path: string) => {
      await callAs(null, 'POST', '/dev/reset');
      await signIn('adm1');
      await open(path);
      await settled(page);
    };
    await start(url);
    const tabs = await page
      .locator('app-navbar-tabs a')
      .evaluateAll((links) => links.map((link) => link.getAttribute('href')!));
    for (const path of [url, ...tabs.filter((tab) => !pages.includes(tab))]) {
      await start(path);
      const names = await actionsOf(page);
      const first = pages.find((other) => kindOf(other) === kindOf(path)) ?? path;
      if (!names.length) continue;
      if (path !== first) {
        await start(first);
        if (String(await actionsOf(page)) === String(names)) continue;
      }
      for (const [place, name] of names.entries()) await test.step(`${path}: ${name}`, () => tryOut(path, place, name));
    }

    /** Runs the action on a third of the rows, and then on all, so that it mostly has nothing left to do with a third. */
    async function tryOut(path: string, place: number, name: string): Promise<void> {
      await start(path);
      const { table, count } = await longestTable(page);
      for (const [turn, wanted] of [Math.ceil(count / 3), count].entries()) {
        const rows = Math.min(wanted, await boxesIn(table).count());
        if (!rows) return;
        await select(table, rows);
        const people = new Set(await table.locator('tr:has(.select-cell :checked) .role-name').allInnerTexts()).size;
        const entry = entriesIn(page).nth(place);
        if (await entry.isDisabled()) {
          await expect(entry.locator('.hint'), `${name}: why it is disabled`).toHaveText(/\w/);
          await page.keyboard.press('Escape');
          continue;
        }
        const before = await callAs(null, 'GET', '/dev/records');
        await entry.click();
        const { asked, told, hasFields } = await answerDialogs(page, turn);
        const changed = amountsOfChange(before, await callAs(null, 'GET', '/dev/records'));
        const number = Number(/.*seleccionad\D*(\d+)/s.exec(asked)?.[1]);
        const leftOut = Number(/(?:Sin cambios|siguen igual[^:]*): (\d+)/.exec(asked)?.[1] ?? 0);
        // An action on people takes each of them once.
        expect.soft([rows, people], `${name}: the question counts all rows: ${asked}`).toContain(number + leftOut);
        // Some may have the chosen value already.
        if (hasFields) expect.soft(Math.min(...changed), `${name}: what is stored`).toBeLessThanOrEqual(number);
        else expect.soft([...changed], `${name}: what is stored, after "${asked}"`).toContain(number);
        expect.soft(told, `${name}: the message, after "${asked}"`).toMatch(new RegExp(`\\b${number}\\b`));
      }
    }
  });
