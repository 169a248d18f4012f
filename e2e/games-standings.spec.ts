/*
 * Drives the pages of a game and the standings pages as visitors and as signed-in users, on data
 * that the tests create or look up through the API. Tests that need a certain score, venue or
 * statistics address add their own game, and others take one that gamesOf returns. The small
 * locator helpers hold no elements, so the same call still works after a navigation or a reload.
 * When a test changes settings through callAs, it opens or reloads the page afterwards, because
 * the checks are about what a fresh load shows.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './games-data.ts';

const main = (page: Page) => page.getByRole('main');
const header = (page: Page) => page.locator('app-game > header');
const table = (page: Page) => page.getByRole('table', { name: 'Clasificación' });
const select = (page: Page, name: string) => main(page).getByRole('combobox', { name });
/**
 * A 3 - 1 home win, which the test of the edit turns into a draw. With "as const" the status keeps
 * its literal type instead of widening to string.
 */
const finished = { status: 'finished', localScore: 3, visitorScore: 1 } as const;

test('a game opens on its statistics, whose frame follows their height', async ({ page, open, addGame, request }) => {
  // Must be in place before the page opens. The script served here is the part of iframe-resizer
  // that runs inside a frame and reports its height to the page around it.
  await page.route('https://stats.example/**', (route) =>
    route.request().url().endsWith('.js')
      ? route.fulfill({ path: 'node_modules/iframe-resizer/js/iframeResizer.contentWindow.js' })
      : route.fulfill({
          contentType: 'text/html',
          body: '<body style="margin:0"><div style="height:1500px">Rebotes</div><script src="/r.js"></script>',
        }),
  );
  const game = await addGame('11', { ...finished, statistics: 'https://stats.example/1' });
  await open(`/es/games/${game.id}`);
  await expect(page).toHaveURL(/\/stadistics$/);
  await expect(page).toHaveTitle(/^Estadísticas C\.D\. VALMARIN SENIOR F vs /);
  await expect(header(page)).toContainText('3 - 1');
  // The stub's block is 1500px high and its body has no margin, so the frame has exactly this
  // height once the script inside has reported it.
  await expect(page.locator('#iframeStats')).toHaveCSS('height', '1500px');
  // A list of texts also fixes the number of matches: one link, to the club's own team, and none
  // for the opponent.
  await expect(header(page).getByRole('link')).toHaveText(['Sénior Femenino']);
  await expect(header(page).getByRole('button')).toHaveCount(0);

  // The rendering server draws by the platform's clock, and the browser by its own.
  const late = await addGame('11', { date: '2040-03-09T23:30:00.000Z', statistics: 'javascript:alert(1)' });
  // Fetches the HTML without running its scripts, so it shows what the server drew. 23:30 UTC on
  // Friday 9 March is 0:30 on Saturday 10 March in Spain, one hour ahead in winter, so both the
  // day and the hour must have moved on.
  const source = await (await request.get(`/es/games/${late.id}`)).text();
  await open(`/es/games/${late.id}/stadistics`);
  // This game's statistics are a javascript: address and no web page, and even a direct visit to
  // their tab ends on the standings.
  await expect(page).toHaveURL(/\/competition$/);
  for (const text of ['Sábado, 10 de marzo de 2040', '0:30', 'PTS']) expect(source).toContain(text);
  // Computed in the time zone of the test process, so it matches the page as long as the browser
  // runs in the same zone.
  const time = new Date(late.date).toLocaleTimeString('es', { timeStyle: 'short' });
  for (const text of [time, 'PTS']) await expect(main(page)).toContainText(text);
});

