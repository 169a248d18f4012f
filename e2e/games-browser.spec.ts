/*
 * Tests the games browser as visitors, players, federations and administrators meet it: choosing
 * dates, filtering, and adding, editing or deleting games. Cards and the button with the dates are
 * read through the small helpers at the top. Many tests open quietWeek, a week of March 2040, and
 * put their own games into it with addGame, so that they can demand exact lists. With callAs a
 * test changes the platform behind the page's back, as a colleague would, and stubApi makes
 * requests fail, wait or answer something else. The order matters in those tests: the page must
 * have loaded the old state before the change is made.
 */
import type { Page } from '@playwright/test';
import { expect, pick, quietWeek, test } from './games-data.ts';

const main = (page: Page) => page.getByRole('main');
/**
 * Only visible cards count, since a tab that is not shown may keep its own in the document.
 */
const cards = (page: Page) => main(page).locator('app-games-game:visible');
/**
 * The button shows the dates together with the number of games, so its text serves to compare
 * weeks as well as counts.
 */
const windowText = (page: Page) => main(page).getByRole('button', { name: /^Del \d/ });
const select = (page: Page, name: string) => page.getByRole('combobox', { name });
const isGamesRequest = (url: string) => url.includes('/games?');

test('a visitor browses by week, keeps the week over a reload and a game, and picks a range', async ({
  page,
  open,
}) => {
  // Dates that cannot be read must be ignored, and the browser opens on the current week.
  await open('/es/games?from=x&to=y');
  await expect(page).toHaveTitle(/^Partidos/);
  // Somebody who is not signed in has no games of their own and may not add any, so neither the
  // tabs nor the button appear.
  await expect(main(page).getByRole('tab')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Nuevo partido' })).toHaveCount(0);
  await expect(main(page).getByRole('heading', { level: 3 }).first()).toHaveText(/^\S+ \d+ \S+$/);
  // The number in the text must agree with the cards that are drawn. The plural asks for a week
  // with more than one game.
  await expect(windowText(page)).toContainText(`- ${await cards(page).count()} partidos`);
  // Kept for the end of the test, where removing the chosen dates must lead back to this very
  // text.
  const thisWeek = await windowText(page).innerText();

  await page.getByRole('button', { name: 'Fechas siguientes' }).click();
  await expect(windowText(page)).toContainText('sin partidos');
  const nextWeek = await windowText(page).innerText();
  // The week has to survive a reload although it has no games; the browser must not jump to
  // another one.
  await page.reload();
  await expect(windowText(page)).toHaveText(nextWeek);
  await expect(main(page).getByText('No hay partidos en estas fechas.')).toBeVisible();

  await page.getByRole('button', { name: 'Fechas siguientes' }).click();
  await expect(cards(page).first()).toBeVisible();
  const laterWeek = await windowText(page).innerText();
  await cards(page).first().click();
  await expect(page).toHaveURL(/\/games\/\d+\/competition$/);
  // Coming back from a game must show the week that was left, not the current one.
  await page.goBack();
  await expect(windowText(page)).toHaveText(laterWeek);

  await windowText(page).click();
  // The range is entered backwards first, from 7 to 1 March, and must be refused. Correcting the
  // end alone is then enough.
  await page.getByRole('textbox', { name: 'Fecha de inicio' }).fill('07/03/2040');
  await page.getByRole('textbox', { name: 'Fecha de fin' }).fill('01/03/2040');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByText('La fecha de fin no puede ser anterior')).toBeVisible();
  await page.getByRole('textbox', { name: 'Fecha de fin' }).fill('20/03/2040');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(windowText(page)).toContainText('Del 7 al 20 de marzo de 2040');
  // Months count from 0, so 2 is March. The range runs from the first to the last millisecond of
  // its days, so games late on the 20th belong to it. Both ends are made in the time zone of the
  // test process, which must be the browser's too: one hour ahead of UTC, the start reads
  // 2040-03-06T23:00:00.000Z.
  const [from, to] = [new Date(2040, 2, 7), new Date(2040, 2, 20, 23, 59, 59, 999)].map((date) => date.toISOString());
  await expect(page).toHaveURL((url) => url.search === `?from=${from}&to=${to}`);
  // A range picked by hand has no next one, so the button for stepping on disappears.
  await expect(page.getByRole('button', { name: 'Fechas siguientes' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Quitar las fechas elegidas' }).click();
  await expect(windowText(page)).toHaveText(thisWeek);
});

test('a club without games this week opens on its next ones, and a failed load can be retried', async ({
  page,
  open,
  stubApi,
}) => {
  // Sets the browser's clock a week ahead, to the week that has no games, so that it becomes the
  // current one.
  await page.clock.setSystemTime(Date.now() + 7 * 86_400_000);
  // Starts on another page and goes on by a link, so that the list below records the requests for
  // games from the first one on.
  await open('/es/more');
  await page.setViewportSize({ width: 390, height: 800 });
  const asked: string[] = [];
  page.on('request', (request) => isGamesRequest(request.url()) && asked.push(request.url()));
  await page.getByRole('link', { name: 'Partidos' }).last().click();
  await expect(cards(page).first()).toBeVisible();
  // One request must do for finding the next games, without asking again week by week.
  expect(asked).toHaveLength(1);
  const from = (url: string) => Date.parse(new URL(url).searchParams.get('from')!);
  // The request starts at the empty week and the address ends up at the week shown, 7 days later.
  // Rounding absorbs a change of the clocks: 169 hours are 7.04 days, which gives 7.
  expect(Math.round((from(page.url()) - from(asked[0])) / 86_400_000)).toBe(7);

  const mend = await stubApi(/^\/games\?/, { status: 500 });
  await page.getByRole('button', { name: 'Fechas siguientes' }).click();
  await expect(main(page).getByText('No se ha podido cargar.')).toBeVisible();
  // The cards of the week before must not stay under dates to which they do not belong.
  await expect(cards(page)).toHaveCount(0);
  await mend();
  await main(page).getByRole('button', { name: 'Reintentar' }).click();
  await expect(cards(page).first()).toBeVisible();
});

test.describe('far from the club', () => {
  test.use({ timezoneId: 'America/New_York' });

  test('cards show the reader’s days and hours, scores and sections', async ({ page, open, addGame }) => {
    await addGame('11');
    // This is midnight on Monday in New York, five hours behind UTC. Midnight by the reader's
    // clock means that no time is set, so the card for this team must show none.
    await addGame('12', { date: '2040-03-05T05:00:00.000Z' });
    // A draw without goals is the case to watch, as a check for truth would take 0 for a missing
    // score.
    await addGame('16', { status: 'finished', localScore: 0, visitorScore: 0 });
    await open(`/es/games${quietWeek}`);
    await expect(main(page).getByRole('heading', { level: 3 })).toHaveText(['Lunes 5 marzo', 'Sábado 10 marzo']);
    await expect(select(page, 'Sección')).toHaveValue('-1');
    // The list fixes number and order. The pattern [^:]* admits no colon, so the first and third
    // cards cannot contain a time such as 12:30.
    await expect(cards(page)).toHaveText([
      /Sénior Masculino[^:]*Baloncesto$/,
      /12:30.*Baloncesto$/,
      /^Fútbol Sala Sénior0\D+0[^:]*Fútbol sala$/,
    ]);
    await select(page, 'Equipo').selectOption('Sénior Femenino');
    await expect(cards(page)).toHaveText([/Sénior Femenino/]);
    await select(page, 'Sección').selectOption('Fútbol sala');
    // Choosing a section drops the chosen team. Kept together, a basketball team and the futsal
    // section would leave no card at all.
    await expect(select(page, 'Equipo')).toHaveValue('-1');
    await expect(cards(page)).toHaveText([/Fútbol Sala Sénior/]);

    // Clicking without first() works because exactly one card is left; more would be an error.
    await cards(page).click();
    await expect(page).toHaveURL(/\/games\/\d+/);
    await page.goBack();
    await expect(cards(page)).toHaveText([/Fútbol Sala Sénior/]);
    // The filter must outlast a full reload too, not only the way back from a game.
    await page.reload();
    await expect(cards(page)).toHaveText([/Fútbol Sala Sénior/]);
  });
});

test('all scores stand in one column, and a game without a time says so', async ({ page, open, addGame }) => {
  await addGame('11', { status: 'finished', localScore: 3, visitorScore: 1 });
  // Scores of two digits next to those of one digit show whether the column is aligned at its
  // right edge.
  await addGame('12', { status: 'playing', localScore: 39, visitorScore: 33 });
  // Midnight of the local day stands for a game whose time is not known.
  await addGame('16', { date: new Date(2040, 2, 5).toISOString() });
  for (const width of [390, 1280]) {
    await page.setViewportSize({ width, height: 800 });
    await open(`/es/games${quietWeek}`);
    await expect(cards(page).filter({ hasText: 'Sin hora' })).toHaveText([/Fútbol Sala Sénior/]);
    // Measures the right edge of each score; rounding forgives fractions of a pixel.
    const ends = await cards(page)
      .locator('.score')
      .evaluateAll((scores) => scores.map((score) => Math.round(score.getBoundingClientRect().right)));
    // Two games have a result with two scores each, which makes four. The count also keeps the
    // next check from passing on an empty list.
    expect(ends).toHaveLength(4);
    // A set drops repeated values, so equal edges leave just one: 300, 300, 300 and 300 give a
    // size of 1, while a single 301 would give 2.
    expect(new Set(ends).size, `at ${width} pixels`).toBe(1);
  }
});

test('a postponed game says so wherever its time stood, and so does a team that did not turn up', async ({
  page,
  open,
  gamesOf,
  callAs,
}) => {
  // Accepts games less than six days before or after now. The test needs team 11 to have at least
  // one of them.
  const thisWeek = ({ date }: { date: string }) => Math.abs(Date.parse(date) - Date.now()) < 6 * 86_400_000;
  const game = (await gamesOf('11')).findLast(thisWeek)!;
  // The whole game is sent with only its status changed, so date and teams remain as they were.
  await callAs('sdm', 'PUT', `/games/${game.id}`, { ...game, status: 'deferred' });
  // Finds the game by its address and not by its text, which is what changes here. Without an
  // argument it searches the whole page.
  const link = (within = page.locator('body')) => within.locator(`a[href="/es/games/${game.id}"]:visible`).first();
  for (const url of ['/es/games', '/es/team/11/games']) {
    // A team's games open on the month, which may end before the week does.
    await open(`${url}?from=${game.date}&to=${game.date}`);
    await expect(link(main(page))).toContainText('Aplazado');
    // The word takes the place of the time, so none may remain beside it.
    await expect(link(main(page)).locator('time')).toHaveCount(0);
  }
  await open(`/es/games/${game.id}`);
  await expect(page.locator('app-game > header')).toContainText('Aplazado');
  await open('/es/team/11/calendar');
  await expect(page.getByText(/^Aplazado: /).first()).toBeVisible();

  await callAs('sdm', 'PUT', `/games/${game.id}`, { ...game, status: 'teamNotShowed', visitorNotShowed: true });
  await open(`/es/games/${game.id}`);
  // The status is told in words, and the mark (NP) follows for the team that stayed away.
  await expect(page.locator('app-game > header')).toContainText(/No presentado.*\(NP\)/);
});

test('"my games" are all games of the person’s teams, and only the visible tab writes the URL', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('pla7', '7');
  await open('/es/games');
  // The club's first section has no competitions, so the browser opens on the first one that it offers.
  await expect(select(page, 'Sección').getByRole('option')).toHaveText(['Mostrar todo', 'Baloncesto', 'Minibasket']);
  await expect(select(page, 'Sección')).toHaveValue('703');
  await expect(cards(page)).toHaveCount(4);
  // Waits until the browser has written its dates, because page.url() below reads the address at
  // once.
  await expect(page).toHaveURL(/from=/);
  const thisWeek = page.url();
  await page.getByRole('button', { name: 'Fechas siguientes' }).click();
  await expect(page).not.toHaveURL(thisWeek);
  // The first tab stands on the next week by now, while this one starts on the current week. The
  // address must follow the tab on show, so it returns to the value kept above.
  await main(page).getByRole('tab', { name: 'Mis partidos' }).click();
  // There are six games here against four in the first tab, as the person's teams are not limited
  // to the section chosen there.
  await expect(cards(page)).toHaveCount(6);
  await expect(cards(page).filter({ hasText: 'Benjamín' })).toHaveCount(0);
  await expect(page).toHaveURL(thisWeek);
});

test('a federation filters by organizer and competition', async ({ page, open, signIn, callAs }) => {
  const town = { countryId: '724', regionId: '30', townId: '30030' };
  // An organizer that the federation has just created, with no competition yet. It must be offered
  // in the filter all the same.
  const own = { name: 'Copa Navidad', type: 'private', sportId: '18', ownerClubId: '3', ...town };
  await callAs('adm3', 'POST', '/organizations', own);
  await signIn('adm3', '3');
  await open('/es/games');
  await select(page, 'Competición').selectOption('Liga Litoral Masculina');
  // The array asks for exactly three cards, each of the chosen competition.
  await expect(cards(page)).toHaveText(Array(3).fill(/Liga Litoral Masculina/));
  await expect(select(page, 'Equipo')).toHaveCount(0);
  // The competition chosen before belongs to another organizer, so it has to be dropped or no card
  // would match.
  await select(page, 'Organizador').selectOption('Comité de Copa');
  await expect(cards(page).first()).toContainText('Copa del Litoral');
  await expect(select(page, 'Competición')).toHaveCount(0);
  await expect(select(page, 'Organizador').getByRole('option')).toHaveText([
    'Mostrar todo',
    'Comité de Ligas',
    'Comité de Copa',
    'Copa Navidad',
  ]);
});

test.describe('by the clock of the platform, which counts the games of a week', () => {
  // Page and platform must agree on where a week begins. In winter, half past midnight on a Monday
  // in Madrid is still Sunday in UTC, so a browser in another zone could count other games than
  // the box does.
  test.use({ timezoneId: 'Europe/Madrid' });

  test('the week box of a federation opens the games of all its organizers', async ({ page, open, signIn }) => {
    await signIn('adm3', '3');
    await open('/es/admin/competitions');
    const box = page.locator('app-games-box').filter({ hasText: 'Partidos de esta semana' });
    // Takes the element that consists of digits only, which is the total without its label.
    const total = await box.getByText(/^\d+$/).first().innerText();
    await box.getByRole('button', { name: 'Ver partidos' }).click();
    await expect(windowText(page)).toContainText(`- ${total} partidos`);
    await expect(page.getByRole('columnheader', { name: 'Sección' })).toHaveCount(0);
    await select(page, 'Organizador').selectOption('Comité de Copa');
    // A single organizer must give another number, which shows that the total above was not just
    // that of one of them.
    await expect(windowText(page)).not.toContainText(`- ${total} partidos`);
  });
});

test('an administrator adds a game, once, and only when it is complete', async ({ page, open, signIn, stubApi }) => {
  await signIn('adm1');
  await open(`/es/games${quietWeek}`);
  // Leaves the group with a single team, which is not enough for a game. The stub must be in place
  // before the group is chosen.
  const mend = await stubApi(/associated_teams/, { json: [{ teamId: '15', team: { id: '15', name: 'Solo' } }] });
  await page.getByRole('button', { name: 'Nuevo partido' }).click();
  const dialog = page.getByRole('dialog');
  // Searches inside the dialog, because the page behind it has filters of the same kind.
  const field = (name: string) => dialog.getByRole('combobox', { name });
  const save = dialog.getByRole('button', { name: 'Añadir partido' });
  // Goes from the competition down to the group, each choice narrowing the next, so the order
  // cannot be changed.
  const chooseGroup = async () => {
    await pick(page, field('Competición'), 'Torneos del CD Valmarín');
    await pick(page, field('Categoría'), 'Liga Escolar del Faro');
    await pick(page, field('Fase'), 'Liga regular');
    await pick(page, field('Grupo'), 'Grupo Gaviota');
  };
  await chooseGroup();
  await pick(page, field('Estado del partido'), 'Sin comenzar');
  await dialog.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  await save.click();
  await expect(dialog.getByText('Elige un grupo que tenga al menos dos equipos.')).toBeVisible();
  await expect(field('Equipo local')).toBeDisabled();
  await dialog.getByRole('button', { name: 'Cancelar' }).click();
  await expect(dialog).toHaveCount(0);
  // The dialog is closed and the stub ended before the second attempt, which then receives the
  // real teams.
  await mend();

  await page.getByRole('button', { name: 'Nuevo partido' }).click();
  await chooseGroup();
  await pick(page, field('Equipo local'), /Alevín Mixto/);
  // Opened by hand rather than with pick, so that the options can be counted before one is taken.
  await field('Equipo visitante').press('Enter');
  await expect(page.getByRole('option')).toHaveCount(5);
  await page.getByRole('option', { name: 'Básquet Pinarmar' }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
  // A finished game needs a result, which is why both scores become obligatory.
  await pick(page, field('Estado del partido'), 'Terminado');
  await dialog.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  // The last valid minute is 23:59, so 24:00 must be refused.
  await dialog.getByLabel('Hora').fill('24:00');
  // Touching the score is not a result.
  await dialog.getByLabel('Resultado local').focus();
  await save.click();
  await expect(dialog.locator('mat-error')).toHaveText([/obligatorio/, /obligatorio/, /hora válida/]);

  // A leading space and an hour of one digit are accepted.
  await dialog.getByLabel('Hora').fill(' 9:30');
  await dialog.getByLabel('Resultado local').fill('3');
  await dialog.getByLabel('Resultado visitante').fill('1');
  // Part of a word in small letters is enough to find "Polideportivo Poniente".
  await field('Añadir instalación').fill('pon');
  await page.getByRole('option', { name: /Polideportivo Poniente/ }).click();
  // Delays the answer so that the second click of the double click arrives while the first save is
  // still under way. The single card expected afterwards proves that only one game was added.
  await stubApi(/^\/games$/, { method: 'POST', wait: 300 });
  await save.dblclick();
  await expect(cards(page)).toHaveText([/Faro3Básquet Pinarmar1.*Polideportivo Poniente/]);

  // Somebody who plans the same week must not add it once more without knowing.
  await page.getByRole('button', { name: 'Nuevo partido' }).click();
  await chooseGroup();
  await pick(page, field('Equipo local'), /Alevín Mixto/);
  await pick(page, field('Equipo visitante'), 'Básquet Pinarmar');
  await pick(page, field('Estado del partido'), 'Sin comenzar');
  // No time is given here, while the game above is at 9:30, so the same day is enough to raise the
  // question.
  await dialog.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  await save.click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Estos equipos ya tienen un partido ese día.');
  // Cancelling the question only closes the question. The dialog stays open with its data and has
  // to be cancelled on its own.
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await expect(question).toHaveCount(0);
  await dialog.getByRole('button', { name: 'Cancelar' }).click();
  await expect(cards(page)).toHaveCount(1);
});

test('a new game names the phase that a colleague has deleted', async ({ page, open, signIn, callAs }) => {
  await signIn('adm1');
  await open(`/es/games${quietWeek}`);
  await page.getByRole('button', { name: 'Nuevo partido' }).click();
  const dialog = page.getByRole('dialog');
  // Fills in the whole form before the phase is deleted, so the choices on screen are out of date
  // when they are saved.
  for (const [name, option] of [
    ['Competición', 'Torneos del CD Valmarín'],
    ['Categoría', 'Liga Escolar del Faro'],
    ['Fase', 'Liga regular'],
    ['Grupo', 'Grupo Gaviota'],
    ['Equipo local', /Alevín Mixto/],
    ['Equipo visitante', 'Básquet Pinarmar'],
    ['Estado del partido', 'Sin comenzar'],
  ] as const)
    await pick(page, dialog.getByRole('combobox', { name }), option);
  await dialog.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  // Looks the phase up by its title, so the test does not depend on a fixed id.
  const phases: { id: string; title: string }[] = await callAs('adm1', 'GET', '/competitions/205/phases');
  const { id } = phases.find(({ title }) => title === 'Liga regular')!;
  await callAs('adm1', 'DELETE', `/competitions/205/phases/${id}`);
  await dialog.getByRole('button', { name: 'Añadir partido' }).click();
  await expect(dialog.getByRole('alert')).toContainText('ha eliminado u ocultado «Fase: Liga regular»');
  // The dialog stays open and keeps what was typed, so the work is not lost.
  await expect(dialog.getByRole('textbox', { name: 'Fecha' })).toHaveValue('10/03/2040');
});

test('the administration table edits a row twice and deletes it for good', async ({
  page,
  open,
  signIn,
  addGame,
  callAs,
}) => {
  const game = await addGame('15', { status: 'finished', localScore: 3, visitorScore: 1 });
  // A game of another team that is still being played; it must remain when the first one is
  // deleted.
  await addGame('11', { status: 'playing' });
  await signIn('adm1');
  await open(`/es/admin/competitions/games${quietWeek}`);
  // Finds the row by its team, which stays the same while the scores change; the locator searches
  // again at each use.
  const row = page.getByRole('row', { name: /Alevín/ });
  const act = async (name: string) => {
    await row.getByRole('button', { name: 'Acciones' }).click();
    await page.getByRole('menuitem', { name }).click();
  };
  await expect(main(page).locator('.in-play')).toHaveText(['En juego']);

  // Somebody else has entered a score since the table was loaded.
  await expect(row).toContainText('3 - 1');
  // Only the visitors' score changes, from 1 to 2, while the table still shows the old one.
  await callAs('sdm', 'PUT', `/games/${game.id}`, { ...game, visitorScore: 2 });
  // The first round finds 3, enters 4 and expects "4 - 2": the colleague's 2 must survive although
  // the table had shown 1. The second round finds 4 and enters 5, which works only if the first
  // save has reached the form.
  for (const score of ['4', '5']) {
    await act('Editar partido');
    await expect(page.getByLabel('Resultado local')).toHaveValue(String(+score - 1));
    await page.getByLabel('Resultado local').fill(score);
    await page.getByRole('button', { name: 'Guardar cambios' }).click();
    await expect(row).toContainText(`${score} - 2`);
  }

  await page
    .getByRole('row', { name: /Sénior Femenino/ })
    .getByRole('button', { name: 'Acciones' })
    .click();
  // The array allows a single entry: this game can be viewed but neither edited nor deleted from
  // here.
  await expect(page.getByRole('menuitem')).toHaveText([/Ver partido/]);
  // Closes the open menu, which would otherwise lie over the row that is used next.
  await page.keyboard.press('Escape');

  // Cancelled the first time, so the row must still be there for the second attempt.
  await act('Eliminar partido');
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await act('Eliminar partido');
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }).click();
  await expect(windowText(page)).toContainText('- 1 partido');
  await expect(page.getByRole('row', { name: /Sénior Femenino.*Baloncesto/ })).toBeVisible();
  await expect(row).toHaveCount(0);
});

test('a result that a colleague enters meanwhile is named before it is replaced or deleted', async ({
  page,
  open,
  signIn,
  addGame,
  callAs,
}) => {
  const game = await addGame('15');
  await signIn('adm1');
  await open(`/es/admin/competitions/games${quietWeek}`);
  const row = page.getByRole('row', { name: /Alevín/ });
  const act = async (name: string) => {
    await row.getByRole('button', { name: 'Acciones' }).click();
    await page.getByRole('menuitem', { name }).click();
  };
  // Sends the game as it was created with the given result on top, so each call replaces the
  // result of the one before.
  const enterElsewhere = (result: object) => callAs('edi1', 'PUT', `/games/${game.id}`, { ...game, ...result });

  await act('Editar partido');
  await pick(page, page.getByRole('combobox', { name: 'Estado del partido' }), 'Terminado');
  await page.getByLabel('Resultado local').fill('5');
  await page.getByLabel('Resultado visitante').fill('1');
  // Arrives after the form was opened and before it is saved, so the user cannot have seen it.
  await enterElsewhere({ status: 'teamNotShowed', visitorNotShowed: true });
  await page.getByRole('button', { name: 'Guardar cambios' }).click();
  const question = page.getByRole('alertdialog');
  // The question sets the stored result beside the one about to be saved, so that the user can
  // choose between them.
  await expect(question).toContainText('Resultado: No presentado (Visitante), tú: Terminado (5 - 1)');
  await question.getByRole('button', { name: 'Dejar lo guardado' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // Clears the colleague's result, so that deleting begins with a game that has none to name.
  await enterElsewhere({ status: 'pending' });
  await act('Eliminar partido');
  await expect(question).not.toContainText('Terminado');
  // The result comes in while the question is already open. The first "Eliminar" must therefore
  // delete nothing and ask again, now naming 3 - 1; only the second one deletes.
  await enterElsewhere({ status: 'finished', localScore: 3, visitorScore: 1 });
  await question.getByRole('button', { name: 'Eliminar' }).click();
  await expect(question).toContainText('Terminado (3 - 1)');
  await question.getByRole('button', { name: 'Eliminar' }).click();
  await expect(row).toHaveCount(0);
});

test('a game that moves to another week leaves the table, which leads to it', async ({
  page,
  open,
  signIn,
  addGame,
}) => {
  const game = await addGame('15');
  await signIn('adm1');
  await open(`/es/admin/competitions/games${quietWeek}`);
  const row = page.getByRole('row', { name: /Alevín/ });
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Editar partido' }).click();
  // A year later lies outside the week of the table, so the row must go when the change is saved.
  await page.getByRole('dialog').getByRole('textbox', { name: 'Fecha' }).fill('10/03/2041');
  await page.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(row).toHaveCount(0);
  // With the row gone, this link is how the user gets to the game that was moved.
  const link = page.getByRole('link', { name: 'Ver partido' });
  await expect(link).toHaveAttribute('href', `/es/games/${game.id}/competition`);
});

test('without the competition module the public pages lead home', async ({ page, open, callAs }) => {
  // Switches the module off for the club on the platform before any page is opened.
  await callAs('adm1', 'PUT', '/clubs/1/modules', { modules: [{ column: 'competition', status: false }] });
  // Covers the list, a single game and the competitions, as each can be reached from an old
  // bookmark.
  for (const url of ['/es/games', '/es/games/20001', '/es/competitions']) {
    await open(url);
    await expect(page).toHaveURL(/\/es\/?$/);
  }
});
