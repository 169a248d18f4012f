/*
 * Checks that switching the language changes texts, dates and addresses, and that catalogues
 * arrive once and in any order. Catalogues are recognised by the beginning of their script, since
 * their addresses say nothing certain about the content.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

/** Selects a language in the top bar by its name in the current language. */
async function choose(page: Page, name: RegExp): Promise<void> {
  await page.getByRole('button', { name: /^(Idiomas|Languages)/ }).click();
  await page.getByRole('button', { name }).click();
}

/** The beginning of a catalogue. Only the initial bundle, with the Spanish texts for visitors, holds more than that. */
const isCatalogue = (script: string) => /lang:.[a-z]{2}-[A-Za-z]{2}.,data:/.test(script);

test('texts and dates change with the language, without a reload', async ({ page }) => {
  const catalogues: string[] = [];
  page.on('response', async (response) => {
    if (response.request().resourceType() !== 'script') return;
    // A body that can no longer be read counts as an empty text and so as no catalogue.
    if (isCatalogue(await response.text().catch(() => ''))) catalogues.push(response.url());
  });
  const day = page.getByRole('complementary').getByRole('heading', { level: 3 }).first();
  const age = page.getByRole('article').getByRole('time').first();

  await page.goto('/es');
  await expect(day).toHaveText(/^(Lunes|Martes|Miércoles|Jueves|Viernes|Sábado|Domingo) \d+ [a-z]+$/);
  await expect(age).toHaveText(/^hace /);
  await expect.poll(() => catalogues.length).toBe(1);
  let loads = 0;
  // Registered after the first page has loaded, so any load counted here is an unwanted reload.
  page.on('load', () => loads++);

  // The second turn needs both languages again and must fetch neither: the total stays at 2
  // responses from 2 addresses.
  for (let turn = 1; turn <= 2; turn++) {
    await choose(page, /^Inglés/);
    await expect(page).toHaveURL('/en');
    await expect(page.locator('html')).toHaveAttribute('lang', 'en-gb');
    await expect(page.getByRole('link', { name: 'Teams' }).first()).toBeVisible();
    await expect(day).toHaveText(/^[A-Z][a-z]+day \d+ [A-Z][a-z]+$/);
    await expect(age).toHaveText(/ ago$/);
    await choose(page, /^Spanish/);
    await expect(page).toHaveURL('/es');
    await expect(age).toHaveText(/^hace /);
  }
  expect(new Set(catalogues).size).toBe(2);
  expect([catalogues.length, loads]).toEqual([2, 0]);
});

test('of two languages the one chosen last stays, however late the other one comes', async ({ page }) => {
  await page.goto('/es/club/contact');
  const heading = page.getByRole('heading', { name: 'Contacto' });
  await expect(heading).toBeVisible();
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  const asked = new Promise<string>((resolve) => {
    // Scripts pass through at once except a catalogue, which reports its address and then waits
    // for release().
    void page.route(/\.js$/, async (route) => {
      const response = await route.fetch();
      if (isCatalogue(await response.text())) {
        resolve(route.request().url());
        await held;
      }
      await route.fulfill({ response });
    });
  });

  await choose(page, /^Inglés/);
  const catalogue = await asked;
  await expect(page).toHaveURL('/en/club/contact');
  await choose(page, /^Español/);
  await expect(page).toHaveURL('/es/club/contact');
  release();
  // Importing the same address settles once that module has loaded, so the late catalogue has
  // arrived before the language is checked.
  await page.evaluate((address) => import(address), catalogue);
  await expect(page.locator('html')).toHaveAttribute('lang', 'es');
  await expect(heading).toBeVisible();
});

test('a date is written as people of the chosen region do', async ({ page, baseURL }) => {
  // Replaces the host name and keeps the port of baseURL.
  const addressOf = (path: string) => {
    const address = new URL(path, baseURL);
    address.hostname = 'club2.localhost';
    return address.href;
  };
  const expectDate = async (written: string) => {
    await page.goto(addressOf('/en/auth/user-registration'));
    const birthdate = page.getByRole('textbox', { name: 'Date of birth' });
    // The field takes an ISO date and rewrites it on blur: 5 March 2001 becomes 05/03/2001, or
    // 03/05/2001 for the United States.
    await birthdate.fill('2001-03-05');
    await birthdate.blur();
    await expect(birthdate).toHaveValue(written);
  };
  await expectDate('05/03/2001');
  await page.goto(addressOf('/en/club/contact'));
  await choose(page, /^English \(United States\)/);
  await expect(page.locator('html')).toHaveAttribute('lang', 'en');
  // Loads the form anew, so the chosen region has to outlast the page on which it was chosen.
  await expectDate('03/05/2001');
});
