/*
 * Checks how the application starts and for whom: the choice of club and language by host, address
 * and session, the splash screen, signing in and out, failures of the platform, and page views
 * under consent. Many tests sign in before the first load, and stubApi replaces answers for a part
 * of a test. Reloads and second tabs then show what the browser has kept, since the tabs of one
 * context share local storage.
 */
import type { Page } from '@playwright/test';
import { apiUrl, demoPassword, expect, test } from './fixtures.ts';
import { signInByPage } from './frame-steps.ts';

/**
 * Runs inside the browser, handed to evaluate. The value of a custom property can keep the space
 * after its colon, hence the trim.
 */
const styleVariable = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(name).trim();
/**
 * Copies the calls queued on ga.q into real arrays, because array-like arguments objects would not
 * come through evaluate as arrays. A ga without a queue gives an empty list.
 */
const pageViews = (page: Page) =>
  page.evaluate(() =>
    ((window as unknown as { ga: { q?: ArrayLike<unknown>[] } }).ga.q ?? []).map((call) => [...Array.from(call)]),
  );

test('the bare address opens the club of the host, in its language, colours and fonts', async ({ page, baseURL }) => {
  const club = new URL('/', baseURL);
  club.hostname = 'club2.localhost';
  await page.goto(club.href);
  await expect(page).toHaveURL(/\/ca$/);
  await expect(page).toHaveTitle(/^Inici \| UE Puigserena/);
  await expect(page.locator('html')).toHaveAttribute('lang', 'ca');
  const theme = await (await page.request.get(`${apiUrl}/clubs/2/color`)).json();
  // A stored colour of 210,50,40 is expected on the page as hsl(210, 50%, 40%).
  const [h, s, l] = theme.linkColor.split(',');
  expect(await page.evaluate(styleVariable, '--link-color')).toBe(`hsl(${h}, ${s}%, ${l}%)`);
  await expect(page.locator('#theme_font_main')).toHaveAttribute('href', new RegExp(`main_${theme.fontMain}\\.css`));
  await expect(page.locator('#fuse-splash-screen')).toBeHidden();
});

test('an address leads to the language in use, or where the club has moved it', async ({ page, request }) => {
  for (const [address, status, target] of [
    ['/EN/team', 302, '/es/team/select'],
    ['/xx/team/11?pos=1', 302, '/es/team/11/roster?pos=1'],
    ['/es/en/team/11', 302, '/es/team/11/roster'],
    ['/es/no-such-page', 302, '/es'],
    ['/antigua', 301, '/es/registrations/public/list'],
  ] as const) {
    // With maxRedirects at 0 the first answer is compared, not the page it leads to. The address
    // sits on both sides of the comparison only so that a failure names its row.
    const answer = await request.head(address, { maxRedirects: 0 });
    expect([address, answer.status(), answer.headers()['location']]).toEqual([address, status, target]);
  }
  // Private areas are rendered in the browser only.
  await page.goto('/xx/auth/login');
  await expect(page).toHaveURL('/es/auth/login');
});

test('a host of no club opens the club of the member, in their language', async ({ page, baseURL }) => {
  const host = new URL('/', baseURL);
  host.hostname = 'generic.localhost';
  // An image puts the tab on this origin without starting the application. Local storage belongs
  // to an origin, so the session can be written here before the first real page reads it.
  await page.goto(new URL('/assets/img/icon.png', host).href);
  const session = await page.request.post(`${apiUrl}/dev/sessions`, { data: { username: 'adm6', clubId: '6' } });
  const values = { currentUser: await session.text(), current_club_id: '6' };
  await page.evaluate((values) => void Object.assign(localStorage, values), values);
  await page.goto(new URL('/de', host).href);
  await expect(page).toHaveTitle(/^Start \| Babel Basket/);
  await expect(page).toHaveURL(/\/de$/);
});

test.describe('without JavaScript', () => {
  test.use({ javaScriptEnabled: false });

  test('the home shows its posts, and tells crawlers what it is', async ({ page }) => {
    await page.goto('/es');
    await expect(page.getByRole('article').first()).toBeVisible();
    await expect(page.locator('#fuse-splash-screen')).toBeHidden();
    // useInnerText compares rendered text only; textContent would also include the text of hidden
    // elements, scripts and styles.
    await expect(page.locator('body')).not.toContainText('fuse-splash-screen', { useInnerText: true });
    await expect(page.locator('meta[property="og:title"]')).toHaveAttribute('content', /^Inicio \| CD Valmarín/);
    await expect(page.locator('link.urlCanonical')).toHaveAttribute('href', 'http://localhost/es');
  });
});

