/*
 * Follows a team's public pages from the selector through the tabs to the form that edits the
 * team, as a visitor and as signed-in users. Most tests change or stub the platform before they
 * open a page, then compare what the page shows with that state. Where timing matters, a wait is
 * set up before the click that triggers it, or an answer is held back until the test lets it go.
 * The small helpers at the top find cards, filters and tabs by what a user can see.
 */
import type { Page } from '@playwright/test';
import { demoPassword, expect, test } from './fixtures.ts';
import { jpeg } from './teams-steps.ts';

const cards = (page: Page) => page.locator('app-team-card');
/** By mouse, which wakes the filters of a page that the server has drawn. */
const choose = async (page: Page, filter: string, option: string | RegExp) => {
  await page.getByRole('combobox', { name: filter }).click();
  await page.getByRole('option', { name: option }).click();
};
/**
 * Searching inside the navigation keeps out links of the same name elsewhere on the page.
 */
const tab = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Secciones' }).getByRole('link', { name });

test('the selector keeps its choices in the URL, and the back button restores them', async ({ page, open }) => {
  // Section headings appear when several sections are listed together. A single chosen section has
  // none, which is why a count of 0 is expected after the last step back.
  const headings = page.getByRole('main').getByRole('heading', { level: 2 });
  await open('/es/team/select');
  await expect(cards(page).first()).toHaveText('Sénior Femenino');
  await expect(cards(page).filter({ hasText: /Sala|Veteranos/ })).toHaveCount(0);
  await expect(page.getByRole('link', { name: 'Nuevo equipo' })).toBeHidden();

  await choose(page, 'Sección', /todo/i);
  await expect(headings).toHaveText(['Baloncesto', 'Fútbol sala']);
  await page.getByRole('combobox', { name: 'Temporada' }).click();
  // Takes a season next to the selected one: the first half of the selector matches the option
  // after it, the second half the option before it. If both exist, first() takes the one before,
  // as it comes earlier in the list.
  await page
    .locator('mat-option[aria-selected=true] + mat-option, mat-option:has(+ [aria-selected=true])')
    .first()
    .click();
  // The pattern is anchored at the end and allows seasonId as the whole query, so any further
  // parameter would fail.
  await expect(page).toHaveURL(/\?seasonId=\d+$/);
  await expect(headings).toHaveText(['Baloncesto']);
  await expect(cards(page).first().getByRole('link')).toHaveAttribute('href', '/es/team/111');

  // The two choices made two history entries. The first step back undoes the season, the second
  // one the section.
  await page.goBack();
  await expect(headings).toHaveText(['Baloncesto', 'Fútbol sala']);
  await page.goBack();
  await expect(headings).toHaveCount(0);
  await expect(cards(page).first().getByRole('link')).toHaveAttribute('href', '/es/team/11');
});

test('the selector opens on a section that has teams, and an unknown team says so', async ({ page, open, callAs }) => {
  // Hides the teams of section 101 with one PUT whose path holds their ids joined by commas, so
  // teams 11 and 12 would give "11,12". With nothing visible left there, the selector has to open
  // on another section.
  const teams = await callAs('adm1', 'GET', '/clubs/1/teams?seasonId=2&sectionId=101');
  const ids = teams.map(({ teamId }: { teamId: string }) => teamId).join();
  await callAs('adm1', 'PUT', `/clubs/1/teams/${ids}`, { teamClub: { visibility: false } });
  await open('/es/team/select');
  await expect(cards(page).first()).toHaveText(/Sala|Veteranos/);
  await expect(page.getByRole('combobox', { name: 'Sección' })).toContainText('Fútbol sala');

  // goto returns the response for the document itself, so the status is the server's and not
  // something the browser worked out later. If there is no response, the value is undefined and
  // the check fails.
  expect((await page.goto(`/es/team/${teams[0].teamId}`))?.status()).toBe(404);
  await expect(page.getByRole('alert')).toContainText('Este equipo no tiene página pública');
});

test("an organization's selector shows the teams of one competition", async ({ page, open, callAs }) => {
  await callAs('sdm', 'PUT', '/clubs/1', { type: 'ORG' });
  await open('/es/team/select');
  await expect(cards(page).filter({ hasText: 'Júnior Femenino' })).toBeVisible();
  // The filter takes its option from the first card. The checks below hold as long as that card is
  // in the competition of Sénior Femenino and not in that of Júnior Femenino.
  const category = await cards(page).first().locator('small').innerText();
  await choose(page, 'Categoría', category);
  await expect(page).toHaveURL(/competitionId=\d+/);
  await expect(cards(page).filter({ hasText: 'Júnior Femenino' })).toBeHidden();
  await expect(cards(page).filter({ hasText: 'Sénior Femenino' })).toBeVisible();
  await expect(cards(page).locator('.shield').first()).toBeVisible();
});

