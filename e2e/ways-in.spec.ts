/*
 * Checks how people arrive at pages and find their way among them: redirects, the language,
 * signing in, menus and titles. Some tests ask the server directly, without a browser page, while
 * others drive a page as a visitor or as a signed-in user. Several slow the scripts down or look
 * at the page while it loads, because what is rendered first and what the scripts make of it have
 * to agree.
 */
import { demoPassword, expect, test } from './fixtures.ts';
import { firstPage, inscriptionIds } from './sign-up-steps.ts';

const phone = { width: 390, height: 844 };

test('addresses from outside lead to their page', async ({ request }) => {
  for (const [address, status, page] of [
    ['/auth/pass-reset?token=abc', 302, '/es/auth/pass-reset?token=abc'],
    ['/club/contact', 302, '/es/club/contact'],
    ['/admin/social', 302, '/es/admin/social'],
    ['/index.php?page=3', 301, '/es/club/contact'],
    ['/index.php?page=4', 302, '/es?page=4'],
  ] as const) {
    // Redirects are not followed, so the status and the location of the first answer can be
    // compared. The address is part of the comparison to show which row failed.
    const answer = await request.get(address, { maxRedirects: 0 });
    expect([address, answer.status(), answer.headers()['location']]).toEqual([address, status, page]);
  }
});

test('a visitor on a phone chooses a language, however slow the scripts, and finds it again at the next visit', async ({
  page,
  request,
}) => {
  await page.setViewportSize(phone);
  // Each script is held back for 300 ms. By then the page may have moved on or closed, and the
  // catch keeps the failed continue from becoming an unhandled rejection.
  await page.route(/\.js$/, (route) => void setTimeout(() => route.continue().catch(() => undefined), 300));
  // Waiting for the commit alone lets the test choose a language before the delayed scripts have
  // arrived.
  await page.goto('/es/more', { waitUntil: 'commit' });
  await page.getByRole('combobox', { name: 'Idiomas' }).selectOption({ label: 'Inglés (Reino Unido) - EN-GB' });
  await expect(page).toHaveURL(/\/en\/more$/);
  await page.goto('/');
  await expect(page).toHaveURL(/\/en$/);
  await page.goto('/en/club/contact');
  await expect(page).toHaveTitle(/^Contact /);
  // Another browser has chosen nothing, and needs no script to get a page.
  expect(await (await request.get('/')).text()).toMatch(/<html[^>]* lang="es"/);
});

test('signing in through the bar ends on the consent page, however slow its script', async ({ page }) => {
  await page.route(/\.js$/, (route) => void setTimeout(() => route.continue().catch(() => undefined), 300));
  await page.goto('/es/club/contact');
  await page.getByRole('banner').getByRole('button', { name: 'Iniciar sesión' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox', { name: 'Nombre de usuario' }).fill('noconsent1');
  await dialog.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Aceptar y continuar' })).toBeVisible();
});

test('nothing of the rendered club stays on the page of a member of another one', async ({ page, signIn }) => {
  await signIn('adm2', '2');
  await page.goto('/es');
  await expect(page.locator('header.club-2').first()).toBeAttached();
  // Counted at once: hydration would remove it by itself after some seconds.
  expect(await page.getByRole('img', { name: 'Hazte socio' }).count()).toBe(0);
  await expect(page.getByRole('article').first()).toBeVisible();
  // Two main elements would mean that the rendered page was left beside the one the scripts built.
  await expect(page.getByRole('main')).toHaveCount(1);
});

test('an administrator on a phone reaches the admin menu and changes the language', async ({ page, signIn }) => {
  await page.setViewportSize(phone);
  await signIn('adm1');
  await page.goto('/es/more');
  const drawer = page.getByRole('dialog');
  const openDrawer = () => page.getByRole('button', { name: 'Mi perfil' }).click();
  await openDrawer();
  await drawer.getByRole('link', { name: 'Administrador' }).click();
  await page.getByRole('link', { name: 'Menú', exact: true }).click();
  const messages = page.getByRole('main').getByRole('link', { name: 'Mensajes' });
  await expect(messages).toBeVisible();

  // The "more" page installs its own menu in the same place.
  await page.evaluate(() => history.go(-2));
  await expect(page.getByRole('main').getByRole('button', { name: 'El club' })).toBeVisible();
  await page.evaluate(() => history.go(2));
  await expect(messages).toBeVisible();

  await page.getByRole('link', { name: 'Cerrar' }).click();
  await openDrawer();
  await drawer.getByRole('combobox', { name: 'Idiomas' }).selectOption({ label: 'Inglés (Reino Unido) - EN-GB' });
  await expect(page).toHaveURL(/\/en$/);
});

test('the admin area shows where you are', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 1280, height: 700 });
  await signIn('adm1');
  await page.goto('/es/admin/publications/permissions');
  // The ratio of 1 demands that the current entry is completely visible in this low window, not
  // just partly scrolled into view.
  await expect(page.locator('app-navbar-vertical [aria-current]')).toBeInViewport({ ratio: 1 });
  const title = await page.getByRole('banner').getByRole('heading', { level: 1 }).innerText();
  await expect(page).toHaveTitle(new RegExp(`^${title} - `));
  await expect(page.getByRole('banner').getByRole('link', { name: 'Equipos' })).toBeVisible();
});