test('a served page shows no splash screen, however slowly it arrives', async ({ page }) => {
  await page.route('/es', async (route) => {
    const response = await route.fetch();
    // Only the part before the root element is delivered, like a page still on its way. The splash
    // screen must therefore be hidden by something in that first part, without depending on the
    // root element.
    const [beginning] = (await response.text()).split('<app-root');
    await route.fulfill({ response, body: beginning });
  });
  await page.goto('/es');
  await expect(page.locator('#fuse-splash-screen')).toBeHidden();
});

test('a session lasts until the person ends it, and no password travels as it is', async ({ page }) => {
  await page.goto('/es/club/contact');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Nombre de usuario').fill('adm1');
  await dialog.getByLabel('Contraseña').fill(demoPassword);
  const sent = page.waitForRequest((call) => call.method() === 'POST' && call.url().includes('/auth/'));
  await page.keyboard.press('Enter');
  const { credentials } = (await sent).postDataJSON();
  // The keys are sorted since their order means nothing. The encrypted parts replace the password,
  // and the raw body is searched too in case it appears elsewhere.
  expect(Object.keys(credentials.password).sort()).toEqual(['ciphertext', 'iv', 'salt']);
  expect((await sent).postData()).not.toContain(demoPassword);

  const account = page.getByRole('button', { name: 'Amparo' });
  await expect(account).toBeVisible();
  await page.reload();
  await account.click();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await expect(account).toBeHidden();
});

test('the bars and the place of the page follow the splash screen at once', async ({ page, signIn }) => {
  await signIn('adm1');
  // The init script runs before the page's own scripts and looks once per frame. In the first
  // frame with the splash screen hidden it notes whether the bar and the content exist, and then
  // stops. Checks made from the test could miss a gap of a few frames.
  await page.addInitScript(() => {
    const look = () => {
      const splash = document.getElementById('fuse-splash-screen');
      // An element that does not exist yet gives undefined, which also differs from none, so the
      // loop goes on.
      if (splash?.style.display !== 'none') return requestAnimationFrame(look);
      const parts = ['app-navbar-top-desktop header', 'main, app-spinner'].map(
        (part) => !!document.querySelector(part),
      );
      return Object.assign(window, { shownFirst: parts });
    };
    look();
  });
  await page.goto('/es/admin/accounting');
  await expect.poll(() => page.evaluate(() => (window as { shownFirst?: boolean[] }).shownFirst)).toEqual([true, true]);
});

test('another club keeps nothing of the former one', async ({ page, signIn }) => {
  const choose = (club: string) => page.getByRole('listitem').getByRole('button', { name: club }).click();
  await signIn('multi1');
  await page.goto('/es/auth/select-club');
  await choose('CD Valmarín');
  const menu = page.getByRole('navigation', { name: 'Menú' }).first();
  await expect(menu).toContainText('Noticias');
  await expect(page.getByRole('link', { name: /Valmarín/ }).first()).toBeVisible();
  await page.goBack();
  await choose('UE Puigserena');
  await expect(menu).toContainText('La Unió');
  await expect(menu).not.toContainText('Noticias');
  // The new club's content is awaited first; without it, an empty page would pass the next check.
  await expect(page.getByRole('article').first()).toBeVisible();
  await expect(page.locator('body')).not.toContainText('Valmarín', { useInnerText: true });
});

test('a tab keeps its club at a reload, whichever another tab has entered since', async ({ page, signIn }) => {
  await signIn('sdm');
  // A browser that needs memory drops a hidden tab without a word, and loads it again once it is shown.
  await page.addInitScript(() => addEventListener('pagehide', (event) => event.stopImmediatePropagation()));
  await page.goto('/es/admin/users/database/players');
  await expect(page).toHaveTitle(/CD Valmarín$/);
  // The second tab shares the context, and so the local storage of the first. Entering another
  // club there must not change what the first tab opens at its reload.
  const other = await page.context().newPage();
  await other.goto('/es/auth/select-club');
  await other.getByRole('listitem').getByRole('button', { name: 'UE Puigserena' }).click();
  await expect(other).toHaveTitle(/UE Puigserena/);
  await page.reload();
  await expect(page).toHaveTitle(/CD Valmarín$/);
});

