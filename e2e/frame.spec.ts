/*
 * Drives a real browser through the frame that surrounds the pages: site menu, loading bar,
 * banners, games box, cookie notice, office menus, team star and tabs, and the phone layout.
 * Elements are found by role and Spanish name, so a change of wording breaks tests as surely as a
 * change of behaviour. Failures are made with stubApi, which gives back a function that ends the
 * stub; a test awaits it before it tries again. Stubs act on requests of the browser, so a test
 * first gets a page running there and then causes the request that it wants to fail.
 */
import type { Page } from '@playwright/test';
import { demoPassword, expect, holdFiles, hydration, test } from './fixtures.ts';
import { firstPage, inscriptionIds } from './sign-up-steps.ts';

/** Locates the site menu of wide screens. */
const menuOf = (page: Page) => page.getByRole('banner').getByRole('navigation', { name: 'Menú' });

test('the site menu opens and shuts by keyboard and by mouse', async ({ page }) => {
  await page.goto('/es/club/contact');
  const menu = menuOf(page);
  const child = menu.getByRole('link', { name: 'Instalaciones' });
  const button = menu.getByRole('button', { name: 'El club' });
  await expect(child).toBeHidden();
  // The press focuses the button without moving the pointer, so what opens here is opened by the
  // keyboard alone.
  await button.press('Enter');
  await expect(child).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(child).toBeHidden();
  // Escape must hand the focus back, or somebody on the keyboard would lose their place in the
  // bar.
  await expect(button).toBeFocused();

  // Hovering has no effect until the menu is hydrated.
  await expect(async () => {
    // Each try starts from outside the menu, because a pointer that already rests on the link
    // would cause no new hover.
    await page.getByRole('main').hover();
    await expect(child).toBeHidden();
    await menu.getByRole('link', { name: 'El club' }).hover();
    // The short limit lets a try that came before hydration fail soon, so that the hover is
    // repeated rather than waited for.
    await expect(child).toBeVisible({ timeout: 500 });
  }).toPass();
  await page.getByRole('main').hover();
  await expect(child).toBeHidden();
  await button.click();
  await child.click();
  await expect(page).toHaveURL(/\/es\/content\/pages\/\d+$/);
  // The pointer still rests where the entry was, and yet the menu must be shut once the page has
  // changed.
  await expect(child).toBeHidden();
});