test("a roster is rendered on the server without a private player's name, and sorts by number", async ({
  page,
  open,
  callAs,
  request,
}) => {
  const players = await callAs<{ dataPrivacy: boolean; firstName: string; username: string }[]>(
    'adm1',
    'GET',
    '/clubs/1/teams/13/players',
  );
  // Team 13 needs at least one private player; without one, reading the username below throws.
  const hidden = players.find(({ dataPrivacy }) => dataPrivacy)!;
  // A plain request runs no scripts, so this text is what the server rendered. Looking at the page
  // instead would show the result after the browser had worked on it.
  const source = await (await request.get('/es/team/13/roster')).text();
  expect(source).toContain('Jugador Privado');
  expect(source).not.toContain(hidden.username);

  await open('/es/team/13/roster');
  const table = page.getByRole('table').first();
  await table.getByRole('button', { name: 'Dorsal' }).click();
  await expect(table.locator('[aria-sort=ascending]')).toBeVisible();
  // Waiting for the ascending mark keeps the two clicks apart. The second one turns the order
  // round, which brings 14 to the first row.
  await table.getByRole('button', { name: 'Dorsal' }).click();
  await expect(table.locator('.content-row').first()).toContainText('14');

  await page.getByRole('complementary').getByRole('link', { name: 'Sénior Masculino' }).click();
  await expect(page.locator('app-person-card')).toHaveCount(14);
  const member = page.locator('app-person-card').first();
  // Keyboard focus alone has to reveal the details. toHaveCSS tries again until the opacity is 1,
  // so a transition does not disturb it.
  await member.focus();
  await expect(member.locator('dl')).toHaveCSS('opacity', '1');
  await expect(page.getByRole('table')).toHaveCount(0);
});

test('a tab shows its own team after another one was given up on the way', async ({ page, open }) => {
  await open('/es/team/11/roster');
  // The pattern ends with the id, so addresses further below /teams/12/ do not end the wait.
  const isRead = page.waitForResponse(/\/teams\/12$/);
  // The other team is held by then, and its page still waits for this.
  await page.route(/\/navtabs.*id=12/, () => undefined);
  await page.getByRole('complementary').getByRole('link', { name: 'Sénior Masculino' }).click();
  // From here on team 12 has been read, but its page cannot open because the handler above leaves
  // its tab request unanswered. The next click therefore falls on a tab that still belongs to team
  // 11.
  await isRead;
  const games = page.waitForRequest(/\/games\?/);
  await tab(page, 'Partidos').click();
  await expect(page).toHaveURL(/team\/11\/games/);
  // A 12 here would mean that the team of the abandoned page had reached the tab of the one still
  // open.
  expect(new URL((await games).url()).searchParams.get('teamId')).toBe('11');
});

for (const url of ['/es/team/select', '/es/team/11/roster']) {
  test(`${url} stays within its weight`, async ({ page }) => {
    // Sizes are only available through promises, and the event handler is not awaited, so the
    // promises are collected here and resolved together after loading.
    const sizes: Promise<number>[] = [];
    page.on('requestfinished', (request) => {
      // Images and data requests are left out of the sum.
      const isOwn = ['document', 'script', 'stylesheet', 'font'].includes(request.resourceType());
      if (isOwn) sizes.push(request.sizes().then(({ responseBodySize }) => responseBodySize));
    });
    await page.setViewportSize({ width: 390, height: 844 });
    await page.goto(url, { waitUntil: 'networkidle' });
    // Without a start value, reduce throws on an empty list, so a run that counted no request
    // fails instead of passing with 0 bytes.
    const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size);
    console.log(`${url}: ${total} bytes`);
    expect(total).toBeLessThan(350_000);
  });
}

