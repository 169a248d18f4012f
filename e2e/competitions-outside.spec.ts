/*
 * Fills the admin tables that tie outside phases, teams and clubs to the platform's own, signed in
 * as `sdm`. The tests of the scraper screens compare the body that `save` returns with the
 * expected ids. `save` returns once the request is out, not when it is answered, so the outcome is
 * read afterwards from the dialog and the table. The merge test looks at the page alone.
 */
import type { Page } from '@playwright/test';
import { area, choose, dialog } from './competitions-steps.ts';
import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';

test.beforeEach(({ signIn }) => signIn('sdm'));

/** Presses the save button and returns the body that it sends. */
async function save(page: Page): Promise<unknown> {
  // Listening starts before the press, since a request that left earlier would be missed. The `$`
  // belongs to `clubs` alone: that word must end the URL, while `scraper` may stand anywhere in
  // it.
  const sent = page.waitForRequest(
    (request) => ['POST', 'PATCH'].includes(request.method()) && /scraper|clubs$/.test(request.url()),
  );
  await button(page, 'Guardar cambios').click();
  return (await sent).postDataJSON();
}

/**
 * The option is pressed without naming it, so the text must narrow the list to one: Playwright
 * refuses a click that matches several elements.
 */
async function pickClub(page: Page, row: number, text: string): Promise<void> {
  await page.getByRole('table').getByRole('combobox').nth(row).fill(text);
  await page.getByRole('option').click();
}

test('outside names are kept after a failure and cleared after a save', async ({ page, open, stubApi }) => {
  await open(`${area}/scraper/phases`);
  const box = page.getByRole('table').getByRole('textbox').first();
  await box.fill('1ª FASE');
  const mend = await stubApi(/scrapername/, { method: 'PATCH', status: 500 });
  await save(page);
  await button(dialog(page), 'Aceptar').click();
  await expect(box).toHaveValue('1ª FASE');
  await mend();
  // Nothing is typed again before this save, so the name in its body is the one that outlived the
  // 500.
  expect(await save(page)).toEqual({ phases: [{ id: 301, scraperName: '1ª FASE' }] });
  await button(dialog(page), 'Aceptar').click();
  await expect(box).toHaveValue('');
});

test('two outside teams of one name keep a link each', async ({ page, open }) => {
  await open(`${area}/scraper/teams`);
  await pickClub(page, 0, 'VALM');
  await pickClub(page, 1, 'puig');
  expect(await save(page)).toMatchObject({
    teams: [
      { scraperId: 88101, clubId: 1 },
      { scraperId: 88102, clubId: 2 },
    ],
  });
  await button(dialog(page), 'Aceptar').click();
  await expect(page.getByRole('rowheader')).toHaveCount(1);
});

test('typing over a chosen club drops it, and "create" sends an entry without a club', async ({ page, open }) => {
  await open(`${area}/scraper/optimal`);
  const box = page.getByRole('combobox', { name: 'CLUB DEP. VALMARIN' });
  await pickClub(page, 0, 'deportivo');
  await expect(box).toHaveValue('CD Valmarín');
  // One more character, with no option chosen after it, is enough to lose the club and leave
  // nothing to save.
  await box.press('x');
  await expect(button(page, 'Guardar cambios')).toBeDisabled();

  await pickClub(page, 0, 'deportivo');
  await pickClub(page, 1, 'puig');
  // Ticking the box empties the club just picked in this row, so entry 7102 goes out without an
  // `id`.
  await page.getByRole('checkbox', { name: 'BASQUET CALA SERENA' }).check();
  await expect(page.getByRole('combobox', { name: 'BASQUET CALA SERENA' })).toHaveValue('');
  expect(await save(page)).toEqual({
    body: [
      { id: '1', owId: '7101', owOrganizerId: '12' },
      { owId: '7102', owOrganizerId: '12' },
    ],
  });

  await open(`${area}/scraper/federatio`);
  await page.getByRole('checkbox', { name: 'C.V. LAS DUNAS' }).check();
  expect(await save(page)).toEqual({ body: [{ federatioId: '5203' }] });
});

test('each destination of a merge is used once, and another list drops the choices', async ({ page, open }) => {
  await open(`${area}/mergeTeams`);
  const main = page.getByRole('main');
  await choose(main, 'VALMARIN SENIOR FEM', 'Sénior Femenino');
  await choose(main, 'Integración', 'Federatio');
  await choose(main, 'Integración', 'OptimalWay');
  await expect(button(page, 'Guardar cambios')).toBeDisabled();

  await choose(main, 'VALMARIN SENIOR FEM', 'Sénior Femenino');
  // The list is opened by hand because `choose` would pick an option and close it before the
  // disabled one could be seen.
  await page.getByRole('combobox', { name: 'VALMARIN SENIOR MASC' }).click();
  await expect(page.getByRole('option', { name: 'Sénior Femenino' })).toBeDisabled();
  await page.getByRole('option', { name: 'No seleccionar' }).click();
  await button(page, 'Guardar cambios').click();
  await button(dialog(page), 'Aceptar').click();
  // The merged team leaves the table, while the one set back to "No seleccionar" stays.
  await expect(page.getByRole('rowheader')).toHaveText(['VALMARIN SENIOR MASC', 'VALMARIN JUNIOR FEM']);
});