test('the menu follows the open registrations, and the one of the last visit serves when none can be had', async ({
  page,
  stubApi,
}) => {
  // This page is rendered in the browser only, so the stubs apply.
  const address = firstPage(inscriptionIds.openDay);
  const registrations = menuOf(page).getByRole('link', { name: 'Inscripciones' });
  const teams = menuOf(page).getByRole('link', { name: 'Equipos' });
  const end = await stubApi(/\/menu\//, { status: 500 });
  await page.goto(address);
  const retry = menuOf(page).getByRole('button', { name: 'Reintentar' });
  await expect(retry).toBeVisible();
  // The stub has to end before the retry, which would otherwise meet the same failure.
  await end();
  await retry.click();
  await expect(registrations).toBeVisible();

  // On the second visit the menu fails again while the list of registrations comes back empty. The
  // menu must then be drawn from what the last visit left, but without the entry for
  // registrations, which was visible a moment ago.
  await stubApi(/\/menu\//, { status: 500 });
  await stubApi(/\/inscriptions/, { json: [] });
  await page.reload();
  // This wait comes first because a menu that is not drawn yet would also pass as one with a
  // hidden entry.
  await expect(teams).toBeVisible();
  await expect(registrations).toBeHidden();
});

test('a page that is slow to come shows that it is on its way', async ({ page, open }) => {
  await open('/es');
  const bar = page.locator('app-root > app-loading-bar');
  await expect(bar).toHaveCount(0);
  // The code of the next page is held back from here on, so the navigation cannot end before the
  // bar has been seen. It must be set up before the click that asks for those files.
  const release = await holdFiles(page, /chunk-.*\.js$/);
  await menuOf(page).getByRole('link', { name: 'Equipos' }).first().click();
  await expect(bar).toBeVisible();
  release();
  await expect(page).toHaveURL(/\/team\/select/);
  await expect(bar).toHaveCount(0);
});

test('a banner of the club’s own site opens inside, any other one in a new window', async ({ page, stubApi }) => {
  // Builds a banner as the API delivers it; only the name, which serves as id too, and the address
  // differ between the two.
  const banner = (name: string, url: string) => ({
    id: name,
    clubId: '1',
    name,
    url,
    position: 'right',
    visible: true,
  });
  // The outside address carries the club's own one in its query, so a check that merely searches
  // the text for the own host would wrongly open it inside.
  const outside = 'https://other.example/?u=http://localhost/club/contact';
  await stubApi(/\/banners/, { json: [banner('Own', 'http://localhost/club/contact'), banner('Other', outside)] });
  // The home must be reached from a page that is rendered in the browser, or the stub would not apply.
  await page.goto(firstPage(inscriptionIds.openDay));
  await menuOf(page).getByRole('link', { name: 'Inicio' }).click();
  const other = page.getByRole('link', { name: 'Other' });
  await expect(other).toHaveAttribute('href', outside);
  await expect(other).toHaveAttribute('target', '_blank');
  // A pattern is used because the attribute may hold further words.
  await expect(other).toHaveAttribute('rel', /noopener/);
  const own = page.getByRole('link', { name: 'Own' });
  await expect(own).not.toHaveAttribute('target');
  await own.click();
  // The banner's address has no language, so the one in use must have been added on the way.
  await expect(page).toHaveURL('/es/club/contact');
});

test('a week without games says so, and a failure can be tried again', async ({ page, stubApi }) => {
  await page.goto('/es');
  const games = page.getByRole('complementary').filter({ has: page.getByRole('heading', { name: 'Partidos' }) });
  // The first week must be on show before the stub is set, as the test returns to it later.
  await expect(games.getByRole('link', { name: /Sénior/ }).first()).toBeVisible();
  await games.getByRole('button', { name: 'Semana siguiente' }).click();
  await expect(games).toContainText('No hay partidos estos días.');
  // Set only after the empty week has loaded, so it is the way back to the first week that fails.
  const end = await stubApi(/^\/games/, { status: 500 });
  await games.getByRole('button', { name: 'Semana anterior' }).click();
  const retry = games.getByRole('button', { name: 'Reintentar' });
  await expect(retry).toBeVisible();
  // The failure stays inside the box: the rest of the home is still there.
  await expect(page.getByRole('article').first()).toBeVisible();
  await end();
  await retry.click();
  await expect(games.getByRole('link', { name: /Sénior/ }).first()).toBeVisible();
});

test('by keyboard the bars can be passed, and the notice about cookies goes for good', async ({ page }) => {
  await page.goto('/es/club/contact');
  await page.getByRole('button', { name: 'Acepto' }).press('Enter');
  await expect(page.getByText('Utilizamos cookies')).toBeHidden();
  // Loading anew shows whether the consent was kept or the notice was only hidden for the moment.
  await page.reload();
  // Until then no notice can show, and the button that skips the bars moves the focus too late.
  await hydration(page);
  await expect(page.getByRole('heading', { name: 'Contacto' })).toBeVisible();
  await expect(page.getByText('Utilizamos cookies')).toBeHidden();
  // The first Tab lands on the button that skips the bars. After Enter, the next Tab must reach
  // the first field of the form and not an entry of the menu.
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Ir al contenido' })).toBeFocused();
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('textbox', { name: 'Nombre' })).toBeFocused();
});

// Goes through four visitors in turn: one not signed in is asked to sign in, one without an office
// is turned away, and the last two get menus that differ.
test('the offices open for those who work there, each with their own menu', async ({ page, signIn }) => {
  await page.goto('/es/admin');
  await expect(page.getByRole('heading', { name: 'Accede a tu club' })).toBeVisible();
  await signIn('fan1');
  await page.goto('/es/admin');
  await expect(page).toHaveURL('/es/auth/unauthorized');

  // The outer list holds the sections and the first list inside it the entries. Counting only
  // direct children below leaves out what is nested deeper in an entry.
  const entries = page.getByRole('navigation', { name: 'Administración' }).getByRole('list').getByRole('list').first();
  await signIn('edi1');
  await page.goto('/es/admin');
  await expect(entries.locator('> *')).toHaveCount(6);

  await signIn('adm1');
  const answerTo = async (path: RegExp) => (await page.waitForResponse(path)).json();
  // The waiting starts before the page is opened, or the answers could pass before anybody
  // listens.
  const waiting = Promise.all([answerTo(/\/inscriptionRequestCount/), answerTo(/\/club_messages\?active=PENDING/)]);
  await page.goto('/es/admin');
  const [requests, messages] = await waiting;
  // The expected numbers come from the very answers that the page received, so the demo data may
  // change: a count of 3 asks for a button named "Inscripciones 3".
  await expect(entries.getByRole('button', { name: `Inscripciones ${requests}` })).toBeVisible();
  await expect(entries.getByRole('link', { name: `Mensajes ${messages.length}` })).toBeVisible();
});

for (const { menu, viewer, address } of [
  { menu: 'an office menu', viewer: 'adm1', address: '/es/admin/users/database' },
  { menu: 'the menu of the settings', viewer: 'mem1', address: '/es/user/mem1/settings/general' },
])
  test(`${menu} keeps its words whole in text twice as large`, async ({ page, signIn }) => {
    await signIn(viewer);
    await page.goto(address);
    // Doubling the root size enlarges whatever is measured in rem, as a reader's own browser
    // setting would.
    await page.addStyleTag({ content: 'html { font-size: 200% }' });
    const entries = page.locator('app-navbar-vertical .nav-link-title');
    // Waits for the menu to be drawn, since evaluateAll does not wait: with no titles it would
    // find no broken word and the test would pass.
    await expect(entries.filter({ hasText: 'Notificaciones' })).toBeVisible();
    const broken = await entries.evaluateAll((titles) =>
      titles.flatMap(({ firstChild }) => {
        // Puts a range around each word in turn. A range has one rectangle per line that it
        // touches, so a word split over two lines gives two and is reported, while a whole word
        // adds nothing to the list.
        const words = [...firstChild!.textContent!.matchAll(/\S+/g)];
        const range = document.createRange();
        return words.flatMap(({ 0: word, index }) => {
          range.setStart(firstChild!, index);
          range.setEnd(firstChild!, index + word.length);
          return range.getClientRects().length > 1 ? word : [];
        });
      }),
    );
    expect(broken).toEqual([]);
  });

// The menu has to be the first one opened after loading, so nothing may open another before it.
test('the first menu that opens makes an office page no longer than the window', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/database/full');
  await page.getByRole('button', { name: 'Acciones' }).first().click();
  await expect(page.getByRole('menu')).toBeVisible();
  // A scrollbar would move everything aside.
  expect(await page.evaluate(() => document.documentElement.scrollHeight - innerHeight)).toBe(0);
});