test('an empty roster offers to add members only to those who may', async ({ page, open, signIn, callAs }) => {
  await open('/es/team/19/roster');
  await expect(page.getByText('Este equipo no tiene jugadores activos.')).toBeVisible();
  await expect(page.getByRole('link', { name: 'Añadir jugador' })).toBeHidden();

  await signIn('adm1');
  await open('/es/team/19/roster');
  await page.getByRole('link', { name: 'Añadir entrenador' }).click();
  await expect(page.getByRole('heading', { name: 'Elige el entrenador' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Cerrar: Fútbol Sala Infantil' })).toBeVisible();

  const removal = { type: 'DEL', inverse: true, clubId: '1', clubTeamId: '19', teamData: {} };
  // After this call the same administrator sees the same empty roster without any link to add
  // people, so the offer depends on the club's tie to the team and not on the account alone.
  await callAs('adm1', 'POST', '/entity/vinculation', removal);
  await open('/es/team/19/roster');
  await expect(page.getByText('Este equipo no tiene jugadores activos.')).toBeVisible();
  await expect(page.getByRole('link', { name: /^Añadir/ })).toHaveCount(0);
});

test("the header's star asks a visitor to sign in, and stays in step with the side list", async ({
  page,
  open,
  stubApi,
}) => {
  // Without exact, the name would also match the stars of the side list, such as "Favorito: Júnior
  // Femenino".
  const star = page.getByRole('button', { name: 'Favorito', exact: true });
  await open('/es/team/13/roster');
  await star.click();
  await page.getByRole('dialog').getByLabel('Nombre de usuario').fill('tut1');
  await page.getByRole('dialog').getByLabel('Contraseña').fill(demoPassword);
  // Signing in completes the click made as a visitor: the POST goes out without a second click on
  // the star, so the wait for it has to start before Enter is pressed.
  const saved = page.waitForResponse(
    (response) => response.url().endsWith('/teams/13/fans') && response.request().method() === 'POST',
  );
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Teresa' })).toBeVisible();
  // The star changes before it is saved, and a reload would cut that off.
  await saved;
  await page.waitForLoadState('networkidle');
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  await page.reload();
  await expect(star).toHaveAttribute('aria-pressed', 'true');

  // While saving fails, the star has to return to pressed. Once end() has lifted the stub, the
  // next click goes through, and the result is read from the star in the side list to show that
  // both follow the same state.
  const end = await stubApi(/\/fans$/, { status: 500 });
  await star.click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  await end();
  await star.click();
  await expect(page.getByRole('button', { name: 'Favorito: Júnior Femenino' })).toHaveAttribute(
    'aria-pressed',
    'false',
  );
});

test("the news and the photos ask only for this team's posts", async ({ page, open }) => {
  await open('/es/team/11/roster');
  // Recording starts after the roster has been opened, to catch what the two tabs ask for.
  const asked: string[] = [];
  page.on('request', (request) => /\/publications\?/.test(request.url()) && asked.push(request.url()));
  await tab(page, 'Publicaciones').click();
  await expect(page.getByRole('main').getByRole('article').first()).toBeVisible();
  await tab(page, 'Fotos').click();
  await expect(page.locator('app-photo-grid img').first()).toBeVisible();
  // Scrolls to the bottom, where the photo grid may ask for more posts; those requests have to
  // name the team too.
  await page.keyboard.press('End');
  await page.waitForLoadState('networkidle');
  // Keeps the loop below from passing on an empty list. In its pattern, the word boundaries stop
  // 111 from counting as 11.
  expect(asked.length).toBeGreaterThan(1);
  for (const url of asked) expect(url).toMatch(/teamLabel.*\b11\b/);
});

test('only administrators edit, and only teams that the club owns', async ({ page, open, signIn }) => {
  await signIn('coa1');
  await open('/es/team/11/edit/basics');
  // The negated check tries again until the address has changed, which allows for a redirect that
  // comes after loading.
  await expect(page).not.toHaveURL(/edit/);

  await signIn('adm1');
  await open('/es/team/11/roster');
  await expect(tab(page, 'Editar')).toBeVisible();
  await page.getByRole('complementary').getByRole('link', { name: 'Filial Benisolana' }).click();
  // The heading is awaited first, so that the missing tab is checked on the new team and not on
  // the page being left.
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Filial Benisolana');
  await expect(tab(page, 'Editar')).toBeHidden();
});

test('the form of a team starts with its section and visibility in the club, not with its own', async ({
  page,
  open,
  signIn,
  callAs,
  stubApi,
}) => {
  const { team, ...inClub } = await callAs('adm1', 'GET', '/clubs/1/teams/11');
  // The team's own part loses its section, as JSON drops undefined, and becomes invisible, while
  // the club's part stays as read. A form filled from the wrong part would show an unchecked box
  // and no section.
  const json = { ...inClub, team: { ...team, sectionId: undefined, visibility: false } };
  await stubApi(/\/clubs\/1\/teams\/11$/, { method: 'GET', json });
  await signIn('adm1');
  await open('/es/team/11/edit/basics');
  await expect(page.getByRole('checkbox', { name: 'Equipo visible' })).toBeChecked();
  await expect(page.getByRole('combobox', { name: 'Sección' })).toContainText('Baloncesto');
});

test("a team's name and image change only when the platform takes them", async ({ page, open, signIn, stubApi }) => {
  const name = page.getByRole('textbox', { name: 'Nombre' });
  const save = page.getByRole('button', { name: 'Guardar' });
  await signIn('adm1');
  await open('/es/team/11/edit/basics');
  // A single space has to count as empty.
  await name.fill(' ');
  await save.click();
  await expect(page.getByText('Este campo es obligatorio')).toBeVisible();

  await name.fill('Las del Faro');
  // Name and type still say JPEG and the bytes alone are wrong, so the image has to be refused for
  // its content.
  await page.locator('input[type=file]').setInputFiles({ ...jpeg, buffer: Buffer.from('not an image') });
  await expect(page.getByRole('alert')).toContainText('No se puede usar esta imagen');
  await page.getByRole('alert').getByRole('button', { name: 'Cerrar' }).click();

  await page.locator('input[type=file]').setInputFiles(jpeg);
  // The failed PUT must leave the heading with the old name and the form with the new values,
  // since the second save below sends them without filling anything in again.
  const end = await stubApi(/\/teams\/11$/, { method: 'PUT', status: 500 });
  await save.click();
  await expect(page.getByRole('alert')).toContainText('Ha ocurrido un error');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Sénior Femenino');

  await end();
  await save.click();
  await expect(page).toHaveURL('/es/team/select');
  await expect(cards(page).first()).toHaveText('Las del Faro');
  await expect(page.locator('app-teams-aside')).toContainText('Las del Faro');
  await expect(cards(page).first().locator('img')).toHaveAttribute('src', /picture\/70000\./);

  await open('/es/team/11/edit/basics');
  // Without a picture of its own, the team falls back to the default team.png.
  await page.getByRole('button', { name: 'Eliminar la imagen actual' }).click();
  await save.click();
  await expect(cards(page).first().locator('img')).toHaveAttribute('src', /team\.png\b/);
});

test('the standings offer each group of the team', async ({ page, open }) => {
  await open('/es/team/12/standings');
  await expect(
    page
      .getByRole('main')
      .getByRole('row', { name: /Sénior Masculino|VALMARIN/i })
      .first(),
  ).toBeVisible();
  await page.getByRole('combobox', { name: 'Fase y grupo' }).click();
  await expect(page.getByRole('option').first()).toContainText('Liga regular - ');
  // This is the second option, so the team needs at least two groups, and this one must lie
  // outside the regular league.
  await page.getByRole('option').nth(1).click();
  await expect(page.getByRole('combobox', { name: 'Fase y grupo' })).not.toContainText('Liga regular');
});

test('a team in no group has a notice in place of the standings', async ({ page, open, stubApi }) => {
  // The demo platform hides the tab of such a team.
  await stubApi(/\/navtabs/, { json: [] });
  await open('/es/team/select?sectionId=102');
  await cards(page).filter({ hasText: 'Fútbol Sala Infantil' }).click();
  await tab(page, 'Clasificación').click();
  await expect(page.locator('app-team-standings app-alerts')).toContainText('ninguna clasificación pública');
  await expect(page.getByRole('combobox', { name: 'Fase y grupo' })).toBeHidden();
});

test('a slow save does not pull the user away from the page they have moved on to', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await open('/es/team/11/edit/basics');
  // Lets the test decide when the PUT is answered, so that the user can change tabs while the save
  // is still open.
  const response = Promise.withResolvers<void>();
  await stubApi(/\/teams\/11$/, { method: 'PUT', until: response.promise });
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Las del Faro');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await tab(page, 'Plantilla').click();
  await expect(page).toHaveURL(/team\/11\/roster/);
  response.resolve();
  await expect(page.getByText('Se han guardado los cambios')).toBeVisible();
  // Gives a late redirect time to happen. If one did, the tab of team 11 would no longer be there
  // to click, or the address at the end would differ.
  await page.waitForLoadState('networkidle');
  await tab(page, 'Partidos').click();
  await expect(page).toHaveURL(/team\/11\/games/);
});

test('a team page still works after a refused address', async ({ page, open, signIn }) => {
  await signIn('pla1');
  await open('/es/team/11/roster');
  // Changes the address inside the running application, as the browser's history would. A goto
  // would load the page afresh and hide any damage that the refused navigation does to it.
  await page.evaluate(() => {
    history.pushState(null, '', '/es/admin/teams');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page).toHaveURL('/es/team/11/roster');
  await tab(page, 'Clasificación').click();
  await expect(page.getByRole('combobox', { name: 'Fase y grupo' })).toBeVisible();
});