test('a tab that is loaded again for somebody else opens their own club', async ({ page, signIn }) => {
  await signIn('sdm', '2');
  await page.goto('/es');
  await expect(page).toHaveTitle(/UE Puigserena/);
  const other = await page.context().newPage();
  // This sign-in replaces the session for the whole context. The first tab had club 2 open for
  // sdm, and its reload must follow the new person.
  await signInByPage(other, 'pla1');
  await expect(other).toHaveTitle(/CD Valmarín/);
  await page.reload();
  await expect(page).toHaveTitle(/CD Valmarín/);
});

test('a role taken away is gone at the next reload', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto('/es/admin');
  await expect(page).toHaveURL(/\/es\/admin/);
  // Stubbed only after the admin page has opened, so the first load has the real permissions and
  // the reload gets none.
  await stubApi(/\/user\/\w+\/permissions/, { json: { permissions: { user: {}, role: {} }, roles: [] } });
  await page.reload();
  await expect(page).toHaveURL('/es/auth/unauthorized');
});

test('a call that the platform refuses opens the unauthorised page', async ({ page, signIn, stubApi }) => {
  await signIn('mem1');
  await stubApi(/\/clubs\/1\/(pubs|publications)/, { status: 403 });
  await page.goto('/es');
  await expect(page).toHaveURL('/es/auth/unauthorized');
});

test('while the platform is down people can sign in, and the next load leads to the home', async ({
  page,
  stubApi,
}) => {
  // The page comes without transferred data, so the browser makes the failing calls itself.
  await page.route('/es', async (route) => route.fulfill({ response: await route.fetch({ url: '/es/auth/login' }) }));
  // The pattern matches any call that stubApi handles. The returned function lifts the failure
  // again and has to run before the reload.
  const end = await stubApi(/./, { status: 503 });
  await page.goto('/es');
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await expect(page.locator('#fuse-splash-screen')).toBeHidden();
  await end();
  await page.reload();
  await expect(page.getByRole('article').first()).toBeVisible();
  await expect(page).toHaveURL('/es');
});

test('page views wait for the consent, and name neither people nor what a link holds', async ({ page }) => {
  // A queued call holds the command first and its fields second. Entries whose fields have no page
  // are dropped, which leaves the addresses reported.
  const viewed = async () =>
    (await pageViews(page)).map(([, view]) => (view as { page?: string }).page).filter(Boolean);
  await page.goto('/es/club/contact?search=secret-1');
  const accept = page.getByRole('button', { name: 'Acepto' });
  await expect(accept).toBeVisible();
  expect(await pageViews(page)).toEqual([]);
  await accept.click();
  await expect.poll(viewed).toEqual(['/es/club/contact']);

  await page.goto('/es/team/11');
  await expect.poll(viewed).toContainEqual(expect.stringMatching(/^\/es\/team\/11/));

  await page.goto('/es/user/coa1/home');
  // goto loads a new document with a new queue, so the earlier addresses are gone and the match
  // can be exact.
  await expect.poll(viewed).toEqual(['/es/user/:username/home']);
  expect(JSON.stringify(await pageViews(page))).not.toContain('coa1');

  await page.goto('/es/auth/pass-reset?userId=1&token=secret-2');
  // Waiting for content gives the page time to change its address and to report a view; the checks
  // below assert absences and do not retry.
  await expect(page.getByRole('main')).not.toBeEmpty();
  expect(page.url()).not.toContain('secret');
  expect(await pageViews(page)).toEqual([]);
});

test('Internet Explorer, which cannot run the scripts, shows where to go instead', async ({ openBrowser }) => {
  const page = await openBrowser({ userAgent: 'Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko' });
  // The user agent alone would leave a browser that can run everything. Blocking the main script
  // copies one that cannot.
  await page.route('**/main-*.js', (route) => route.abort());
  for (const address of ['/es/admin/home', '/es']) {
    await page.goto(address);
    const notice = page.locator('#fuse-splash-screen');
    await expect(notice.getByRole('heading')).toHaveText('Tu navegador no es compatible con esta aplicación');
    await expect(notice.getByRole('link')).toHaveText(['Firefox', 'Chrome']);
  }
});