test('a menu entry without a page opens its submenu and stays', async ({ page, stubApi }) => {
  // Horarios names the ID of Escuela as its parent, which makes it the submenu. Escuela has just #
  // as its address, so it has no page to lead to.
  const item = { type: 'custom', object: 'custom', description: '', post_status: 'publish' };
  const json = [
    { ...item, ID: 1, title: 'Escuela', url: '#', menu_item_parent: 0 },
    { ...item, ID: 2, title: 'Horarios', url: '/club/contact', menu_item_parent: 1 },
  ];
  await stubApi(/\/menu\//, { json });
  await page.goto(firstPage(inscriptionIds.openDay));
  await page.getByRole('link', { name: 'Escuela' }).press('Enter');
  await expect(page.getByRole('link', { name: 'Horarios' })).toBeVisible();
  // The address must still end in a non-empty fragment: following the bare # of the entry would
  // have replaced it.
  await expect(page).toHaveURL(/request_inscription\/1#[^#]+$/);
});

test('a page never bears the name of another while it loads', async ({ page, signIn }) => {
  await signIn('adm1');
  const titles: string[] = [];
  // Makes a function of the test callable from the page. It stays available across navigations, so
  // titles collects what each document reports.
  await page.exposeFunction('noteTitle', (title: string) => titles.push(title));
  await page.addInitScript(() => {
    const { noteTitle } = window as unknown as { noteTitle: (title: string) => void };
    // Notes the title at every change of the document's nodes, so even a title shown briefly is
    // caught. Repetitions are expected, and the set below removes them.
    new MutationObserver(() => noteTitle(document.title)).observe(document, { childList: true, subtree: true });
  });
  for (const [address, title] of [
    ['/es/payments', 'Pagos - CD Valmarín'],
    ['/es/club/contact', 'Contacto | Baloncesto y fútbol sala en Valmarín'],
  ]) {
    // The page before must not go on noting its own.
    await page.goto('/assets/img/icon.png');
    // Emptied in place, because the exposed function goes on pushing into this same array.
    titles.length = 0;
    await page.goto(address, { waitUntil: 'networkidle' });
    await expect(page).toHaveTitle(title);
    // No title yet and the bare club name are accepted while loading. Anything else besides the
    // final title belongs to another page.
    const names = new Set(titles.filter((text) => text && text !== 'CD Valmarín'));
    expect([...names]).toEqual([title]);
  }
});

test('each page has a title of its own', async ({ page, signIn }) => {
  // These pages are opened before signing in, so their titles are checked as a visitor sees them.
  const titles: Record<string, string> = {
    '/es/more': 'Más - CD Valmarín',
    [firstPage(inscriptionIds.school)]: 'Inscripción - CD Valmarín',
    '/es/registrations/public/1102/finish': 'Inscripciones - Solicitud completada - CD Valmarín',
  };
  for (const [address, title] of Object.entries(titles)) {
    await page.goto(address);
    await expect(page, address).toHaveTitle(title);
  }
  await signIn('adm1');
  await page.goto('/es/payments');
  await expect(page).toHaveTitle('Pagos - CD Valmarín');
  await page.goto('/es/admin/users/add/user#players');
  await expect(page).toHaveTitle('Añadir usuario - CD Valmarín');
});
