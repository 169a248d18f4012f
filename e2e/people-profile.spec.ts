/*
 * Checks the profile of a person as visitors, the owner and other members see it: which tabs
 * exist, where the bare address lands, what the server puts in the source, and how the cards,
 * calendar and requests behave. Private data is looked for in the raw source as well as on the
 * page, because hiding it on the screen would not keep it out of the answer. Window sizes matter,
 * since phones and wide windows get different parts and different ways back.
 */
import { button, field } from './controls.ts';
import { expect, holdFiles, test } from './fixtures.ts';
import { goInside } from './people-steps.ts';

test('the server renders a public profile, whose private tabs stay shut', async ({ page, open, request }) => {
  const source = await (await request.get('/es/user/pla1/teams')).text();
  // The s flag lets the dot cross line breaks, so the name and the heading may be far apart in the
  // source but must come in this order.
  expect(source).toMatch(/Vega Sahuquillo.*Últimos partidos/s);
  expect(source).not.toContain('birthdate');
  await open('/es/user/pla1');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Vega Sahuquillo');
  await expect(page.locator('app-navbar-tabs [aria-current]')).toHaveText('Equipos');
  await expect(page.getByRole('link', { name: 'Información', exact: true })).toHaveCount(0);
  await page.goto('/es/user/pla1/info');
  // The tab is not linked for visitors, and its address typed by hand ends at a form that asks for
  // a password.
  await expect(field(page, 'Contraseña')).toBeVisible();
});

test("a private person's name is in no page source", async ({ page, open }) => {
  await open('/es/user/private1');
  await expect(page.getByText('Este perfil es privado.')).toBeVisible();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Usuario Privado');
  await expect(page.locator('app-navbar-tabs')).toHaveCount(0);
  // Each address is fetched on its own, with one that has a query among them, because a name left
  // out of one tab could still be in the answer for another.
  for (const tab of ['teams', 'home', 'posts', 'gaming', 'teams?pos=1']) {
    expect(await (await page.request.get(`/es/user/private1/${tab}`)).text()).not.toMatch(/Olga|Reservado/);
  }
});

test("a profile shows the games of that person's teams, whoever looks", async ({ page, open, signIn }) => {
  const games = page.locator('app-user-games app-games-game');
  await open('/es/user/pla1/games');
  await expect(games.first()).toContainText('Sénior Femenino');
  // count() does not wait, so the games have to be in sight before it. The number a visitor sees
  // is then the measure for the signed-in coach.
  const count = await games.count();
  await signIn('coa2');
  await open('/es/user/pla1/games');
  await expect(games).toHaveCount(count);
});

test('a profile whose teams are hidden lands on its games', async ({ page, open, stubApi }) => {
  await open('/es');
  // The answer lists the tabs to hide. With the teams gone, the profile has to open on the games
  // instead.
  await stubApi(/navtabs/, { json: ['team'] });
  await goInside(page, '/es/user/pla1');
  await expect(page).toHaveURL(/pla1\/games/);
});

test('a profile without teams lands on its first tab', async ({ page, open }) => {
  await open('/es/user/edi1');
  await expect(page).toHaveURL(/edi1\/posts$/);
});

test('achievements come a few at a time, and a tile opens its detail', async ({ page }) => {
  // The first click comes before the scripts, so it counts only if hydration keeps the rendered tiles.
  const start = await holdFiles(page, /\/main[^/]*\.js/);
  // Waits for the answer only. The load event would wait for the script that is being held, and
  // the click below could not come before it.
  await page.goto('/es/user/edi1/gaming', { waitUntil: 'commit' });
  const tiles = page.locator('#unlocked .tiles').getByRole('button');
  await expect(tiles).toHaveCount(6);
  // Pressed while the script is still held. The tiles grow from 6 to 12 only if the press is kept
  // and carried out after start().
  await button(page.locator('#unlocked'), 'Ver más').click();
  start();
  await expect(tiles).toHaveCount(12);
  await tiles.first().click();
  await expect(page.getByRole('dialog')).toContainText(/1 punto - Conseguido el .*100 % completado/s);
});

test("the home shows a player's cards, and on a phone neither avatar nor wall", async ({ page, open, signIn }) => {
  await signIn('pla1');
  await open('/es/user/pla1/home');
  const card = page.locator('app-user-player-info-home');
  await expect(card).toContainText(/Altura: \d+ cm\s*Dorsal: 4/);
  const wideOnly = [page.locator('app-user-id > header img'), page.getByRole('heading', { name: 'Muro' })];
  for (const part of wideOnly) await expect(part).toBeVisible();
  // At 959 pixels the page already counts as a phone. The locators are looked up anew, so the same
  // list serves for both widths.
  await page.setViewportSize({ width: 959, height: 800 });
  for (const part of wideOnly) await expect(part).toBeHidden();
});

test('the home says that somebody plays in no team', async ({ page, open, signIn }) => {
  await signIn('pla1');
  await open('/es/user/mem1/home');
  // The pattern is anchored at both ends, so there must be a single card and nothing in it but the
  // title and this sentence.
  await expect(page.locator('app-user-home section.card')).toHaveText(
    /^\s*Jugador\s*No hay equipos en esta temporada\.\s*$/,
  );
});