test('a hidden or deleted team keeps its games, but no link to a page that cannot be opened', async ({
  page,
  open,
  callAs,
  signIn,
  gamesOf,
}) => {
  const [game] = await gamesOf('11');
  // Searches the whole main region, so that one count covers the header and the table. The exact
  // name keeps out links that merely contain it.
  const links = main(page).getByRole('link', { name: 'Sénior Femenino', exact: true });
  await callAs('adm1', 'PUT', '/clubs/1/teams/11', { teamClub: { visibility: false } });
  await open(`/es/games/${game.id}/competition`);
  await expect(header(page)).toContainText('Sénior Femenino');
  await expect(table(page)).toContainText('Sénior Femenino');
  await expect(links).toHaveCount(0);

  await signIn('coa1');
  await open(`/es/games/${game.id}/competition`);
  await expect(links).toHaveCount(2);

  const removal = { type: 'DEL', inverse: true, clubId: '1', clubTeamId: '11', teamData: {} };
  // The same user has just seen two links, so their absence after the reload comes from the
  // deletion and not from the team's visibility.
  await callAs('adm1', 'POST', '/entity/vinculation', removal);
  await page.reload();
  await expect(table(page)).toContainText('Sénior Femenino');
  await expect(links).toHaveCount(0);
});

test('a game without standings opens on its map, and Back leaves it', async ({
  page,
  open,
  signIn,
  stubApi,
  gamesOf,
}) => {
  await signIn('adm2', '2');
  await open(`/es/games/${(await gamesOf('27'))[0].id}/competition`);
  await expect(page).toHaveURL(/\/map$/);

  // The answer lists the tabs that a game does not offer. Without its standings, a game opened
  // from the list has to start on the map as well.
  await stubApi(/navtabs/, { json: ['standings'] });
  await open('/es/games');
  await main(page)
    .getByRole('link', { name: /Primer Equip Femení/ })
    .click();
  await expect(page).toHaveURL(/\/map$/);
  // The redirect to the map has to replace its history entry. If the first address stayed in the
  // history, Back would return to it and be sent to the map again.
  await page.goBack();
  await expect(page).toHaveURL(/\/games\?from=/);
});

test('the map tab shows the venue and its directions, or says that it is unknown', async ({
  page,
  open,
  addGame,
  context,
}) => {
  // The route belongs to the context because the button opens another page, which a route on this
  // page would not cover.
  await context.route('**/maps/search/?api=1*', (route) => route.fulfill({ body: '' }));
  await open(`/es/games/${(await addGame('11', { stadiumId: '51' })).id}/map`);
  await expect(main(page).getByText('Avenida del Faro 14')).toBeVisible();
  await expect(page.getByTitle('Pabellón Municipal del Faro')).toBeVisible();
  // Listens before the click, or the request could be gone by the time anybody waits for it.
  // Scripts and images are no navigation requests and are passed over.
  const opened = context.waitForEvent('request', (request) => request.isNavigationRequest());
  await page.getByRole('button', { name: 'Cómo llegar' }).click();
  expect((await opened).url()).toMatch(/\/maps\/search\/\?api=1&query=39\.4312,-0\.3187$/);

  await open(`/es/games/${(await addGame('11', { stadiumId: '58' })).id}/map`);
  await expect(page.getByText('Todavía no se conoce la ubicación')).toBeVisible();
});

test('a name that looks like HTML stands as it was written', async ({ page, open, gamesOf }) => {
  await open(`/es/games/${(await gamesOf('113'))[0].id}/competition`);
  // If the name were inserted as HTML, its tags would turn into bold type and be missing from the
  // accessible name.
  await expect(table(page).getByRole('rowheader', { name: '<b>Sénior</b> & Co' })).toBeVisible();
});

test('an edit on the page changes its header and its standings', async ({ page, open, signIn, addGame }) => {
  const game = await addGame('15', finished);
  await signIn('adm1');
  await open(`/es/games/${game.id}`);
  // Waits for the standings first, since the count of 0 that follows would also hold on a page
  // without a table.
  await expect(table(page).locator('tr.main')).toHaveCount(2);
  // The column comes with the draw: changing the visitors' score from 1 to 3 makes it 3 - 3, and
  // PE appears without a reload.
  await expect(table(page).getByRole('columnheader', { name: 'PE' })).toHaveCount(0);

  await page.getByRole('button', { name: 'Editar partido' }).click();
  await page.getByLabel('Resultado visitante').fill('3');
  await page.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(header(page)).toContainText('3 - 3');
  // Who does not see the header hears the outcome, and goes on from the same button.
  await expect(page.getByText('Se han guardado los datos.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Editar partido' })).toBeFocused();
  await expect(table(page).getByRole('columnheader', { name: 'PE' })).toBeVisible();
  await expect(main(page).locator('app-games-widget .score')).toHaveText(['3', '3']);

  await expect(table(page).getByRole('link')).toHaveCount(1);
  // Clicks the middle of the row instead of looking for its link, as the row itself has to lead to
  // the team.
  await table(page)
    .getByRole('row', { name: /Alevín/ })
    .click();
  await expect(page).toHaveURL(/\/team\/15\//);
});

