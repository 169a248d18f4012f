/*
 * Opens the games pages in browsers set to several time zones and checks the day and hour they
 * show. The first group enters a game through the admin form and reads it back from the API and
 * the public pages. The others create games with addGame and look at the moments when zones
 * disagree: before the scripts have arrived, at midnight, and at the turn of a week.
 */
import type { Page } from '@playwright/test';
import { dialogOf } from './members.ts';
import { holdFiles } from './fixtures.ts';
import { expect, pick, quietWeek, test } from './games-data.ts';
import { runRowAction } from './list-steps.ts';

/**
 * On 10 March these zones are at UTC+1, UTC+0 and UTC-5, so 18:30 on the club's clock is 17:30,
 * 18:30 or 23:30 in UTC.
 */
const places = ['Europe/Madrid', 'Atlantic/Canary', 'America/Bogota'];
const cards = (page: Page) => page.getByRole('main').locator('app-games-game');

for (const timezoneId of places) {
  test.describe(`a club in ${timezoneId}`, () => {
    test.use({ timezoneId });

    test('enters a game at 18:30, and reads it there at 18:30', async ({ page, open, signIn, gamesOf }) => {
      await signIn('adm1');
      await open(`/es/admin/competitions/games${quietWeek}`);
      await page.getByRole('button', { name: 'Nuevo partido' }).click();
      const dialog = dialogOf(page);
      const field = (name: string) => dialog.getByRole('combobox', { name });
      await pick(page, field('Competición'), 'Torneos del CD Valmarín');
      await pick(page, field('Categoría'), 'Liga Escolar del Faro');
      await pick(page, field('Fase'), 'Liga regular');
      await pick(page, field('Grupo'), 'Grupo Gaviota');
      await pick(page, field('Equipo local'), /Alevín Mixto/);
      await pick(page, field('Equipo visitante'), 'Básquet Pinarmar');
      await pick(page, field('Estado del partido'), 'Sin comenzar');
      await dialog.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
      await dialog.getByLabel('Hora').fill('18:30');
      await dialog.getByRole('button', { name: 'Añadir partido' }).click();
      await expect(page.getByRole('row', { name: /Pinarmar/ })).toContainText(/10\/03\/2040 - 18:30/);

      const { date } = (await gamesOf('15')).at(-1)!;
      // The Swedish locale writes year-month-day and 24 hours, so one text comparison covers both
      // the day and the hour in the club's zone.
      expect(new Date(date).toLocaleString('sv-SE', { timeZone: timezoneId })).toBe('2040-03-10 18:30:00');
      for (const address of ['/es/games', '/es/team/15/games']) {
        await open(address + quietWeek);
        // A list of one pattern also demands that there is exactly one card.
        await expect(cards(page), address).toHaveText([/18:30/]);
        await expect(page.getByRole('heading', { name: 'Sábado 10 marzo' })).toBeVisible();
      }
      await cards(page).click();
      await expect(page.locator('app-game')).toContainText(/Sábado, 10 de marzo de 2040.*18:30/);
    });
  });
}

test.describe('an hour from the platform', () => {
  test.use({ timezoneId: 'Atlantic/Canary' });

  test('games show at once, and their hours as soon as they are right', async ({ page, addGame }) => {
    await addGame('11');
    const start = await holdFiles(page, /\.js(\?|$)/);
    // Waiting for the load event, as goto does by default, could hang while the scripts are held
    // back.
    await page.goto(`/es/games${quietWeek}`, { waitUntil: 'commit' });
    await expect(cards(page)).toBeVisible();
    await expect(cards(page).getByText('18:30')).toBeHidden();
    start();
    await expect(cards(page).getByText('17:30')).toBeVisible();
  });

  test('the list opens on the whole of the next week with games, also if the first of them has no time', async ({
    page,
    open,
    addGame,
  }) => {
    // This is midnight of Monday 5 March in Madrid but still 23:00 on Sunday in the Canaries. Read
    // by the local clock, the game would fall into the week before.
    await addGame('15', { date: '2040-03-04T23:00:00.000Z' });
    await addGame('15');
    await page.clock.setSystemTime('2040-02-29T12:00:00Z');
    await open('/es/games');
    await expect(cards(page)).toHaveText([/Sin hora/, /17:30/]);
  });

  test('a game that has no time yet stands on its day, and keeps it', async ({
    page,
    open,
    addGame,
    signIn,
    gamesOf,
  }) => {
    const { id, date } = await addGame('15', { date: '2040-03-04T23:00:00.000Z' });
    await open(`/es/games${quietWeek}`);
    await expect(page.getByRole('heading', { name: 'Lunes 5 marzo' })).toBeVisible();
    await expect(cards(page)).toHaveText([/Sin hora/]);
    await cards(page).click();
    await expect(page.locator('app-game')).toContainText('Lunes, 5 de marzo de 2040');
    await expect(page.locator('app-game')).not.toContainText(/\d:\d\d/);

    await signIn('adm1');
    await open(`/es/admin/competitions/games${quietWeek}`);
    // 23:00 is what the stored instant reads on the local clock.
    await expect(page.getByRole('row', { name: /05\/03\/2040/ })).not.toContainText('23:00');
    await runRowAction(page.getByRole('row', { name: /05\/03\/2040/ }), 'Editar partido');
    await pick(page, dialogOf(page).getByRole('combobox', { name: 'Estado del partido' }), 'Aplazado');
    await dialogOf(page).getByRole('button', { name: 'Guardar cambios' }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
    // Only the status was edited, so the date must come back as the same instant, not as midnight
    // in the browser's zone.
    expect((await gamesOf('15')).find((game) => game.id === id)).toMatchObject({ date, status: 'deferred' });
  });
});

test.describe('west of the platform', () => {
  test.use({ timezoneId: 'America/Bogota' });

  test('nobody sees the hours that the server has drawn', async ({ page, addGame }) => {
    await addGame('11');
    const start = await holdFiles(page, /\.js(\?|$)/);
    await page.goto(`/es/games${quietWeek}`, { waitUntil: 'commit' });
    // The text is matched even while the card is invisible, which tells a hidden hour from one
    // that was never drawn.
    await expect(cards(page)).toContainText('18:30');
    await expect(cards(page)).toBeHidden();
    start();
    await expect(cards(page)).toContainText('12:30');
    await expect(cards(page)).toBeVisible();
  });

  test('games open on the week of Sunday evening, when the platform has begun the next one', async ({ page, open }) => {
    const today = new Date();
    // Turns Sunday = 0 into days since Monday: Sunday gives (0 + 6) % 7 = 6, Monday 0, Wednesday
    // 2.
    const sinceMonday = (today.getUTCDay() + 6) % 7;
    // At 03:00 UTC it is Monday in Madrid but 22:00 on Sunday in Bogotá. Date.UTC carries a day of
    // zero or less over into the month before.
    const monday = new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate() - sinceMonday, 3));
    await page.clock.setSystemTime(monday);
    const sunday = new Date(+monday - 86_400_000).getUTCDate();
    await open('/es/games');
    // The words around the number keep a 5 from matching 15 or 25.
    await expect(page.getByRole('main').getByRole('button', { name: /^Del \d/ })).toContainText(` al ${sunday} de `);
  });
});