test('the home shows a coach the results of her teams, of all competitions', async ({ page, open, signIn, callAs }) => {
  await signIn('coa1');
  await open('/es/user/coa1/home');
  await expect(page.locator('app-user-home')).toContainText(/Entrenador.*Partidos Jugados: [1-9]/s);
  await expect(page.getByRole('heading', { name: 'Jugador', exact: true })).toBeHidden();

  const [{ username }] = await callAs('adm1', 'GET', '/clubs/1/teams/12/coaches');
  const [league, cup] = await callAs(null, 'GET', '/clubs/1/teams/12/standings');
  await open(`/es/user/${username}/home`);
  // The coach's card adds up the competitions: 10 league games and 4 cup games would have to read
  // 14. Showing the league alone would fail.
  const played = `Partidos Jugados: ${league.gamesPlayed + cup.gamesPlayed}`;
  await expect(page.getByText(played, { exact: true })).toBeVisible();
});

test('back from any tab leads to the page before the profile', async ({ page, open, signIn }) => {
  await signIn('edi1');
  await page.setViewportSize({ width: 390, height: 800 });
  await open('/es/user/edi1/posts');
  const post = (await page.locator('app-user-posts a[href*="/publication/"]').first().getAttribute('href'))!;
  await open(post);
  // Each round starts on the post, enters the profile and changes the tab. Back must pass over the
  // tabs and return to the post, which is also where the next round begins.
  for (const tab of ['posts', 'calendar', 'registrations', 'transactions']) {
    await page.locator('a[href="/es/user/edi1"]').first().click();
    await page.locator(`app-navbar-tabs a[href$="edi1/${tab}"]`).click();
    await expect(page).toHaveURL(new RegExp(`edi1/${tab}$`));
    await button(page, 'Volver').click();
    await expect(page).toHaveURL(post);
  }
});

test('a player sees what the club knows of her', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/info');
  await expect(page.locator('app-user-player-info')).toContainText(/99991006.*País:\s*España.*Dorsal:/s);
});

test("a player's calendar follows the chosen teams, and a new season selects them all again", async ({
  page,
  signIn,
}) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/calendar');
  // Matches games by the dash between the teams and birthdays by their emoji. Trainings stay out
  // of it, since the next steps use one of them.
  const birthdaysAndGames = page.locator('app-calendar-grid').getByText(/ - |🎊/);
  await expect(birthdaysAndGames.first()).toBeVisible();
  const training = page.locator('app-calendar-grid').getByText('Táctica en pista').first();
  await training.hover();
  const place = (await training.boundingBox())!;
  await page.mouse.down();
  // Tries to drag the training 200 pixels to the left. A player may not move it, so it must end at
  // the place measured before.
  await page.mouse.move(place.x - 200, place.y, { steps: 5 });
  await page.mouse.up();
  expect((await training.boundingBox())?.x).toBe(place.x);

  await page.getByRole('combobox', { name: 'Equipos' }).click();
  // The click needs exactly one option, so this clears the only team she has, and the games and
  // birthdays go with it.
  await page.getByRole('option').click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toBeHidden();
  await expect(birthdaysAndGames).toHaveCount(0);
  await page.getByRole('combobox', { name: 'Temporada' }).click();
  // Picks a season other than the current one. The teams are not touched again, so entries can
  // come back only if the change has selected them.
  await page.getByRole('listbox', { name: 'Temporada' }).getByRole('option', { selected: false }).first().click();
  await expect(birthdaysAndGames.first()).toBeVisible();
});

test('a player opens one of her requests and returns to the list', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/registrations');
  await page.locator('.content-row').first().getByText('Equipo de promoción').click();
  await page.locator('app-registrations-request-id').getByRole('button').first().click();
  await expect(page.locator('.content-row').first()).toBeVisible();

  // The top bar of a phone leads the same way.
  const arrow = page.getByRole('button', { name: 'Volver' }).first();
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/es/user/pla1/settings/registrations');
  await page.locator('.content-row').first().getByText('Equipo de promoción').click();
  await expect(page.locator('app-registrations-request-id')).toBeVisible();
  // The same arrow goes up one level at a time, from the request to the list, and further down
  // from the list to the settings.
  await arrow.click();
  await expect(page.locator('.content-row').first()).toBeVisible();
  await page.locator('.content-row').first().getByText('Equipo de promoción').click();
  await expect(page).toHaveURL(/request=/);
  // The open request is kept in the address, so it survives a reload, and the browser's own back
  // still leads to the list.
  await page.reload();
  await expect(page.locator('app-registrations-request-id')).toBeVisible();
  await page.goBack();
  await expect(page.locator('.content-row').first()).toBeVisible();
  await arrow.click();
  await expect(page).toHaveURL('/es/user/pla1/settings');

  // A wide window has the menu at the side already.
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.reload();
  await expect(page).toHaveURL('/es/user/pla1/settings/general');
});

test('the tab of a page stays in sight when a phone is turned', async ({ page, open, signIn }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await signIn('pla1');
  await open('/es/user/pla1/transactions');
  const tab = page.locator('app-navbar-tabs [aria-current]');
  // A ratio of 1 asks for the whole tab. After the turn the strip is far narrower, so it has to
  // bring the current tab into sight again.
  await expect(tab).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(tab).toBeInViewport({ ratio: 1 });
});