test('a game’s report and photos have their tabs, and another game replaces the whole page', async ({
  page,
  open,
  gamesOf,
  callAs,
}) => {
  const games = await gamesOf('11');
  const hidden = await Promise.all(games.map(({ id }) => callAs(null, 'GET', `/clubs/1/navtabs?type=game&id=${id}`)));
  // Promise.all keeps the order of the games, so an index in hidden is also one in games. The
  // first game whose list of missing tabs lacks "photos" is one that has photos.
  const game = games[hidden.findIndex((tabs) => !tabs.includes('photos'))];
  await open(`/es/games/${game.id}/publications`);
  await expect(main(page).getByRole('article').first()).toContainText(String(game.localScore));
  await main(page).getByText('Fotos', { exact: true }).click();
  await expect(page).toHaveTitle(/^Fotos .* vs /);
  await expect(main(page).locator('app-category-media img').first()).toBeVisible();

  await main(page).getByText('Clasificación', { exact: true }).click();
  await main(page).locator(`app-games-widget a:not([href*="${game.id}"])`).first().click();
  // Waits for the new header before the table is looked at, because the previous game's two marked
  // rows would pass the count, too.
  await expect(header(page)).not.toContainText('Sénior Femenino');
  await expect(table(page).locator('tr.main')).toHaveCount(2);
  await expect(table(page).locator('tr.main').getByRole('link')).toHaveCount(0);
  await page.goBack();
  await expect(header(page)).toContainText('Sénior Femenino');
});

test('a playoff game shows its own tie first', async ({ page, open, gamesOf, callAs }) => {
  const { groupId } = (await gamesOf('12')).find(({ status }) => status === 'playing')!;
  // Takes the last game of the group, since the tie of the first one could lead the page without
  // having been moved there.
  const last = (await callAs(null, 'GET', `/games?groupId=${groupId}`)).games.at(-1);
  await open(`/es/games/${last.id}`);
  await expect(page.locator('app-playoff-tie').first().getByRole('link').last()).toContainText(
    `${last.localTeam.name} - ${last.visitorTeam.name}`,
  );
});

test('the standings page of a club follows the team and keeps the choice in its URL', async ({ page, open }) => {
  await open('/es/competitions');
  // Opening the bare address fills in the defaults: team 11 and the first entry, 0, of its phases
  // and groups.
  await expect(page).toHaveURL(/\/competitions\/standings\?team=11&phaseGroup=0$/);
  await expect(table(page).getByRole('link')).toHaveText(['Sénior Femenino']);
  await select(page, 'Equipo').selectOption('Sénior Masculino');
  await select(page, 'Fase - Grupo').selectOption('Eliminatorias - Cuartos de final');
  await expect(page).toHaveURL(/\?team=12&phaseGroup=1$/);
  // The reload drops what the page held in memory, so the four quarter-final ties must come from
  // team=12 and phaseGroup=1 in the URL.
  await page.reload();
  await expect(page.locator('app-playoff-tie')).toHaveCount(4);

  await open('/es/competitions/standings?team=113');
  await expect(table(page).getByRole('link')).toHaveAttribute('href', '/es/team/113/roster');
  // A team that does not exist leads back to the default choice.
  await open('/es/competitions/standings?team=999999');
  await expect(page).toHaveURL(/\?team=11&phaseGroup=0$/);
});