test('a visitor who stars a team signs in for it, and the star tells what the platform holds', async ({
  page,
  stubApi,
}) => {
  await page.goto('/es/team/13');
  const star = page.getByRole('button', { name: 'Favorito: Júnior Femenino' });
  await star.click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Nombre de usuario').fill('tut1');
  await dialog.getByLabel('Contraseña').fill(demoPassword);
  // Listens before Enter is pressed, because signing in sends the star without another click.
  const stored = page.waitForResponse(/\/fans$/);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Teresa' })).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  // The star changes before the platform knows of it.
  await stored;
  // After the reload the star can only show what was stored, not what the page assumed.
  await page.reload();
  await expect(star).toHaveAttribute('aria-pressed', 'true');

  // Taking the star away fails now, so the button must return to its pressed state and say why.
  const end = await stubApi(/\/fans$/, { status: 500 });
  await star.click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  await end();
  // The same click succeeds once the stub has ended, which shows that the failure left the button
  // usable.
  await star.click();
  await expect(star).toHaveAttribute('aria-pressed', 'false');
});

test('a tab that a team does not have gives way to its first one, also on the way back', async ({ page }) => {
  const tabs = page.getByRole('navigation', { name: 'Secciones' }).getByRole('link');
  // Without a tab in the address, the team's first one is opened: the roster for team 11, the
  // games for team 15, which has no roster.
  await page.goto('/es/team/11');
  await expect(page).toHaveURL('/es/team/11/roster');
  await expect(tabs.first()).toHaveText('Plantilla');
  await page
    .getByRole('complementary')
    .getByRole('link', { name: /^Alevín/ })
    .click();
  await expect(page).toHaveURL(/\/es\/team\/15\/games/);
  await expect(page.getByRole('heading', { level: 1, name: /^Alevín/ })).toBeVisible();
  await expect(tabs.first()).toHaveText('Partidos');
  await expect(tabs.first()).toHaveAttribute('aria-current', 'page');
  await tabs.nth(1).click();
  await expect(page).toHaveURL('/es/team/15/standings');
  // Back from the standings leads to the games and then straight to the other team's roster. A
  // leftover history entry for the missing roster of team 15 would hold the visitor there.
  for (const address of ['/es/team/15/games', '/es/team/11/roster']) {
    await page.goBack();
    // Only the path is compared, as the games may add their dates to the query.
    await expect(page).toHaveURL(({ pathname }) => pathname === address);
  }
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('the bar at the foot, the menu, the drawer and the way back', async ({ page, signIn }) => {
    const foot = page.getByRole('navigation', { name: 'Menú' });
    const back = page.getByRole('button', { name: 'Volver' });
    await signIn('coo1');
    await page.goto('/es');
    await foot.getByRole('link', { name: 'Equipos' }).click();
    await expect(page).toHaveURL('/es/team/select');
    await foot.getByRole('link', { name: 'Más' }).click();
    const menu = page.getByRole('main');
    await expect(menu.getByRole('button', { name: 'El club' })).toBeVisible();
    // What the bar at the foot already offers is not repeated in the menu.
    await expect(menu.getByRole('link', { name: /^(Inicio|Equipos|Partidos)$/ })).toHaveCount(0);

    const drawer = page.getByRole('dialog');
    const openDrawer = () => page.getByRole('button', { name: 'Mi perfil' }).click();
    await openDrawer();
    await drawer.getByText('Mis equipos').click();
    await drawer.getByRole('link', { name: 'Sénior Femenino' }).click();
    await expect(drawer).toBeHidden();
    // Attendance is taken there.
    await expect(page.getByRole('link', { name: 'Asistencia' })).toBeVisible();
    // The team is chosen without pressing "Mis equipos" again, so the link has to be within reach
    // as soon as the drawer opens.
    await openDrawer();
    await drawer.getByRole('link', { name: 'Cadete Masculino' }).click();
    await expect(page.getByRole('button', { name: 'Cadete Masculino', exact: true })).toBeVisible();
    await page.getByRole('link', { name: 'Cerrar' }).click();
    await foot.getByRole('link', { name: 'Equipos' }).click();
    // The home may have a game of this team.
    await expect(page).toHaveURL('/es/team/select');
    await page
      .getByRole('main')
      .getByRole('link', { name: /Sénior Femenino/ })
      .first()
      .click();
    await expect(page).toHaveURL('/es/team/11/roster');
    // One step back must be enough to return from the roster to the list of teams.
    await back.click();
    await expect(page).toHaveURL('/es/team/select');
    await foot.getByRole('link', { name: 'Partidos' }).click();
    await expect(page).toHaveURL(/\/es\/games/);
    // The games were reached from the bar at the foot, so no way back is offered, unlike on the
    // team's page.
    await expect(back).toHaveCount(0);
  });
});
