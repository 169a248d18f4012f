import { apiUrl, expect, test } from './fixtures.ts';

const styleVariable = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(name).trim();

test('the bare address opens the club of the host, in its language, colours and fonts', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL('/es');
  await expect(page.locator('html')).toHaveAttribute('lang', 'es');
  await expect(page).toHaveTitle(/Valmarín/);
  const theme = await (await page.request.get(`${apiUrl}/clubs/1/color`)).json();
  const [h, s, l] = theme.linkColor.split(',');
  expect(await page.evaluate(styleVariable, '--link-color')).toBe(`hsl(${h}, ${s}%, ${l}%)`);
  await expect(page.locator('#theme_font_main')).toHaveAttribute('href', new RegExp(`main_${theme.fontMain}\\.css`));
  await expect(page.locator('#fuse-splash-screen')).toBeHidden();
});

test('an address leads to the language in use, or where the club has moved it', async ({ page, request }) => {
  for (const [address, target] of [
    ['/en', '/en'],
    ['/EN/team', '/es/team'],
    ['/xx/team', '/es/team'],
    ['/es/no-such-page', '/es'],
    ['/antigua', '/es/registrations'],
  ]) {
    await page.context().clearCookies();
    await page.goto(address);
    await expect(page).toHaveURL(target);
    await page.evaluate(() => localStorage.clear());
  }
  const answer = await request.head('/antigua', { maxRedirects: 0 });
  expect([answer.status(), answer.headers()['location']]).toEqual([301, '/es/registrations']);
});

test.describe('without JavaScript', () => {
  test.use({ javaScriptEnabled: false });

  test('the home shows its posts, and tells crawlers what it is', async ({ page }) => {
    await page.goto('/es');
    await expect(page.getByRole('article').first()).toBeVisible();
    await expect(page.locator('meta[property="og:title"]')).toHaveAttribute('content', /Valmarín/);
    await expect(page.locator('link.urlCanonical')).toHaveAttribute('href', 'http://localhost/es');
  });
});

test('a role taken away is gone at the next reload', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin');
  await expect(page).toHaveURL(/\/es\/admin/);
  await page.route(/\/clubs\/1\/user\/\w+\/permissions/, (route) =>
    route.fulfill({
      json: { permissions: { user: {}, role: {} }, roles: [] },
      headers: { 'Access-Control-Allow-Origin': '*' },
    }),
  );
  await page.goto('/es/admin');
  await expect(page).toHaveURL('/es/auth/unauthorized');
});

test('a call that the platform refuses opens the unauthorised page', async ({ page, signIn, disturb }) => {
  await signIn('mem1');
  await disturb(/\/clubs\/1\/(pubs|publications)/, { status: 403 });
  await page.goto('/es');
  await expect(page).toHaveURL('/es/auth/unauthorized');
});

test('the application starts while the platform is down', async ({ page }) => {
  await page.route(`${apiUrl}/**`, (route) => route.abort());
  await page.goto('/es/auth/login');
  await expect(page.getByRole('button', { name: /acceder|iniciar|entrar/i }).first()).toBeVisible();
  await expect(page.locator('#fuse-splash-screen')).toBeHidden();
});

test('page views and the way back keep no query and no token', async ({ page }) => {
  await page.goto('/es?token=secret-1');
  await page.goto('/es/auth/pass-reset?tuserId=1&token=secret-2');
  await expect(page.locator('app-root')).not.toBeEmpty();
  const seen = await page.evaluate(() => JSON.stringify([...((window.ga as unknown as { q?: unknown[] }).q ?? [])]));
  expect(seen).not.toContain('secret');
  expect(page.url()).not.toContain('secret-2');
});