test('the standings page of a federation follows organizer and season', async ({ page, open, signIn }) => {
  await signIn('adm3', '3');
  await open('/es/competitions');
  await select(page, 'Competición').selectOption('Liga Litoral Masculina');
  await expect(table(page).getByRole('rowheader')).toHaveCount(6);
  await select(page, 'Organizador').selectOption('Comité de Copa');
  await expect(page).toHaveURL(/\?phase=\d+&group=\d+&competition=\d+&organizer=48$/);
  await page.reload();
  await expect(page.locator('app-playoff-tie')).toHaveCount(4);

  await select(page, 'Temporada').selectOption('1');
  await expect(page.getByText('No se ha encontrado ningún dato para la temporada')).toBeVisible();
  // A season without data also takes the competition out of the URL. Choosing season 2 again still
  // finds the four ties.
  await expect(page).not.toHaveURL(/competition=/);
  await select(page, 'Temporada').selectOption('2');
  await expect(page.locator('app-playoff-tie')).toHaveCount(4);
});

test('an organizer club lists the games of its league, and its standings follow the competition', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm8', '8');
  await open('/es/games');
  await expect(main(page).locator('app-games-game:visible')).toHaveText([/Liga de Empresas/, /Liga de Empresas/]);
  await open('/es/competitions');
  await expect(page).toHaveURL(/\?phase=38&group=38&competition=38$/);
  await expect(table(page).getByRole('rowheader')).toHaveCount(4);
  await expect(select(page, 'Organizador')).toHaveCount(0);
});

test('visitors find no standings that the club hides', async ({ page, open, signIn, callAs, gamesOf }) => {
  // Turns the standings off for the club as a whole and then for one competition in season 2. The
  // first request alone is not enough: the next test still sees a table after it.
  const hide = async (club: string, user: string, organizationId: string, competitionId: string) => {
    await callAs(user, 'PATCH', `/clubs/config/${club}`, { fullCompetitionClassification: false });
    const season = { seasonId: '2', showSeason: false, competition: [{ competitionId, hasClass: false }] };
    const settings = [{ organizationId, hasFullClass: false, competitionSeasons: [season] }];
    await callAs(user, 'PATCH', `/clubs/${club}/organizations/showClassification`, settings);
  };
  await hide('1', 'adm1', '43', '205');
  for (const url of ['/es/competitions/standings?team=15', '/es/team/15/standings']) {
    await open(url);
    // This text shows that the page has loaded, so that the missing table below means something.
    await expect(main(page).getByText('Este equipo no tiene ninguna clasificación pública.')).toBeVisible();
    await expect(table(page)).toHaveCount(0);
  }
  await open(`/es/games/${(await gamesOf('15'))[0].id}/competition`);
  await expect(page).toHaveURL(/\/map$/);
  await expect(main(page).getByText('Clasificación', { exact: true })).toHaveCount(0);

  await open('/es/user/pla1/teams');
  // One profile still shows a place, which proves that the word looked for further down can appear
  // on such a page.
  await expect(main(page)).toContainText(/Clasificación: \dº/);
  await signIn('adm1');
  await open('/es/user/aitana_zaragoza/teams');
  await expect(main(page)).toContainText('Temporada: ');
  await expect(main(page)).not.toContainText('Clasificación');
});

test('an organizer club offers no competition whose standings it hides', async ({ page, open, callAs, signIn }) => {
  await callAs('adm8', 'PATCH', '/clubs/config/8', { fullCompetitionClassification: false });
  await signIn('adm8', '8');
  await open('/es/competitions');
  // The club's general setting alone leaves the table standing; it goes when the competition is
  // switched off by name as well.
  await expect(table(page)).toBeVisible();
  const season = { seasonId: '2', showSeason: false, competition: [{ competitionId: '38', hasClass: false }] };
  await callAs('adm8', 'PATCH', '/clubs/8/organizations/showClassification', [
    { organizationId: '38', hasFullClass: false, competitionSeasons: [season] },
  ]);
  // Naming the hidden competition in the URL does not bring it back.
  await open('/es/competitions/standings?competition=38');
  await expect(page.getByText('No se ha encontrado ningún dato para la temporada')).toBeVisible();
  await expect(table(page)).toHaveCount(0);
});
